/*
 * Describes each instrument as a table of partials and the envelope that Recording::Play gives
 * them. Those with a release of 0 ring for as long as each partial's decay lasts, while strings
 * and flute are held for a note's length and then released.
 */
#pragma once

#include "tools/compose_sounds/synth.h"

inline constexpr Partial chimePartials[]{
    {1, 1, 2.2f}, {2, 0.2f, 1.3f}, {2.76f, 0.14f, 0.6f}, {5.4f, 0.08f, 0.22f}};
inline constexpr Partial harpPartials[]{{1, 1, 2.6f},     {2, 0.42f, 1.7f},  {3, 0.16f, 1.1f},
                                        {4, 0.08f, 0.7f}, {5, 0.035f, 0.5f}, {6, 0.02f, 0.3f}};
// Decays of 30 seconds leave the shape to attack and release: after 3 seconds a partial still has
// half of its level.
inline constexpr Partial stringPartials[]{
    {1, 1, 30}, {2, 0.35f, 30}, {3, 0.16f, 30}, {4, 0.06f, 30}, {5, 0.03f, 30}};
inline constexpr Partial woodPartials[]{{1, 1, 0.14f}, {2.6f, 0.3f, 0.06f}, {4.9f, 0.1f, 0.03f}};
inline constexpr Partial flutePartials[]{{1, 1, 14}, {2, 0.14f, 9}, {3, 0.09f, 7}, {4, 0.02f, 5}};
// A small bronze bell: a hum below the stroke, a minor third above it, and metal on top.
inline constexpr Partial bellPartials[]{{0.5f, 0.4f, 3.4f},  {1, 1, 2.6f},     {1.2f, 0.45f, 1.9f},
                                        {1.5f, 0.2f, 1.4f},  {2, 0.35f, 1.1f}, {2.67f, 0.16f, 0.6f},
                                        {4.1f, 0.08f, 0.25f}};

inline constexpr Instrument chime{chimePartials, 0.004f, 0, 0.0006f};
inline constexpr Instrument harp{harpPartials, 0.006f, 0, 0.0004f};
inline constexpr Instrument strings{stringPartials, 1.4f, 1.8f, 0.0022f};
inline constexpr Instrument flute{flutePartials, 0.07f, 0.22f, 0.0005f};
inline constexpr Instrument wood{woodPartials, 0.002f, 0};
inline constexpr Instrument bell{bellPartials, 0.003f, 0, 0.0008f};

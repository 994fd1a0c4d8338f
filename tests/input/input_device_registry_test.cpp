/*
 * Checks that a device is active when its entry begins with 1; the second number doesn't matter,
 * and places outside are inactive.
 */
#include "game/input/input_device_registry.h"

#include <gtest/gtest.h>

namespace mirelane {
namespace {

TEST(InputDeviceRegistry, OnlyAKnownDeviceWithStatusOneIsActive) {
    const InputDeviceRegistry devices{{{1, 0}, {0, 1}, {2, 1}, {1, 7}}};
    for (int device = -1; device <= 4; ++device)
        EXPECT_EQ(devices.IsActive(device), device == 0 || device == 3);
}

}  // namespace
}  // namespace mirelane

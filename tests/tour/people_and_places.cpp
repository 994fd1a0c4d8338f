/*
 * Registers the windows of people, places and songs. The rows of the people are computed, as each
 * needs its own number of steps along the cards.
 */
#include <string>

#include "tests/tour/tour.h"

namespace mirelane::tour {
namespace {

/// Along the row of cards the shorter way, and into the window of one.
Row Person(int card) {
    constexpr int cards = 11;
    // The row is a ring: card 5 takes 5 steps right, card 6 takes 11 - 6 = 5 left, card 10 just
    // one left, and card 0 none.
    const bool rightwards = card <= cards / 2;
    const auto steps = static_cast<std::size_t>(rightwards ? card : cards - card);
    Route pointer(steps, rightwards ? "next" : "previous");
    Route others(steps, rightwards ? InputButton::Right : InputButton::Left);
    pointer.emplace_back("middle");
    others.emplace_back(InputButton::South);
    return {"person-" + std::to_string(card), "people", {ByHand(pointer, others)}};
}

const Rows peopleAndPlaces{
    {"people", "village", {"page1/people"}},
    Person(0),
    Person(1),
    Person(2),
    Person(3),
    Person(4),
    Person(5),
    Person(6),
    Person(7),
    Person(8),
    Person(9),
    Person(10),
    {.name = "person-about", .from = "person-0", .there = {"tab1"}, .backTo = "people", .window = "person-0"},
    {"places", "village", {"page1/places"}},
    {"songs", "boathouse", {"page2/songs"}},
};

}  // namespace
}  // namespace mirelane::tour

#pragma once

#include <algorithm>
#include <concepts>
#include <functional>
#include <initializer_list>
#include <string>
#include <utility>
#include <vector>

#include "tests/support/walker.h"

/// The tour: a row for each window says how a player gets there and back. Each family of windows has a file
/// here with its rows:
///
///     const Rows village{
///         {"people", "village", {"page1/people"}},
///         {"person-0", "people", {"card-0"}},
///     };
namespace mirelane::tour {

/// One thing that the player does.
struct Move {
    /// Chooses the thing of that name.
    Move(const char* thing) : Move(std::string(thing)) {}
    Move(std::string thing) : make([thing = std::move(thing)](Walker& walker) { walker.Choose(thing); }) {}
    Move(InputButton button) : make([button](Walker& walker) { walker.Press(button); }) {}
    /// Anything else.
    Move(std::invocable<Walker&> auto make) : make(std::move(make)) {}

    std::function<void(Walker&)> make;
};
using Route = std::vector<Move>;

inline void Follow(const Route& route, Walker& walker) {
    for (const Move& move : route) move.make(walker);
}

/// Where pointer and finger go another way than keys and pad, as in a screen that keeps a cursor of its own.
inline Move ByHand(Route pointer, Route others) {
    return [=](Walker& walker) { Follow(walker.Points() ? pointer : others, walker); };
}
/// A button that leads straight there. Whoever has the pointer reaches for the key.
inline Move Shortcut(Key key, PadButton pad) {
    return [=](Walker& walker) {
        walker.Hold(walker.options.hand == Hand::Pad ? Input::Button(pad) : Input::Button(key));
    };
}
/// For a window that no other one leads to yet.
inline Move OpenByName(std::string window) {
    return [=](Walker& walker) { walker.Open(window); };
}

struct Row {
    /// Of the window, and of its picture.
    std::string name;
    /// The row where its way begins; none for the boot.
    std::string from;
    Route there;
    /// Empty where there is no way back. Otherwise the walk goes on with the way back of the row that it
    /// leads to.
    Route back = {InputButton::East};

    /// Where that is not `from`.
    std::string backTo = {};
    /// Where it is not the row's name, as for a window with several rows.
    std::string window = {};
    /// From the window's opening to its picture.
    int frames = 120;
};

/// Adds them to the tour.
struct Rows {
    Rows(std::initializer_list<Row> rows) { All().insert(All().end(), rows); }

    static std::vector<Row>& All() {
        static std::vector<Row> all;
        return all;
    }
};

inline const Row& RowNamed(const std::string& name) {
    const auto row = std::ranges::find(Rows::All(), name, &Row::name);
    if (row == Rows::All().end()) throw Error("the tour has no row " + name);
    return *row;
}

inline const std::string& WindowOf(const Row& row) { return row.window.empty() ? row.name : row.window; }

inline std::string NameForTest(std::string name) {
    std::ranges::replace(name, '-', '_');
    return name;
}

/// From the boot, or from a row that lies on the way.
inline void WalkTo(const Row& row, Walker& walker, const Row* here = nullptr) {
    if (&row == here) return;
    if (!row.from.empty()) WalkTo(RowNamed(row.from), walker, here);
    Follow(row.there, walker);
    walker.WaitForWindow(WindowOf(row));
}

/// As far as there is a way; gives the row where it ends.
inline const Row& WalkBackFrom(const Row& row, Walker& walker) {
    if (row.back.empty()) return row;
    Follow(row.back, walker);
    const Row& next = RowNamed(row.backTo.empty() ? row.from : row.backTo);
    if (WindowOf(next) != WindowOf(row)) walker.WaitUntilClosed(WindowOf(row));
    walker.WaitForWindow(WindowOf(next));
    return WalkBackFrom(next, walker);
}

inline bool LiesBehind(const Row& row, const std::string& name) {
    return row.from == name || (!row.from.empty() && LiesBehind(RowNamed(row.from), name));
}

/// The rows that one run of the game can walk one after the other, each from where the last one ended. The
/// first one passes boot and logo, and the last one has no way back.
inline std::vector<const Row*> WholeTour() {
    std::vector<const Row*> rows{&RowNamed("first-language"), &RowNamed("quit"), &RowNamed("start-menu")};
    for (const Row& row : Rows::All())
        if (LiesBehind(row, "start-menu") && !row.back.empty()) rows.push_back(&row);
    rows.push_back(&RowNamed("wait"));
    return rows;
}

}  // namespace mirelane::tour

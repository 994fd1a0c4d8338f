/*
 * Adds to Walker the ways through the options menu: opening it, turning a slider, pressing a
 * button in a row, resetting a page and leaving. The same calls work with a pointer, keys or a
 * pad, as the player's options say. Changes go to the menu's working store first, and Leave waits
 * for the saving, so that another player can start from what was kept.
 */
#pragma once

#include <string>
#include <string_view>
#include <utility>

#include "game/platform/saves/platform_save_data.h"
#include "game/platform/saves/system_data_saver.h"
#include "game/screens/backdrops/effect_manager.h"
#include "game/screens/options/options_menu_screen.h"
#include "tests/support/walker.h"

namespace mirelane {

/// Somebody who changes the options.
class OptionsPlayer : public Walker {
public:
    using Walker::Walker;

    static Ref<OptionsMenuScreen> Menu() { return Scene::Find<OptionsMenuScreen>(); }
    // Holds while the menu is open; before and after there is none to look into.
    static ParameterStore& Working() { return *Menu()->workingStore; }
    template <class Control>
    static Control& ControlOf(std::string_view row) {
        return *Find(row)->GetComponent<Control>();
    }

    /// From the start menu.
    void OpenOptions() {
        WaitForTitle();
        if (EffectManager::GetSelectedName().empty()) EffectManager::SelectFirst();  // as a first start does
        if (StartMenuScreen::FindOpen()->WaitsForStart()) Hold(Key::Enter);
        WaitForTitle();
        Choose("page0/options");
        WaitForMenu();
    }
    void WaitForMenu() {
        StepUntil([] { return Menu() && Menu()->IsInteractive(); });
        Settle();
    }
    /// Until all is on disk.
    void Leave() {
        Back();
        // The menu may be gone while a save is still being written, so both savers have to be idle
        // too.
        StepUntil([] { return !Menu() && !SystemDataSaver::IsBusy() && !PlatformSaveData::IsBusy(); });
        Settle();
    }

    /// A slider or a stepper, by so many steps; back when negative.
    void Nudge(const std::string& row, int steps) {
        // Keys and pad change the row that has the cursor; a pointer needs no cursor and clicks
        // the row's own arrows. Nudge("music", -3) is three clicks on "music/less" or three
        // presses of Left.
        if (options.hand != Hand::Pointer) GoTo(row);
        for (int i = 0; i < std::abs(steps); ++i) {
            if (options.hand == Hand::Pointer)
                Click(row + (steps < 0 ? "/less" : "/more"));
            else
                Press(steps < 0 ? InputButton::Left : InputButton::Right);
        }
    }
    /// One of the buttons of a row.
    void Set(const std::string& row, const std::string& button) {
        if (options.hand == Hand::Pointer) return Click(row + "/" + button);
        GoTo(row);
        // The cursor is a child of the button it is on. Four presses at most, so that a button it
        // does not reach cannot hang the test.
        for (int i = 0; i < 4 && !Find(row + "/" + button + "/cursor"); ++i) Press(InputButton::Right);
        Press(InputButton::South);
    }
    void ResetPage() {
        Choose("reset");
        // A reset asks first, and the menu takes input again after the answer.
        SayYes();
        WaitForMenu();
    }
};

}  // namespace mirelane

#include "engine/input/input.h"
#include "engine/prefab/prefab.h"
#include "game/core/advance_api.h"
#include "tests/builtins/builtin_test.h"
#include "tests/support/content_bundle.h"
#include "tests/support/dispatcher_driver.h"

namespace mirelane {
namespace {

TEST_F(BuiltinTest, EachButtonHasItsBit) {
    Add<UpdateDispatcher>();
    Add<DispatcherDriver>();
    const auto system = OpenContentBundle("system");
    Instantiate(system->Load<GameObject>("input"));
    Input::Post(Input::Press{Key::F1});  // the player takes the keyboard
    Step(3);

    const std::pair<Key, int> bits[] = {{Key::M, 0x1},          {Key::Enter, 0x4000}, {Key::Escape, 0x2000},
                                        {Key::H, 0x8000},       {Key::L, 0x1000},     {Key::A, 0x40},
                                        {Key::Backspace, 0x80}, {Key::S, 0x200}};
    for (const auto& [key, bit] : bits) {
        Input::Post(Input::Press{key});
        Step();
        EXPECT_EQ(Run("Note(GetInputButtons(0, 0)) Note(GetInputButtons(0, 5))"), std::to_string(bit) + " 0");
        Input::Post(Input::Release{key});
        Step();
    }
}

TEST_F(BuiltinTest, ScriptsDecideWhatThePlayerMayDo) {
    Run("SetAdvanceOption(2, 1) SetAdvanceOption(4, 1) SetAdvanceOption(5, 1) SetAdvanceOption(8, 1)");
    EXPECT_FALSE(AdvanceApi::IsBacklogEnabled());
    EXPECT_FALSE(AdvanceApi::IsInputEnabled());
    EXPECT_FALSE(AdvanceApi::IsMenuWindow2Enabled());
    EXPECT_TRUE(AdvanceApi::IsMenuWindow1Enabled());
    EXPECT_TRUE(AdvanceApi::IsReturnHoldEnabled());

    AdvanceApi::SetAutoRunning(true);
    Run("SetAdvanceOption(3, 1) SetAdvanceMode(2) Note(GetAdvanceModeActive())");
    EXPECT_FALSE(AdvanceApi::IsAutoRunning());
    EXPECT_TRUE(AdvanceApi::IsInputEnabled());
}

}  // namespace
}  // namespace mirelane

/*
 * Checks that variables set in one type can be read in another, and which settings count as being
 * at their default. Each case is a script whose notes are compared with the expected text.
 */
#include "game/core/game_main.h"
#include "game/foundation/parameters.h"
#include "game/platform/system_manager.h"
#include "tests/builtins/builtin_test.h"

namespace mirelane {
namespace {

TEST_F(BuiltinTest, VariablesKeepEveryType) {
    // Scopes 1 and 2 reach the same variables. Reading a float as a whole number cuts towards
    // zero, so -2.75 gives -2; a string gives 0, and a flag set with 5 reads as 1.
    const std::pair<const char*, const char*> cases[] = {
        {"SetVariableInt(1, 0, 7) Note(GetVariableInt(2, 0)) NoteFloat(GetVariableFloat(1, 0))", "7 7"},
        {"SetVariableFloat(2, 1, -2.75) Note(GetVariableInt(1, 1)) NoteFloat(GetVariableFloat(1, 1))",
         "-2 -2.75"},
        {"SetVariableString(1, 2, \"Ann\") NoteText(GetVariableString(1, 2)) Note(GetVariableInt(1, 2))",
         "'Ann' 0"},
        {"SetVariableFlag(1, 9, 5) Note(GetVariableFlag(1, 9)) SetVariableFlag(1, 9, 0) "
         "Note(GetVariableFlag(1, 9))",
         "1 0"},
        // Nobody's, and the installation's without a system manager.
        {"SetVariableInt(3, 0, 7) SetVariableInt(-1, 0, 7) SetVariableInt(0, 0, 7) Note(GetVariableInt(3, "
         "0)) "
         "NoteText(GetVariableString(0, 0)) Note(GetVariableInt(1, 4000))",
         "0 '' 0"},
    };
    for (const auto& [source, noted] : cases) EXPECT_EQ(Run(source), noted) << source;
}

TEST_F(BuiltinTest, SettingsAtDefault) {
    EXPECT_EQ(Run("Note(IsSettingAtDefault(0)) Note(IsSettingAtDefault(4))"), "1 0");

    Add<GameMain>().settingKeys.styleTextBKey = "name";
    Add<ParameterService>();
    // Only the key for setting 1 has a changed value, so its answer turns to 0 while 0 and 2 stay
    // at 1.
    Parameters::SetString("name", "Ann");
    EXPECT_EQ(Run("Note(IsSettingAtDefault(0)) Note(IsSettingAtDefault(1)) Note(IsSettingAtDefault(2)) "
                  "Note(IsSettingAtDefault(3))"),
              "1 0 1 0");
}

}  // namespace
}  // namespace mirelane

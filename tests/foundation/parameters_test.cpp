/*
 * Checks that the player's values and the defaults of the ParameterService stay separate after the
 * start, and that reading a save fills its gaps from the defaults.
 */
#include "game/foundation/parameters.h"

#include "tests/support/engine_test.h"

namespace mirelane {
namespace {

using ParametersTest = EngineTest;

TEST_F(ParametersTest, DefaultsAndThePlayersValuesChangeApart) {
    // Created asleep so that the defaults are in place before the component enters the scene.
    GameObject& object = GameObject::NewAsleep("parameters");
    object.AddComponent<ParameterService>().defaults = {{"speed", ParameterType::Int, 3}};
    object.EnterScene();
    EXPECT_EQ(Parameters::GetInt("speed"), 3);

    Parameters::SetInt("speed", 4);
    Parameters::SetDefaultInt("speed", 5);
    // Setting a default for a key that the service does not list adds nothing, hence the 0 below.
    Parameters::SetDefaultInt("unknown", 6);
    EXPECT_EQ(Parameters::GetInt("speed"), 4);
    EXPECT_EQ(Parameters::GetDefaultInt("speed"), 5);
    EXPECT_EQ(Parameters::GetDefaultInt("unknown"), 0);
}

TEST_F(ParametersTest, AnOptionThatCameLaterThanTheSaveHasItsDefault) {
    GameObject& object = GameObject::NewAsleep("parameters");
    object.AddComponent<ParameterService>().defaults = {{"speed", ParameterType::Int, 3},
                                                        {"volume", ParameterType::Int, 8}};
    object.EnterScene();
    ByteStreamWriter writer(100);
    // The save knows "speed" alone, so "volume" has to come from the defaults.
    writer.Value(ParameterStore({{"speed", ParameterType::Int, 4}}));
    ByteStreamReader reader(writer.Written());
    Parameters::ReadStore(reader);
    EXPECT_EQ(Parameters::GetInt("speed"), 4);
    EXPECT_EQ(Parameters::GetInt("volume"), 8);
}

}  // namespace

}  // namespace mirelane

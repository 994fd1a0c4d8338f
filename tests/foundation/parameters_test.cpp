#include "game/foundation/parameters.h"

#include "tests/support/engine_test.h"

namespace mirelane {
namespace {

using ParametersTest = EngineTest;

TEST_F(ParametersTest, DefaultsAndThePlayersValuesChangeApart) {
    GameObject& object = GameObject::NewAsleep("parameters");
    object.AddComponent<ParameterService>().defaults = {{"speed", ParameterType::Int, 3}};
    object.EnterScene();
    EXPECT_EQ(Parameters::GetInt("speed"), 3);

    Parameters::SetInt("speed", 4);
    Parameters::SetDefaultInt("speed", 5);
    Parameters::SetDefaultInt("unknown", 6);
    EXPECT_EQ(Parameters::GetInt("speed"), 4);
    EXPECT_EQ(Parameters::GetDefaultInt("speed"), 5);
    EXPECT_EQ(Parameters::GetDefaultInt("unknown"), 0);
}

}  // namespace

}  // namespace mirelane

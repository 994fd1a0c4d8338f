/*
 * Looks shaders up by key and registers further keys, once a ShaderRegistry component exists in
 * the scene. Capitals matter, and two keys may share a shader.
 */
#include "game/resources/shader_registry.h"

#include "tests/support/engine_test.h"

namespace mirelane {
namespace {

using ShaderRegistryTest = EngineTest;

TEST_F(ShaderRegistryTest, AKeyKeepsItsFirstShader) {
    GameObject::New("shaders").AddComponent<ShaderRegistry>();
    const auto wipe = ShaderRegistry::Get("wipe");
    ASSERT_TRUE(wipe);
    EXPECT_EQ(ShaderRegistry::Get("wipe-state"), wipe);
    EXPECT_FALSE(ShaderRegistry::Get("Wipe"));
    EXPECT_TRUE(ShaderRegistry::RegisterByName("mine", "wipe"));
    // The key is taken, so this changes nothing and returns false. A shader that does not exist
    // throws instead.
    EXPECT_FALSE(ShaderRegistry::RegisterByName("mine", "sprite"));
    EXPECT_EQ(ShaderRegistry::Get("mine"), wipe);
    EXPECT_THAT([] { ShaderRegistry::RegisterByName("lost", "no such shader"); },
                testing::ThrowsMessage<StateError>(testing::HasSubstr("lost")));
}

}  // namespace
}  // namespace mirelane

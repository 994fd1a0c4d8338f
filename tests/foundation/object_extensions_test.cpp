/*
 * Checks that empty pointers, empty optionals and references to destroyed objects count as null,
 * while plain values such as 0 do not.
 */
#include "game/foundation/utilities/object_extensions.h"

#include <optional>
#include <string>

#include "tests/support/engine_test.h"

namespace mirelane {
namespace {

using ObjectExtensionsTest = EngineTest;
using namespace ObjectExtensions;

TEST_F(ObjectExtensionsTest, WhatWasDestroyedIsNull) {
    const Ref<GameObject> object = &GameObject::New("object");
    EXPECT_TRUE(IsNotNull(object));
    Destroy(object);
    // The step lets the destruction happen before the reference is asked.
    Step();
    EXPECT_TRUE(IsNull(object));
    EXPECT_TRUE(IsNull(std::optional<int>()) && IsNull(static_cast<int*>(nullptr)));
    EXPECT_FALSE(IsNull(0) || IsNull(std::optional(0)) || IsNull(std::string()));
}

}  // namespace

}  // namespace mirelane

/*
 * Checks that renderers below a root can be switched off together and later put back as they were:
 * false captures and switches off, true restores and empties the record.
 */
#include "game/foundation/utilities/saved_object_states.h"

#include "engine/pictures/renderer.h"
#include "tests/support/engine_test.h"

namespace mirelane {
namespace {

using SavedObjectStatesTest = EngineTest;

TEST_F(SavedObjectStatesTest, BringsEachRendererBackToWhatItWas) {
    GameObject& root = GameObject::New("root");
    const auto add = [&] {
        return &GameObject::New("child", &root.GetTransform()).AddComponent<MeshRenderer>();
    };
    MeshRenderer *on = add(), *off = add(), *inactive = add(), *gone = add();
    off->SetEnabled(false);
    inactive->gameObject->SetActive(false);

    RendererEnabledStates states;
    // Restoring before a capture must change nothing.
    states.CaptureOrRestore(root, true);
    EXPECT_TRUE(on->IsEnabled());
    states.CaptureOrRestore(root, false);
    EXPECT_FALSE(on->IsEnabled());
    EXPECT_FALSE(off->IsEnabled());
    // A renderer on an inactive object is left out of the capture and stays enabled.
    EXPECT_TRUE(inactive->IsEnabled());

    off->SetEnabled(true);  // in between; a second capture must not take this for its state
    states.CaptureOrRestore(root, false);
    EXPECT_FALSE(states.IsEmpty());
    // The record still knows this renderer, so restoring has to pass over destroyed ones.
    Destroy(gone);
    Step();
    states.CaptureOrRestore(root, true);
    EXPECT_TRUE(on->IsEnabled());
    EXPECT_FALSE(off->IsEnabled());
    EXPECT_TRUE(states.IsEmpty());
}

}  // namespace
}  // namespace mirelane

#pragma once

#include "engine/tasks/task.h"
#include "game/core/scene/controller_link.h"

// Two windows that are no more than a question over the paused story, and what follows from a yes.
namespace mirelane {

/// Back to where this part of the story began.
class SceneExitFlow final : public ControllerLinkView {
public:
    void FindItemGroup() override;
    void Start() override { Run(); }
    void OnDestroy() override;

private:
    Task<> Run();
};

/// On to where the next part begins: the story runs there unseen.
class RecordRestoreFlow final : public ControllerLinkPanel {
public:
    bool restored = false;

    void Start() override { Run(); }

private:
    Task<> Run();
    Task<> RunAhead();
};

}  // namespace mirelane

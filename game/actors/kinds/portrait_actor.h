#pragma once

#include "game/actors/face/face_blink.h"
#include "game/actors/face/lip_sync.h"
#include "game/actors/kinds/portrait_definition.h"
#include "game/actors/scene_object.h"
#include "game/audio/speaker.h"

namespace mirelane {

/// Somebody who speaks. The portrait is laid together from the pictures of all its resources, and its eyes
/// and mouth move. The bundle `mira` holds:
///
/// | asset | |
/// |---|---|
/// | `mira` | the picture, with open eyes and a closed mouth |
/// | `mira-portrait` | the definition |
/// | `mira-eyes0`, ... | what the eyes' part of the picture looks like, from open to closed |
/// | `mira-mouth0`, ... | the same for the mouth, from closed to open |
class PortraitActor final : public SceneObject, public ISpeaker {
public:
    /// People stand on their feet.
    PortraitActor() : SceneObject(DisplayKind::Portrait, {0.5f, 0, 0}) { fitToTexture = false; }

    PortraitDefinition definition;

    /// Lays the pictures of the further resources over this one.
    void Compose(const Ref<Texture>& picture);
    void Relayout() { RefreshTextureSize(); }
    /// The picture of a resource; null for one that isn't there.
    Ref<Texture> GetPartTexture(int index);

    /// 0 blinks, 1 keeps the eyes open, 2 closed.
    void SetBlinkMode(int mode);
    /// Whether the next voice moves the mouth; the one after it does again.
    void SetLipSyncArmed(bool armed);
    bool IsOnStage() override { return activated && revealRequested; }
    void SetLipSyncVoice(LipSync::Voice voice) override;

    void WriteState(ByteStreamWriter& writer) override;
    void ReadState(ByteStreamReader& reader) override;

protected:
    void Initialise() override;
    void ApplyLoadedAsset(const Ref<Texture>& picture) override { Compose(picture); }
    void FitTo(Vector2 pixels) override;
    bool Run() override;

private:
    using Frames = std::vector<Ref<Texture>>;

    void LoadDefinition();
    void LoadFrames(FaceFrames& face, Frames& frames, std::string_view part, int count) const;
    void ShowFrame(const FaceFrames& face, const Frames& frames, const PortraitPart& place) const;

    Ref<FaceBlink> blink;
    Ref<LipSync> mouth;
    Frames eyeFrames, mouthFrames;
    bool lipSyncArmed = true;
};

/// The registry's name for this kind of actor.
using RegistryGraphicC = PortraitActor;

}  // namespace mirelane

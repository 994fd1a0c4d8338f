/*
 * Builds a speaker's portrait from its resources and keeps the eyes and mouth moving on it. A
 * loaded picture goes through Compose, which binds it, blits the further parts over it and then
 * reads the definition for the pivot, the places of eyes and mouth and their frames. After that
 * Run steps the blink and the lip sync, and copies a frame into the shown texture only when one of
 * them has changed. Both components are fetched in Initialise, which has to come before a
 * definition is loaded.
 */
#include "game/actors/kinds/portrait_actor.h"

#include "engine/assets/data_asset.h"
#include "engine/scene/transform.h"
#include "game/core/system_api.h"
#include "game/resources/shader_registry.h"

namespace mirelane {
namespace {

const Registered<PortraitActor> registeredPortraitActor;

/// Portraits appear larger than their pixels.
constexpr float enlargement = 1.5f;

}  // namespace

void PortraitActor::Initialise() {
    SceneObject::Initialise();
    blink = RequireComponent<FaceBlink>(*this);
    mouth = RequireComponent<LipSync>(*this);
}

// The picture.

Ref<Texture> PortraitActor::GetPartTexture(int index) {
    return index >= 0 && index < std::ssize(Resources()) ? TakePicture(At(Resources(), index)) : nullptr;
}

void PortraitActor::Compose(const Ref<Texture>& picture) {
    BindRenderTexture(picture);
    const auto material = MakeOwned<Material>(ShaderRegistry::Get("portrait-part"));
    // Starts at 1, since the picture bound above stands for resource 0.
    for (int part = 1; part < std::ssize(Resources()); ++part)
        if (const auto overlay = GetPartTexture(part)) view->Copy().Blit(overlay, material);
    // Comes before the definition is read, so that a portrait without one keeps a centred pivot.
    Settle(picture->Size(), {0.5f, 0.5f});
    LoadDefinition();
}

void PortraitActor::FitTo(Vector2 pixels) {
    // A picture of 200 by 400 pixels at size 1 is shown as 300 by 600.
    const Vector2 shown = pixels * GetSize().XY() * enlargement;
    baseSize = {shown, 1};
    view->transform->SetLocalScale({shown / RendererView::pixelsPerUnit, 1});
    FillParent(shown / RendererView::pixelsPerUnit);
}

void PortraitActor::LoadDefinition() {
    const ResourceEntry& entry = Resources().front();
    const std::string name = entry.FileName() + "-portrait";
    const auto data = entry.handle->LoadAsset<DataAsset>(name);
    if (!data) return;
    definition = PortraitDefinition::Read(data->bytes, name);
    // One is added to the stored width: 511 makes 512, and a pivotX of 256 then gives 0.5. A
    // stored -1 makes 0, and the check below avoids dividing by it.
    const float width = static_cast<float>(definition.picture.width) + 1;
    if (width > 0) Settle(view->GetTexture()->Size(), {definition.pivotX / width, 0});

    LoadFrames(*blink, eyeFrames, "eyes", definition.eyeFrames);
    LoadFrames(*mouth, mouthFrames, "mouth", definition.mouthFrames);
}

void PortraitActor::LoadFrames(FaceFrames& face, Frames& frames, std::string_view part, int count) const {
    const ResourceEntry& entry = Resources().front();
    frames.clear();
    constexpr int mostFrames = 256;  // a definition may claim any number
    for (int i = 0; i < std::min(count, mostFrames); ++i) {
        const std::string name = entry.FileName() + "-" + std::string(part) + std::to_string(i);
        const auto frame = entry.handle->LoadAsset<Texture>(name);
        // Counted before the push, so that only the first gap in a list is logged.
        const bool isFirstGap = !frame && std::ranges::count(frames, nullptr) == 0;
        if (isFirstGap) Log::Error("there is no picture " + name, this);
        frames.push_back(frame);  // a missing one leaves the face as it is
    }
    // Without frames, as for a count of zero or less, this is 0 and not -1.
    face.lastFrame = std::max(static_cast<int>(frames.size()) - 1, 0);
}

// The face.

bool PortraitActor::Run() {
    if (SystemApi::IsFastForward()) return true;
    blink->Step();
    mouth->Step();
    if (blink->changed) ShowFrame(*blink, eyeFrames, definition.eyes);
    if (mouth->changed) ShowFrame(*mouth, mouthFrames, definition.mouth);
    return true;
}

// The definition counts y from the top, the copy from the bottom: in a picture 600 high, a frame
// 40 high with y 100 goes to 460. A frame that is missing or past the end of its list draws
// nothing, so the face keeps what it shows.
void PortraitActor::ShowFrame(const FaceFrames& face, const Frames& frames, const PortraitPart& place) const {
    const auto picture = view->GetTexture();
    const auto frame = face.frame < std::ssize(frames) ? At(frames, face.frame) : nullptr;
    if (!picture || !frame) return;
    view->CopyTexture(frame, place.x, picture->Height() - frame->Height() - place.y);
}

void PortraitActor::SetBlinkMode(int mode) {
    switch (mode) {
        case 0: return blink->StartAuto();
        case 1: return blink->Open();
        case 2: return blink->Close();
    }
}

void PortraitActor::SetLipSyncArmed(bool armed) {
    lipSyncArmed = armed;
    if (!armed) mouth->Close();
}

void PortraitActor::SetLipSyncVoice(LipSync::Voice voice) {
    // The exchange reads the flag and arms it again in one step: a disarmed mouth gets null for
    // this voice, and the next one moves it.
    mouth->SetVoice(std::exchange(lipSyncArmed, true) ? std::move(voice) : nullptr);
}

// Snapshots.

void PortraitActor::WriteState(ByteStreamWriter& writer) {
    SceneObject::WriteState(writer);
    writer.Value(lipSyncArmed);
}

void PortraitActor::ReadState(ByteStreamReader& reader) {
    SceneObject::ReadState(reader);
    reader.Value(lipSyncArmed);
    if (!lipSyncArmed) mouth->CloseNow();
}

}  // namespace mirelane

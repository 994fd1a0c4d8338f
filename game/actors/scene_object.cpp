/*
 * Carries an actor from the wait for its picture to its end, and lays out, colours and sorts that
 * picture. Unless the end was requested, Step first moves the phase on and then advances shaking,
 * motions, colours and display state, whatever the phase is; LateStep turns the results into the
 * view's colour. Size, pivot and texture meet in FitTo and PlacePicture: the first works out the
 * base size, and the second needs it to shift the picture. A replacing actor and the one it
 * replaces point at each other, so a link has to be cut at both ends.
 */
#include "game/actors/scene_object.h"

#include "engine/scene/transform.h"
#include "game/core/game_main.h"
#include "game/core/system_api.h"
#include "game/effects/camera_rig.h"

namespace mirelane {
namespace {

constexpr int firstFrontList = 16;

/// The list of looks that belongs to a display state which shows.
constexpr std::int32_t stateLooks = 1;

}  // namespace

void SceneObject::Initialise() {
    node = &gameObject->GetOrAddComponent<ViewComponent>();
    tint = &gameObject->GetOrAddComponent<TintSet>();
    motions = &gameObject->GetOrAddComponent<MotionTrackPlayer>();
    Require(view, *this, "view");
    viewFlags.Set(ViewFlag::Shown);
    SetLayer(layer);
    SortedEntryList::AddEntry(sortingIndex, this);
}

// Clears the pointers that the replacing actor and the sorted lists hold to this one, since they
// would outlive it. An actor that this one was still to replace is dismissed.
void SceneObject::Release() {
    if (linkOwner) linkOwner->linkedObject = nullptr;
    DetachChildLink();
    ReleaseResources();
    SortedEntryList::RemoveFromAll(this);
}

// Each frame.

void SceneObject::Step(float dt) {
    if (endRequested) {
        ended = true;
        return;
    }
    StepPhase();
    UpdateOscillation(dt);
    UpdateMotions(dt);
    UpdateColourTracks(dt);
    UpdateDisplayState(dt);
}

void SceneObject::UpdateOscillation(float dt) {
    tint->Step(dt);
    shaking = tint->GetValues();
    // The sum is built anew in each frame, so shaking does not pile up: on a base of 2, shakes of
    // 0.3 and then -0.1 give 2.3 and 1.9.
    view->offset = baseOffset + shaking;
}

void SceneObject::UpdateColourTracks(float dt) {
    colours.Update(dt);
    shade.Update(dt);
}

void SceneObject::LateStep() {
    node->SetColour(highlighted ? Color{1, 0.6f, 0.2f, colours.colour.a} : colours.colour);
    node->SetAlphaFactor(colours.opacity);
    if (!IsInProgress()) return;
    Color shown = node->GetEffectiveColour() * shade.colour;
    // Right below this object the view fades with it anyway.
    if (view->transform->Parent() == transform) shown.a = shade.colour.a;
    view->SetColour(shown);
    if (const auto rig = GameMain::GetMainCameraRig())
        cameraDistance = rig->transform->LocalPosition().z - transform->LocalPosition().z;
    AfterLateUpdate();
}

// Its phases.

void SceneObject::StepPhase() {
    // After a run through the story the picture is still due, and the next line waits for it.
    if (pictureIsDue && phase > Phase::Activating) activated = FetchPicture();
    // Finishing lasts until the next step. RunStep sets it, LateStep still colours the view in
    // that frame, and the step after turns it into Done, from which LateStep leaves the view
    // alone. The test above relies on the order in which the phases are declared.
    switch (phase) {
        case Phase::Preparing: return Prepare();
        case Phase::Activating: return Activate();
        case Phase::Ready: return FinishActivation();
        case Phase::Running: return RunStep();
        case Phase::Finishing:
        case Phase::Done: phase = Phase::Done;
    }
}

void SceneObject::Prepare() {
    if (FetchPicture()) Activate();
}

void SceneObject::Activate() {
    phase = Phase::Activating;
    if (!CanActivate()) return;
    activated = true;
    phase = Phase::Ready;
    FinishActivation();
}

// Needs both `activated` and the request to be revealed, and is tried again in each step until it
// has them. The replaced actor is only hidden here, not dismissed; as TakeLink has cut the link, a
// later DetachChildLink no longer reaches it. Run is first called in the next step.
void SceneObject::FinishActivation() {
    if (!activated || !revealRequested) return;
    if (const auto replaced = TakeLink()) {
        replaced->hidden = true;
        replaced->RefreshVisibility();
        replaced->ReleaseResources();  // others need the room before the next transition ends it
    }
    ActivateView();
    PlacePicture(pivot);
    phase = Phase::Running;
}

void SceneObject::RunStep() {
    if (!Run()) phase = Phase::Finishing;
}

void SceneObject::DeactivateView() {
    view->gameObject->SetActive(false);
    SetShaderIndex(shaderIndex);
}

// The picture.

bool SceneObject::FetchPicture() {
    // pictureIsDue stays set on this way out, which is what makes StepPhase ask again later.
    if (hidden || SystemApi::IsFastForward()) return true;  // nobody would see it
    if (!std::ranges::all_of(resources, &ResourceEntry::IsReady)) return false;
    // Cleared before the attempt, so that a failed load is not repeated in each frame.
    pictureIsDue = false;
    Guard(this, [this] { LoadPicture(); });  // without one the story goes on all the same
    return true;
}

void SceneObject::LoadPicture() {
    if (resources.empty()) return;
    if (const auto picture = TakePicture(resources.front())) ApplyLoadedAsset(picture);
}

void SceneObject::ApplyLoadedAsset(const Ref<Texture>& picture) {
    view->BindTexture(picture, true);
    Settle(picture->Size(), {0.5f, 0.5f});
}

void SceneObject::Settle(Vector2 pixels, Vector2 picturePivot) {
    FitTo(pixels);
    PlacePicture({keepsPivotX ? pivot.x : picturePivot.x, keepsPivotY ? pivot.y : picturePivot.y, pivot.z});
}

void SceneObject::FitTo(Vector2 pixels) { baseSize = {pixels * scaledSize.XY(), 1}; }

void SceneObject::FillParent(Vector2 sizeDelta) {
    if (const auto rectangle = GetComponent<RectTransform>()) {
        rectangle->SetAnchors({0, 0}, {1, 1});
        rectangle->SetSizeDelta(sizeDelta);
    }
}

// The view is placed by its centre, so it moves by the way from the pivot to the centre. With
// pivot (0, 0) and a base size of 200 by 100 that is (100, 50) before the division into units,
// which brings the lower left corner to the object's place. baseSize must be up to date by then.
void SceneObject::PlacePicture(Vector3 newPivot) {
    pivot = newPivot;
    const Vector2 fromCentre = Vector2{0.5f, 0.5f} - pivot.XY();
    view->transform->SetLocalPosition(fromCentre * baseSize.XY() / RendererView::pixelsPerUnit);
    if (const auto rectangle = GetComponent<RectTransform>()) rectangle->SetPivot(pivot.XY());
}

void SceneObject::SetPivot(Vector3 newPivot) {
    keepsPivotX = keepsPivotY = true;
    PlacePicture(newPivot);
}

void SceneObject::SetPivotX(float x) {
    keepsPivotX = true;
    PlacePicture({x, pivot.y, pivot.z});
}

void SceneObject::SetPivotY(float y) {
    keepsPivotY = true;
    PlacePicture({pivot.x, y, pivot.z});
}

// A size of 10 shows a picture at its own pixel size: the scaled size is 1, and 640 pixels stay
// 640. A size of 5 makes them 320.
void SceneObject::SetSize(Vector3 newSize) {
    size = newSize;
    scaledSize = size * 0.1f;
    OnSizeChanged();
}

// Without a picture nothing is laid out yet; the new scale counts once a picture arrives and
// Settle calls FitTo.
void SceneObject::RefreshTextureSize() {
    if (const auto picture = view->GetTexture()) {
        FitTo(picture->Size());
        PlacePicture(pivot);
    }
}

void SceneObject::SetRendererShown(bool on) {
    viewFlags.Set(ViewFlag::Shown, on);
    view->renderer->SetEnabled(on);
}

// Looks.

std::string_view SceneObject::LookOf(int list, int index) const {
    // Lists other than 0 know only three looks, so number 10 is grey in list 0 but plain `state`
    // here. shaderIndex keeps the 10, and switching the display state off brings the grey back.
    if (list != 0) return index == 1 ? "state-add" : index == 3 ? "state-multiply" : "state";
    switch (index) {
        case 1: return "sprite-add";
        case 3: return "sprite-multiply";
        case 10: return "sprite-grey";
        case 11: return "sprite-sepia";
        case 12: return "sprite-negative";
        case 17: return "sprite-blur";
        default: return "sprite";
    }
}

void SceneObject::SetShaderIndex(int index) {
    if (index < 0 || index >= lookCount) return;
    shaderIndex = index;
    ApplyLook(shaderList);
}

void SceneObject::SetDisplayAnimating(bool on) {
    displayState.SetAnimating(on);
    ApplyLook(on ? stateLooks : shaderList);
}

void SceneObject::ApplyLook(int list) {
    view->ApplyShaderByName(LookOf(list, shaderIndex));
    view->materialView->Set(MaterialValue::Amount, 1.0f);
}

// Resources.

void SceneObject::AddResource(const std::string& name) {
    ResourceEntry entry(name);
    if (entry.IsKnown()) resources.push_back(std::move(entry));
}

void SceneObject::SetResource(ResourceEntry entry) {
    resources.clear();
    resources.push_back(std::move(entry));
}

// The place on the stage.

void SceneObject::SetSortingLayer(int list) {
    sortingIndex = list;
    SortedEntryList::AddEntry(list, this);
    // List 15 is still in `scene` and 16 is the first in `front`; -1, for no list, gives `scene`
    // too.
    view->SetSortingLayer(list < firstFrontList ? "scene" : "front");
}

void SceneObject::SetSortingOrder(int order) {
    sortingOrder = order;
    view->renderer->sortingOrder = order;
}

void SceneObject::SetLayer(int newLayer) { layer = gameObject->layer = view->gameObject->layer = newLayer; }

void SceneObject::MoveToBackLayer() {
    if (layer == presentLayer) SetLayer(pastLayer);
}

void SceneObject::RefreshVisibility() {
    if (hidden)
        SetLayer(hiddenLayer);
    else if (viewFlags.Get(ViewFlag::Refreshed))
        MoveToBackLayer();
    else
        viewFlags.Set(ViewFlag::Refreshed);
}

// Replacing and leaving.

void SceneObject::LinkTo(const Ref<SceneObject>& other, bool copy) {
    // What was linked before is dismissed first. The copy below takes the other's present values,
    // not the animations that run on them.
    DetachChildLink();
    linkedObject = other;
    if (!other) return;
    other->linkOwner = this;
    if (!copy) return;
    transform->SetLocalPosition(other->transform->LocalPosition());
    transform->SetLocalRotation(other->transform->LocalRotation());
    transform->SetLocalScale(other->transform->LocalScale());
    SetSize(other->size);
    colours.colour = other->colours.colour;
    colours.opacity = other->colours.opacity;
    shade.colour = other->shade.colour;
    depth = other->depth;
    SetSortingOrder(other->sortingOrder);
    SetSortingLayer(other->sortingIndex);
}

Ref<SceneObject> SceneObject::TakeLink() {
    if (linkedObject) linkedObject->linkOwner = nullptr;
    return std::exchange(linkedObject, nullptr);
}

void SceneObject::DetachChildLink() {
    // TakeLink clears both ends before Dismiss is called, so that nothing it sets off can reach
    // back through linkOwner.
    if (const auto replaced = TakeLink()) replaced->Dismiss(0);
}

}  // namespace mirelane

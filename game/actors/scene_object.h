#pragma once

#include "game/actors/motion/motion_track_player.h"
#include "game/actors/motion/motion_track_set.h"
#include "game/actors/resource_entry.h"
#include "game/actors/sorted_entry_list.h"
#include "game/actors/stage_life.h"
#include "game/actors/views/renderer_view.h"
#include "game/animation/looks/display_state.h"
#include "game/animation/looks/tint_set.h"
#include "game/foundation/variables/flag_set.h"

namespace mirelane {

/// An actor: a picture that scripts place, move and colour. It is made by the registry, which also steps it.
///
/// It gets ready unseen and appears when it is told to, which is with the next line. What it replaces stays
/// on the stage until then.
class SceneObject : public Component, public ISortedEntry, public StageLife {
public:
    std::int32_t slotIndex = -1;  // where scripts find it
    std::int32_t userValue = -1;

    /// Set by the prefab: an object below this one.
    Ref<RendererView> view;

    // How it looks.

    MotionTrackSet colours;   // its colour and opacity
    Ref<ViewComponent> node;  // what they are now, and what comes of them with all above this object
    MotionTrackSet shade;     // multiplies the picture's colour on top of that
    DisplayState displayState;
    bool highlighted = false;  // a developer has picked it

    /// How the picture is drawn: a number from GameMain's table of looks. An unknown one changes nothing.
    void SetShaderIndex(int index);
    std::int32_t GetShaderIndex() const { return shaderIndex; }
    /// Whether the display state shows on the actor. Switching it off ends its animations.
    void SetDisplayAnimating(bool on);

    // Where it stands. Its place, angles and scale are its transform's.

    Ref<MotionTrackPlayer> motions;
    Ref<TintSet> tint;   // shakes the picture
    Vector3 baseOffset;  // moves the picture with the whole stage
    void SetTint(int channel, float amplitude, float duration, float cycles, bool loop) {
        tint->Set(channel, amplitude, duration, cycles, loop);
    }

    /// The point of the picture that stands in the object's place: (0, 0) is its lower left corner.
    void SetPivot(Vector3 newPivot);
    void SetPivotX(float x);
    void SetPivotY(float y);
    Vector3 GetPivot() const { return pivot; }
    void SetSize(Vector3 newSize);
    /// Lays the picture out again, around the present pivot.
    void RefreshTextureSize();
    void SetSizeX(float x) { SetSize({x, size.y, size.z}); }
    void SetSizeY(float y) { SetSize({size.x, y, size.z}); }
    Vector3 GetSize() const { return size; }
    /// The size of the picture. Only a kind that lays itself out from it lets it be set.
    Vector3 GetBaseSize() const { return baseSize; }
    virtual void SetBaseSize(Vector3) {}
    void SetBaseSizeX(float x) { SetBaseSize({x, baseSize.y, baseSize.z}); }
    void SetBaseSizeY(float y) { SetBaseSize({baseSize.x, y, baseSize.z}); }

    // What lies in front. The list has a number from 0 to 19, or none, and then the order stays as it is; the
    // depth orders the actors of one list.

    std::int32_t depth = 0;
    void SetSortingLayer(int list);
    int GetSortingIndex() const { return sortingIndex; }
    float CameraDistance() const override { return cameraDistance; }
    int Depth() const override { return depth; }
    int SortingOrder() const override { return sortingOrder; }
    void SetSortingOrder(int order) override;

    // Motions, by type:
    //
    // | type | moves |
    // |---|---|
    // | 0 to 8 | place, angles, scale: the kinds of the motion player |
    // | 15 to 18 | red, green, blue and alpha of `colours` |
    // | 19 to 21 | red, green and blue of `shade` |
    // | 22 | the opacity: of `colours`, but whether it plays or is paused is asked of `shade` |
    // | 23 to 25 | the display state's values |
    // | 26, 27 | the shaking, to the side and up |
    //
    // A negative type stands for all of them, in questions for any.

    // Numbered as the motion player and the colour sets do it. A missing animation stops what runs.
    void ApplyMotion(int motionKind, std::optional<ValueAnimation> animation);
    void ApplyColourTrackA(int channel, std::optional<ValueAnimation> animation);
    void ApplyColourTrackB(int channel, std::optional<ValueAnimation> animation);

    void StopMotion(int type);
    void SetMotionParam(int type, bool paused);
    bool IsMotionPlaying(int type);
    bool IsMotionPaused(int type);
    /// Keeps a value for a motion to pass through. Only 0 to 8, 15 to 18 and 22 have such a way; with
    /// `restart` it begins anew, where the object is now.
    void RecordMotionKey(int type, float value, bool restart);
    /// Sends the object on all recorded ways.
    void BuildRecordedMotion(std::int32_t mode, std::int32_t uniform, const ValueCurve& timing);

    // Whether it can be seen.

    /// Takes the place of another, which hides when this one appears. With `copy` it begins where and as the
    /// other is.
    void LinkTo(const Ref<SceneObject>& other, bool copy);
    void DetachChildLink() override;

    enum class ViewFlag { Shown = 7, Marked = 8, Refreshed = 9 };
    FlagSet viewFlags{10};
    void SetRendererShown(bool on);
    /// A mark stays on the actor for good: false changes nothing.
    void Mark(bool on) {
        if (on) viewFlags.Set(ViewFlag::Marked);
    }
    bool IsMarked() const { return viewFlags.Get(ViewFlag::Marked); }
    void SetLayer(int newLayer);
    int GetLayer() const { return layer; }
    /// Hides the actor if it was told to hide. From the second call on it belongs to the past picture.
    void RefreshVisibility();
    void MoveToBackLayer();

    // The bundles that the actor needs. Its picture lies in the first one, and is taken once, as soon as all
    // that are listed by then have loaded.

    const std::vector<ResourceEntry>& Resources() const { return resources; }
    void AddResource(const std::string& name);
    void SetResource(ResourceEntry entry);
    void ReleaseResources() { resources.clear(); }

    // These show another picture, the second one a copy to draw into. The base size stays.
    void BindTexture(const Ref<Texture>& picture) { view->BindTexture(picture, fitToTexture); }
    void BindRenderTexture(const Ref<Texture>& picture) { view->BindRenderTexture(picture, fitToTexture); }

    // For the registry.

    void Step(float dt);
    void LateStep();
    /// False once the actor is done, which keeps its last colours from then on.
    bool IsInProgress() const { return phase != Phase::Done; }
    /// Hides the actor until it is revealed.
    void DeactivateView();

    // What scripts see.

    DisplayKind Kind() const override { return kind; }
    float GetProperty(int property) const override;
    void SetProperty(int property, float value) override;
    std::int32_t GetUserValue() const override { return userValue; }

    /// The state begins with the kind and the names of the resources. Those were read when the object was
    /// made, and `ReadState` goes on behind them.
    void WriteState(ByteStreamWriter& writer) override;
    virtual void ReadState(ByteStreamReader& reader);

    void Awake() final { Initialise(); }
    void OnDestroy() final { Release(); }
    static void Describe(auto& v) { v.Field("view", &SceneObject::view); }

protected:
    /// The actor has this pivot until its picture comes.
    explicit SceneObject(DisplayKind kind, Vector3 startPivot = {0.5f, 0.5f, 0})
        : kind(kind), startPivot(startPivot) {}

    // What the kinds do in their own way.

    virtual void Initialise();
    virtual void Release();
    /// Its resources are there: shows the picture of the first one.
    virtual void ApplyLoadedAsset(const Ref<Texture>& picture);
    /// Works out the base size, and what else follows from a picture of that many pixels.
    virtual void FitTo(Vector2 pixels);
    virtual void OnSizeChanged() { RefreshTextureSize(); }
    /// Whether the actor may appear: asked in each frame once its picture is there, until it agrees.
    virtual bool CanActivate() { return true; }
    /// The work of each frame in which the actor can be seen, until it answers false.
    virtual bool Run() { return true; }
    virtual void AfterLateUpdate() {}
    /// The shader for a number from the table of looks, in one of four lists of them.
    virtual std::string_view LookOf(int list, int index) const;

    Ref<Texture> TakePicture(const ResourceEntry& entry) { return entry.TakePicture(decodedPictures); }
    /// Fits to a new picture. Its pivot counts on each axis that neither a script nor a saved state has set.
    void Settle(Vector2 pixels, Vector2 picturePivot);
    void FillParent(Vector2 sizeDelta);

    bool fitToTexture = true;   // its view takes the size of what is bound
    Vector3 baseSize{1, 1, 1};  // of the picture; its pivot is worked out with it

private:
    enum class Phase { Preparing, Activating, Ready, Running, Finishing, Done };
    static constexpr int lookListCount = 4, lookCount = 25;

    // Its phases. Each of the first three goes on into the next as soon as it can.
    void StepPhase();
    void Prepare();
    void Activate();
    void FinishActivation();
    void RunStep();

    // What moves in each of them.
    void UpdateOscillation(float dt);
    void UpdateMotions(float dt) { motions->Step(dt); }
    void UpdateColourTracks(float dt);
    void UpdateDisplayState(float dt) { displayState.AdvanceOne(dt, *view->materialView); }

    /// False while the story has to wait for it.
    bool FetchPicture();
    void LoadPicture();
    void ActivateView() { view->gameObject->SetActive(true); }
    Ref<SceneObject> TakeLink();
    void ApplyLook(int list);
    void PlacePicture(Vector3 newPivot);

    template <class Visit>
    void VisitMotion(int type, bool asks, Visit visit);
    template <class Stream>
    void Serialise(Stream& s);

    const DisplayKind kind;
    bool pictureIsDue = true;  // it has not been taken yet
    Phase phase = Phase::Preparing;

    std::int32_t shaderIndex = 0, shaderList = 0;
    Vector3 size{1, 1, 1}, scaledSize{0.1f, 0.1f, 1};
    const Vector3 startPivot;
    Vector3 pivot = startPivot;
    bool keepsPivotX = false, keepsPivotY = false;  // when a picture arrives
    Vector3 shaking;

    std::int32_t sortingIndex = -1, sortingOrder = 0, layer = presentLayer;
    float cameraDistance = 0;

    Ref<SceneObject> linkedObject;  // what this one replaces
    Ref<SceneObject> linkOwner;     // what replaces this one
    std::vector<ResourceEntry> resources;
    std::vector<Owned<Texture>> decodedPictures;
};

}  // namespace mirelane

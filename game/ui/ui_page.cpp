/*
 * Builds a page in a coroutine and carries it through its states. Build waits for the resources,
 * puts a copy of the prefab or a bare group under the root, lays the pointer layers around it and
 * stops at Built; Show, AdvanceTransition and Close take it from there, and Destroy removes the
 * objects. SetState refuses steps back and, from the state reached, sets the input hold and the
 * visibility of the content. What the pages above permit is read along pageAbove, which has to be
 * kept up to date from outside.
 */
#include "game/ui/ui_page.h"

#include <functional>

#include "engine/interface/image.h"
#include "engine/pictures/packed_picture.h"
#include "engine/prefab/prefab.h"
#include "engine/tasks/waits.h"
#include "game/resources/asset_handle.h"
#include "game/ui/ui_page_manager.h"

namespace mirelane {
namespace {

GameObject& MakeRectangle(std::string name, const Ref<GameObject>& parent) {
    GameObject& object =
        GameObject::New(std::move(name), parent ? &parent->GetTransform() : nullptr, GameObject::Kind::Rect);
    auto& rectangle = static_cast<RectTransform&>(object.GetTransform());
    rectangle.SetPivot({0, 0});
    rectangle.Fill();
    return object;
}

/// Catches the pointers without being seen.
GameObject& MakeLayer(std::string name, const Ref<GameObject>& root) {
    GameObject& layer = MakeRectangle(std::move(name), root);
    layer.AddComponent<Image>().color = Color::Clear();
    return layer;
}

}  // namespace

UiPage::UiPage(UiPageOptions options) : options(std::move(options)), root(&MakeRectangle("page", nullptr)) {
    name = "page";
}

UiPage::~UiPage() = default;

Task<> UiPage::BuildAsync() {
    SetState(UiPageState::Building);
    try {
        co_await Build();
    } catch (...) {
        // Left as it was it would keep every other page waiting, and the pointers away.
        Log::Error(MessageOf(std::current_exception()), this);
        SetState(UiPageState::Finished);
    }
}

Task<> UiPage::Build() {
    if (ResourceManager::HasInstance() && !ResourceManager::IsIdle())
        co_await Until(&ResourceManager::IsIdle);
    if (!options.prefab && !options.prefabName.empty()) co_await LoadPrefab();
    if (PackedPicture::IsAnyUnderWay()) co_await Until(std::not_fn(PackedPicture::IsAnyUnderWay));
    MakeContent(loaded ? loaded->asset : options.prefab);
    BuildItemMap();  // what sleeps isn't found
    content->gameObject->SetActive(false);
    content->sortOrder = sortOrder;

    const Task<> ready = content->WaitReadyAsync();
    if (!ready.IsDone()) co_await Until([&] { return !ready.IsRunning(); });  // it ends early with its object
    if (ready.IsDone()) co_await ready;

    MakeLayers();
    fallbackItem = content->defaultItem;
    if (builtCallback && !empty) builtCallback(*content->gameObject);
    built = true;
    // Asked anew during the wait, as hold and the fade may change. A cancel makes the state test
    // false and ends the wait too, which is why the state is looked at again right after.
    const auto mustWait = [this] {
        const bool waitsForFade = !content->buildsDuringFade && UiPageManager::MustWaitForFade(*this);
        return state == UiPageState::Building && (hold || waitsForFade);
    };
    if (mustWait()) co_await Until([&] { return !mustWait(); });
    if (state == UiPageState::Cancelled) {
        SetState(UiPageState::Finished);
        co_return;
    }

    content->gameObject->SetActive(true);
    if (!content->IsAwake()) throw StateError(content->ToText() + " did not wake up");
    BuildItemMap();  // with the items that were added while it slept
    // Built is not a visible state, so this hides the content that was woken just above until
    // Show.
    SetState(UiPageState::Built);
    if (content->fadeInWhenBuilt) UiPageManager::FadeIn(-1);
}

Task<> UiPage::LoadPrefab() {
    // The handle is kept even if no asset came: Build then hands a null prefab to MakeContent,
    // which makes an empty page, and Destroy still releases the handle.
    loaded = MakeOwned<AssetHandle>();
    co_await loaded->LoadAsync(options);
    if (!loaded->asset)
        Log::Warning(
            "the prefab " + options.prefabName + " of " + options.assetName + " is missing or damaged", this);
}

void UiPage::MakeContent(const Ref<GameObject>& prefab) {
    const auto original = prefab ? prefab->GetComponent<UiItemGroup>() : nullptr;
    if (prefab && !original)
        throw StateError("the prefab " + prefab->name + " has no UiItemGroup to be a page");
    if (const auto parent = UiPageManager::GetRootFor(original))
        root->GetTransform().SetParent(&parent->GetTransform());
    if (original) {
        content = &Instantiate(original, &root->GetTransform());
        name = root->name = content->ClassName();
    } else {  // nothing to see, and nothing in the way of others
        empty = true;
        content = &MakeRectangle("empty page", root).AddComponent<UiItemGroup>();
        content->showsPagesBelow = content->letsInputThrough = true;
        content->fadeInWhenBuilt = false;
    }
}

void UiPage::MakeLayers() {
    // In drawing order, around the content.
    if (content->isModal) MakeLayer("backstop", root);
    Ref<GameObject> background;
    if (content->hasBackground) {
        background = &MakeLayer("background", root);
        background->GetComponent<Image>()->raycastTarget = !content->letsInputThrough;
    }
    // A modal content with a background now has the order backstop, background, content; the
    // shield made next comes last and lies over them.
    content->transform->SetSiblingIndex(static_cast<int>(root->GetTransform().ChildCount()));
    shieldLayer = &MakeLayer("shield", root);

    const auto makeCursor = [this](GameObject& layer) {
        const Ref<UiPointerOwner> cursor = &layer.AddComponent<UiPointerOwner>();
        cursor->TryBindPage(*this);
        // The page manager drops the events of a shielded page unless their owner ignores the
        // shield, so without this the shield itself would hear nothing.
        cursor->ignoresShield = &layer == shieldLayer.Get();
        return cursor;
    };
    content->SetCursor(makeCursor(*shieldLayer));
    if (background) content->AddCursor(makeCursor(*background));
    shieldLayer->SetActive(false);
}

void UiPage::BuildItemMap() {
    for (const auto& owner : content->FindAllBelow<UiPageOwner>()) owner->TryBindPage(*this);
    BuildMenuMap(*content->gameObject);
}

// States may be skipped but not taken back: Building to Finished works, Closing to Open returns
// false. The hold is taken once: entering Building raises inputHolds to 1, Built finds it taken
// and leaves it, Open gives it back and Closing takes it again.
bool UiPage::SetState(UiPageState newState) {
    if (newState <= state) return false;
    state = newState;
    const auto [interactive, visible] = UiPageStateInfo::Of(state);
    if (interactive != (inputHolds == 0)) UiPageManager::SetPageInputEnabled(this, interactive);
    // Hiding happens at once; showing is left out while a page above covers this one, and the
    // manager's UpdateLayering makes up for it later.
    if (visible != IsContentShown() && (!visible || IsVisibleThroughAbove())) SetContentShown(visible);
    if (state == UiPageState::Open) Tell(UiPageChange::Opened);
    return true;
}

bool UiPage::Show() {
    if (state == UiPageState::Built) return SetState(UiPageState::Opening);
    Cancel();
    return false;
}

// A page that is Opening goes straight to Finished and one in Building to Cancelled. An Open one
// gets a transition, unless its content is hidden, when there is nothing to wait for.
bool UiPage::Close() {
    if (state > UiPageState::Open) return false;
    if (state == UiPageState::Open) {
        SetState(UiPageState::Closing);
        if (!IsContentShown()) SetState(UiPageState::Closed);
    } else {
        Cancel();
    }
    return true;
}

void UiPage::Cancel() {
    if (state == UiPageState::Cancelled) return;  // its build finishes it
    SetState(state == UiPageState::Building ? UiPageState::Cancelled : UiPageState::Finished);
}

void UiPage::AdvanceTransition() {
    if (state == UiPageState::Opening && (!content || content->HasOpened())) SetState(UiPageState::Open);
    // Not an else: content that closes its page on hearing Opened may reach Closed in this same
    // call.
    if (state == UiPageState::Closing && (!content || content->HasClosed())) SetState(UiPageState::Closed);
}

void UiPage::Destroy() {
    // Without giving back its holds the page would leave the raycasters off for the others. The
    // count is copied first, as each call lowers inputHolds.
    for (int holds = inputHolds; holds > 0; --holds) UiPageManager::SetPageInputEnabled(this, true);
    if (loaded) loaded->Release(!content || content->releasesAssets);
    engine::Destroy(root);
    // Set directly, since Destroyed is the lowest state and SetState would refuse it.
    state = UiPageState::Destroyed;
    engine::Destroy(this);
}

void UiPage::Tell(UiPageChange change) {
    if (content) Guard(content.Get(), [&] { content->OnPageChange(change); });
}

bool UiPage::IsContentShown() const {
    if (!content) return false;
    return content->stateTables.empty() ? content->gameObject->IsActiveSelf()
                                        : content->stateTables.front()->IsEmpty();
}

void UiPage::SetContentShown(bool shown) {
    if (!content || (shown && !UiPageStateInfo::Of(state).visible)) return;
    if (content->stateTables.empty()) content->gameObject->SetActive(shown);
    for (const auto& table : content->stateTables) table->CaptureOrRestore(*content->gameObject, shown);
}

// The request is remembered apart from the permission: SetShielded(false) while input is not
// allowed leaves the shield on, and SetInputAllowed(true) then takes it off.
void UiPage::SetShielded(bool shielded) {
    shieldRequested = shielded;
    if (shieldLayer) shieldLayer->SetActive(shielded || !inputAllowed);
}

void UiPage::SetInputAllowed(bool allowed) {
    inputAllowed = allowed;
    SetShielded(shieldRequested);
}

bool UiPage::AcceptsInput() const { return shieldLayer && !shieldLayer->IsActiveSelf(); }

bool UiPage::IsVisibleThroughAbove() const { return AllAboveHave(&UiItemGroup::showsPagesBelow); }
bool UiPage::IsReachableThroughAbove() const { return AllAboveHave(&UiItemGroup::letsInputThrough); }

bool UiPage::AllAboveHave(bool UiItemGroup::*option) const {
    for (Ref<UiPage> page = pageAbove; page; page = page->pageAbove)
        if (page->content && !((*page->content).*option)) return false;
    return true;
}

void UiPage::UpdateAboveContentName() {
    UpdateContentName(aboveContentName, pageAbove, UiPageChange::AboveChanged);
}
void UiPage::UpdateBelowContentName() {
    UpdateContentName(belowContentName, pageBelow, UiPageChange::BelowChanged);
}

void UiPage::UpdateContentName(std::string& known, const Ref<UiPage>& neighbour, UiPageChange change) {
    const std::string now(neighbour && neighbour->content ? neighbour->content->ClassName() : "");
    // The old name is replaced before the content is told, so it already reads the new one. A new
    // neighbour of the same class brings no notice.
    if (std::exchange(known, now) != now) Tell(change);
}

GameObject& UiPage::ContentObject() const { return *content->gameObject; }

}  // namespace mirelane

/*
 * Takes pages through their life with UiPageManager: opening, building, lying above each other,
 * closing, and failing on the way. OpenPage and ClosePage return before the work is done, and the
 * frames run by Step carry it on, so the tests check the state right after a call and again some
 * frames later. A Ref to a page or object that has been taken away turns false, which is how its
 * end is seen. What a page does to those below is set by flags on its prefab's group.
 */
#include "engine/tasks/waits.h"
#include "tests/ui/ui_fixture.h"

namespace mirelane {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using enum UiPageState;

TEST_F(UiTest, APageIsBuiltShownAndTakenAway) {
    const auto page = UiPageManager::OpenPage(6, Showing(Prefab()));
    EXPECT_EQ(page->State(), Building);
    // The raycaster is off from the call until the page is open, so no click can reach content
    // that is half built.
    EXPECT_FALSE(raycaster->IsEnabled());
    EXPECT_FALSE(UiPageManager::IsMenuInputEnabled());
    EXPECT_FALSE(UiPageManager::IsPageOpen(page));

    Step(4);
    ASSERT_EQ(page->State(), Open);
    EXPECT_TRUE(raycaster->IsEnabled());
    EXPECT_TRUE(page->IsContentShown());
    EXPECT_TRUE(page->AcceptsInput());
    EXPECT_EQ(UiPageManager::FindPageByOwner(page->content), page);
    EXPECT_EQ(page->root->GetTransform().Parent()->gameObject, manager->mainRoot.Get());
    EXPECT_EQ(UiPageManager::GetTopContentName(6), "TestGroup");

    // Kept apart, because the page cannot be asked for its root once it is gone.
    const Ref<GameObject> root = page->root;
    UiPageManager::ClosePage(page->content);
    EXPECT_EQ(page->State(), Closing);
    Step(2);
    EXPECT_FALSE(page);
    EXPECT_FALSE(root);
    EXPECT_TRUE(raycaster->IsEnabled());
}

/// What one page with these settings leaves of the one below.
struct Layering {
    bool showsPagesBelow, letsInputThrough;
};

TEST_F(UiTest, APageHidesAndShieldsThoseBelow) {
    const auto below = Opened(6, Prefab());
    // The two flags work independently: {false, true} hides the page below yet leaves it accepting
    // input, while {true, false} shows it but keeps input away.
    for (const auto& [shows, letsThrough] :
         {Layering{false, false}, {true, false}, {false, true}, {true, true}}) {
        SCOPED_TRACE(testing::Message() << shows << letsThrough);
        TestGroup& prefab = Prefab();
        prefab.showsPagesBelow = shows;
        prefab.letsInputThrough = letsThrough;
        const auto above = Opened(11, prefab);
        EXPECT_EQ(below->IsContentShown(), shows);
        EXPECT_EQ(below->AcceptsInput(), letsThrough);
        EXPECT_TRUE(above->IsContentShown());

        // Who is hidden stands still: that is how a menu pauses the story.
        const int steps = Content(below).steps;
        Step();
        // The bool counts as 0 or 1, so one more step is expected if the page below is shown and
        // none if it is hidden.
        EXPECT_EQ(Content(below).steps, steps + shows);

        // Closing the upper page gives the lower one back both its look and its input, which the
        // next round relies on.
        UiPageManager::ClosePage(above->content);
        Step(2);
        EXPECT_TRUE(below->IsContentShown());
        EXPECT_TRUE(below->AcceptsInput());
    }
}

TEST_F(UiTest, PagesLieInTheirOrder) {
    std::vector<Ref<UiPage>> pages;
    for (int order : {25, 23, 27, 23, -1}) {
        TestGroup& prefab = Prefab();
        prefab.showsPagesBelow = prefab.letsInputThrough = true;
        pages.push_back(Opened(order, prefab));
    }
    std::vector<Ref<UiPage>> fromTop;
    // The walk has to start at the top page, the one of order 27. From there it goes to 25, the
    // newer 23, the older 23, the manager's page and -1, which makes six.
    for (auto page = pages[2]; page; page = page->pageBelow) fromTop.push_back(page);
    // The newer one of an order on top; the manager's empty page above the one that has no order.
    ASSERT_EQ(fromTop.size(), 6u);
    EXPECT_EQ(fromTop[0], pages[2]);
    EXPECT_EQ(fromTop[1], pages[0]);
    EXPECT_EQ(fromTop[2], pages[3]);
    EXPECT_EQ(fromTop[3], pages[1]);
    EXPECT_EQ(fromTop[5], pages[4]);
    // Children of the main root run the other way round: the top page is the last child, and each
    // page further down has an index one lower.
    const int last = static_cast<int>(manager->mainRoot->GetTransform().ChildCount()) - 1;
    for (int i = 0; i < 6; ++i) EXPECT_EQ(At(fromTop, i)->root->GetTransform().SiblingIndex(), last - i);
}

TEST_F(UiTest, ClosedPagesStayWhileAnotherIsBuilt) {
    const auto old = Opened(6, Prefab());
    const auto next = UiPageManager::OpenPage(6, Showing(Prefab()));
    // The hold keeps the new page building however many frames pass. The old page gets as far as
    // Finished in that time, but it is removed only after the hold ends.
    next->hold = true;
    UiPageManager::ClosePage(old->content);
    Step(10);
    EXPECT_EQ(old->State(), Finished);
    next->hold = false;
    Step(3);
    EXPECT_FALSE(old);
    EXPECT_EQ(next->State(), Open);
}

TEST_F(UiTest, LayersLieAroundTheContent) {
    TestGroup& prefab = Prefab();
    prefab.isModal = prefab.hasBackground = true;
    const auto page = Opened(6, prefab);
    std::vector<std::string> names;
    for (const Transform* child : page->root->GetTransform().Children())
        names.emplace_back(child->gameObject->Name());
    EXPECT_THAT(names, ElementsAre("backstop", "background", "screen", "shield"));

    // The screen hears of what happens beside its items: from the background, or from a raised shield.
    EXPECT_EQ(page->content->GetFirstActiveItem()->gameObject->name, "background");
    page->SetInputAllowed(false);
    EXPECT_FALSE(page->AcceptsInput());
    EXPECT_EQ(page->content->GetFirstActiveItem()->gameObject->name, "shield");
    // Lowering the shield does not allow input again; the refusal is kept separately from the
    // layer that catches the clicks.
    page->SetShielded(false);
    EXPECT_FALSE(page->AcceptsInput());
}

class BrokenGroup final : public TestGroup {
public:
    Task<> WaitReadyAsync() override {
        // The wait moves the throw into a later frame, so the error shows up in the course of the
        // build.
        co_await NextFrame();
        throw StateError("no picture for it");
    }
};

TEST_F(UiTest, AFailedBuildKeepsNobodyFromWorking) {
    const auto old = Opened(6, Prefab());
    const auto broken = UiPageManager::OpenPage(6, Showing(Prefab<BrokenGroup>()));
    // A bare picture has no group that could serve as a page's content, so this build fails in
    // another way than the one that throws.
    Image& picture = GameObject::New("no page", nullptr, GameObject::Kind::Rect).AddComponent<Image>();
    UiPageOptions options;
    options.prefab = picture.gameObject;
    const auto groupless = UiPageManager::OpenPage(6, options);
    Step(5);
    EXPECT_THAT(TakeErrors(),
                testing::UnorderedElementsAre(HasSubstr("no picture for it"), HasSubstr("no page")));
    EXPECT_FALSE(broken);
    EXPECT_FALSE(groupless);
    // A failed build has to give the raycaster back, and it must not hold up the closing of other
    // pages as a running build does.
    EXPECT_TRUE(raycaster->IsEnabled());
    UiPageManager::ClosePage(old->content);
    Step(3);
    EXPECT_FALSE(old);
}

TEST_F(UiTest, ABroadcastReachesTheOpenPagesFromTheTopAndItsAnswerWaitsAFrame) {
    struct Listener : UiItemGroup {
        // The second argument tells question from answer: it is the manager in the question and
        // null in the answer, so the answer sets off no further broadcast.
        void OnBroadcast(const Ref<Object>& first, const Ref<Object>& second) override {
            first.As<TestSounds>()->PlayCue(std::to_string(sortOrder) + (second ? " asked" : " answered"));
            if (second && sortOrder == 7) UiPageManager::Broadcast(first, nullptr);
        }
    };
    for (const int sortOrder : {6, 7}) Opened(sortOrder, Prefab<Listener>());
    UiPageManager::Broadcast(sounds, manager);
    Step();
    // The answer is sent from within the handler of page 7. If it were delivered at once, "7
    // answered" would come before "6 asked".
    EXPECT_THAT(std::exchange(sounds->played, {}), testing::ElementsAre("7 asked", "6 asked"));
    Step(2);
    EXPECT_THAT(sounds->played, testing::ElementsAre("7 answered", "6 answered"));
}

TEST_F(UiTest, OneBrokenScreenStopsNoOther) {
    class Broken final : public TestGroup {
    public:
        void NotifyAllItems() override { throw StateError("step"); }
    };
    TestGroup& above = Prefab<Broken>();
    // Without these flags the upper page would halt the lower one anyway, and the step count would
    // say nothing about the throw.
    above.showsPagesBelow = above.letsInputThrough = true;
    const auto below = Opened(6, Prefab());
    Opened(11, above);
    const int steps = Content(below).steps;
    Step();
    EXPECT_EQ(Content(below).steps, steps + 1);
    EXPECT_FALSE(TakeErrors().empty());
}

TEST_F(UiTest, WhoIsToldThatAPageIsBuiltFindsItsItemsBound) {
    const auto page = UiPageManager::OpenPage(6, Showing(Prefab()));
    Ref<UiPage> bound;
    // Setting the callback after OpenPage has returned is early enough, because the page is still
    // building then.
    page->builtCallback = [&](GameObject& content) {
        bound = content.FindBelow<TestItem>(true)->pageOwner->page;
    };
    Step(5);
    EXPECT_EQ(bound, page);
    EXPECT_EQ(page->content->sortOrder, 6);
}

}  // namespace
}  // namespace mirelane

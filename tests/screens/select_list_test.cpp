/*
 * Tests a single list row in isolation: its digits, its shortened label and its popup mark. The
 * fixture waits for a running game's title, then clones a menu entry and adds the parts that the
 * row needs.
 */
#include "game/screens/lore/select_list.h"

#include "engine/base/utf8.h"
#include "engine/interface/canvas.h"
#include "engine/prefab/prefab.h"
#include "game/core/system_api.h"
#include "game/platform/saves/save_thumbnail_service.h"
#include "game/platform/system_manager.h"
#include "game/screens/options/option_values.h"
#include "tests/support/folder_test.h"
#include "tests/support/game_run.h"

namespace mirelane {
namespace {

/// A row made of a menu's entry.
struct SelectListTest : FolderTest {
    // The clone stays asleep until its label, popup and digits are assigned, and enters the scene
    // last, so the row never wakes half built.
    SelectListTest() {
        game.WaitForTitle();
        object = CloneAsleep(*SaveThumbnailService::GetHandle("windows")->GetAsset<GameObject>("menu-entry"));
        const auto child = [this] {
            return &GameObject::New("part", &object->GetTransform(), GameObject::Kind::Rect);
        };
        row = &object->AddComponent<SelectList>();
        row->text = object->FindAllBelow<RichTextLabel>(true).front();
        row->popup = child();
        for (auto& digit : row->digits) digit = &child()->AddComponent<Image>();
        object->AddComponent<Canvas>();
        object->EnterScene();
    }

    GameRun game;
    Owned<GameObject> object;
    Ref<SelectList> row;
};

TEST_F(SelectListTest, ARowShowsItsNumberAndAsMuchOfItsLabelAsFits) {
    const Ref<Sprite> picture = object->GetComponent<Image>()->sprite;
    row->digitSprites[1] = picture;
    row->Setup("quit.question", 109, nullptr);  // 10
    // Digits count from the right. The 0 of 10 belongs to digits[0] and has no sprite, as
    // digitSprites[0] was never set; the 1 belongs to digits[1].
    EXPECT_FALSE(row->digits[0]->sprite);
    EXPECT_EQ(row->digits[1]->sprite, picture);
    EXPECT_EQ(row->item->index, 109);

    const auto limit =
        At(SelectList::MaxLabelLength, OptionValues::IndexOf(SystemManager::GetLanguageIndex()));
    // A text within the limit would not be cut, and the next check would prove nothing.
    ASSERT_GT(CodePoints(SystemApi::GetTextByKey("quit.question")).size(), limit);
    EXPECT_EQ(CodePoints(row->text->RawText()).size(), limit - 1);
}

TEST_F(SelectListTest, AMarkThatIsShownWhileItHidesStays) {
    row->PlayPopup(false, false);
    game.Step(5);
    row->PlayPopup(true, false);
    // Long enough for the interrupted hiding to have ended, which must not switch the mark off.
    game.Step(30);
    EXPECT_TRUE(row->popup->IsActiveSelf());
    row->PlayPopup(false, false);
    game.Step(30);
    EXPECT_FALSE(row->popup->IsActiveSelf());
}

}  // namespace
}  // namespace mirelane

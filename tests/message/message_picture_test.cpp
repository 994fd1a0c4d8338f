/*
 * Draws the message window over a scene in two languages and measures the text by counting bright
 * pixels, once partly revealed and once complete. The first picture of each language is also
 * handed to KeepPicture. The window is reused for both lines, so it is cleared before each, and
 * the display opened by the test is closed by the fixture.
 */
#include "tests/message/stage_fixture.h"
#include "tests/pictures/drawn_test.h"
#include "tests/support/keep_picture.h"

namespace mirelane {
namespace {

/// The window as the player sees it.
class MessagePictureTest : public StageTest {
protected:
    // Done here so that it also happens when an ASSERT leaves the test early.
    ~MessagePictureTest() override { Display::Close(); }

    /// Those of the text's letters.
    static int BrightPixels() {
        const Picture picture = Display::Read();
        int count = 0;
        for (int y = 60; y < 300; ++y)
            for (int x = 200; x < 1500; ++x) {
                const Color32 pixel = picture.At(x, y);
                // The darkest of the three channels has to be over 200, which leaves out strong
                // colours. The word in #ffc873 does not count, for instance, as its blue is only
                // 115.
                count += std::min({pixel.r, pixel.g, pixel.b}) > 200;
            }
        return count;
    }
};

TEST_F(MessagePictureTest, HalfOfALineIsThere) {
    GameObject::New("camera").AddComponent<Camera>().flat = true;
    auto& lane = GameObject::New("lane", &manager->mainRoot->GetTransform(), GameObject::Kind::Rect);
    auto& picture = lane.AddComponent<Image>();
    static_cast<RectTransform&>(lane.GetTransform()).SetSize({1920, 1080});

    const struct {
        GameLanguage language;
        std::string file, name, text;
    } lines[]{
        {GameLanguage::Japanese, "message-japanese", "ミラ",
         "[灯|あか]りが[揺|ゆ]れるたびに、[湖|みずうみ]の[向|む]こうの[影|かげ]も[少|すこ]しだけ[近|ちか]"
         "づいてくる。……[今夜|こんや]は、[誰|だれ]かが[待|ま]っている[気|き]がした。"},
        {GameLanguage::English, "message-english", "Mira",
         "Whenever the lantern sways, the shadow on the far shore comes a little closer. "
         "<wait=0.3>...</wait> Tonight, I felt, somebody was <color=#ffc873>waiting</color>."},
    };
    MessageWindowItem& window = OpenWindows();
    const auto opening = Bundle::Open(JoinPath(Files::ContentFolder(), "opening.bundle"));
    picture.sprite = opening->Load<Sprite>("lane");
    // Checked before the display opens, since without the sprite the pictures would show no scene.
    ASSERT_TRUE(picture.sprite);
    Display::Open();
    for (const auto& [language, file, name, text] : lines) {
        // The Japanese line comes first and does without a change of language; in the other order
        // it would be shown under the English setting.
        if (language != GameLanguage::Japanese) Speak(language);
        window.Clear(true, true);
        window.Show(0);
        window.SetName(name, 0);
        window.SetText(text, 0.06f);
        // Two frames of 0.6 seconds bring only part of the letters, which makes the first count
        // smaller than the second.
        Step(2, 0.6f);
        const int half = BrightPixels();
        KeepPicture(file, Display::Read());
        window.CompleteReveal();
        Story::messages->ShowAdvanceMode(language == GameLanguage::English, false, 1);  // after the pictures
        Story::messages->Step(0);                                                       // the wait mark comes
        Step(2, 0.4f);
        const int whole = BrightPixels();
        EXPECT_GT(half, 2000) << file;
        // Half the line must lie well below the whole: with 3000 bright pixels at first, more than
        // 4000 are needed at the end.
        EXPECT_GT(whole, half * 4 / 3) << file;
    }
}

}  // namespace
}  // namespace mirelane

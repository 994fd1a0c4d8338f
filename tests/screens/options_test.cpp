/*
 * Changes options as a player would, and compares what is heard and seen with what is stored.
 * While the menu is open the values are in its working store; Parameters has them once it has
 * closed. Where a restart matters, a first player leaves and goes out of scope before a second one
 * starts, which then finds what was saved. Some tests are repeated for pointer, keys and pad, and
 * others are about one kind of input, such as drags, holds or presses that overlap.
 */
#include <string>

#include "engine/base/random.h"
#include "game/audio/audio_system.h"
#include "game/audio/sound_api.h"
#include "game/core/system_api.h"
#include "game/foundation/parameters.h"
#include "game/screens/backdrops/effect_manager.h"
#include "game/screens/options/display_settings_page.h"
#include "game/screens/options/text_language_page.h"
#include "game/screens/options/toggle_entry_page.h"
#include "tests/screens/options_player.h"
#include "tests/support/folder_test.h"

namespace mirelane {
namespace {

using OptionsTest = FolderTest;

// Its tests run once for each hand, with GetParam() as the hand of the player.
struct OptionsByHandTest : FolderTest, testing::WithParamInterface<Hand> {};
INSTANTIATE_TEST_SUITE_P(Hands, OptionsByHandTest, testing::Values(Hand::Pointer, Hand::Keys, Hand::Pad));

/// Of a row's two buttons, the one that looks set.
std::string LitButtonOf(const std::string& row) {
    // Names are joined, so two lit buttons give "offon" and none gives an empty string; neither
    // passes for a single one.
    std::string lit;
    for (const std::string button : {"off", "on"})
        if (Walker::Find(row + "/" + button)->GetComponent<Image>()->sprite->name.ends_with("set"))
            lit += button;
    return lit;
}

TEST_P(OptionsByHandTest, SoundChangesAtOnceAndOutlivesARestart) {
    {
        OptionsPlayer player({.hand = GetParam()});
        player.OpenOptions();
        // A step is a tenth: the music goes from 0.8 to 0.5 and the voices from 1 to 0.9, while
        // the effects end at 1, the top of the range.
        player.Nudge("music", -3);
        player.Nudge("voices", -1);
        player.Nudge("effects", 3);
        player.Nudge("interface", -2);
        player.Set("duck", "off");
        player.Nudge("theme", 2);
        // Time for the new tune to take over, so that the gains are no longer on their way.
        player.Step(90);
        EXPECT_EQ(LitButtonOf("duck"), "off");
        EXPECT_EQ(LitButtonOf("cut"), "on");
        EXPECT_EQ(EffectManager::GetPlayingCueName(), "FERRYRAIN");
        EXPECT_EQ(player.TextOf("theme/value"), "Ferry Rain");
        for (int channel = 0; channel < 4; ++channel) {
            // A channel that is not in use has no gain worth comparing. Those in use have the new
            // music volume already, though the stored one is still 0.8.
            if (!AudioSystem::IsChannelActive(channel)) continue;
            EXPECT_FLOAT_EQ(AudioSystem::GetChannelGain(channel), 0.5f);
        }
        EXPECT_FLOAT_EQ(AudioSystem::Instance()->groupVolume, 0.6f);
        EXPECT_FLOAT_EQ(Parameters::GetFloat("volume.music"), 0.8f) << "not before the menu closes";
        player.Leave();
    }
    // Takes no hand from the parameter: what was saved must not depend on how it was set.
    OptionsPlayer player;
    player.OpenOptions();
    EXPECT_EQ(player.ControlOf<OptionSliderItem>("music").GetValue(), 5);
    EXPECT_FLOAT_EQ(Parameters::GetFloat("volume.voices"), 0.9f);
    EXPECT_FLOAT_EQ(Parameters::GetFloat("volume.effects"), 1);
    EXPECT_EQ(LitButtonOf("duck"), "off");
    EXPECT_EQ(EffectManager::GetSelectedName(), "FERRYRAIN");

    player.Choose("reset");
    // Back answers the question with no, so the working store keeps the 0.5.
    player.Back();
    player.WaitForMenu();
    EXPECT_FLOAT_EQ(player.Working().GetFloat("volume.music"), 0.5f) << "the answer was no";
    player.ResetPage();
    EXPECT_EQ(player.ControlOf<OptionSliderItem>("music").GetValue(), 8);
    EXPECT_EQ(LitButtonOf("duck"), "on");
    EXPECT_EQ(EffectManager::GetSelectedName(), "MARSHLIGHT");
}

TEST_P(OptionsByHandTest, TheWindowChangesAtOnceAndOutlivesARestart) {
    {
        OptionsPlayer player({.hand = GetParam()});
        player.OpenOptions();
        player.Choose("tab2");
        // The size shows once the mode is set: 1600 wide instead of 1920.
        player.Nudge("size", 1);  // from the largest to the next
        // Enter goes to the size row, where the cursor is, and must not switch the mode as well.
        player.Hold(Key::Enter);
        EXPECT_NE(application.window.mode, WindowMode::Windowed) << "those keys were for the other row";
        player.Set("mode", "on");
        EXPECT_EQ(application.window.mode, WindowMode::Windowed);
        EXPECT_EQ(application.window.width, 1600);
        player.Leave();
    }
    OptionsPlayer player;
    player.OpenOptions();
    // Looked at before the page with the window's rows is opened, so it is the start that brought
    // the window back.
    EXPECT_EQ(application.window.mode, WindowMode::Windowed);
    EXPECT_EQ(application.window.width, 1600);
    player.Choose("tab2");
    player.ResetPage();
    EXPECT_EQ(application.window.mode, WindowMode::FullScreen);
    EXPECT_EQ(application.window.width, 1920);
    EXPECT_EQ(LitButtonOf("mode"), "off");
    // The key changes the mode past the page, and the buttons of the open page have to follow.
    player.Hold(Key::F11);
    EXPECT_EQ(LitButtonOf("mode"), "on");
}

TEST_F(OptionsTest, ASizeThatThePlayerDrewIsKept) {
    const auto drawnWidth = [] { return application.window.width; };
    {
        OptionsPlayer player;
        player.WaitForTitle();
        player.Hold(Key::F11);
        ASSERT_EQ(application.window.mode, WindowMode::Windowed);
        // Written straight into the window, as if its edge had been dragged; the step lets the
        // game take notice.
        application.window.width = 1000, application.window.height = 700;
        player.Step();
        player.Hold(Key::F11);
        EXPECT_EQ(drawnWidth(), 1920) << "a full screen is as fine as it can be";
        // The drawn 1000 has to survive the full screen in between, which is 1920 wide.
        player.Hold(Key::F11);
        EXPECT_EQ(drawnWidth(), 1000);
        application.window.width = 900;
        // Nothing is changed in the menu, so its closing must not put a size from its own list in
        // place of the drawn 900.
        player.OpenOptions();
        player.Leave();
    }
    OptionsPlayer player;
    player.WaitForTitle();
    EXPECT_EQ(drawnWidth(), 900);
}

TEST_F(OptionsTest, InAStoryTheLanternsTuneIsOnlyTriedOut) {
    OptionsPlayer player({.hand = Hand::Pointer});
    player.OpenStory();
    const std::string own = EffectManager::GetPlayingCueName();
    ASSERT_FALSE(own.empty());
    const auto music = [] {
        std::string heard;
        // Cue names of the channels that are not paused are joined. While two sound together the
        // result equals neither name, so a wait for one name lasts until the other has gone.
        for (const int number : {0, 1, 2, 3, 1000})
            if (const auto channel = AudioSystem::GetChannel(number); channel && !channel->paused)
                heard += channel->cueName;
        return heard;
    };
    player.Hold(Key::M);
    player.Choose("entries/options");
    player.WaitForMenu();
    // Opening the menu alone leaves the story's tune as it is.
    EXPECT_EQ(music(), own);
    player.Nudge("theme", 3);
    player.StepUntil([&] { return music() == EffectManager::GetSelectedName(); });
    EXPECT_NE(music(), own);
    player.Leave();
    // The wait is the check: leaving the menu must bring the story's own tune back, though another
    // one is selected now.
    player.StepUntil([&] { return music() == own; });
}

TEST_P(OptionsByHandTest, VoicesAndFlowAreSetInReading) {
    OptionsPlayer player({.hand = GetParam()});
    player.Open("reading");
    player.Choose("voices-page/teo");
    player.Choose("voices-page/pim");
    // The voice of pim goes off with the first choice, on with Enter and off with the click, so it
    // ends at 0 and both ways have been used.
    player.Hold(Key::Enter);  // on again by the keys, and off by the pointer
    player.Click("voices-page/pim");
    player.Choose("tab1");
    player.Nudge("auto", 2);
    player.Set("skip", "off");
    player.Nudge("opacity", -4);
    player.Leave();
    // The voice of mira and the stop at choices were not touched, and must still be 1 beside the
    // ones that changed.
    for (const auto& [key, value] : {std::pair("voice.mira", 1),
                                     {"voice.teo", 0},
                                     {"voice.pim", 0},
                                     {"skip.stops-at-new", 0},
                                     {"auto.stops-at-choices", 1}})
        EXPECT_EQ(Parameters::GetInt(key), value) << key;
    EXPECT_FLOAT_EQ(Parameters::GetFloat("auto.speed"), 0.7f);
    EXPECT_FLOAT_EQ(Parameters::GetFloat("window.opacity"), 0.5f);

    player.Open("reading");
    // A reset reaches no further than its page: the voice is back at 1, while skip, on the other
    // tab, stays 0 until that one is reset too.
    player.ResetPage();
    EXPECT_EQ(player.Working().GetInt("voice.teo"), 1);
    EXPECT_EQ(player.Working().GetInt("skip.stops-at-new"), 0);
    player.Choose("tab1");
    player.ResetPage();
    EXPECT_EQ(player.Working().GetInt("skip.stops-at-new"), 1);
}

TEST_F(OptionsTest, ASpeakerWhoIsSwitchedOffIsSilentInTheEvening) {
    // Each call starts a game of its own, so the voice silenced in the first call is not meant to
    // be silent in the second.
    const auto isAnybodyHeard = [](const char* silenced) {
        Walker walker;
        walker.WaitForTitle();
        // Set before the story opens, and without the menu, so that just the playing is tested.
        Parameters::SetInt(silenced, 0);
        walker.OpenStory();
        while (EntryStore::GetEntryAt(EntryStore::GetRecordCount() - 1).name != "Mira") walker.GoOn();
        // The newest entry is Mira's by now, so it is her voice that is asked for. With teo
        // silenced she is heard, which shows that the silence in the other case is her own
        // setting.
        return SoundApi::IsVoicePlaying(-1);
    };
    EXPECT_TRUE(isAnybodyHeard("voice.teo"));
    EXPECT_FALSE(isAnybodyHeard("voice.mira"));
}

TEST_F(OptionsTest, TheGridKeepsItsColumnAndShowsWhoWasMet) {
    OptionsPlayer player;
    player.WaitForTitle();
    // Marks two as met by setting their variables, before the page is opened and chooses its
    // sprites.
    for (const int seen : {5, 14}) SystemManager::GetVariableTable()->SetInt(seen, 1);
    player.Open("reading");
    player.Settle();
    const auto spriteOf = [](const char* who) {
        return Walker::Find(who)->GetComponent<Image>()->sprite->name;
    };
    // The sprite's name tells two things apart, met or unmet and on or off: somebody unmet can
    // still be switched on.
    EXPECT_EQ(spriteOf("mira"), "voice-unmet-on");
    player.Choose("teo");
    player.Step(30);
    EXPECT_EQ(spriteOf("teo"), "voice-met-off");
    EXPECT_EQ(spriteOf("pim"), "voice-met-on") << "in a scene of Brann's";

    // Up from the top leaves the grid, and with it goes the frame. Down has to come back to teo,
    // not to the first column.
    player.Press(InputButton::Up);
    EXPECT_FALSE(Walker::Find("frame"));
    player.Press(InputButton::Down);
    EXPECT_TRUE(player.ControlOf<UiMenuItem>("teo").IsCurrent());
    // Twice down and once up must end at ilse, with the column kept on the way.
    for (const InputButton way : {InputButton::Down, InputButton::Down, InputButton::Up}) player.Press(way);
    EXPECT_TRUE(player.ControlOf<UiMenuItem>("ilse").IsCurrent());
}

TEST_F(OptionsTest, APointerPressesDragsAndHoldsASlider) {
    OptionsPlayer player({.hand = Hand::Pointer, .takesPictures = true});
    player.OpenOptions();
    const auto& slider = player.ControlOf<OptionSliderItem>("music");
    // The pointer ends far above or below the track, and the thumb must still follow it sideways
    // to 0.
    player.Drag("music/thumb", {-500, -300});  // off the track before it is at the end
    EXPECT_EQ(slider.GetValue(), 0);
    // A click in the middle of the track sets the middle of the range, 5 of 10.
    player.Click("music/track");
    EXPECT_EQ(slider.GetValue(), 5);
    // From 5 to 2 are three steps, so about 57 pixels make one.
    player.Drag("music/thumb", {-170, 0});
    EXPECT_EQ(slider.GetValue(), 2);
    EXPECT_FLOAT_EQ(player.Working().GetFloat("volume.music"), 0.2f);

    player.Hover("music/more");
    // Ten frames give the one step of the press, from 2 to 3. The longer hold repeats and comes to
    // rest at 10.
    player.Hold(MouseButton::Left, 10);
    EXPECT_EQ(slider.GetValue(), 3) << "too short to repeat";
    player.Hold(MouseButton::Left, 120);
    EXPECT_EQ(slider.GetValue(), 10);

    // Only the first step of a hold goes round the end.
    player.Hover("theme/less");
    player.Hold(MouseButton::Left, 2);
    // The first tune is 0, and a step back from it leads to the last, 6.
    EXPECT_EQ(EffectManager::IndexOfName(), 6);
    player.Hold(MouseButton::Left, 120);
    // This hold began at 6 and counts down; its repeats stop at 0 instead of going round again.
    EXPECT_EQ(EffectManager::IndexOfName(), 0);

    // Pressed on the button but let go elsewhere, which is no click, so "cut" stays on.
    player.Drag("cut/off", {-500, 0});  // let go beside it
    player.Step(5);
    EXPECT_EQ(LitButtonOf("cut"), "on");
    player.Hover("duck/off");
    player.TakePicture("options-cursor");
}

TEST_F(OptionsTest, AKeyThatIsLetGoDuringAClickStillLeadsBack) {
    OptionsPlayer player({.hand = Hand::Pointer});
    // One click changes a row and the other changes the page; Escape has to get through both.
    for (const char* clicked : {"duck/off", "tab1"}) {
        player.OpenOptions();
        player.Hover(clicked);
        // Escape goes down before the mouse button and up while that is still held, so its whole
        // press may fall into a time when the menu is busy with the click.
        player.PutDown(Key::Escape);
        player.PutDown(MouseButton::Left);
        player.LetGo(Key::Escape);
        player.LetGo(MouseButton::Left);
        player.StepUntil([&] { return !player.Menu(); });
    }
}

TEST_F(OptionsTest, WhatIsHeardWhileItClosesIsWhatIsKept) {
    OptionsPlayer player({.hand = Hand::Pointer});
    player.OpenOptions();
    // The pointer stays on the row's arrow, so the clicks further down fall on it again.
    player.Nudge("interface", -1);
    player.Hold(Key::Escape);
    // Clicks in every frame of the closing. A click may still count or not, but one that is heard
    // must be stored as well. The limit ends the loop if the menu stays open.
    for (int click = 0; click < 100 && player.Menu(); ++click) {
        Input::Post(Input::Press{MouseButton::Left});
        Input::Post(Input::Release{MouseButton::Left});
        player.Step();
    }
    ASSERT_FALSE(player.Menu());
    EXPECT_FLOAT_EQ(AudioSystem::Instance()->groupVolume, Parameters::GetFloat("volume.interface"));
}

TEST_F(OptionsTest, ControlsTellOfWhatIsConfirmedEvenWhenNothingChanges) {
    // Declared before the player, so it outlives the controls whose listeners write to it.
    std::vector<int> confirmed;
    const auto note = [&](int value) { confirmed.push_back(value); };
    OptionsPlayer player({.hand = Hand::Pointer});
    player.OpenOptions();
    player.ControlOf<OptionStepperItem>("theme").valueConfirmed.AddListener(note);
    // Two steps move the value to 2 without confirming it; the click on the plate does, and so 2
    // is noted once.
    player.Nudge("theme", 2);
    player.Click("theme/plate");
    EXPECT_THAT(confirmed, testing::ElementsAre(2));

    player.Choose("tab1");
    player.WaitForMenu();
    player.ControlOf<OptionChoiceItem>("language").valueConfirmed.AddListener(note);
    // Pointing at a language confirms nothing. The click on the other one notes its index, 1.
    player.Hover("language/ja");
    player.Click("language/en");
    EXPECT_THAT(confirmed, testing::ElementsAre(2, 1));
}

TEST_F(OptionsTest, TheSampleFollowsTheSettings) {
    // Japanese, because the small readings beside the characters are looked at below.
    OptionsPlayer player({.locale = "ja"});
    player.OpenOptions();
    player.Choose("tab1");
    player.WaitForMenu();
    const auto preview = Scene::Find<MessagePreviewItem>();
    const auto framesOfARound = [&] {
        const auto shows = [&](int sample) {
            return preview->panel->shownText == SystemApi::GetTextByKey(At(preview->sampleTextIds, sample));
        };
        int frames = 0;
        // Waits for two samples in turn, so that the count starts just as the last one appears.
        // Begun in the middle of one, it would come out shorter by chance.
        player.StepUntil([&] { return shows(1); });
        player.StepUntil([&] { return shows(2); });
        // Counts the frame, then looks whether the first sample is back.
        player.StepUntil([&] { return ++frames, shows(0); });
        return frames;
    };
    const int usual = framesOfARound();
    player.Nudge("speed", -5);
    // Five steps slower must cost more than a second's worth of frames, well beyond a chance
    // difference.
    EXPECT_GT(framesOfARound(), usual + 60);

    player.Set("readings", "off");
    player.Set("read-colour", "on");
    player.Nudge("opacity", -5);
    EXPECT_EQ(player.Working().GetInt("text.read-colour"), 1);
    EXPECT_FALSE(preview->panel->label->rubyShown);
    EXPECT_EQ(preview->panel->label->effect->faceColour, SystemApi::GetTintColourB());
    // Five steps down from 0.92 end at 0.4, a full tenth, not at 0.42.
    EXPECT_FLOAT_EQ(preview->listItem->colour.a, 0.4f);

    player.ResetPage();
    EXPECT_FLOAT_EQ(preview->listItem->colour.a, 0.92f);
    EXPECT_EQ(player.Working().GetInt("text.read-colour"), 0);
    EXPECT_TRUE(preview->panel->label->rubyShown);
}

TEST_F(OptionsTest, HastyPressesNeverLockIt) {
    OptionsPlayer player;
    player.OpenOptions();
    // E is listed twice and so comes up about twice as often as another key.
    constexpr Key keys[] = {Key::E,     Key::DownArrow,  Key::Q, Key::UpArrow,
                            Key::Enter, Key::RightArrow, Key::E};
    for (int i = 0; i < 300; ++i) {
        const Key key = keys[RandomRange(0, 7)];
        const auto row = Walker::Find("language");
        // Enter is left out while the language row is there, so that the presses cannot change the
        // language.
        if (key != Key::Enter || !row) player.Tap(key);
    }
    player.Settle();
    // The last presses may have left a question open. It takes the first Back, and the menu is not
    // interactive before that.
    if (Walker::FindWindow("notice")) player.Back();
    player.WaitForMenu();
    player.Leave();
    player.WaitForTitle();
}

}  // namespace
}  // namespace mirelane

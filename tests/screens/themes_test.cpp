/*
 * Tests that each theme brings its own weather effect and tune. Apply selects a theme and then has
 * EffectManager put the weather below a bare parent, in that order, since ApplyTo works from the
 * selection. The tests step the game by hand to see tunes start, one weather fade into the next
 * and an unknown name end it.
 */
#include <string>

#include "game/audio/sound_api.h"
#include "game/platform/system_manager.h"
#include "game/screens/backdrops/effect_manager.h"
#include "tests/support/folder_test.h"
#include "tests/support/game_run.h"

namespace mirelane {
namespace {

struct ThemesTest : FolderTest {
    // Themes run from 0 to 6; 7 can be selected too but has neither weather nor tune, and 8
    // throws.
    static constexpr int noTheme = 7, themeVariable = 63;

    ThemesTest() {
        game.WaitForTitle();
        // ApplyTo returns nothing for a weather that already runs, so one left from the title
        // could spoil the first Apply.
        EffectManager::StopEffect();
        parent = &GameObject::New("window", nullptr, GameObject::Kind::Rect).GetTransform();
    }
    Ref<ParticleSystem> Apply(int theme) {
        EffectManager::Select(theme);
        return EffectManager::ApplyTo(parent);
    }
    static float Opacity(ParticleSystem& weather) {
        return weather.GetMaterial()->GetColor(MaterialValue::Colour).a;
    }

    GameRun game;
    Transform* parent;
};

TEST_F(ThemesTest, EachHasATuneAndAWeather) {
    for (int theme = 0; theme < noTheme; ++theme) {
        const auto weather = Apply(theme);
        ASSERT_TRUE(weather) << theme;
        EXPECT_TRUE(weather->texture && weather->IsPlaying()) << theme;
        EXPECT_EQ(weather->transform->LocalPosition(), At(EffectManager::Instance()->positions, theme));
        EXPECT_EQ(EffectManager::IndexOfName(), theme);

        const std::string name = SystemManager::GetVariableTable()->GetString(themeVariable);
        EXPECT_THAT(EffectManager::PlaySelectedCue(), testing::EndsWith(name));
        game.StepUntil(
            [&] { return EffectManager::GetPlayingCueName() == name && SoundApi::IsBgmPlaying(); });
    }
    EffectManager::Select(noTheme);
    EffectManager::PlaySelectedCue();
    game.StepUntil([] { return !SoundApi::IsBgmPlaying(); });
    EXPECT_THROW(EffectManager::Select(noTheme + 1), IndexError);
}

TEST_F(ThemesTest, OneWeatherFadesIntoTheNextButNotIntoItself) {
    const auto first = Apply(0);
    EXPECT_EQ(Opacity(*first), 0);
    // 101 steps of 0.1 make 10.1 seconds, which is past the end of the fade, so exactly 1 can be
    // asked for.
    Step(101, 0.1f);
    EXPECT_EQ(Opacity(*first), 1);
    EXPECT_FALSE(Apply(0));

    const auto second = Apply(1);
    // Part of the way through, what one weather has lost the other has gained.
    Step(50, 0.1f);
    EXPECT_NEAR(Opacity(*first) + Opacity(*second), 1, 0.01f);
    Step(51, 0.1f);
    EXPECT_EQ(Opacity(*first), 0);
    EXPECT_TRUE(first->IsStopped());

    EXPECT_FALSE(Apply(noTheme));
    EXPECT_FALSE(EffectManager::HasEffect());
    Destroy(parent->gameObject);  // in the middle of the fade
    Step(3);
}

TEST_F(ThemesTest, ANameThatNoThemeHasEndsTheWeather) {
    Apply(2);
    SystemManager::GetVariableTable()->SetString(themeVariable, "HAIL");
    EXPECT_EQ(EffectManager::IndexOfName(), -1);
    EXPECT_FALSE(EffectManager::ApplyTo(parent));
    EXPECT_FALSE(EffectManager::HasEffect());
}

}  // namespace
}  // namespace mirelane

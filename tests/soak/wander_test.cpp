// Somebody reads scenes and wanders off: back, ahead and into saved games, also in the middle of a fade, a
// movie or a camera's move. Wherever he comes out, the line must look as it did when he read it first.
//
// All that happens follows from the seed in the test's name. SOAK_SEEDS=100-999 is the long run.

#include <algorithm>
#include <array>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/base/text.h"
#include "engine/particles/particle_system.h"
#include "engine/pictures/display.h"
#include "game/actors/indexed_object_registry.h"
#include "game/audio/sound_manager.h"
#include "game/core/advance_api.h"
#include "game/core/game_api.h"
#include "game/core/game_main.h"
#include "game/core/story/thread_state_api.h"
#include "game/core/system_api.h"
#include "game/effects/camera_property_animator.h"
#include "game/foundation/parameters.h"
#include "game/screens/backdrops/menu_backdrop.h"
#include "game/screens/days/schedule_name_table.h"
#include "tests/soak/long_run.h"
#include "tests/soak/monkey.h"
#include "tests/support/folder_test.h"
#include "tests/support/keep_picture.h"
#include "tests/support/walker.h"

namespace mirelane::soak {
namespace {

/// So many that the start of the game hardly counts.
constexpr int scenesInRun = 4;

/// Seeds go round all of them.
std::vector<std::string_view> ScenesFor(int seed) {
    std::vector<std::string_view> scenes;
    for (int i = seed * scenesInRun; i < (seed + 1) * scenesInRun; ++i)
        scenes.push_back(At(ScheduleNameTable, i % std::ssize(ScheduleNameTable)).name);
    return scenes;
}

/// Every tenth pixel, so that there is room for all lines of a scene.
Picture Reduced(const Picture& whole) {
    constexpr int step = 10;
    Picture picture = Picture::Filled(whole.width / step, whole.height / step, {});
    for (int y = 0; y < picture.height; ++y)
        for (int x = 0; x < picture.width; ++x) picture.At(x, y) = whole.At(x * step, y * step);
    return picture;
}

bool IsNear(Color32 a, Color32 b) {
    constexpr int tolerance = 12;
    return std::abs(a.r - b.r) < tolerance && std::abs(a.g - b.g) < tolerance &&
           std::abs(a.b - b.b) < tolerance;
}

/// How much of one picture isn't in the other, there or right beside it: things bob, and people blink.
double Difference(const Picture& a, const Picture& b) {
    int missing = 0;
    for (int y = 1; y < a.height - 1; ++y)
        for (int x = 1; x < a.width - 1; ++x) {
            bool found = false;
            for (int by = -1; by <= 1 && !found; ++by)
                for (int bx = -1; bx <= 1 && !found; ++bx) found = IsNear(a.At(x, y), b.At(x + bx, y + by));
            missing += !found;
        }
    return missing / static_cast<double>(a.pixels.size());
}

class Wanderer : public FolderTest, public testing::WithParamInterface<int> {
protected:
    static constexpr std::array shaking{26, 27};  // the types of motions that may never end

    /// Of a line, once all has come to rest.
    struct Sight {
        Picture picture;
        std::vector<std::string> goesOn;  // what swarms and sounds
        Bytes save;
    };

    Wanderer() {
        Display::SetWindowSize({192, 108});
        Parameters::SetFloat(GameMain::GetConfigStore()->messageSpeedKey, 1);
    }

    void Note(const std::string& what) { trail += what + "\n"; }
    void Keep(std::string_view what, const Picture& picture) const {
        KeepPicture(Format("wander-{0}-{1}", GetParam(), what), picture);
    }

    // The story.

    static bool HasEnded() { return !SystemApi::HasScene() || MenuBackdrop::State() != BackdropState::None; }
    static bool WaitsForPlayer() {
        const bool stands =
            GameApi::IsStarted() && AdvanceApi::IsHistoryEnabled() && !EntryStore::IsRestoring();
        return stands && Story::CurrentLine() && !Story::CurrentLine()->IsRevealing() &&
               (Story::AreChoicesOpen() ||
                ThreadStateApi::GetWaitFlag(-1, ThreadStateApi::WaitFlag::InputWait));
    }
    static bool Moves() {
        for (int type = 0; type < shaking[0]; ++type)
            if (IndexedObjectRegistry::IsMotionPlaying(-1, type)) return true;
        return Story::effects->IsTransitionActive() || CameraPropertyAnimator::GetTarget(-1)->IsAnimating();
    }
    /// At a line, unless the scene ends.
    void ComeToRest() {
        std::optional<std::int32_t> line;
        while (!HasEnded() && !(WaitsForPlayer() && GameApi::GetItemLineId() == line)) {
            game.StepUntil([] { return HasEnded() || WaitsForPlayer(); });
            line = GameApi::GetItemLineId();
            constexpr int moment = 8, longEnough = 80;  // of a quarter second
            for (int i = 0; i < longEnough && !HasEnded() && (i < moment || Moves()); ++i) RunFrame(0.25f);
        }
    }
    /// As the menus do it.
    void Leave() {
        UiPageManager::FadeOut(-1);
        game.StepUntil([] { return !UiPageManager::IsBusy(); });
        SystemApi::ReleaseScene(false, false);
    }

    // What is seen.

    Sight See() {
        Sight sight;
        IndexedObjectRegistry::ForActors(-1, [](SceneObject& actor) {
            for (const int type : shaking) actor.StopMotion(type);
        });
        // No two fireflies are ever in the same place.
        std::vector<std::pair<Ref<ParticleSystem>, std::vector<Color>>> particles;
        for (const auto& system : GameMain::GetObjectRoot()->FindAllBelow<ParticleSystem>()) {
            if (system->looping) sight.goesOn.push_back(system->gameObject->name);
            particles.emplace_back(system, std::exchange(system->colours, {Color::Clear()}));
        }
        SoundManager::Instance()->Visit(SoundKind::Effect, -1, [&](const SoundCue& cue) {
            if (cue.IsPlaying() && cue.loop) sight.goesOn.push_back(cue.name);
        });
        sight.goesOn.push_back(SoundManager::Instance()->CurrentBgm()->name);
        std::ranges::sort(sight.goesOn);
        sight.picture = Reduced(game.Look());
        for (auto& [system, colours] : particles)
            if (system) system->colours = std::move(colours);
        sight.save = EntryStore::WriteAll();
        return sight;
    }
    /// With the first time that the line was read.
    void Compare() {
        const Sight now = See();
        Note("  at " + EntryStore::GetEntry(now.save).text);
        const auto [first, isNew] = sights.try_emplace(GameApi::GetItemLineId(), now);
        if (isNew) return;
        const Sight& read = first->second;
        EXPECT_EQ(now.goesOn, read.goesOn);
        const double difference =
            Difference(now.picture, read.picture) + Difference(read.picture, now.picture);
        EXPECT_LT(difference, 0.015);  // answers that were given have another colour, and somebody may wink
        if (!HasFailure()) return;
        Keep("read", read.picture);
        Keep("now", now.picture);
    }

    // Ways.

    void Hold(Key key, int frames) {
        Note(Format("holds {0} for {1} frames", NameOf(key), frames));
        Input::Post(Input::Press{key});
        game.Step(frames);
        Input::Post(Input::Release{key});
        game.Step(2);
    }
    void GoBack() { Hold(Key::Backspace, dice.Between(1, 60)); }
    void Skip() { Hold(Key::LeftCtrl, dice.Between(1, 30)); }
    void Load() {
        auto chosen = sights.begin();
        std::advance(chosen, dice.Between(0, static_cast<int>(sights.size()) - 1));
        const Bytes& save = chosen->second.save;
        Note("loads " + EntryStore::GetEntry(save).text);
        Leave();
        SystemApi::RequestRestore(save, RestoreKind::Load, false);
    }
    void Jump() {
        if (EntryStore::GetRecordCount() == 0) return;
        const int line = dice.Between(0, EntryStore::GetRecordCount() - 1);
        Note("jumps to " + EntryStore::GetEntryAt(line).text);
        Leave();
        EntryStore::JumpToEntry(line);
    }
    /// To the next part of the scene, or back to where this one began.
    void RunTo(Key key) {
        Note(Format("presses {0} and agrees", NameOf(key)));
        game.Tap(key);
        for (int frames = 0; frames < 60; ++frames) {
            game.Step();
            const auto notice = Scene::Find<NoticeWidgetController>();
            if (!notice || !notice->IsWaiting()) continue;
            game.SayYes();  // or there is no earlier part, and only that to read
            for (int i = 0; i < 60 && !UiPageManager::IsScreenCovered(); ++i) game.Step();
            return game.StepUntil(
                [] { return !UiPageManager::IsScreenCovered() && !UiPageManager::IsBusy(); });
        }
    }
    void RunAhead() { RunTo(Key::Tab); }
    void RunBack() { RunTo(Key::H); }
    void SetOut() {
        using W = Wanderer;
        static constexpr void (W::*ways[])() = {&W::GoBack, &W::GoBack, &W::GoBack,   &W::Skip,
                                                &W::Load,   &W::Jump,   &W::RunAhead, &W::RunBack};
        (this->*dice.Among(ways))();
    }

    /// Into what comes next, or into its middle; false when that stands already.
    bool GoOn() {
        if (Story::AreChoicesOpen()) game.Tap(Key::DownArrow);
        const std::int32_t line = GameApi::GetItemLineId();
        game.Tap(Key::Enter);
        const int moment = dice.Between(0, dice.OneIn(4) ? 600 : 100);
        const auto isThere = [&] {
            return HasEnded() || (WaitsForPlayer() && GameApi::GetItemLineId() != line);
        };
        for (int i = 0; i < moment && !isThere(); ++i) game.Step();
        return !isThere();
    }
    void Read() {
        std::set<std::int32_t> left;  // lines behind which he has wandered off: next time he stays on the way
        for (ComeToRest(); !HasEnded(); ComeToRest()) {
            Compare();
            if (HasFailure()) return;
            const std::int32_t line = GameApi::GetItemLineId();
            const bool isBetween = GoOn();
            if (!HasEnded() && (isBetween || dice.OneIn(5)) && left.insert(line).second) SetOut();
        }
    }

    Dice dice{static_cast<std::uint64_t>(GetParam())};
    std::string trail;
    std::map<std::int32_t, Sight> sights;  // by the line's number
    Walker game{{.takesPictures = true}};
};

TEST_P(Wanderer, FindsEachLineAsItWasRead) {
    try {
        for (const std::string_view scene : ScenesFor(GetParam())) {
            trail = Format("in {0}\n", scene);
            sights.clear();
            game.OpenScene(scene);
            Read();
            if (HasFailure()) break;
        }
    } catch (const Error& error) {
        ADD_FAILURE() << error.what();
        Keep("now", Reduced(game.Look()));
    }
    if (HasFailure()) std::printf("%s", trail.c_str());
}

/// The short run has each scene once. Of its seeds, some go back while a scene fades out.
std::vector<int> WanderersSeeds() {
    constexpr int first = 11, runs = (std::ssize(ScheduleNameTable) + scenesInRun - 1) / scenesInRun;
    std::vector<int> seeds = LongRunSeeds();
    for (int i = 0; !IsLongRun() && i < runs; ++i) seeds.push_back(first + i);
    return seeds;
}

INSTANTIATE_TEST_SUITE_P(Story, Wanderer, testing::ValuesIn(WanderersSeeds()));

}  // namespace
}  // namespace mirelane::soak

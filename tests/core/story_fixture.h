#pragma once

#include "game/core/advance_api.h"
#include "game/core/game_api.h"
#include "game/core/game_main.h"
#include "game/core/story/name_registry.h"
#include "game/core/story/thread_state_api.h"
#include "game/core/system_api.h"
#include "game/input/input_manager.h"
#include "game/message/history/entry_store.h"
#include "tests/ui/ui_fixture.h"

namespace mirelane {

/// The message page with one window. Letters take as long to appear as the test says.
class TestMessages final : public Component, public IStoryMessages, public IStoryLine {
public:
    bool isOpen = false, isSlidIn = true, isRevealing = false;
    float readingTime = 0;
    std::int32_t line = -1, offset = -1;
    std::string marks;  // as they are shown: "auto", "skip" or nothing

    void OpenPage() override;
    bool IsPageOpen() override { return isOpen; }
    void Clear() override { isOpen = false; }
    IStoryLine* CurrentLine() override { return this; }
    void SelectFirstLine() override {}
    void HideWaitMarks() override {}
    void ShowAdvanceMode(bool autoRunning, bool skipping, float) override {
        marks = skipping ? "skip" : autoRunning ? "auto" : "";
    }

    std::int32_t GetLineIndex() override { return line; }
    std::int32_t GetLineOffset() override { return offset; }
    void SetLineIndex(std::int32_t newOffset, std::int32_t index) override {
        offset = newOffset;
        line = index;
    }
    bool IsRevealing() override { return isRevealing; }
    void CompleteReveal() override { isRevealing = false; }
    float ReadingTime(float) override { return readingTime; }
    bool IsSlidIn() override { return isSlidIn; }
    void SlideIn(float) override { isSlidIn = true; }
    void SlideOut(float) override { isSlidIn = false; }

    void WriteState(ByteStreamWriter& writer) override { writer.Value(line, offset); }
    /// Its page takes some frames.
    Task<> ReadStateAsync(SharedReader reader) override;

    void Awake() override { Story::messages = this; }
};

class TestAssets final : public Component, public IResidentAssets {
public:
    bool loaded = false;
    bool HasLoaded() override { return loaded; }
    bool IsUnderWay() override { return false; }
    void BeginLoad() override { loaded = true; }
    void Awake() override { Story::residentAssets = this; }
};

class TestSound final : public Component, public IStorySound {
public:
    int voice = -1;
    bool stopped = false, silenced = false;

    void Clear() override { stopped = true; }
    bool IsAnyPlaying() override { return voice >= 0; }
    bool IsVoicePlaying(std::int32_t id) override { return voice >= 0 && (id < 0 || id == voice); }
    void StopVoices() override { voice = -1; }
    void SilenceSeAndVoices() override { silenced = true; }
    void ClearVoices() override {}
    void ClearSe(bool) override {}
    void Awake() override { Story::sound = this; }
};

/// A story on its page, from the source of its scenes. Their lines are in English. They can call
///
///     Note(1)          writes the number down, and whether the story runs unseen
///     Wait()           goes on in the next frame
///     Change("name")   goes on with another scene
class StoryTest : public UiTest {
protected:
    StoryTest();
    ~StoryTest() override;

    /// Makes the file that the core loads.
    void Write(const std::string& source);
    /// A file where the core looks for it; answers its name.
    std::string WriteTable(std::string name, const Bytes& table);
    /// Loads it, begins the scene, and plays the first frames.
    void Play(const std::string& source, const std::string& scene = "main");
    /// What was noted since the last time.
    static std::string Noted() { return std::exchange(noted, {}); }
    /// The player goes on, and the story takes its frames.
    void GoOn() {
        AdvanceApi::RequestAdvance(true);
        Step(3);
    }
    /// Writes down frame by frame what the player wants.
    void StepWhile(bool goesBack, int frames);

    template <class T>
    T& Add() {
        return GameObject::New(std::string(TypeOf<T>().name)).AddComponent<T>();
    }

    static inline std::string noted;

    Ref<UiPage> page;
    Ref<TestMessages> messages = &Add<TestMessages>();
    Ref<EntryStore> history = &Add<EntryStore>();
    Ref<TestAssets> assets = &Add<TestAssets>();
    Ref<TestSound> sound = &Add<TestSound>();
    Ref<SystemCore> core;
    Ref<GameMain> main;

private:
    std::vector<std::string> files;
    Owned<GameObject> scenePrefab;
};

}  // namespace mirelane

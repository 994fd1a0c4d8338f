/*
 * Checks what the application offers to the game: quitting, the system's language, the store and
 * functions imported from libraries. The quit test lets components answer during frames, while the
 * others ask directly.
 */
#include "engine/app/application.h"

#include "engine/app/plugin.h"
#include "engine/base/errors.h"
#include "tests/support/engine_test.h"
#include "tests/support/scripted_store.h"

using namespace engine;

namespace {

struct ApplicationTest : EngineTest {};

struct Asked : Component {
    bool answer = true;
    int times = 0;
    bool OnApplicationQuit() override {
        ++times;
        return answer;
    }
};

TEST_F(ApplicationTest, AQuitIsAnsweredAtTheFramesEnd) {
    struct Leaver : Component {
        void Update() override {
            // This asks again in each frame, so the second Step repeats the question after the
            // first was refused.
            application.Quit();
            EXPECT_FALSE(application.HasQuit());
        }
    };
    auto& first = GameObject::New("first").AddComponent<Asked>();
    auto& second = GameObject::New("second").AddComponent<Asked>();
    GameObject::New("leaver").AddComponent<Leaver>();
    first.answer = false;
    Step();
    EXPECT_FALSE(application.HasQuit());
    EXPECT_EQ(first.times, 1);
    EXPECT_EQ(second.times, 0) << "who comes after a refusal hears nothing";

    first.answer = true;
    Step();
    EXPECT_TRUE(application.HasQuit());
    EXPECT_EQ(second.times, 1);
}

TEST_F(ApplicationTest, LanguagesHaveTheirNumbers) {
    // The encoding and what follows an @ are ignored. The country decides for Chinese, where TW
    // gives 41 and CN or none gives 40. An unknown language gives 43, and so does "english", which
    // is not cut down to "en".
    const std::pair<const char*, int> cases[] = {
        {"ja_JP.UTF-8", 22}, {"en", 10}, {"zh_TW.UTF-8", 41}, {"zh_CN", 40}, {"ko_KR@x", 23},
        {"C.UTF-8", 43},     {"", 43},   {"english", 43},     {"pt_BR", 43}, {"zh", 40},
        {"ru_RU.KOI8-R", 30}};
    for (const auto& [locale, number] : cases) EXPECT_EQ(Language::OfLocale(locale), number) << locale;
}

TEST_F(ApplicationTest, WithoutAStoreItsStandInAnswers) {
    StoreClient& store = *application.store;
    store.Start();
    // The language is looked up when it is asked for, so a change after Start still counts. 41 is
    // the number of zh_TW in the test above.
    application.systemLanguage = 41;
    EXPECT_EQ(store.GameLanguage(), "tchinese");
    EXPECT_TRUE(store.Controllers().empty());
    EXPECT_EQ(store.GlyphOfPadButton(0), "");
}

TEST_F(ApplicationTest, AnotherStoreTakesThePlaceOfTheStandIn) {
    ScriptedStore& store = ScriptedStore::Install();
    store.controllers = {{}, {.pressed = {"Confirm"}}};
    const auto confirm = application.store->FindDigitalAction("Confirm");
    // Controllers are numbered from 1: the first presses nothing, the second presses Confirm.
    EXPECT_EQ(application.store->ReadDigitalAction(1, confirm).pressed, 0);
    EXPECT_EQ(application.store->ReadDigitalAction(2, confirm).pressed, 1);
}

TEST_F(ApplicationTest, AMissingExportIsAnErrorAtItsCall) {
    Import<void()> missingFunction("engine", "nothing_of_that_name");
    Import<void()> missingLibrary("nothing", "nothing_of_that_name");
    // Both imports were made without a throw, so a missing library or function is noticed no
    // earlier than its call.
    EXPECT_THROW(missingFunction(), Error);
    EXPECT_THROW(missingLibrary(), Error);
}

TEST_F(ApplicationTest, APluginGetsItsMemory) {
    const Plugin plugin("vemo");
    Import<bool()> create("vemo", "vemo_SystemCreate");
    Import<void()> destroy("vemo", "vemo_SystemDestroy");
    EXPECT_TRUE(create());
    destroy();
}

}  // namespace

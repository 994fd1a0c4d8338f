/*
 * Drives an input field with posted text, keys and mouse presses, and checks what its events
 * report and how an edit ends. Posted input takes effect in the Step after it, so a press and its
 * release get separate frames.
 */
#include "engine/interface/input_field.h"
#include "tests/engine/interface_fixture.h"

using namespace engine;
using testing::ElementsAre;

TEST_F(InterfaceTest, InputFieldTakesWhatIsTypedUpToItsLimit) {
    Image& box = Box("box", {-50, -50, 100, 100});
    auto& field = box.gameObject->AddComponent<InputField>();
    field.characterLimit = 3;
    std::vector<std::string> shown, ended;
    field.textChanged.AddListener([&](const std::string& text) { shown.push_back(text); });
    field.editEnded.AddListener([&](const std::string& text) { ended.push_back(text); });
    const auto press = [&](Key key) {
        Input::Post(Input::Press{key});
        Step();
        Input::Post(Input::Release{key});
        Step();
    };

    Input::Post(Input::Typing{"x"});
    Step();
    EXPECT_EQ(field.Text(), "") << "nobody has clicked it yet";
    Mouse({0, 0}, true);
    Mouse({0, 0}, false);
    // Four letters of two bytes each meet a limit of 3: characters are counted, not bytes, and
    // Backspace takes a whole one.
    Input::Post(Input::Typing{"äöüß"});
    Step();
    press(Key::Backspace);
    press(Key::Enter);
    EXPECT_THAT(shown, ElementsAre("äöü", "äö"));
    EXPECT_THAT(ended, ElementsAre("äö"));
    EXPECT_FALSE(field.WasCancelled());

    field.SetTyping(true);
    Input::Post(Input::Typing{"!"});
    press(Key::Escape);
    EXPECT_TRUE(field.WasCancelled());
    // A cancelled edit still reports its end, with the text from before the "!".
    EXPECT_THAT(ended, ElementsAre("äö", "äö"));

    field.SetTyping(true);
    Mouse({300, 0}, true);
    EXPECT_FALSE(field.IsTyping()) << "a press elsewhere ends the edit";
    EXPECT_FALSE(field.WasCancelled());
}

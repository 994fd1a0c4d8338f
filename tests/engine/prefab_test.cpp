/*
 * Checks how JSON texts become prefabs, how these are cloned and woken, and which errors bad texts
 * give. Build parses a text, builds the object and keeps it under its name, where later texts find
 * it through the asset finder. Instantiate then makes a living copy. Components write to a common
 * list when they wake or are called, so the tests can compare the order of events as well as the
 * results.
 */
#include <map>

#include "engine/base/errors.h"
#include "engine/base/json.h"
#include "engine/prefab/event.h"
#include "engine/prefab/prefab.h"
#include "engine/scene/transform.h"
#include "tests/support/engine_test.h"

using namespace engine;

namespace {

std::vector<std::string> told;  // by all components of a test

enum class Style { Plain, Round };

struct Picture : Asset {};

// Has one field of each kind a file can fill here: number, enum, text, reference to an object,
// asset and event.
class PressButton : public Component {
public:
    int index = -1;
    Style style = Style::Plain;
    std::string label = "?";
    Ref<GameObject> icon;
    Ref<Picture> picture;
    Event<int> pressed;

    // Reports the label and index found on waking, which shows whether the fields were filled
    // before.
    void Awake() override { told.push_back(label + " " + std::to_string(index)); }

    // The names given here are the keys a file may use; another key is an error. The visitor is a
    // template parameter, so one description can serve different uses.
    static void Describe(auto& v) {
        v.Field("index", &PressButton::index);
        v.Field("style", &PressButton::style);
        v.Field("label", &PressButton::label);
        v.Field("icon", &PressButton::icon);
        v.Field("picture", &PressButton::picture);
        v.Field("pressed", &PressButton::pressed);
    }
};

class ShelfPage : public Component {
public:
    std::vector<Ref<PressButton>> buttons;
    Ref<PressButton> rowPrefab;
    // Stays empty when the file does not mention it, which differs from an empty list.
    std::optional<std::vector<int>> prices;

    void Awake() override { told.push_back("page with " + std::to_string(buttons.size())); }
    void Choose(int number) { told.push_back("chose " + std::to_string(number)); }
    void Close() { told.push_back("closed"); }

    static void Describe(auto& v) {
        v.Field("buttons", &ShelfPage::buttons);
        v.Field("rowPrefab", &ShelfPage::rowPrefab);
        v.Field("prices", &ShelfPage::prices);
        // Events in a file can call a method by this name; one that is not listed cannot be found.
        v.Method("Choose", &ShelfPage::Choose);
        v.Method("Close", &ShelfPage::Close);
    }
};

// These objects are constructed before the tests run, and through them a file can name the two
// classes.
const Registered<PressButton> registeredPressButton;
const Registered<ShelfPage> registeredShelfPage;

// The word "icon" is looked up among the objects of this prefab, while "frame" goes to the asset
// finder.
constexpr std::string_view buttonFile = R"json({
    "size": [100, 30],
    "PressButton": {"label": "button", "icon": "icon", "picture": "frame"},
    "children": {"icon": {"position": [-40, 0]}},
})json";

// {n} counts from 0 and {n+1} from 1, so item1 to item4 get the indices 0 to 3. With "repeat" as a
// list, {it} stands for its words. The inner "children" does not add an icon but changes the one
// the button prefab brings along.
constexpr std::string_view pageFile = R"json({
    "fill": true,
    "ShelfPage": {"buttons": "item*", "rowPrefab": "button.json"},
    "children": {
        "item{n+1}": {
            "repeat": 4, "columns": 2, "position": [10, 20], "step": [110, -40],
            "prefab": "button",
            "PressButton": {"index": "{n}", "label": "item {n+1}", "pressed": ["Choose", "Choose({n})"]},
            "children": {"icon": {"scale": [2, 2, 1]}},
        },
        "{it}": {"repeat": ["back", "quit"], "prefab": "button", "active": false},
    },
})json";

class PrefabTest : public EngineTest {
protected:
    // The list outlives a test, so it has to be emptied before the next.
    PrefabTest() { told.clear(); }

    Ref<GameObject> Build(std::string_view text, const std::string& name = "test") {
        // The map owns the object and the caller gets a mere reference. emplace keeps what already
        // stands under a name, so a second build in the same test needs a name of its own to be
        // seen.
        return prefabs.emplace(name, BuildPrefab(Json::Parse(text, name + ".json"), name, assets))
            .first->second;
    }

    Owned<Picture> frame = MakeOwned<Picture>();
    // std::less<> lets the finder look up a string_view without making a string.
    std::map<std::string, Owned<GameObject>, std::less<>> prefabs;
    // Knows one picture, "frame"; a request for another type is looked up among the prefabs built
    // so far. Null means that there is no such asset, which is an error unless the file marks the
    // name with a question mark.
    AssetFinder assets = [this](std::string_view name, const std::type_info& type) -> Object* {
        if (type == typeid(Picture)) return name == "frame" ? frame.Get() : nullptr;
        const auto found = prefabs.find(name);
        return found == prefabs.end() ? nullptr : found->second.Get();
    };
};

TEST_F(PrefabTest, AScreenOfRepeatedAndChangedPrefabsLoadsClonesAndWakes) {
    // The button must come first, since the page refers to it by name.
    Build(buttonFile, "button");
    const Ref<GameObject> page = Build(pageFile, "page");
    // Building wakes nothing; that is left to the clones.
    EXPECT_THAT(told, testing::IsEmpty());

    GameObject& clone = Instantiate(page);
    // The page wakes before its children, with its buttons already linked. The inactive "back" and
    // "quit" do not wake.
    EXPECT_THAT(told, testing::ElementsAre("page with 4", "item 1 0", "item 2 1", "item 3 2", "item 4 3"));
    ShelfPage& shelf = *clone.GetComponent<ShelfPage>();
    EXPECT_FALSE(shelf.prices);
    // A reference to something outside the page still points to the original after cloning.
    EXPECT_EQ(shelf.rowPrefab->gameObject, prefabs["button"].Get());
    EXPECT_EQ(clone.GetTransform().ChildCount(), 6u);
    EXPECT_FALSE(clone.GetTransform().Find("quit")->gameObject->IsActive());

    PressButton& last = *shelf.buttons[3];
    // References within the page, by contrast, lead to the clone's own objects.
    EXPECT_EQ(last.gameObject->Parent(), &clone);
    EXPECT_EQ(last.gameObject->name, "item4");
    EXPECT_EQ(last.icon->Parent(), last.gameObject);
    EXPECT_EQ(last.icon->GetTransform().LocalScale(), Vector3(2, 2, 1));
    EXPECT_EQ(last.picture.Get(), frame.Get());
    // Number 3 in two columns stands in column 1 of row 1: 10 + 110 and 20 - 40.
    EXPECT_EQ(last.transform->LocalPosition(), Vector3(120, -20));

    told.clear();
    last.pressed.Invoke(7);
    // "Choose" without brackets passes on the value of the event, 7; "Choose({n})" keeps the 3
    // from the file.
    EXPECT_THAT(told, testing::ElementsAre("chose 7", "chose 3"));
}

TEST_F(PrefabTest, WhatIsRepeatedInsideCountsByItself) {
    // The inner {n} counts cups and jugs, so the jug is number 2 in both rows and stands one step
    // along. "end{n}" is not repeated itself and takes the number of its row.
    const auto shelf = Build(R"({"children": {"row{n}": {"repeat": 2, "children": {
        "{it}{n+1}": {"repeat": ["cup", "jug"], "step": [5, 0]}, "end{n}": {}}}}})");
    const auto jug = shelf->GetTransform().Find("row1/jug2");
    ASSERT_TRUE(jug);
    EXPECT_EQ(jug->LocalPosition(), Vector3(5, 0));
    EXPECT_TRUE(shelf->GetTransform().Find("row1/end1"));
}

TEST_F(PrefabTest, ACloneWakesInItsPlace) {
    // Notes position and turn at the moment of waking, so a clone that was moved into place
    // afterwards would show.
    class Witness : public Component {
    public:
        void Awake() override { place = transform->Position(), turn = transform->Angles().z; }
        Vector3 place;
        float turn = 0;
    };
    GameObject& parent = GameObject::New("parent");
    parent.GetTransform().SetPosition({5, 5});
    GameObject& original = GameObject::New("original");
    original.GetTransform().SetPosition({1, 2});
    original.AddComponent<Witness>();

    const Ref<Witness> witness = original.GetComponent<Witness>();
    EXPECT_EQ(Instantiate(witness).place, Vector3(1, 2));
    // Without a place of its own the clone keeps its local position under the parent: 5 + 1 and 5
    // + 2.
    EXPECT_EQ(Instantiate(witness, &parent.GetTransform()).place, Vector3(6, 7));
    Witness& placed =
        Instantiate(witness, &parent.GetTransform(), {1, 1}, Quaternion::FromAngles({0, 0, 90}));
    // A place that is given counts in the world, not from the parent, or this would be (6, 6).
    EXPECT_EQ(placed.place, Vector3(1, 1));
    EXPECT_FLOAT_EQ(placed.turn, 90);
    EXPECT_THROW(Instantiate(Ref<Witness>()), ArgumentError);
}

TEST_F(PrefabTest, WhatMayBeMissingDoesNotKeepTheRestAway) {
    const auto button =
        Build(R"({"PressButton": {"picture": "sky?", "index": 3}})")->GetComponent<PressButton>();
    // The missing picture leaves its field empty, and the next field is still read.
    EXPECT_EQ(button->index, 3);
    EXPECT_FALSE(button->picture);
    const auto other =
        Build(R"({"PressButton": {"picture": "frame?"}})", "other")->GetComponent<PressButton>();
    // The question mark changes nothing when the asset exists.
    EXPECT_EQ(other->picture.Get(), frame.Get());
}

TEST_F(PrefabTest, ErrorsNameThePlace) {
    // Messages are compared in full. In the a{n} case the repeat makes a0 and a1, so the second
    // entry meets a name already in use. A key with a slash changes an object deeper down and
    // cannot create one.
    constexpr std::pair<std::string_view, std::string_view> cases[] = {
        {R"({"PressButon": {}})", "test.json:1: there is no component class PressButon"},
        {R"({"psition": [1, 2]})", "test.json:1: Transform has no field \"psition\""},
        {"{\"PressButton\": {\n\"index\": 1,\n\"lable\": \"x\"}}",
         "test.json:3: PressButton has no field \"lable\""},
        {R"({"PressButton": {"index": "x"}})", "test.json:1: expected a number (PressButton.index)"},
        {R"({"PressButton": {"style": "Square"}})",
         "test.json:1: \"Square\" is none of Plain, Round (PressButton.style)"},
        {R"({"PressButton": {"icon": "icon"}})",
         "test.json:1: no \"icon\" here is a GameObject (PressButton.icon)"},
        {R"({"PressButton": {"icon": "a"}, "children": {"b": {"children": {"a": {}}}, "c": {"children": {"a": {}}}}})",
         "test.json:1: \"a\" fits 2 objects; name one above them too (PressButton.icon)"},
        {R"({"PressButton": {"picture": "sky"}})",
         "test.json:1: there is no Picture \"sky\" (PressButton.picture)"},
        {R"({"PressButton": {"pressed": "Jump"}})",
         "test.json:1: neither this object nor one above is a component with the method Jump "
         "(PressButton.pressed)"},
        {R"json({"PressButton": {"pressed": "Close(1)"}, "ShelfPage": {}})json",
         "test.json:1: \"Close\" does not take one value (PressButton.pressed)"},
        {R"({"prefab": "nothing"})", "test.json:1: there is no prefab \"nothing\""},
        {R"({"children": {"a/b": {}}})", "test.json:1: there is no object \"a/b\" to change"},
        {R"({"children": {"a{n}": {"repeat": 2}, "a1": {"prefab": "button"}}})",
         "test.json:1: there is a \"a1\" already"},
        {R"({"layer": "sky"})", "test.json:1: there is no layer \"sky\""},
        {R"({"children": {"a": {"repeat": -1}}})", "test.json:1: expected at most 1000 of them"},
        {R"([])", "test.json:1: expected an object"},
    };
    for (const auto& [text, message] : cases) {
        // Adds the text of the case to a failure, which would otherwise not tell which one it was.
        SCOPED_TRACE(text);
        try {
            Build(text);
            // Reached when Build throws nothing, which must not pass unnoticed.
            ADD_FAILURE() << "no error";
        } catch (const FormatError& error) {
            // One side is a string_view, so the characters are compared and not the pointers.
            EXPECT_EQ(error.what(), message);
        }
    }
}

}  // namespace

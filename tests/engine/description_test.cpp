/*
 * Exercises the description of a component: values go from JSON into a Shelf and from there into
 * another Shelf, and wired names become method calls. Describe registers members under names, and
 * the fixture's Read looks those names up to store the values. The tests build the child objects
 * that the JSON names before they call Read.
 */
#include "engine/base/errors.h"
#include "engine/base/json.h"
#include "engine/prefab/event.h"
#include "engine/prefab/prefab_scope.h"
#include "engine/prefab/twins.h"
#include "tests/support/engine_test.h"

using namespace engine;

namespace {

// Angry is 7 and not 1, so its name has to give the enumerator's own value, not its position in
// the list.
enum class Mood : std::uint8_t { Calm, Angry = 7 };

struct Entry {
    std::string text = "unset";
    std::optional<int> price;
    Ref<GameObject> marker;

    static void Describe(auto& v) {
        v.Field("text", &Entry::text);
        v.Field("price", &Entry::price);
        v.Field("marker", &Entry::marker);
    }
};

struct Interface {
    virtual ~Interface() = default;
};

// Component is the second base, so in the usual layouts it does not start where the Shelf starts,
// and going from one to the other takes a real cast.
class Shelf : public Interface, public Component {
public:
    Mood mood = Mood::Calm;
    std::vector<Entry> entries;
    std::array<float, 3> steps{1, 2, 3};
    Event<int> chosen;
    Quaternion turn;

    int Level() const { return level; }
    void SetLevel(int to) { level = to, ++changes; }
    int changes = 0;
    std::vector<std::string> calls;

    void Open() { calls.push_back("open"); }
    void Choose(int number) { calls.push_back("choose " + std::to_string(number)); }
    void Feel(Mood now) { calls.push_back(now == Mood::Angry ? "angry" : "calm"); }

    static void Describe(auto& v) {
        v.Field("mood", &Shelf::mood);
        v.Field("entries", &Shelf::entries);
        v.Field("steps", &Shelf::steps);
        v.Field("chosen", &Shelf::chosen);
        v.Field("turn", &Shelf::turn);
        v.Field("level", &Shelf::Level, &Shelf::SetLevel);
        v.Method("Open", &Shelf::Open);
        v.Method("Choose", &Shelf::Choose);
        v.Method("Feel", &Shelf::Feel);
    }

private:
    int level = 0;
};

class DescriptionTest : public EngineTest {
protected:
    // The result of FindField is used unchecked, so the JSON may only hold names that Describe
    // registers.
    void Read(Component& component, std::string_view text) {
        const AssetFinder noAssets;
        PrefabScope scope(noAssets, component.gameObject);
        const Json json = Json::Parse(text, "shelf.json");
        for (const auto& [name, value] : json.Members())
            component.Type().description().FindField(name)->Read(component, value, scope);
    }
};

TEST_F(DescriptionTest, ValuesOfAllShapesAreReadAndCopied) {
    Shelf& shelf = GameObject::New("shelf").AddComponent<Shelf>();
    GameObject& marker = GameObject::New("marker", shelf.transform);
    Read(shelf, R"({"mood": "Angry", "level": 4, "steps": [5], "turn": 90,
        "entries": [{}, {"text": "tea", "price": 0, "marker": "marker"}, null]})");

    Shelf& copy = GameObject::New("copy").AddComponent<Shelf>();
    GameObject& copiedMarker = GameObject::New("marker", copy.transform);
    Twins twins;
    twins.Add(marker, copiedMarker);
    for (const FieldRecord& field : TypeOf<Shelf>().description().Fields()) field.Copy(copy, shelf, twins);

    for (const Shelf* one : {&shelf, &copy}) {
        EXPECT_EQ(one->mood, Mood::Angry);
        EXPECT_EQ(one->Level(), 4);
        // changes is not described, so the 1 in the copy shows that level was copied through
        // SetLevel.
        EXPECT_EQ(one->changes, 1);
        // The JSON gives one number for three steps; the others become 0 and do not keep their
        // defaults 2 and 3.
        EXPECT_EQ(one->steps, (std::array<float, 3>{5, 0, 0}));
        EXPECT_TRUE(Same(one->turn * Vector3(1, 0, 0), Vector3(0, 1, 0)));
        ASSERT_EQ(one->entries.size(), 3u);
        EXPECT_EQ(one->entries[0].text, "unset");
        EXPECT_FALSE(one->entries[0].price);
        EXPECT_EQ(one->entries[1].price, 0);
    }
    EXPECT_EQ(shelf.entries[1].marker, Ref(&marker));
    // The pair in twins turns the reference to the old marker into one to the new marker.
    EXPECT_EQ(copy.entries[1].marker, Ref(&copiedMarker));
}

TEST_F(DescriptionTest, WiredCallsPassWhatThePrefabSays) {
    Shelf& shelf = GameObject::New("shelf").AddComponent<Shelf>();
    Shelf& other = GameObject::New("other", shelf.transform).AddComponent<Shelf>();
    Read(shelf, R"json({"chosen": ["Open", "other.Choose", "Choose(5)", "Feel(Angry)"]})json");
    shelf.chosen.Invoke(2);
    // Open drops the 2, other.Choose receives it, and the calls with brackets pass their own 5 and
    // Angry.
    EXPECT_THAT(shelf.calls, testing::ElementsAre("open", "choose 5", "angry"));
    EXPECT_THAT(other.calls, testing::ElementsAre("choose 2"));

    Destroy(other.gameObject);
    Step();
    shelf.chosen.Invoke(2);
    // Three calls before and three now make 6; the one to the destroyed object is skipped.
    EXPECT_EQ(shelf.calls.size(), 6u);
}

}  // namespace

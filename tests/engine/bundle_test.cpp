/*
 * Checks how bundles are opened, how their assets are found, built and unloaded, and how whole
 * files are read and written. Bundles come from zip bytes through a request that finishes in the
 * background, or straight from a list of entries. An asset is asked for by name and type and may
 * pull in others, from its own bundle or another. Damaged content gives null and a logged error,
 * so tests read both the result and TakeErrors.
 */
#include "engine/assets/bundle.h"

#include <filesystem>
#include <thread>

#include "engine/assets/data_asset.h"
#include "engine/assets/files.h"
#include "engine/base/errors.h"
#include "engine/pictures/encode.h"
#include "engine/pictures/material.h"
#include "engine/pictures/sprite.h"
#include "engine/prefab/prefab.h"
#include "tests/support/engine_test.h"
#include "tests/support/to_bytes.h"

using namespace engine;

namespace {

class Frame : public Component {
public:
    Ref<Sprite> sprite;
    Ref<Material> material;
    // The names given here are the keys a prefab uses, as in {"Frame": {"sprite": "sky"}}.
    static void Describe(auto& v) {
        v.Field("sprite", &Frame::sprite);
        v.Field("material", &Frame::material);
    }
};
// Registration lets prefabs name this class, so it has to exist before a test loads one.
const Registered<Frame> registeredFrame;

class BundleTest : public EngineTest {
protected:
    const std::vector<std::uint8_t> red = EncodePng(Picture::Filled(2, 3, {255, 0, 0, 255}));

    // Steps no frames: the request gets done on its own while this thread yields.
    static Ref<Bundle> Wait(const BundleRequest& request) {
        while (!request.IsDone()) std::this_thread::yield();
        return request.Result();
    }
};

TEST_F(BundleTest, AssetsAreFoundByNameAndType) {
    const auto zip =
        WriteZip(std::vector<ZipEntry>{{"data/Sky.bytes", ToBytes("blue")},
                                       {"pictures/sky.png", red},
                                       {"frame.json", ToBytes(R"({"Frame": {"sprite": "sky"}})")}});
    const BundleRequest request = BundleRequest::Bytes(zip, "test.bundle");
    const Ref<Bundle> bundle = Wait(request);
    EXPECT_EQ(request.Progress(), 1);
    EXPECT_EQ(request.Result(), bundle);

    // Folder, ending and case don't count in a name. Sky.bytes and sky.png therefore share one,
    // and the type asked for decides between them.
    EXPECT_EQ(bundle->Load<DataAsset>("SKY")->bytes, ToBytes("blue"));
    const Ref<Texture> sky = bundle->Load<Texture>("sky");
    EXPECT_EQ(sky->Size(), Vector2(2, 3));
    EXPECT_EQ(bundle->Load<Texture>("sky"), sky);
    EXPECT_EQ(bundle->Load<Frame>("frame")->sprite->texture, sky);
    // A name that exists with another type gives null, the same as a name that is missing.
    EXPECT_FALSE(bundle->Load<Texture>("frame"));
    EXPECT_EQ(bundle->LoadAll().size(), 3u);
    EXPECT_EQ(bundle->LoadAll<Sprite>().size(), 1u);

    const AssetRequest later = bundle->Request<Texture>("sky");
    // Even an asset that is loaded already is handed over no earlier than the next frame, so
    // callers can't count on having it at once.
    EXPECT_FALSE(later.IsDone());
    Step();
    EXPECT_TRUE(later.IsDone());
    EXPECT_EQ(later.Asset(), sky);
}

TEST_F(BundleTest, SpritesAndMaterialsAreToldInFilesOfTheirOwn) {
    const Ref<Bundle> bundle = new Bundle(
        "test.bundle",
        {{"sky.png", red},
         {"cloud.sprite",
          ToBytes(R"({"texture": "sky", "rect": [0, 1, 2, 1], "outlines": [[[0, 0], [1, 0], [1, 1]]]})")},
         {"dusk.material",
          ToBytes(R"({"shader": "fade", "colour": "#ff0000", "mainTexture": "sky", "amount": 0.5})")},
         {"bad.material", ToBytes(R"({"shader": "fade", "color": "#ff0000"})")}});
    const auto cloud = bundle->Load<Sprite>("cloud");
    EXPECT_EQ(cloud->texture, bundle->Load<Texture>("sky"));
    EXPECT_EQ(cloud->rect, (Rect{0, 1, 2, 1}));
    EXPECT_EQ(cloud->outlines.at(0).size(), 3u);

    const auto dusk = bundle->Load<Material>("dusk");
    EXPECT_EQ(dusk->shader, Shader::Find("fade"));
    EXPECT_EQ(dusk->GetColor(MaterialValue::Colour), Color(1, 0, 0, 1));
    EXPECT_EQ(dusk->GetTexture(MaterialValue::MainTexture), cloud->texture);
    EXPECT_EQ(dusk->GetFloat(MaterialValue::Amount), 0.5f);

    // One unknown key, "color" instead of "colour", makes the whole material fail, and the error
    // names the file and the line.
    EXPECT_FALSE(bundle->Load<Material>("bad"));
    EXPECT_THAT(TakeErrors(), testing::ElementsAre(
                                  testing::HasSubstr("bad.material:1: a material can't be given \"color\"")));
}

TEST_F(BundleTest, UnloadingTakesAllThatCameFromIt) {
    const std::vector<ZipEntry> entries{{"sky.png", red},
                                        {"frame.json", ToBytes(R"({"Frame": {"sprite": "sky"}})")}};
    // Both bundles have the same name and entries but hold separate assets, so unloading one must
    // leave the other's texture alive.
    const Ref<Bundle> first = new Bundle("test.bundle", entries), second = new Bundle("test.bundle", entries);
    const auto prefab = first->Load<GameObject>("frame");
    Frame& clone = Instantiate(first->Load<Frame>("frame"));
    const auto other = second->Load<Texture>("sky");

    GameObject& waiting = GameObject::New("destroyed in the same frame");
    // This destruction is still pending when the bundle goes. Unloading destroys its own assets at
    // once but must not carry out what others have asked for in the same frame.
    Destroy(&waiting);
    first->Unload();
    EXPECT_FALSE(first);
    EXPECT_FALSE(prefab);
    // The clone outlives its prefab, but its sprite belonged to the bundle, so the reference turns
    // empty.
    EXPECT_FALSE(clone.sprite);
    EXPECT_TRUE(other);
    EXPECT_FALSE(waiting.GetLife().IsOver());
}

TEST_F(BundleTest, PrefabsUseWhatOtherBundlesHold) {
    const Ref<Bundle> shared = new Bundle("shared.bundle", {{"sky.png", red}});
    const Ref<Bundle> own = new Bundle(
        "own.bundle", {{"frame.json", ToBytes(R"({"Frame": {"sprite": "sky", "material": "fade"}})")}});
    // The bundle has no sky of its own, so the name is looked up in the others that are loaded. No
    // bundle here has a material called fade, which leaves the shared one.
    EXPECT_EQ(own->Load<Frame>("frame")->sprite, shared->Load<Sprite>("sky"));
    EXPECT_EQ(own->Load<Frame>("frame")->material, Material::Shared("fade"));
}

TEST_F(BundleTest, DamageIsToldAndTheGameGoesOn) {
    // The last chunk of a PNG takes 12 bytes, so cutting 20 also damages the one before it. In
    // broken.json the brace is the ninth character of the second line, hence 2:9. The prefabs a
    // and b need each other, which must end in an error and not in endless loading.
    const Ref<Bundle> bundle =
        new Bundle("test.bundle", {{"cut.png", {red.begin(), red.end() - 20}},
                                   {"broken.json", ToBytes("{\n\"size\": }")},
                                   {"a.json", ToBytes(R"({"children": {"b": {"prefab": "b"}}})")},
                                   {"b.json", ToBytes(R"({"prefab": "a"})")}});
    EXPECT_FALSE(bundle->Load<Texture>("cut"));
    EXPECT_FALSE(bundle->Load<GameObject>("broken"));
    EXPECT_THAT(TakeErrors(),
                testing::ElementsAre(testing::HasSubstr("test.bundle/cut.png: the picture is damaged"),
                                     testing::HasSubstr("test.bundle/broken.json:2:9: expected a value")));
    EXPECT_FALSE(bundle->Load<GameObject>("a"));
    EXPECT_THAT(TakeErrors(), testing::Contains(testing::HasSubstr("test.bundle/a.json: this needs itself")));

    auto zip = WriteZip(std::vector<ZipEntry>{{"sky.png", red}});
    // In a zip a file's header takes 30 bytes and the name sky.png 7, so its content starts at 37
    // and byte 60 lies inside it. One changed bit there makes the whole bundle fail.
    zip[60] ^= 1;  // a byte of the picture
    EXPECT_FALSE(Wait(BundleRequest::Bytes(zip, "bytes")));
    EXPECT_FALSE(Wait(BundleRequest::Bytes(ToBytes("no zip"), "text")));
    EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("bytes/sky.png: the file is damaged"),
                                                   testing::HasSubstr("text: this is no zip file")));
    // A file that can't be opened throws, unlike damaged content, which gives null and an error in
    // the log.
    EXPECT_THROW(Wait(BundleRequest::File("missing.bundle")), Error);
}

TEST(FilesTest, WholeFilesAreReadAndWritten) {
    const std::string folder = testing::TempDir() + "files_test";
    std::filesystem::create_directories(folder);
    const std::string path = folder + "/a";
    Files::Write(path, ToBytes("longer"));
    // The shorter text must replace the longer one entirely; a length of 6 would mean that its
    // tail was left.
    Files::Write(path, ToBytes("abc"));
    EXPECT_EQ(Files::Length(path), 3);
    EXPECT_EQ(Files::Read(path), ToBytes("abc"));
    // Four bytes are asked for from the second on, but two are left, so the rest is filled with
    // zeros.
    EXPECT_EQ(Files::Read(path, 1, 4), (std::vector<std::uint8_t>{'b', 'c', 0, 0}));

    const auto readText = [&](std::string_view bytes) {
        Files::Write(path, ToBytes(bytes));
        return Files::ReadText(path);
    };
    EXPECT_EQ(readText("\xEF\xBB\xBFgrün"), "grün") << "without the byte order mark";
    // FC is ü in Latin-1 but not valid in UTF-8, so the text is refused rather than read wrongly.
    EXPECT_THROW(readText("gr\xFCn"), Error) << "in another encoding";

    EXPECT_TRUE(Files::Exists(path));
    // Exists answers for files alone: a folder is none, and neither is a file's path with a slash
    // after it.
    for (const std::string& none : {std::string(), folder, path + "/", folder + "/b"})
        EXPECT_FALSE(Files::Exists(none)) << none;
    EXPECT_THROW(Files::Length(folder + "/b"), Error);
    EXPECT_THROW(Files::Read(folder), Error);
    // Writing does not create the folders that a path lacks.
    EXPECT_THROW(Files::Write(folder + "/none/a", {}), Error);
    std::filesystem::remove_all(folder);
}

}  // namespace

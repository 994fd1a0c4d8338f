/*
 * Runs the program `build_content` on small source folders and checks what it leaves behind:
 * bundles, archives, tables and pictures, or a message about a mistake. A test writes its sources,
 * builds, and reads the results back with the game's own readers. Most build several times in one
 * folder, so that a later build meets what an earlier one made. Build only tells success from
 * failure; the reason goes to a file that the next build writes over.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <map>

#include "engine/assets/files.h"
#include "engine/assets/zip.h"
#include "engine/pictures/decode.h"
#include "game/actors/kinds/portrait_definition.h"
#include "game/audio/audio_clip_info.h"
#include "game/resources/archives/archive_table.h"
#include "game/script/tables/keyed_text_table.h"
#include "game/script/tables/string_table.h"
#include "tests/support/tone.h"

using namespace engine;
namespace fs = std::filesystem;

namespace {

class BuildContentTest : public testing::Test {
protected:
    // Cleared before as well as after, since a run that was broken off may have left files that
    // would change the result.
    BuildContentTest() { fs::remove_all(folder); }
    ~BuildContentTest() override { fs::remove_all(folder); }

    void Write(const std::string& name, std::string_view text) {
        const fs::path path = folder / "source" / name;
        fs::create_directories(path.parent_path());
        Files::Write(path.string(), {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()});
    }
    bool Build() {
        // Looks beside the test's own program, so the working directory doesn't matter. The path
        // through `/proc` ties this to Linux.
        const fs::path program = fs::read_symlink("/proc/self/exe").parent_path() / "build_content";
        std::ostringstream command;  // paths write themselves in quotes
        // The folder's name has spaces, which would split the arguments without those quotes. The
        // shell opens the file for errors itself, so the folder must already exist; a Write before
        // the build sees to that.
        command << program << ' ' << folder / "source" << ' ' << target << " 2>" << folder / "errors";
        return std::system(command.str().c_str()) == 0;
    }
    std::string Errors() {
        const auto bytes = Files::Read((folder / "errors").string());
        return {bytes.begin(), bytes.end()};
    }
    std::vector<std::string> NamesInBundle() {
        std::vector<std::string> names;
        for (const ZipEntry& entry : ReadZip(Files::Read((target / "menu.bundle").string()), "menu"))
            names.push_back(entry.name);
        return names;
    }

    // `target` is made from `folder`, so it has to be declared after it.
    const fs::path folder = fs::path(testing::TempDir()) / "Build Content Test", target = folder / "target";
};

TEST_F(BuildContentTest, MakesWhatChangedAndDropsWhatIsGone) {
    Write("bundles/menu/b.json", "{}");
    Write("bundles/menu/icons/a.bytes", "a");
    Write("texts/a.txt", "a");
    Write("README.md", "not for the game");
    fs::create_directories(folder / "source/bundles/later");
    ASSERT_TRUE(Build()) << Errors();
    EXPECT_EQ(NamesInBundle(), (std::vector<std::string>{"b.json", "icons/a.bytes"}));
    EXPECT_FALSE(fs::exists(target / "README.md"));
    EXPECT_FALSE(fs::exists(target / "later.bundle")) << "an empty folder is no bundle yet";

    // The time shows whether the bundle was written again. Losing a text that isn't part of it
    // must leave it alone.
    const auto before = fs::last_write_time(target / "menu.bundle");
    fs::remove(folder / "source/texts/a.txt");
    ASSERT_TRUE(Build());
    EXPECT_EQ(fs::last_write_time(target / "menu.bundle"), before);
    EXPECT_FALSE(fs::exists(target / "texts/a.txt"));

    // No file left in the bundle is newer than it, yet it has to be made again without the icon.
    fs::remove(folder / "source/bundles/menu/icons/a.bytes");
    ASSERT_TRUE(Build());
    EXPECT_EQ(NamesInBundle(), (std::vector<std::string>{"b.json"}));
}

TEST_F(BuildContentTest, ArchivesHoldFoldersAndFilesOfOneName) {
    Write("archives/rooms/hello.txt", "sound");
    Write("archives/rooms/hello.bytes", "mouth");
    Write("archives/rooms/crowd/a.bytes", "a");
    fs::create_directories(folder / "source/archives/rooms/later");
    ASSERT_TRUE(Build()) << Errors();
    const mirelane::ArchiveTable table(Files::Read((target / "rooms.table").string()), "rooms", false);
    const auto namesIn = [&](std::string_view bundle) {
        std::string names;
        const auto bytes = mirelane::LoadArchiveEntry((target / "rooms.data").string(), *table.Find(bundle));
        for (const ZipEntry& entry : ReadZip(bytes, bundle)) names += entry.name + " ";
        return names;
    };
    // The two files named hello share one entry and the folder crowd is the other; the empty
    // folder adds none.
    EXPECT_EQ(table.entries.size(), 2u);
    // Asked for in capitals, though the files have small letters: the table must find it all the
    // same.
    EXPECT_EQ(namesIn("HELLO"), "hello.bytes hello.txt ");
    EXPECT_EQ(namesIn("crowd"), "a.bytes ");
}

TEST_F(BuildContentTest, MouthsCanFollowAVoice) {
    const auto tone = Tone(16000, 0.5f);
    Write("archives/voices/hello.wav", {reinterpret_cast<const char*>(tone.data()), tone.size()});
    ASSERT_TRUE(Build()) << Errors();
    const mirelane::ArchiveTable table(Files::Read((target / "voices.table").string()), "voices", false);
    const auto bundle =
        ReadZip(mirelane::LoadArchiveEntry((target / "voices.data").string(), *table.Find("hello")), "hello");
    // Stops the test here if the count is wrong, as the next lines reach for the second entry.
    // Nobody wrote a `hello.bytes`, so the build must have made it from the sound.
    ASSERT_EQ(bundle.size(), 2u);
    EXPECT_EQ(bundle[1].name, "hello.bytes");
    const auto voice = mirelane::AudioClipInfo::Parse(10, bundle[1].bytes, "hello");
    // Half a second of sound should come to 30, and anything from 26 to 34 will do.
    EXPECT_NEAR(voice.levels.size() * voice.levelRate, 30, 4);
    // The tone sounds from its start, so the very first level must be high already.
    EXPECT_GT(voice.levels.front(), 100);
}

TEST_F(BuildContentTest, ScenesBecomeScriptsAndTextsThatNoLaterFileMoves) {
    const auto text = [](const std::string& japanese) {
        return " en \"\" ja \"" + japanese + "\" sc \"\" tc \"\"";
    };
    const auto read = [&](const char* name) { return Files::Read((target / name).string()); };
    // Reads the table from the disk at each call, so the same number can be compared before and
    // after a build.
    const auto japanese = [&](int number) {
        mirelane::StringTable texts;
        EXPECT_TRUE(texts.Parse(read("tables/story.ja")));
        return texts.Get(number);
    };
    Write("scenes/evening.scene", "scene evening" + text("やあ。"));
    Write("scenes/order.json", "[\"evening\"]");
    Write("texts/quit.texts", "\"quit.question\"" + text("帰る？"));
    ASSERT_TRUE(Build()) << Errors();
    mirelane::KeyedTextTable scripts;
    EXPECT_TRUE(scripts.Parse(read("tables/story.scenes")));
    EXPECT_TRUE(scripts.GetRecordByName("evening"));
    // Texts from `texts` are expected from 0 on and those of scenes from 2000 on, so that the
    // first can grow without moving the second.
    EXPECT_EQ(japanese(0), "帰る？");
    EXPECT_EQ(japanese(2000), "やあ。");

    Write("texts/album.texts", "\"album.title\"" + text("アルバム"));
    Write("scenes/days.scene", "scene days" + text("朝だ。"));
    ASSERT_TRUE(Build()) << Errors();
    // The new key sorts before "quit.question" and pushes it from 0 to 1, while the lines of the
    // scenes stay.
    EXPECT_EQ(japanese(1), "帰る？");
    // "days" would come before "evening" by name, but only "evening" is in `order.json`. It keeps
    // 2000, and the new scene goes behind it.
    EXPECT_EQ(japanese(2000), "やあ。");
    EXPECT_EQ(japanese(2001), "朝だ。");
    // The keys must stand in the same order as the texts, "album.title" at 0 and "quit.question"
    // at 1.
    const auto keys = ReadZip(read("texts.bundle"), "texts").at(0).bytes;
    EXPECT_THAT(std::string(keys.begin(), keys.end()),
                testing::ContainsRegex("album.title\",\n *\"quit.question"));

    // Both files exist, so the mistakes below lie only in how they are named: a movie needs its
    // extension, a picture must go without.
    Write("movies/lake.webm", "a film");
    Write("archives/stage/lake.svg", "<svg xmlns='http://www.w3.org/2000/svg' width='4' height='4'/>");
    const std::string noMovie =
        "days.scene:2: expected the name of a movie in content/movies, with its extension, found lake";
    const std::array<std::string, 3> mistakes[] = {
        {"scenes/days.scene", "scene days goto nowhere", "days.scene:1: expected a label"},
        {"scenes/days.scene", "scene days\nPrepareMovie(4, \"lake\")", noMovie},
        {"scenes/days.scene",
         "scene days function Film(text name) { PrepareMovie(4, name) } "
         "Film(\"lake.webm\")\nFilm(\"lake\")",
         noMovie},
        {"scenes/days.scene", "scene days\nReplaceObject(0, 2, \"lake.svg\", 0)",
         "days.scene:2: expected the name of a picture or a sound in content/archives, without its "
         "extension, found lake.svg"},
        {"texts/saves.texts", "\"quit.question\"" + text(""), "saves.texts:1: expected a key that no other"},
        {"texts/saves.texts", "\"saves.save\" en \"Save\" ja \"\"", "saves.texts:1: expected sc"},
    };
    for (const auto& [file, source, error] : mistakes) {
        Write(file, source);
        EXPECT_FALSE(Build());
        EXPECT_THAT(Errors(), testing::HasSubstr(error));
        // Emptied, so that this mistake can't be the one that is told in the next round.
        Write(file, "");
    }
}

TEST_F(BuildContentTest, DrawingsBecomePicturesAndPortraits) {
    const std::string start = "<svg xmlns='http://www.w3.org/2000/svg' width='40' height='60'>";
    const auto box = [](const std::string& id, const std::string& place, const std::string& colour) {
        return "<g id='" + id + "'><rect " + place + " fill='" + colour + "'/></g>";
    };
    // Both pictures of the eyes fill the same box and differ only in colour, so a single pixel
    // tells them apart.
    const std::string eyes = "x='10' y='8' width='20' height='4'",
                      mouth = "x='15' y='20' width='10' height='5'";
    Write("bundles/menu/sign.svg", start + "</svg>");
    Write("bundles/menu/anna.portrait", "{\"voice\": 7}");
    Write("bundles/menu/anna.svg", start + box("figure", "width='40' height='60'", "red") + "<g id='eyes'>" +
                                       box("eyes0", eyes, "white") + box("eyes1", eyes, "blue") +
                                       "</g><g id='mouth'>" + box("mouth0", mouth, "black") + "</g></svg>");
    ASSERT_TRUE(Build()) << Errors();
    std::map<std::string, ZipEntry> files;
    for (ZipEntry& entry : ReadZip(Files::Read((target / "menu.bundle").string()), "menu"))
        files.emplace(entry.name, std::move(entry));
    // The sign, the portrait's data and four pictures of anna: the figure, two of the eyes and one
    // of the mouth.
    EXPECT_EQ(files.size(), 6u);
    EXPECT_EQ(DecodePicture(files["sign.png"].bytes)->width, 40);
    const auto closed = DecodePicture(files["anna-eyes1.png"].bytes);
    // As wide as the box of the eyes and not as the drawing, which is 40: each part is cut down to
    // what it shows.
    EXPECT_EQ(closed->width, 20);
    EXPECT_EQ(closed->At(0, 0), (Color32{0, 0, 255, 255}));

    const auto definition = mirelane::PortraitDefinition::Read(files["anna-portrait.bytes"].bytes, "anna");
    EXPECT_EQ(definition.key, 7);
    EXPECT_EQ(definition.eyeFrames, 2);
    // The mouth's place in the drawing, which the cut picture no longer tells by itself.
    EXPECT_EQ(definition.mouth.x, 15);
    EXPECT_EQ(definition.mouth.y, 20);

    // The two depend on each other: first the drawing has no portrait file, then the portrait file
    // has a drawing without eyes.
    fs::remove(folder / "source/bundles/menu/anna.portrait");
    EXPECT_FALSE(Build());
    EXPECT_THAT(Errors(), testing::HasSubstr("anna.svg: a face that moves needs its .portrait"));

    Write("bundles/menu/anna.portrait", "{\"voice\": 7}");
    Write("bundles/menu/anna.svg", start + box("figure", "width='40' height='60'", "red") + "</svg>");
    EXPECT_FALSE(Build());
    EXPECT_THAT(Errors(), testing::HasSubstr("anna.portrait:1: the drawing needs the group eyes"));
}

TEST_F(BuildContentTest, ManyFilesKeepTheirOrderAndTheFirstMistakeIsTold) {
    std::vector<std::string> names;
    // The blanks go from 50,000 for a down to none for z. If files went into the bundle as soon as
    // each was ready, the late letters could overtake the early ones.
    for (char letter = 'a'; letter <= 'z'; ++letter) {
        names.push_back(letter + std::string(".json"));
        // The earlier ones take longer.
        Write("bundles/menu/" + names.back(), std::string(('z' - letter) * 2000, ' ') + "{}");
    }
    ASSERT_TRUE(Build()) << Errors();
    EXPECT_EQ(NamesInBundle(), names);

    Write("bundles/menu/b.json", std::string(500'000, ' ') + "{");
    Write("bundles/menu/c.json", "{");
    Write("bundles/other/a.json", "{");
    EXPECT_FALSE(Build());
    EXPECT_THAT(Errors(), testing::HasSubstr("menu/b.json:1"));
}

TEST_F(BuildContentTest, AMistakeNamesItsPlaceAndStopsEachBuildUntilItIsMended) {
    // On the second line "size" with its quotes takes columns 1 to 6 and the blank column 7, so
    // the colon is missed at 2:8.
    Write("bundles/menu/a.json", "{\n\"size\" 1}");
    // Nothing changes between the two builds: a failed one must not leave the file marked as done,
    // or the second would pass.
    for (int i = 0; i < 2; ++i) {
        EXPECT_FALSE(Build());
        EXPECT_NE(Errors().find("menu/a.json:2:8: expected \":\""), std::string::npos) << Errors();
    }
    Write("bundles/menu/a.json", "{}");
    // In another folder, but of the same bundle, where a file's name may occur only once.
    Write("bundles/menu/icons/a.json", "{}");
    EXPECT_FALSE(Build());
    EXPECT_THAT(Errors(), testing::HasSubstr("a.json: the name a.json is taken by"));

    fs::remove(folder / "source/bundles/menu/icons/a.json");
    Write("bundles/menu/sign.png", "");
    // A drawing is turned into a `.png`, so its result would have the name of the picture beside
    // it.
    Write("bundles/menu/sign.svg", "<svg xmlns='http://www.w3.org/2000/svg' width='4' height='4'/>");
    EXPECT_FALSE(Build());
    EXPECT_THAT(Errors(), testing::HasSubstr("sign.svg: the name sign.png is taken by"));
}

}  // namespace

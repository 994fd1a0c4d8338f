/*
 * Saves a story to slots and to memory and loads it again through SaveApi, checking the status
 * that each operation leaves. Slot operations run in the background: a call starts one, and Finish
 * steps the game until it is over and returns its status. Memory saves are done when the call
 * returns. Boot makes the managers and has to come first; after EndGame it can be called again for
 * a second run over the same folder.
 */
#include <fstream>

#include "engine/pictures/decode.h"
#include "game/platform/saves/platform_save_data.h"
#include "tests/platform/saved_story.h"
#include "tests/support/dispatcher_driver.h"
#include "tests/support/folder_test.h"

namespace mirelane {
namespace {

/// A story in a folder that outlives it.
class SaveManagerTest : public FolderTest {
protected:
    void Boot() {
        GameObject& object = GameObject::New("managers");
        object.AddComponent<UpdateDispatcher>();
        object.AddComponent<DispatcherDriver>();
        object.AddComponent<PlatformSaveData>();
        story.AddManagers(object);
        Step();
    }
    std::int32_t Finish() {
        // The pause lets file work in the background get on. After 5000 rounds this gives up and
        // fails the check below.
        for (int i = 0; i < 5000 && SaveApi::IsBusy(); ++i) {
            Step();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        EXPECT_FALSE(SaveApi::IsBusy());
        return SaveApi::GetStatus();
    }
    static void Write(const char* name, const Bytes& bytes) {
        // The stream is a temporary, so the file is closed when the statement ends. The folder
        // must exist already, or nothing is written and nobody is told.
        std::ofstream(std::string("save/") + name, std::ios::binary)
            .write(reinterpret_cast<const char*>(bytes.data()), static_cast<std::streamsize>(bytes.size()));
    }

    SavedStory story;
};

TEST_F(SaveManagerTest, ASaveOfOneRunIsFoundAndReadInTheNext) {
    Boot();
    const auto picture = MakeOwned<Texture>(16, 9);
    story.view->texture = picture;
    story.StandAt("The lake lies still.");
    SaveApi::SaveSlot(12);
    EXPECT_TRUE(SaveApi::IsBusy());
    // The status is -1 while an operation is under way.
    EXPECT_EQ(SaveApi::GetStatus(), -1);
    EXPECT_EQ(Finish(), 0);
    // Names that merely resemble a slot's: zeros in front, other capitals, a negative or absent
    // number, another prefix or ending. None of them may appear in the listing.
    for (const char* other :
         {"slot012.sav", "slot12.SAV", "slot-1.sav", "slot.sav", "notes12.sav", "slot12.txt"})
        Write(other, {1});

    EndGame();
    Boot();
    // Asking twice must not list the save twice.
    for (int i = 0; i < 2; ++i) SaveApi::StartListing();
    EXPECT_EQ(Finish(), 0);
    ASSERT_EQ(SaveApi::GetResultList()->size(), 1u);
    EXPECT_EQ(SaveApi::GetResultList()->front().slotNumber, 12);
    SaveApi::LoadSlot(12);
    EXPECT_EQ(Finish(), 0);
    const SaveManager& saves = *SaveManager::Instance();
    EXPECT_EQ(saves.loadedTexts.text, "The lake lies still.");
    EXPECT_GE(saves.loadedDate.year, 2024);
    const auto thumbnail = DecodePicture(saves.loadedThumbnail);
    ASSERT_TRUE(thumbnail);
    // The picture of 16 by 9 is scaled up to the thumbnail's size, which has the same proportions.
    EXPECT_EQ(thumbnail->width, 256);
    EXPECT_EQ(thumbnail->height, 144);
}

TEST_F(SaveManagerTest, TellsWhatWentWrong) {
    Boot();
    SaveApi::SaveSlot(1);
    EXPECT_EQ(Finish(), 5);  // there is no story yet
    EXPECT_FALSE(std::filesystem::exists("save/slot1.sav"));

    story.StandAt("A line");
    SaveApi::RequestThumbnailCapture(true);
    SaveApi::SaveSlot(1);
    EXPECT_EQ(Finish(), 0);  // without a picture, as there is neither a camera nor a view
    SaveApi::LoadSlot(1);
    EXPECT_EQ(Finish(), 0);
    EXPECT_TRUE(SaveManager::Instance()->loadedThumbnail.empty());

    SaveApi::LoadSlot(2);
    EXPECT_EQ(Finish(), 2);
    // Slot 1 was loaded just before, so a failed load has to clear what the last one left.
    EXPECT_TRUE(SaveManager::Instance()->loadedBody.empty());
    Write("slot2.sav", Bytes(100, 1));
    SaveApi::LoadSlot(2);
    EXPECT_EQ(Finish(), 3);
    // The header and its checks are right here, so this fails later than the file above, when the
    // body is read as a story. Both give status 3.
    Write("slot2.sav", SaveFileHeader().Write(Bytes(5, 1), {}));  // a whole file around no story
    SaveApi::LoadSlot(2);
    EXPECT_EQ(Finish(), 3);
    EXPECT_TRUE(SaveManager::Instance()->loadedBody.empty());
    // One error is logged over all the failures so far; the others are told by their status alone.
    EXPECT_EQ(TakeErrors().size(), 1u);

    std::filesystem::remove_all("save");
    // Saving makes the folder again if it is gone, and a listing without one is empty.
    SaveApi::SaveSlot(1);
    EXPECT_EQ(Finish(), 0);
    std::filesystem::remove_all("save");
    SaveApi::StartListing();
    Finish();
    EXPECT_TRUE(SaveApi::GetResultList()->empty());
}

TEST_F(SaveManagerTest, KeepsTwoSavesInMemory) {
    Boot();
    story.StandAt("before");
    SaveApi::SaveToMemoryA();
    story.StandAt("after");
    SaveApi::LoadFromMemoryA();
    EXPECT_EQ(SaveApi::GetStatus(), 0);
    EXPECT_EQ(SaveManager::Instance()->loadedTexts.text, "before");
    // Nothing has been put into the second memory save yet, so loading it fails like a damaged
    // file.
    SaveApi::LoadFromMemoryB();
    EXPECT_EQ(SaveApi::GetStatus(), 3);

    story.StandAt("later");
    SaveApi::SaveToMemoryB();
    // The later save must not have touched the first: the two are kept apart.
    SaveApi::LoadFromMemoryA();
    EXPECT_EQ(SaveApi::GetLoadedTexts().text, "before");
    SaveApi::LoadFromMemoryB();
    EXPECT_EQ(SaveApi::GetLoadedTexts().text, "later");
}

}  // namespace
}  // namespace mirelane

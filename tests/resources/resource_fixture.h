/*
 * Gives resource tests a temporary folder, writers for bundles and archives, and a running scene
 * in which background loads can finish. A test writes its files first, adds a manager that reads
 * the tables, starts loads and then steps the scene until they are done. The folder is deleted
 * when the test ends.
 */
#pragma once

#include <filesystem>
#include <fstream>
#include <thread>

#include "engine/assets/data_asset.h"
#include "engine/assets/files.h"
#include "engine/assets/zip.h"
#include "game/platform/file_requests.h"
#include "game/resources/archives/archive_writer.h"
#include "game/resources/resource_manager.h"
#include "tests/support/engine_test.h"
#include "tests/support/to_bytes.h"

namespace mirelane {

/// A bundle with a single asset, "line".
inline Bytes MakeBundle(std::string_view line) {
    return WriteZip(std::vector<ZipEntry>{{"line.bytes", ToBytes(line)}});
}

/// A folder for bundles and archives, with capitals and spaces as a player's may have, and a scene that loads
/// them.
class ResourcesTest : public EngineTest {
protected:
    ResourcesTest() {
        std::filesystem::create_directories(folder);
        GameObject::New("tracker").AddComponent<LoadingTaskTracker>();
    }
    ~ResourcesTest() override { std::filesystem::remove_all(folder); }

    std::string Path(std::string_view name) const { return folder + "/" + std::string(name); }
    std::string Write(std::string_view name, const Bytes& bytes) const {
        Files::Write(Path(name), bytes);
        return Path(name);
    }
    PackedArchive WriteArchive(const std::string& name,
                               const std::vector<std::pair<std::string, Bytes>>& bundles) const {
        PackedArchive archive;
        archive.dataFileName = Path(name + ".data");
        archive.keepMarks = true;
        // The stream is closed on return, so the data file is complete before a manager gets to
        // see the archive. The table is asked for after the last Add, as it has to list the
        // bundles written.
        std::ofstream data(archive.dataFileName, std::ios::binary);
        ArchiveWriter writer(data);
        for (const auto& [bundle, bytes] : bundles) writer.Add(bundle, bytes);
        archive.tableFileName = Write(name + ".table", writer.Table());
        return archive;
    }

    template <class T>
    T& Add(auto setUp) {
        GameObject& object = GameObject::New(std::string(TypeOf<T>().name));
        // The object sleeps while setUp fills in the fields, so the component finds them ready
        // when it is activated.
        object.SetActive(false);
        T& component = object.AddComponent<T>();
        setUp(component);
        object.SetActive(true);
        return component;
    }
    template <class... Archive>
    ResourceManager& AddManager(Archive... archives) {
        // Archives keep the order of the arguments, which is also their number in calls that take
        // an index.
        ResourceManager& manager = Add<ResourceManager>(
            [&](auto& manager) { (manager.archives.push_back(std::move(archives)), ...); });
        StepUntil(ResourceManager::IsIdle);
        return manager;
    }

    void StepUntil(const std::function<bool()>& condition) {
        // The short sleep gives loading threads time to work. After 5000 steps, at least five
        // seconds, the wait gives up and the check below reports it without ending the test.
        for (int i = 0; i < 5000 && !condition(); ++i) {
            Step();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        EXPECT_TRUE(condition());
    }
    void Finish(const ResourceHandlePtr& handle) {
        StepUntil([&] { return !handle->IsBusy(); });
    }
    template <class T>
    void Finish(const Task<T>& task) {
        StepUntil([&] { return !task.IsRunning(); });
    }
    static std::string LineOf(const ResourceHandlePtr& handle) {
        const auto line = handle->LoadAsset<DataAsset>("line");
        return line ? std::string(line->bytes.begin(), line->bytes.end()) : "none";
    }

    // The process number keeps test programs that run at the same time out of each other's
    // folders. Members are initialized before the constructor's body, which already needs this
    // path.
    const std::string folder =
        (std::filesystem::temp_directory_path() / ("Mirelane Resources " + std::to_string(getpid())))
            .string();
};

}  // namespace mirelane

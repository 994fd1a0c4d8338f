#pragma once

#include <optional>
#include <set>

#include "engine/assets/folder_lock.h"
#include "engine/tasks/task.h"
#include "game/foundation/byte_stream.h"
#include "game/foundation/singleton.h"

namespace mirelane {

/// How a save-data operation ended: 0 well, 2 when the file can't be opened, 5 for another failure.
struct SaveDataResult {
    std::int32_t code = -1;
    std::int32_t size = 0;
    Bytes data;  // what was read
};

/// The door to the player's files. Operations run one at a time, in the order asked for, and on a worker;
/// each hands its result to whoever awaits it. Without this component they answer code -1 and do nothing.
class PlatformSaveData final : public SingletonBehaviour<PlatformSaveData> {
public:
    std::string subfolder;

    static Task<SaveDataResult> WriteAsync(std::string name, Bytes data);
    static Task<SaveDataResult> ReadAsync(std::string name);
    static Task<SaveDataResult> DeleteAsync(std::string name);
    /// Gives the file another name, so that the next write doesn't replace what it holds.
    static Task<SaveDataResult> SetAsideAsync(std::string name);
    /// Reads at once, on the calling thread: for the settings, before anything else runs.
    static SaveDataResult Read(const std::string& name);
    static void Unmount();

    /// Something runs or waits for its turn.
    static bool IsBusy();
    /// Whether anything has that name, even if it can't be read.
    static bool Exists(const std::string& name);
    /// Another game that runs has the files already, and would write over what this one keeps.
    static bool IsTaken();
    static std::string GetBaseDirectory();
    /// How the latest operation ended.
    static std::int32_t GetLastResult();
    static std::int32_t GetLastSize();
    static const Bytes* GetReadData();

    void Awake() override;
    void Start() override;
    void OnDestroy() override;

    static void Describe(auto& v) { v.Field("subfolder", &PlatformSaveData::subfolder); }

private:
    using Operation = std::function<void(const char* path)>;

    static Task<SaveDataResult> Begin(std::string name, Operation operation);
    Task<SaveDataResult> Run(std::string name, Operation operation);
    std::string PathOf(const std::string& name) const;

    std::string baseDirectory;
    std::optional<FolderLock> lock;
    std::set<int> operations;  // the lowest number runs, the others wait
    SaveDataResult last;
};

}  // namespace mirelane

#pragma once

#include "engine/tasks/task.h"
#include "game/foundation/byte_stream.h"
#include "game/foundation/singleton.h"
#include "game/platform/saves/save_data_block.h"

namespace mirelane {

/// Keeps what belongs to the installation and not to one save: window, language, options, read marks and what
/// the archives have shown. It is written only when it has changed.
class SystemDataSaver final : public SingletonBehaviour<SystemDataSaver> {
public:
    std::string fileName = "system.dat";
    /// Size and mode of the window once more, in a file of their own; none when empty.
    std::string displayFileName;

    /// True when a save begins: something has changed, and no other save or load is under way.
    static bool SaveIfChanged();
    static bool HasChanges();
    static bool IsBusy();
    static bool IsSaving() { return IsBusy(); }  // or loading
    /// At once, before the game shows anything.
    static void Load();
    static void StartLoad();

    // The two halves of a save.
    bool WriteSystemDataIfChanged();
    void WriteDisplaySettings() const;

    void Awake() override;
    static void Describe(Description& d);

private:
    Task<> Save(Bytes systemData);
    Task<> LoadAsync();

    bool busy = false;
};

}  // namespace mirelane

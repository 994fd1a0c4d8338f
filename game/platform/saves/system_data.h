#pragma once

#include "engine/tasks/task.h"
#include "game/foundation/byte_stream.h"
#include "game/foundation/singleton.h"

namespace mirelane {

/// Frames a payload: version, kind and checksum in front of it. What is damaged or of another kind gives
/// nothing.
struct SaveDataBlock {
    std::uint32_t kind = 0x4D44564B;  // "KVDM"
    std::int32_t version = 0x10000;

    Bytes Write(std::span<const std::uint8_t> payload) const;
    Bytes Read(std::span<const std::uint8_t> block) const;

    // These hand what the block holds to its owners; false when it is damaged.
    bool ReadSystemData(std::span<const std::uint8_t> block) const;
    bool ReadDisplaySettings(std::span<const std::uint8_t> block) const;
};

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

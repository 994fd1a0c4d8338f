#pragma once

#include "engine/tasks/task.h"
#include "game/foundation/byte_stream.h"
#include "game/foundation/singleton.h"
#include "game/platform/saves/platform_save_data.h"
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
    /// The same once an earlier save is over, which may lack the latest changes. Answers when all is on disk,
    /// or false when that fails.
    static Task<bool> SaveAsync();
    static bool HasChanges();
    static bool IsBusy();
    static bool IsSaving() { return IsBusy(); }  // or loading
    /// Loads the data at once, before the game shows anything.
    static void Load();
    static void StartLoad();
    /// What the last load has found. A file that can't be read is put aside before the next save.
    enum class Found { Nothing, Unreadable, Settings };
    static Found WhatWasFound() { return With<SystemDataSaver>(Found::Nothing, &SystemDataSaver::found); }

    // The two halves of a save.
    bool WriteSystemDataIfChanged();
    void WriteDisplaySettings();

    void Awake() override;
    static void Describe(Description& d);

private:
    Task<> Write(std::string file, Bytes payload);
    Task<> LoadAsync();
    void NoteFailure(const std::string& file, int code);
    void TakeOver(const SaveDataResult& read);

    int underWay = 0;
    Found found = Found::Nothing;
};

}  // namespace mirelane

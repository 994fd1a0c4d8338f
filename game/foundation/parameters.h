#pragma once

#include "game/foundation/byte_stream.h"
#include "game/foundation/parameter_store.h"
#include "game/foundation/singleton.h"

namespace mirelane {

/// Holds the player's options, and what the scene gives them at first.
class ParameterService final : public SingletonBehaviour<ParameterService> {
public:
    ParameterStore store;
    std::vector<ParameterEntry> defaults;

    void Awake() override {
        CheckInstance();
        for (const ParameterEntry& entry : defaults) store.AddEntry(entry);
    }
    static void Describe(Description& d);

    /// The first default of that key, or null.
    ParameterEntry* FindDefault(std::string_view key);
};

/// The player's options by key, for everybody. Without the service there are none, and setting does nothing.
namespace Parameters {

std::int32_t GetInt(std::string_view key);
float GetFloat(std::string_view key);
std::string GetString(std::string_view key);
void SetInt(std::string_view key, std::int32_t value);
void SetFloat(std::string_view key, float value);
void SetString(std::string_view key, std::string value);

std::int32_t GetDefaultInt(std::string_view key);
float GetDefaultFloat(std::string_view key);
std::string GetDefaultString(std::string_view key);
/// Only a default that is there can be changed.
void SetDefaultInt(std::string_view key, std::int32_t value);

/// A screen works on a store of its own, `ParameterStore working(Parameters::CopyStore())`, and puts it back
/// when the player agrees.
std::vector<ParameterEntry> CopyStore();
void SetStore(ParameterStore store);

void WriteStore(ByteStreamWriter& writer);
/// What the stored options lack, as they are from an older game, gets its default.
void ReadStore(ByteStreamReader& reader);

/// The store itself; null without the service.
ParameterStore* Store();

}  // namespace Parameters

}  // namespace mirelane

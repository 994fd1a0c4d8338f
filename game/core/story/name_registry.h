#pragma once

#include <functional>
#include <memory>

#include "game/core/story/story.h"
#include "game/foundation/keyed_table.h"
#include "game/foundation/singleton.h"

namespace mirelane {

/// Something that scripts start by a number and can wait for. What it does is up to its kind.
class NamedEntry {
public:
    std::int32_t id = -1;  // of its kind
    std::string name;
    std::int32_t value = -1;
    bool flag = false;

    /// It goes when it isn't busy any more.
    virtual ~NamedEntry() = default;
    virtual bool IsBusy() = 0;
    virtual void Update(float /*deltaTime*/) {}
    virtual void LateUpdate() {}
    virtual void Stop() = 0;

    // The state of its kind; the fields above are kept by the registry.
    virtual void Write(ByteStreamWriter&) {}
    virtual void Read(ByteStreamReader&) {}
};

/// Makes and keeps the entries that scripts start. Each kind is registered under its number before a script
/// or a save asks for it.
class NameRegistry final : public SingletonBehaviour<NameRegistry>, public IStoryPart {
public:
    /// Null refuses. The registry sets the fields that all entries have.
    using Factory =
        std::function<std::unique_ptr<NamedEntry>(const std::string& name, std::int32_t value, bool flag)>;

    /// False for a number that is taken.
    static bool RegisterFactory(std::int32_t id, Factory factory);
    /// Null for a number that no kind has.
    static NamedEntry* CreateEntry(std::int32_t id, std::string name, std::int32_t value, bool flag);
    static NamedEntry* Find(std::int32_t id);
    /// Below 0: any entry.
    static bool IsBusy(std::int32_t id);
    /// They stay until they aren't busy any more.
    static void StopAll();

    // As a part of the story.
    void Step(float deltaTime) override;
    void LateStep() override;
    void Clear() override { StopAll(); }
    void WriteState(ByteStreamWriter& writer) override;
    void ReadState(ByteStreamReader& reader) override;

    void Awake() override;

private:
    NamedEntry* Create(std::int32_t id, std::string name, std::int32_t value, bool flag);
    void ReadEntry(ByteStreamReader& reader);

    KeyedTable<std::int32_t, Factory> factories;
    std::vector<std::unique_ptr<NamedEntry>> entries;
};

}  // namespace mirelane

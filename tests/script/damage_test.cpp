/*
 * Feeds changed copies of scripts, saved threads and tables to the code that loads them, then uses
 * whatever was accepted. The callbacks compare no results: what a damaged input says does not
 * matter, only that the program gets through it. Each test starts from intact bytes made by the
 * compiler, the runtime or a table writer.
 */
#include <gtest/gtest.h>

#include "game/script/tables/keyed_text_table.h"
#include "game/script/tables/string_table.h"
#include "tests/script/story.h"
#include "tests/support/damage.h"
#include "tools/scene_compiler/table_writers.h"

namespace mirelane {
namespace {

constexpr const char* scene = R"(scene damaged
    int values[3] text name = "Ann" float half = 0.5
    function int Add(int a, text t, float f) { int sum = a + int(f) if t == "Ann" { return sum } return Add(a, "Ann", f) }
    label again
    values[1] += Add(2, NameOfGuest(0), half) Wait() print "text"
    switch values[1] { case 1, 2 { values[2]++ } else { goto again } }
    NoteText(name) NoteFloat(-half * 2))";

TEST(Damage, CompiledScripts) {
    Story story(scene);
    ForEachDamage(story.compiler.scripts[0].second, [&](const Bytes& script) {
        // StartThread refuses a thread that is still running, so one left waiting by the last copy
        // would keep the next from being tried.
        story.runtime->StopThread(-1);
        if (!story.runtime->StartThread(0, script, NameKey("again"), true)) return;
        story.Play(2);
        story.runtime->RunShadow();
        ByteStreamWriter writer(100000);
        story.runtime->WriteState(writer);
    });
}

TEST(Damage, SavedThreads) {
    Story story(scene, {0});
    story.Start();
    story.Play();
    ByteStreamWriter writer(100000);
    story.runtime->WriteState(writer);
    ForEachDamage(Bytes(writer.Written().begin(), writer.Written().end()), [&](const Bytes& damaged) {
        // The code is intact here, so the damage lies in the saved state alone.
        story.runtime->LoadCodeAll(story.compiler.scripts[0].second);
        ByteStreamReader reader(damaged);
        story.runtime->ReadState(reader);
        story.Play(2);
    });
}

TEST(Damage, Tables) {
    const Story story(scene);
    // The second record is two bytes long and no script, as the table does not ask what its
    // records hold.
    const std::vector<std::pair<std::string, Bytes>> records{{"one", story.compiler.scripts[0].second},
                                                             {"two", {1, 2}}};
    ForEachDamage(WriteKeyedTextTable(records), [](const Bytes& damaged) {
        KeyedTextTable table;
        if (!table.Parse(damaged)) return;
        table.GetRecordByName("one");
        table.GetRecord(1);
    });
    ForEachDamage(WriteStringTable(std::vector<std::string>{"one", "two"}), [](const Bytes& damaged) {
        StringTable table;
        if (!table.Parse(damaged)) return;
        table.Get(0);
        table.Get(1);
    });
}

}  // namespace
}  // namespace mirelane

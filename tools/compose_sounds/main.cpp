/*
 * Writes the music loops and the short interface sounds as Ogg files below the content folder
 * given on the command line. A short sound is made in a fixed order: play its notes, add the room,
 * set the peak, save. The room has to come before the peak, because echoes change which sample is
 * loudest. An exception ends the run with 1, and the files saved before it stay.
 */
#include <filesystem>
#include <iostream>
#include <string>

#include "tools/compose_sounds/instruments.h"
#include "tools/compose_sounds/tunes.h"

// The music, and the interface's sounds. Run it after a change, and commit what it makes:
//
//     build/check/bin/compose_sounds content

namespace {

/// The opening's lantern, when somebody touches it.
void ComposeBell(const std::string& path) {
    Recording recording(3, false);
    recording.Play(bell, {0, 0, FrequencyOf("f5"), 1, -0.1f});
    // A soft fifth above the stroke, 10 ms behind it and on the other side.
    recording.Play(bell, {0.01f, 0, FrequencyOf("c6"), 0.25f, 0.2f});
    recording.AddRoom(0.2f, 1.2f);
    recording.Finish(0.6f);
    recording.Save(path, 0.4);
}

/// In the music's key, so that they never grate.
void ComposeInterface(const std::string& folder) {
    // `play` only adds notes; room, peak and saving are shared, so the cues differ in their notes,
    // length and loudness alone.
    const auto make = [&](const std::string& name, float seconds, float peak, auto play) {
        Recording recording(seconds, false);
        play(recording);
        recording.AddRoom(0.12f, 0.5f);
        recording.Finish(peak);
        recording.Save(folder + "/" + name + ".ogg", 0.4);
    };
    make("move", 0.25f, 0.16f, [](Recording& r) { r.Play(wood, {0, 0, FrequencyOf("c6"), 1}); });
    make("confirm", 1.2f, 0.32f, [](Recording& r) {
        r.Play(chime, {0, 0, FrequencyOf("c6"), 0.7f, -0.2f});
        r.Play(chime, {0.075f, 0, FrequencyOf("f6"), 1, 0.2f});
    });
    make("cancel", 0.7f, 0.26f, [](Recording& r) {
        r.Play(wood, {0, 0, FrequencyOf("a5"), 0.8f});
        r.Play(harp, {0.07f, 0, FrequencyOf("d5"), 0.6f});
    });
    make("tick", 0.12f, 0.035f, [](Recording& r) { r.Play(wood, {0, 0, FrequencyOf("f6"), 1, -0.3f}); });
    make("page", 0.45f, 0.2f, [](Recording& r) {
        r.Whisper(0, 0.3f, 900, 3800, 1);
        r.Play(wood, {0.24f, 0, FrequencyOf("f4"), 0.25f});
    });

    // What the shadow theatre's one musician has to hand.
    make("clappers", 0.8f, 0.3f, [](Recording& r) {
        // The later a stroke falls, the softer it is: 1, 0.78 and 0.64.
        for (const float start : {0.0f, 0.22f, 0.36f}) r.Play(wood, {start, 0, FrequencyOf("f5"), 1 - start});
    });
    make("ripple", 2.2f, 0.26f, [](Recording& r) {
        float start = 0;
        // Braces are evaluated from left to right, so `start` has grown before the pan uses it:
        // the notes fall from 0.09 to 0.45 s and wander from -0.16 to 0.2.
        for (const char* note : {"f4", "a4", "c5", "d5", "f5"})
            r.Play(harp, {start += 0.09f, 0, FrequencyOf(note), 0.7f, start - 0.25f});
    });
    make("far-call", 2, 0.22f, [](Recording& r) {
        r.Play(flute, {0, 0.35f, FrequencyOf("d5"), 0.8f});
        // Enters while the first note is still in its release, which lasts until 0.57 s.
        r.Play(flute, {0.4f, 0.9f, FrequencyOf("a4"), 1});
    });
    make("lullaby", 2.6f, 0.26f, [](Recording& r) {
        r.Play(harp, {0, 0, FrequencyOf("c5"), 0.7f, 0.2f});
        r.Play(harp, {0.3f, 0, FrequencyOf("g4"), 0.7f});
        for (const char* note : {"f3", "f4", "a4"}) r.Play(harp, {0.65f, 0, FrequencyOf(note), 0.6f, -0.1f});
    });
}

}  // namespace

int main(int count, char** arguments) try {
    if (count != 2) {
        std::cerr << "usage: compose_sounds CONTENT\n";
        return 2;
    }
    const std::string content = arguments[1];
    const std::string music = content + "/archives/music", cues = content + "/bundles/sounds";
    // Saving opens files but makes no folders, so both must exist first.
    std::filesystem::create_directories(music);
    std::filesystem::create_directories(cues);
    ComposeTunes(music);
    ComposeInterface(cues);
    ComposeBell(content + "/bundles/sounds/bell.ogg");
} catch (const std::exception& error) {
    std::cerr << "compose_sounds: " << error.what() << '\n';
    return 1;
}

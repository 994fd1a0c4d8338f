#include "engine/sound/mixer.h"

#include <SDL.h>
#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <mutex>
#include <utility>

#include "engine/base/log.h"

namespace engine {
namespace {

std::mutex mutex;  // guards the list and the streams
std::vector<std::shared_ptr<Voice>> voices;
SDL_AudioDeviceID device = 0;  // when it is lost, SDL goes on reading, unheard

// While the game wants a device and none can be heard, one is looked for now and then.
constexpr float lookEvery = 3;  // seconds
float sinceLook = 0;
bool isWanted = false, hasWarned = false;

void End(Voice& voice) {
    voice.position = 0;
    voice.over = true;
}

bool IsStill(const Voice& voice) { return voice.paused || voice.stopped; }

bool IsHeard(const Voice& voice) {
    return !voice.over && (!IsStill(voice) || voice.left > 0 || voice.right > 0);
}

/// Leaves what comes after the end of the clip as it is.
void Read(Voice& voice, std::span<float> block) {
    std::size_t filled = 0;  // pairs
    while (filled < block.size() / 2 && !voice.over) {
        const std::size_t read = voice.stream->Read(block.subspan(filled * 2));
        filled += read;
        voice.position = voice.position + static_cast<double>(read) / Mixer::rate;
        if (filled == block.size() / 2) break;
        if (voice.loop && (read > 0 || voice.position > 0)) {
            voice.stream->Rewind();
            voice.position = 0;
        } else {
            End(voice);
        }
    }
}

void MixVoice(Voice& voice, std::span<float> out) {
    thread_local std::vector<float> block;
    block.assign(out.size(), 0);
    Read(voice, block);

    // Volume and pan glide over the block; a step would click.
    const float volume = IsStill(voice) ? 0 : voice.volume.load(), pan = voice.pan;
    const float left = volume * std::min(1.0f, 1 - pan), right = volume * std::min(1.0f, 1 + pan);
    if (voice.left < 0) voice.left = left, voice.right = right;
    const float step = 2.0f / static_cast<float>(out.size());
    for (std::size_t i = 0; i < out.size(); i += 2) {
        const float part = static_cast<float>(i / 2) * step;
        out[i] += block[i] * (voice.left + (left - voice.left) * part);
        out[i + 1] += block[i + 1] * (voice.right + (right - voice.right) * part);
    }
    voice.left = left;
    voice.right = right;
}

/// Where there is no sound card, the system's sound libraries write a page to the terminal, while one line of
/// ours tells it all.
class QuietTerminal {
public:
    QuietTerminal() {
        const int nowhere = open("/dev/null", O_WRONLY | O_CLOEXEC);
        dup2(nowhere, STDERR_FILENO);
        close(nowhere);
    }
    QuietTerminal(const QuietTerminal&) = delete;
    ~QuietTerminal() {
        dup2(terminal, STDERR_FILENO);
        close(terminal);
    }

private:
    const int terminal = fcntl(STDERR_FILENO, F_DUPFD_CLOEXEC, 3);
};

void Fill(void*, Uint8* bytes, int size) {
    Mixer::Mix({reinterpret_cast<float*>(bytes), static_cast<std::size_t>(size) / sizeof(float)});
}

/// 0 when there is none.
SDL_AudioDeviceID FindDevice() {
    SDL_AudioSpec wanted{};
    wanted.freq = Mixer::rate;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = 1024;
    wanted.callback = Fill;
    const QuietTerminal quiet;
    if (!SDL_WasInit(SDL_INIT_AUDIO) && SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return 0;
    return SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
}

}  // namespace

bool Mixer::OpenDevice() {
    isWanted = true;
    if (SDL_GetAudioDeviceStatus(device) != SDL_AUDIO_STOPPED) return true;  // there, and not lost
    const SDL_AudioDeviceID found = FindDevice();
    if (!found) {
        if (!std::exchange(hasWarned, true)) Log::Warning(std::string("no sound: ") + SDL_GetError());
        return false;
    }
    if (device) SDL_CloseAudioDevice(device);
    device = found;
    SDL_PauseAudioDevice(device, 0);
    return true;
}

bool Mixer::HasDevice() { return device != 0; }

void Mixer::CloseDevice() {
    if (device) SDL_CloseAudioDevice(device);
    device = 0;
    isWanted = hasWarned = false;
    voices.clear();
}

void Mixer::Add(std::shared_ptr<Voice> voice) {
    const std::lock_guard lock(mutex);
    voices.push_back(std::move(voice));
}

void Mixer::Step(float delta) {
    sinceLook += delta;
    if (isWanted && sinceLook > lookEvery) {
        sinceLook = 0;
        OpenDevice();
    }
    std::vector<std::shared_ptr<Voice>> gone;  // the card need not wait until they have cleared up
    const std::lock_guard lock(mutex);
    if (!device)
        for (const auto& voice : voices) {
            if (voice->paused) continue;
            double position = voice->position + static_cast<double>(delta);
            if (position >= voice->length && !voice->loop) {
                End(*voice);
                continue;
            }
            if (voice->length > 0) position = std::fmod(position, voice->length);
            voice->position = position;
        }
    for (auto& voice : voices)
        if ((voice->stopped || voice->over) && (!device || !IsHeard(*voice)))
            gone.push_back(std::move(voice));
    std::erase(voices, nullptr);
}

void Mixer::Mix(std::span<float> pairs) {
    std::fill(pairs.begin(), pairs.end(), 0.0f);
    const std::lock_guard lock(mutex);
    for (const auto& voice : voices)
        if (IsHeard(*voice)) MixVoice(*voice, pairs);
    for (float& sample : pairs) sample = std::clamp(sample, -1.0f, 1.0f);
}

}  // namespace engine

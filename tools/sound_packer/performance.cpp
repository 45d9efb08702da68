#include "sound_packer/performance.h"

#include <fluidsynth.h>

#include <algorithm>
#include <cmath>
#include <memory>
#include <numbers>
#include <random>
#include <stdexcept>

namespace {

constexpr double ReleaseSeconds = 4;  // Lets the last notes die away.
constexpr float HallSeconds = 1.9f;
constexpr double NoteSeconds = 0.2;
constexpr float RumbleHertz = 40;  // Weakens lower frequencies, and removes the constant offset of some samples.
constexpr double TremoloSeconds = 0.085;

struct KeyEvent {
    size_t frame;
    int velocity;  // 0 releases the key.
    int key;

    auto operator<=>(const KeyEvent&) const = default;
};

// Plays the notes like a person: stronger on the beat, and slightly unevenly.
std::vector<KeyEvent> KeyEventsOf(const Score& score, const Score::Voice& voice) {
    std::minstd_rand random(unsigned(voice.notes.size()));
    std::vector<KeyEvent> events;
    for (auto note = voice.notes.begin(); note != voice.notes.end(); ++note) {
        const auto again = std::ranges::find(note + 1, voice.notes.end(), note->key, &Score::Note::key);
        float last = note->beat + note->beats + voice.ring;
        if (again != voice.notes.end() && again->beat > note->beat) last = std::min(last, again->beat);

        const float stress = std::fmod(note->beat, 2.0f) == 0 ? 1 : std::fmod(note->beat, 1.0f) == 0 ? 0.94f : 0.86f;
        // Half the decibels, because loudness grows with the square of the velocity.
        const float velocity = 100 * stress * FromDecibels(note->level / 2);
        const double begin = score.SecondsAt(note->beat), end = score.SecondsAt(last);
        const int strokes = note->tremolo ? std::max(int(score.SecondsAt(note->beats) / TremoloSeconds), 1) : 1;
        for (int stroke = 0; stroke < strokes; ++stroke) {
            const double at = begin + stroke * TremoloSeconds;
            const int strength = int(velocity * (stroke == 0 ? 1 : 0.62f)) + int(random() % 9) - 4;
            events.push_back({FramesOf(at + double(random() % 8 + 1) / 1000), strength, note->key});
            events.push_back({FramesOf(stroke + 1 == strokes ? end : at + TremoloSeconds), 0, note->key});
        }
    }
    std::ranges::sort(events);
    return events;
}

class Synthesizer {
public:
    explicit Synthesizer(const std::filesystem::path& soundFont) {
        fluid_settings_setnum(_settings.get(), "synth.sample-rate", SampleRate);
        for (const char* feature : {"synth.reverb.active", "synth.chorus.active", "synth.lock-memory"})
            fluid_settings_setint(_settings.get(), feature, 0);
        _synth.reset(new_fluid_synth(_settings.get()));
        if (!_synth || fluid_synth_sfload(_synth.get(), soundFont.c_str(), 1) == FLUID_FAILED)
            throw std::runtime_error("cannot read the sound font " + soundFont.string());
    }

    // Renders a voice in mono, without reverb.
    Signal Play(const Score& score, const Score::Voice& voice) {
        constexpr int DrumChannel = 9;
        const int channel = voice.drums.empty() ? 0 : DrumChannel;
        fluid_synth_system_reset(_synth.get());
        fluid_synth_program_change(_synth.get(), channel, voice.program);
        Signal played;
        for (const auto& [frame, velocity, key] : KeyEventsOf(score, voice)) {
            PlayUntil(played, frame);
            fluid_synth_noteon(_synth.get(), channel, key, velocity);
        }
        PlayUntil(played, FramesOf(score.SecondsAt(score.beats) + ReleaseSeconds));
        HighPass(played, RumbleHertz);
        if (voice.soft > 0) LowPass(played, voice.soft);
        return played;
    }

private:
    void PlayUntil(Signal& played, size_t frame) {
        if (frame <= played.size()) return;
        Signal left(frame - played.size()), right(left.size());
        fluid_synth_write_float(_synth.get(), int(left.size()), left.data(), 0, 1, right.data(), 0, 1);
        MixInto(left, right, 0, 1);
        played.insert(played.end(), left.begin(), left.end());
    }

    using Settings = std::unique_ptr<fluid_settings_t, decltype(&delete_fluid_settings)>;
    Settings _settings{new_fluid_settings(), delete_fluid_settings};
    std::unique_ptr<fluid_synth_t, decltype(&delete_fluid_synth)> _synth{nullptr, delete_fluid_synth};
};

}  // namespace

// Measures each voice alone, so that its level is the same with any instrument and sound font.
Channels Perform(const Score& score, const std::filesystem::path& soundFont) {
    Synthesizer synthesizer(soundFont);
    Channels sound(2);
    for (const auto& [name, voice] : score.voices) {
        const Channels played = {synthesizer.Play(score, voice)};
        const float loudness = PeakLoudness(played, NoteSeconds);
        if (loudness < -90) throw std::runtime_error("the voice " + name + " is silent");
        const float gain = FromDecibels(voice.level - loudness);
        const float angle = (voice.pan + 1) * std::numbers::pi_v<float> / 4;
        MixInto(sound[0], played[0], 0, gain * std::cos(angle));
        MixInto(sound[1], played[0], 0, gain * std::sin(angle));
    }
    for (const int side : {0, 1}) {
        AddReverb(sound[size_t(side)], score.reverb, HallSeconds, side);
        FoldTail(sound[size_t(side)], FramesOf(score.SecondsAt(score.beats)));
    }
    return sound;
}

#include "sound_packer/sound_recipe.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <numbers>
#include <random>
#include <stdexcept>

#include "engine/text/strings.h"
#include "sound_packer/sound_line.h"

namespace {

using Partial = SoundRecipe::Partial;
using Pitch = SoundRecipe::Pitch;
using Layer = SoundRecipe::Layer;

// clang-format off
const std::map<std::string, std::vector<Partial>> SoundingBodies = {
    {"noise",  {}},
    {"tone",   {{1, 1, 1}}},
    {"pipe",   {{1, 1, 1}, {2, 0.3f, 1}, {3, 0.15f, 0.8f}, {4, 0.05f, 0.6f}}},
    {"horn",   {{1, 1, 1}, {2, 0.8f, 1}, {3, 0.6f, 0.9f}, {4, 0.35f, 0.8f}, {5, 0.2f, 0.7f}, {6, 0.1f, 0.6f}}},
    {"string", {{1, 1, 1}, {2, 0.6f, 0.7f}, {3, 0.4f, 0.5f}, {4.01f, 0.2f, 0.35f}, {5.02f, 0.12f, 0.25f},
                {7.05f, 0.06f, 0.15f}}},
    {"wood",   {{1, 1, 1}, {2.57f, 0.4f, 0.45f}, {4.64f, 0.15f, 0.25f}}},
    {"drum",   {{1, 1, 1}, {1.59f, 0.6f, 0.6f}, {2.14f, 0.45f, 0.45f}, {2.65f, 0.3f, 0.3f}, {3.6f, 0.2f, 0.2f}}},
    {"chime",  {{1, 1, 1}, {2.76f, 0.25f, 0.4f}, {5.4f, 0.08f, 0.2f}}},
    {"metal",  {{1, 1, 1}, {1.47f, 0.6f, 0.8f}, {2.09f, 0.5f, 0.6f}, {2.56f, 0.3f, 0.5f}, {3.93f, 0.15f, 0.3f}}},
    {"bell",   {{1, 1, 1}, {1.004f, 0.5f, 1}, {2, 0.6f, 0.7f}, {2.4f, 0.35f, 0.5f}, {3, 0.25f, 0.4f},
                {4.2f, 0.15f, 0.25f}}},
    {"gong",   {{1, 1, 1}, {1.012f, 0.5f, 0.9f}, {1.52f, 0.6f, 0.9f}, {2.03f, 0.6f, 0.8f}, {2.71f, 0.5f, 0.7f},
                {3.37f, 0.35f, 0.6f}, {4.58f, 0.25f, 0.5f}, {6.13f, 0.15f, 0.4f}}},
};
// clang-format on

constexpr float HighestPitch = 0.42f * SampleRate;
constexpr double RadiansPerHertz = 2 * std::numbers::pi / SampleRate;

float HertzOf(std::string_view pitch) {
    if (pitch.empty() || pitch[0] < 'A') return NumberIn(pitch, 20, 10000);
    return 440 * std::exp2(float(NoteByName(pitch) - 69) / 12);
}

// Reads pitches such as "D5,900>300".
std::vector<Pitch> ReadPitches(std::string_view text) {
    std::vector<Pitch> pitches;
    for (const std::string_view pitch : Miscs::Split(text, ',')) {
        const std::vector<std::string_view> ends = Miscs::Split(pitch, '>');
        pitches.push_back({HertzOf(ends.front()), HertzOf(ends.back())});
    }
    return pitches;
}

Layer ReadSoundLayer(SoundLine& line) {
    const auto body = SoundingBodies.find(line.Word(0));
    if (body == SoundingBodies.end()) throw std::runtime_error(fmt::format("nothing sounds like \"{}\"", line.Word(0)));
    const std::vector<Pitch> pitches = ReadPitches(line.Word(1));
    return {.partials = body->second,
            .pitches = pitches,
            .at = line.Take("at", 0, 0, 60),
            .rise = line.Take("rise", 0.002f, 0.001f, 20),
            .fade = line.Take("fade", 0.3f, 0.01f, 30),
            .every = line.Take("every", 0.08f, 0, 60),
            .times = int(line.Take("times", float(pitches.size()), 1, 1000)),
            .level = line.Take("level", 0, -60, 20),
            .step = line.Take("step", 0, -20, 20),
            .scatter = line.Take("scatter", 0, 0, 1),
            .narrow = line.Take("narrow", 1, 0.3f, 50)};
}

// "sound sfx_house_0..2" begins three sounds.
std::vector<SoundRecipe> ReadSoundHeading(SoundLine& line) {
    const std::string& name = line.Word(1);
    SoundRecipe recipe = {name, 0, line.Take("reverb", 0.15f, 0, 2), line.Take("loop", 0, 1, 120)};
    const size_t range = name.find("0..");
    if (range == name.npos) return {recipe};
    const float apart = line.Take("apart", 1, -12, 12);
    std::vector<SoundRecipe> variants;
    for (int number = 0; number <= int(NumberIn(name.substr(range + 3), 1, 20)); ++number) {
        recipe.key = fmt::format("{}{}", name.substr(0, range), number);
        recipe.semitones = float(number) * apart;
        variants.push_back(recipe);
    }
    return variants;
}

// Returns a random number from -1 to 1, the same on every system.
float Chance(std::minstd_rand& random) { return float(random()) / float(random.max()) * 2 - 1; }

// Rises for `rise` seconds, then loses 60 dB within `fade` seconds.
void ApplyEnvelope(Signal& signal, float rise, float fade) {
    const size_t top = FramesOf(rise);
    const double kept = std::pow(0.001, 1 / (double(fade) * SampleRate));
    double left = 1;
    for (size_t i = 0; i < signal.size(); ++i) {
        const float part = float(i) / float(top);
        signal[i] *= i < top ? part * part * (3 - 2 * part) : float(left *= kept);
    }
}

// The pitch reaches its end while the stroke is still clearly audible.
float GlidingPitch(Pitch pitch, const Layer& layer, size_t frame) {
    const float part = std::min(float(frame) / ((layer.rise + layer.fade / 3) * SampleRate), 1.0f);
    return pitch.from + (pitch.to - pitch.from) * part;
}

Signal RenderRinging(const Layer& layer, Pitch pitch) {
    Signal stroke;
    for (const auto& [ratio, gain, life] : layer.partials) {
        if (std::max(pitch.from, pitch.to) * ratio > HighestPitch) continue;
        Signal partial(FramesOf(layer.rise + layer.fade * life));
        double phase = 0;
        for (size_t i = 0; i < partial.size(); ++i) {
            partial[i] = float(std::sin(phase));
            phase += RadiansPerHertz * ratio * GlidingPitch(pitch, layer, i);
        }
        ApplyEnvelope(partial, layer.rise, layer.fade * life);
        MixInto(stroke, partial, 0, gain);
    }
    return stroke;
}

// White noise through two band-pass filters. It is about as loud as a tone.
Signal RenderNoise(const Layer& layer, Pitch pitch, std::minstd_rand& random) {
    struct {
        float band = 0, low = 0;
    } filters[2];
    Signal stroke(FramesOf(layer.rise + layer.fade));
    for (size_t i = 0; i < stroke.size(); ++i) {
        const float hertz = std::min(GlidingPitch(pitch, layer, i), HighestPitch);
        const float gain = std::tan(float(RadiansPerHertz) * hertz / 2);
        float sample = Chance(random) * std::sqrt(SampleRate * layer.narrow / hertz);
        for (auto& filter : filters) {
            const float band = (filter.band + gain * (sample - filter.low)) / (1 + gain * (gain + 1 / layer.narrow));
            filter.band = 2 * band - filter.band;
            filter.low += 2 * gain * band;
            sample = band / layer.narrow;
        }
        stroke[i] = sample;
    }
    ApplyEnvelope(stroke, layer.rise, layer.fade);
    return stroke;
}

void AddStrokes(Signal& sound, const Layer& layer, float semitones, std::minstd_rand& random) {
    for (int number = 0; number < layer.times; ++number) {
        const float raised = std::exp2((semitones + 3 * layer.scatter * Chance(random)) / 12);
        const float turn = std::max(float(number) + layer.scatter * Chance(random) / 2, 0.0f);
        const float level = layer.level + layer.step * float(number) + 4 * layer.scatter * Chance(random);
        const Pitch written = layer.pitches[size_t(number) % layer.pitches.size()];
        const Pitch pitch = {written.from * raised, written.to * raised};
        const Signal stroke = layer.partials.empty() ? RenderNoise(layer, pitch, random) : RenderRinging(layer, pitch);
        MixInto(sound, stroke, FramesOf(layer.at + turn * layer.every), FromDecibels(level));
    }
}

}  // namespace

std::vector<SoundRecipe> ReadSoundRecipes(std::string_view text, std::string_view file) {
    std::vector<SoundRecipe> recipes;
    size_t first = 0;  // The index of the first recipe under the current heading.
    ReadSoundLines(text, file, [&](SoundLine& line) {
        if (line.Word(0) == "sound") {
            first = recipes.size();
            for (const SoundRecipe& recipe : ReadSoundHeading(line)) recipes.push_back(recipe);
            return;
        }
        if (recipes.empty()) throw std::runtime_error("this layer belongs to no sound");
        const Layer layer = ReadSoundLayer(line);
        for (SoundRecipe& recipe : std::span(recipes).subspan(first)) recipe.layers.push_back(layer);
    });
    return recipes;
}

Signal RenderRecipe(const SoundRecipe& recipe) {
    constexpr float ReverbSeconds = 0.7f;
    std::seed_seq seed(recipe.key.begin(), recipe.key.end());
    std::minstd_rand random(seed);
    Signal sound;
    for (const Layer& layer : recipe.layers) AddStrokes(sound, layer, recipe.semitones, random);
    if (sound.empty()) throw std::runtime_error("nothing sounds in it");
    AddReverb(sound, recipe.reverb, ReverbSeconds);
    recipe.loop > 0 ? FoldTail(sound, FramesOf(recipe.loop)) : TrimAndFade(sound);
    return sound;
}

#include "sound_packer/signals.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <stdexcept>

namespace {

constexpr float DenormalFloor = 1e-9f;  // Keeps quiet signals out of the denormal numbers, which are slow.

std::vector<double> WeightedPower(const Channels& sound) {
    std::vector<double> power(sound[0].size());
    for (Signal signal : sound) {
        HighPass(signal, 100);
        for (size_t i = 0; i < signal.size(); ++i) power[i] += double(signal[i]) * signal[i] / double(sound.size());
    }
    return power;
}

float LoudestWindow(const Channels& sound, size_t frames) {
    const std::vector<double> power = WeightedPower(sound);
    double sum = 0, most = 1e-12;
    for (size_t i = 0; i < power.size(); ++i) {
        sum += power[i] - (i < frames ? 0 : power[i - frames]);
        most = std::max(most, sum);
    }
    return float(10 * std::log10(most / double(frames)));
}

// Adds echoes, each duller than the one before. After `seconds`, they have lost 60 dB.
void AddCombFilter(Signal& wet, const Signal& dry, size_t delay, float seconds) {
    const float feedback = FromDecibels(-60 * float(delay) / (seconds * SampleRate));
    Signal line(delay);
    float dulled = 0;
    for (size_t i = 0, at = 0; i < dry.size(); ++i, at = at + 1 == delay ? 0 : at + 1) {
        wet[i] += line[at];
        dulled += (line[at] - dulled) * 0.65f;
        line[at] = dry[i] + dulled * feedback + DenormalFloor;
    }
}

void ApplyAllPassFilter(Signal& signal, size_t delay) {
    Signal line(delay);
    for (size_t i = 0, at = 0; i < signal.size(); ++i, at = at + 1 == delay ? 0 : at + 1) {
        const float delayed = line[at];
        line[at] = signal[i] + 0.6f * delayed;
        signal[i] = delayed - 0.6f * line[at];
    }
}

}  // namespace

float FromDecibels(float decibels) { return std::pow(10.0f, decibels / 20); }

void MixInto(Signal& target, std::span<const float> signal, size_t at, float gain) {
    target.resize(std::max(target.size(), at + signal.size()));
    for (size_t i = 0; i < signal.size(); ++i) target[at + i] += signal[i] * gain;
}

float AverageLoudness(const Channels& sound) { return LoudestWindow(sound, sound[0].size()); }

float PeakLoudness(const Channels& sound, double seconds) { return LoudestWindow(sound, FramesOf(seconds)); }

void LowPass(Signal& signal, float hertz) {
    const float share = 1 - std::exp(-2 * std::numbers::pi_v<float> * hertz / SampleRate);
    float lows = 0;
    for (float& sample : signal) sample = lows += (sample - lows) * share + DenormalFloor;
}

void HighPass(Signal& signal, float hertz) {
    Signal lows = signal;
    LowPass(lows, hertz);
    MixInto(signal, lows, 0, -1);
}

// Schroeder's reverberator. The delays have no common divisor, so their echoes do not coincide.
void AddReverb(Signal& signal, float amount, float seconds, int side) {
    constexpr size_t CombDelays[2][6] = {{811, 929, 1031, 1129, 1277, 1399}, {829, 947, 1049, 1153, 1291, 1423}};
    if (amount <= 0) return;
    signal.resize(signal.size() + FramesOf(seconds));
    Signal wet(signal.size());
    for (const size_t delay : CombDelays[side]) AddCombFilter(wet, signal, delay, seconds);
    for (const size_t delay : {401, 251, 163}) ApplyAllPassFilter(wet, delay);
    MixInto(signal, wet, 0, amount / float(std::size(CombDelays[0])));
}

void FoldTail(Signal& signal, size_t frames) {
    for (size_t i = frames; i < signal.size(); ++i) signal[i % frames] += signal[i];
    signal.resize(frames);
}

void TrimAndFade(Signal& signal) {
    float peak = 0;
    for (const float sample : signal) peak = std::max(peak, std::abs(sample));
    const float inaudible = peak * FromDecibels(-48);
    while (!signal.empty() && std::abs(signal.back()) <= inaudible) signal.pop_back();
    const auto in = float(FramesOf(0.001)), out = float(FramesOf(0.015));
    for (size_t i = 0; i < signal.size(); ++i)
        signal[i] *= std::min({1.0f, float(i) / in, float(signal.size() - 1 - i) / out});
}

std::vector<int16_t> Quantize(const Channels& sound, float gain) {
    const float ceiling = FromDecibels(-1);
    std::vector<int16_t> samples;
    samples.reserve(sound[0].size() * sound.size());
    for (size_t i = 0; i < sound[0].size(); ++i) {
        for (const Signal& signal : sound) {
            const float sample = signal[i] * gain;
            if (!(std::abs(sample) <= ceiling)) throw std::runtime_error("its peaks are too high for its loudness");
            samples.push_back(int16_t(std::lrint(sample * INT16_MAX)));
        }
    }
    return samples;
}

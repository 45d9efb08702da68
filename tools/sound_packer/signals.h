#pragma once

#include <cstdint>
#include <span>
#include <vector>

// Operations on whole sounds, which are lists of samples.

inline constexpr int SampleRate = 32000;

using Signal = std::vector<float>;     // One channel.
using Channels = std::vector<Signal>;  // All of the same length.

inline size_t FramesOf(double seconds) { return size_t(seconds * SampleRate + 0.5); }
float FromDecibels(float decibels);

// Adds the signal to `target`, from the sample `at` on. Extends `target` if necessary.
void MixInto(Signal& target, std::span<const float> signal, size_t at, float gain);

// The root mean square in decibels. Low frequencies count less, because the ear hears them less.
float AverageLoudness(const Channels& sound);
float PeakLoudness(const Channels& sound, double seconds = 0.05);  // The loudest stretch that lasts `seconds`.

// Gentle filters, which fall by 6 dB per octave.
void LowPass(Signal& signal, float hertz);
void HighPass(Signal& signal, float hertz);

// Adds the echo of a courtyard, which makes the signal longer. The two sides (0 and 1) have different echoes.
void AddReverb(Signal& signal, float amount, float seconds, int side = 0);

// For a loop of `frames`: adds everything after its end to its start.
void FoldTail(Signal& signal, size_t frames);

// For a sound without a loop: cuts off the inaudible end, and fades both ends to zero.
void TrimAndFade(Signal& signal);

// Converts the sound to interleaved 16-bit samples. Throws std::runtime_error if it could clip.
std::vector<int16_t> Quantize(const Channels& sound, float gain);

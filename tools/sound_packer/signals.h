#pragma once

#include <cstdint>
#include <span>
#include <vector>

// Sound as numbers between -1 and 1, and what is done to all of it.

inline constexpr int SampleRate = 32000;

using Signal = std::vector<float>;     // One channel.
using Channels = std::vector<Signal>;  // Equally long.

inline size_t FramesOf(double seconds) { return size_t(seconds * SampleRate + 0.5); }
float FromDecibels(float decibels);

// `target` grows where it is too short.
void MixInto(Signal& target, std::span<const float> signal, size_t at, float gain);

// The root mean square in decibels, with little weight on the lows, which the ear hears less.
float AverageLoudness(const Channels& sound);
float PeakLoudness(const Channels& sound, double seconds = 0.05);  // Of its loudest stretch of that length.

// Gently, by 6 dB an octave.
void LowPass(Signal& signal, float hertz);
void HighPass(Signal& signal, float hertz);

// A courtyard's echo, `amount` strong, which makes the signal longer. Each `side` (0, 1) has one of its own.
void AddReverb(Signal& signal, float amount, float seconds, int side = 0);

// For a loop of so many frames: what sounds on behind its end is laid over its start.
void FoldTail(Signal& signal, size_t frames);

// For what plays once: cuts off the inaudible end, and fades both ends to nothing.
void TrimAndFade(Signal& signal);

// The sound as samples of 16 bits, frame after frame. Throws std::runtime_error when that would come near to clipping.
std::vector<int16_t> Quantize(const Channels& sound, float gain);

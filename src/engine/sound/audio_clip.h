#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <span>
#include <string>
#include <vector>

// A 16-bit WAV file. Its samples are read when the clip is first played.
struct AudioClip {
    std::filesystem::path file;
    int sampleRate = 0;
    int channels = 0;  // Only a mono clip can be spatial.
    size_t frames = 0;

    // Nullopt for a file that is missing, cut short or in another format.
    static std::optional<AudioClip> Open(const std::filesystem::path& file);

    double Seconds() const { return double(frames) / sampleRate; }

    // Interleaved, left before right. Samples that can no longer be read are silent.
    std::vector<int16_t> ReadSamples() const;
};

std::string EncodeWav(std::span<const int16_t> samples, int sampleRate, int channels);

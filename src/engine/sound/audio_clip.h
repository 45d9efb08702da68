#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <span>
#include <string>
#include <vector>

// A sound in a WAV file of 16 bits, as EncodeWav writes it. The samples stay on the disk until a device wants them.
struct AudioClip {
    std::filesystem::path file;
    int sampleRate = 0;
    int channels = 0;  // Only a clip of one channel can have a place in the world.
    size_t frames = 0;

    // Nullopt for a file that is missing, cut short or of another form.
    static std::optional<AudioClip> Open(const std::filesystem::path& file);

    double Seconds() const { return double(frames) / sampleRate; }

    // Frame after frame, left before right. Silence for what can no longer be read.
    std::vector<int16_t> ReadSamples() const;
};

std::string EncodeWav(std::span<const int16_t> samples, int sampleRate, int channels);

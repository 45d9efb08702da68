#include "engine/sound/audio_clip.h"

#include <bit>
#include <fstream>

namespace {

static_assert(std::endian::native == std::endian::little, "WAV files are read and written as they lie in memory");

struct WavHeader {
    char riff[4] = {'R', 'I', 'F', 'F'};
    uint32_t riffBytes = 0;
    char waveFormat[8] = {'W', 'A', 'V', 'E', 'f', 'm', 't', ' '};
    uint32_t formatBytes = 16;
    uint16_t pcm = 1, channels = 0;
    uint32_t sampleRate = 0, bytesPerSecond = 0;
    uint16_t bytesPerFrame = 0, bits = 16;
    char data[4] = {'d', 'a', 't', 'a'};
    uint32_t dataBytes = 0;

    bool operator==(const WavHeader&) const = default;
};
static_assert(sizeof(WavHeader) == 44);

WavHeader DescribeWav(uint32_t dataBytes, uint32_t sampleRate, uint16_t channels) {
    return {.riffBytes = dataBytes + 36,
            .channels = channels,
            .sampleRate = sampleRate,
            .bytesPerSecond = sampleRate * channels * 2,
            .bytesPerFrame = uint16_t(channels * 2),
            .dataBytes = dataBytes};
}

}  // namespace

std::optional<AudioClip> AudioClip::Open(const std::filesystem::path& file) {
    WavHeader header;
    if (!std::ifstream(file, std::ios::binary).read(reinterpret_cast<char*>(&header), sizeof header)) return {};
    if (header != DescribeWav(header.dataBytes, header.sampleRate, header.channels)) return {};
    if (header.channels < 1 || header.channels > 2 || int(header.sampleRate) <= 0) return {};
    std::error_code gone;
    if (file_size(file, gone) < sizeof header + header.dataBytes) return {};
    return AudioClip{file, int(header.sampleRate), header.channels, header.dataBytes / header.bytesPerFrame};
}

std::vector<int16_t> AudioClip::ReadSamples() const {
    std::vector<int16_t> samples(frames * size_t(channels));
    std::ifstream(file, std::ios::binary)
        .seekg(sizeof(WavHeader))
        .read(reinterpret_cast<char*>(samples.data()), std::streamsize(samples.size() * sizeof(int16_t)));
    return samples;
}

std::string EncodeWav(std::span<const int16_t> samples, int sampleRate, int channels) {
    const WavHeader header = DescribeWav(uint32_t(samples.size_bytes()), uint32_t(sampleRate), uint16_t(channels));
    return std::string(reinterpret_cast<const char*>(&header), sizeof header)
        .append(reinterpret_cast<const char*>(samples.data()), samples.size_bytes());
}

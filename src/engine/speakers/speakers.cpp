#include "engine/speakers/speakers.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <fcntl.h>
#include <unistd.h>

#include <map>

#include "engine/base/log.h"
#include "engine/sound/audio_clip.h"

namespace {

// Converts a vector for OpenAL, whose z axis points the other way.
Vector3 RightHanded(Vector3 vector) { return {vector.x, vector.y, -vector.z}; }

// Each voice is an OpenAL source. Activate() must come before calls such as alSourcei.
class OpenAlSpeakers : public LoopbackSpeakers {
public:
    OpenAlSpeakers(ALCdevice* device, ALCcontext* context) : _device(device), _context(context) {
        Activate();
        alDistanceModel(AL_LINEAR_DISTANCE_CLAMPED);
    }

    ~OpenAlSpeakers() override {
        Activate();
        for (const auto& [file, buffer] : _buffers) alDeleteBuffers(1, &buffer);
        alcSetThreadContext(nullptr);
        alcDestroyContext(_context);
        alcCloseDevice(_device);
    }

    Voice Start(const AudioClip& clip, const VoiceSettings& settings) override {
        // Otherwise, all sounds of a long pause would begin together at its end.
        if (_isPaused && !settings.loop) return NoVoice;
        Activate();
        ALuint source = NoVoice;
        alGenSources(1, &source);
        if (source == NoVoice) return NoVoice;
        alSourcei(source, AL_BUFFER, ALint(BufferOf(clip)));
        alSourcei(source, AL_DIRECT_CHANNELS_SOFT, AL_TRUE);  // Plays stereo music as it was mixed.
        Change(source, settings);
        alSourcePlay(source);
        return source;
    }

    void Change(Voice voice, const VoiceSettings& settings) override {
        Activate();
        const Vector3 position = settings.spatial ? RightHanded(settings.position) : Vector3();
        alSourcef(voice, AL_GAIN, settings.volume);
        alSourcef(voice, AL_PITCH, settings.pitch);
        alSourcei(voice, AL_LOOPING, settings.loop);
        alSourcei(voice, AL_SOURCE_RELATIVE, !settings.spatial);
        alSource3f(voice, AL_POSITION, position.x, position.y, position.z);
        alSourcef(voice, AL_REFERENCE_DISTANCE, settings.minDistance);
        alSourcef(voice, AL_MAX_DISTANCE, settings.maxDistance);
    }

    bool IsPlaying(Voice voice) const override {
        Activate();
        ALint state = AL_STOPPED;
        alGetSourcei(voice, AL_SOURCE_STATE, &state);
        return state == AL_PLAYING;
    }

    void Stop(Voice voice) override {
        Activate();
        alDeleteSources(1, &voice);
    }

    void SetListener(Vector3 position, Vector3 forward, Vector3 up, float volume) override {
        Activate();
        const Vector3 at = RightHanded(position), ahead = RightHanded(forward), above = RightHanded(up);
        const ALfloat orientation[] = {ahead.x, ahead.y, ahead.z, above.x, above.y, above.z};
        alListener3f(AL_POSITION, at.x, at.y, at.z);
        alListenerfv(AL_ORIENTATION, orientation);
        alListenerf(AL_GAIN, volume);
    }

    void SetPaused(bool paused) override {
        _isPaused = paused;
        paused ? alcDevicePauseSOFT(_device) : alcDeviceResumeSOFT(_device);
    }

    std::vector<float> Render(int frames) override {
        std::vector<float> samples(size_t(frames) * 2);
        alcRenderSamplesSOFT(_device, samples.data(), frames);
        return samples;
    }

private:
    void Activate() const { alcSetThreadContext(_context); }

    ALuint BufferOf(const AudioClip& clip) {
        const auto [known, isNew] = _buffers.try_emplace(clip.file.native());
        if (!isNew) return known->second;
        const std::vector<int16_t> samples = clip.ReadSamples();
        alGenBuffers(1, &known->second);
        alBufferData(known->second, clip.channels == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, samples.data(),
                     ALsizei(samples.size() * sizeof(int16_t)), clip.sampleRate);
        return known->second;
    }

    ALCdevice* _device;
    ALCcontext* _context;
    bool _isPaused = false;
    std::map<std::string, ALuint> _buffers;  // By file.
};

// Hides the page of errors that the drivers print without a sound card.
ALCdevice* OpenDefaultDeviceQuietly() {
    const int console = dup(STDERR_FILENO), nowhere = open("/dev/null", O_WRONLY);
    if (console >= 0) dup2(nowhere, STDERR_FILENO);
    ALCdevice* device = alcOpenDevice(nullptr);
    dup2(console, STDERR_FILENO);
    close(console);
    close(nowhere);
    return device;
}

std::unique_ptr<OpenAlSpeakers> SpeakersOn(ALCdevice* device, const ALCint* attributes) {
    if (ALCcontext* context = device ? alcCreateContext(device, attributes) : nullptr)
        return std::make_unique<OpenAlSpeakers>(device, context);
    if (device) alcCloseDevice(device);
    LogWarning("No sound: this machine has no device for it.");
    return nullptr;
}

}  // namespace

std::unique_ptr<AudioDevice> OpenSpeakers() { return SpeakersOn(OpenDefaultDeviceQuietly(), nullptr); }

std::unique_ptr<LoopbackSpeakers> OpenLoopbackSpeakers(int sampleRate) {
    const ALCint attributes[] = {
        ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT, ALC_FREQUENCY, sampleRate, 0};
    return SpeakersOn(alcLoopbackOpenDeviceSOFT(nullptr), attributes);
}

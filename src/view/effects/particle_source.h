#pragma once

#include <optional>

#include "engine/object/component.h"
#include "view/effects/particle_gun.h"

class FrameClock;

// A particle effect that goes where its object goes, and ends with it.
class ParticleSource : public Component {
public:
    std::string key;
    bool play_on_start = true;
    RECORD(ParticleSource, key, play_on_start)

    void Play() { _gun->Play(); }
    void Stop() { _gun->Stop(); }

private:
    void Created() override;
    void LateUpdated() override;

    const FrameClock* _clock = nullptr;
    std::optional<ParticleGun> _gun;
};

// Spins its object. The game does not use it yet.
class ParticleRotate : public Component {
public:
    enum class Space { Local, World };

    Vector3 rotateVector;  // Degrees a second.
    Space rotateSpace = Space::Local;
    RECORD(ParticleRotate, rotateVector, rotateSpace)

private:
    void Started() override;
    void Updated() override;

    const FrameClock* _clock = nullptr;
};

#pragma once

#include <vector>

#include "engine/draw/draw_list.h"
#include "engine/math/matrix.h"
#include "engine/motion/curve.h"
#include "engine/random/random.h"

struct ParticleEffect {
    struct Range {  // Each use picks a random value in this range.
        float low = 0, high = 0;
        RECORD(Range, low, high)
    };
    struct Burst {
        float time = 0;
        Range count;
        RECORD(Burst, time, count)
    };

    float duration = 1;    // For how many seconds new particles appear.
    bool looping = false;  // Begins again after each duration.
    Range ratePerSecond;
    std::vector<Burst> bursts;

    float radius = 0;   // The radius of the disc in which particles begin.
    float spread = 30;  // The largest angle between a particle's direction and the source's up axis, in degrees.
    Range startSpeed = {1, 1};
    Range startSize = {0.2f, 0.2f};
    Range lifetime = {1, 1};
    float gravity = 0;

    // How a particle's size and colour change during its life, from 0 at its start to 1 at its end.
    Curve sizeOverLife = Curve::Straight({{0, 1}});
    Gradient colorOverLife;

    RECORD(ParticleEffect, duration, looping, ratePerSecond, bursts, radius, spread, startSpeed, startSize, lifetime,
           gravity, sizeOverLife, colorOverLife)
};

// The limits that all particle systems with this pool share.
struct ParticlePool {
    int free = 4000;        // How many more particles may appear.
    int freeSystems = 200;  // How many more systems may play. Further ones are not shown.
    Random random;
};

// A source of particles. Moving the source does not move particles that already exist.
class ParticleSystem {
public:
    ParticleSystem(ParticlePool& pool, ParticleEffect effect) : effect(std::move(effect)), _pool(pool) {}
    ~ParticleSystem();
    ParticleSystem(const ParticleSystem&) = delete;
    ParticleSystem& operator=(const ParticleSystem&) = delete;

    ParticleEffect effect;

    // Multiplies the rate and the first burst, but never reduces them below 1. A burst of one particle is not
    // multiplied.
    float amount = 1;
    float speed = 1;  // Multiplies the start speed.

    void Play();                      // Ignored while the effect still gives off particles.
    void Stop() { _giving = false; }  // Particles that were emitted live on.
    bool IsPlaying() const { return _playing; }
    bool IsGiving() const { return _giving; }

    void Advance(float seconds, const Matrix4& source);

    // The positions of the living particles, with their sizes as w.
    const std::vector<Vector4>& Places() const { return _places; }
    const std::vector<Color>& Colors() const { return _colors; }

    // The material needs the shader "particle".
    void Draw(DrawList& list, const Mesh& mesh, const Material& material) const;

private:
    struct Particle {
        Vector3 position, velocity;
        float age, lifetime, size;
    };

    float Pick(ParticleEffect::Range range) { return _pool.random.Float(range.low, range.high); }
    ParticleEffect::Range Resized(ParticleEffect::Range count) const;
    void GiveOff(float seconds, const Matrix4& source);
    void Add(float count, const Matrix4& source);
    void Move(float seconds);

    ParticlePool& _pool;
    bool _playing = false;  // True from Play until the last particle is gone.
    bool _giving = false;
    float _time = 0;  // Seconds since the effect began or repeated.
    float _owed = 0;  // The fraction of a particle that is carried over to the next frame.
    std::vector<Particle> _particles;
    std::vector<Vector4> _places;
    std::vector<Color> _colors;
};

#pragma once

#include <vector>

#include "engine/draw/draw_list.h"
#include "engine/math/matrix.h"
#include "engine/motion/curve.h"
#include "engine/random/random.h"

// How the particles of an effect come, fly and fade.
struct ParticleEffect {
    struct Range {  // Drawn anew for each particle.
        float low = 0, high = 0;
        RECORD(Range, low, high)
    };
    struct Burst {
        float time = 0;
        Range count;
        RECORD(Burst, time, count)
    };

    float duration = 1;    // Seconds for which new ones come,
    bool looping = false;  // or again and again.
    Range ratePerSecond;
    std::vector<Burst> bursts;

    float radius = 0;   // Of the disc in which they begin.
    float spread = 30;  // How many degrees they may lean from the source's upward axis.
    Range startSpeed = {1, 1};
    Range startSize = {0.2f, 0.2f};
    Range lifetime = {1, 1};
    float gravity = 0;

    // From 0, a particle's birth, to 1, its end.
    Curve sizeOverLife = Curve::Straight({{0, 1}});
    Gradient colorOverLife;

    RECORD(ParticleEffect, duration, looping, ratePerSecond, bursts, radius, spread, startSpeed, startSize, lifetime,
           gravity, sizeOverLife, colorOverLife)
};

// What the particle systems of a scene share.
struct ParticlePool {
    int free = 4000;        // So many more particles may fly,
    int freeSystems = 200;  // from so many more sources. What comes after them is left out.
    Random random;
};

// A source of particles. They grow with its scale, and fly on where they are when it moves.
class ParticleSystem {
public:
    ParticleSystem(ParticlePool& pool, ParticleEffect effect) : effect(std::move(effect)), _pool(pool) {}
    ~ParticleSystem();
    ParticleSystem(const ParticleSystem&) = delete;
    ParticleSystem& operator=(const ParticleSystem&) = delete;

    ParticleEffect effect;

    // Multiplies the rate and the first burst, but thins neither below one particle.
    float amount = 1;
    float speed = 1;  // Multiplies the start speed.

    void Play();                      // Once more, when the last play is over; it never starts anew half way.
    void Stop() { _giving = false; }  // Particles that were emitted live on.
    bool IsPlaying() const { return _playing; }
    bool IsGiving() const { return _giving; }

    void Advance(float seconds, const Matrix4& source);

    // Of each particle that flies: where it is with its size, and its colour.
    const std::vector<Vector4>& Places() const { return _places; }
    const std::vector<Color>& Colors() const { return _colors; }

    // For materials with the shader "particle".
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
    bool _playing = false;  // Until the last particle is gone. So long it counts in the pool.
    bool _giving = false;
    float _time = 0;  // Within the duration.
    float _owed = 0;  // The fraction of a particle that is carried over to the next frame.
    std::vector<Particle> _particles;
    std::vector<Vector4> _places;  // With the size.
    std::vector<Color> _colors;
};

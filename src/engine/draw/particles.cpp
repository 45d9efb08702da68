/*
 * Simulates particles on the CPU within limits shared through a ParticlePool. After Play, each
 * Advance ages and moves the particles, adds new ones and rebuilds the places and colours that
 * Draw hands to the list. Whatever a system takes from the pool, it returns when particles die,
 * when it stops playing or when it is destroyed.
 */
#include "engine/draw/particles.h"

#include <algorithm>
#include <cmath>

ParticleSystem::~ParticleSystem() {
    _pool.free += int(_particles.size());
    _pool.freeSystems += _playing;
}

void ParticleSystem::Play() {
    // A system whose last particles are still alive already holds its place in the pool, so it can
    // restart even when no place is free.
    if (_giving || (!_playing && _pool.freeSystems == 0)) return;
    _pool.freeSystems -= !_playing;
    _playing = _giving = true;
    _time = _owed = 0;
}

void ParticleSystem::Advance(float seconds, const Matrix4& source) {
    if (!_playing) return;
    // Moves before giving off, so new particles are first shown at age 0, where they began.
    Move(seconds);
    if (_giving) GiveOff(seconds, source);
    _playing = _giving || !_particles.empty();
    // `_playing` was true until the line above, so the place is returned exactly once.
    _pool.freeSystems += !_playing;

    _places.clear();
    _colors.clear();
    for (const Particle& particle : _particles) {
        const float part = particle.age / particle.lifetime;
        const Vector3 at = particle.position;
        _places.push_back({at.x, at.y, at.z, particle.size * effect.sizeOverLife.At(part)});
        _colors.push_back(effect.colorOverLife.At(part));
    }
}

void ParticleSystem::Move(float seconds) {
    for (size_t i = 0; i < _particles.size();) {
        Particle& particle = _particles[i];
        particle.age += seconds;
        if (particle.age >= particle.lifetime) {
            // The last particle fills the gap. `i` stays, so that this particle is advanced too.
            particle = _particles.back();
            _particles.pop_back();
            ++_pool.free;
            continue;
        }
        particle.velocity.y -= effect.gravity * seconds;
        particle.position += particle.velocity * seconds;
        ++i;
    }
}

ParticleEffect::Range ParticleSystem::Resized(ParticleEffect::Range count) const {
    // Without this, a rate of 0.5 would be raised to 1 even when nothing is multiplied.
    if (amount == 1) return count;
    const auto resized = [this](float value) { return value > 0 ? std::max(value * amount, 1.0f) : value; };
    return {resized(count.low), resized(count.high)};
}

void ParticleSystem::GiveOff(float seconds, const Matrix4& source) {
    const float until = _time + seconds;
    for (const ParticleEffect::Burst& burst : effect.bursts) {
        // The start counts and the end does not, so a burst on the border of two frames happens
        // once.
        if (burst.time < _time || burst.time >= until) continue;
        const bool isResized = &burst == &effect.bursts.front() && burst.count.high > 1;
        Add(Pick(isResized ? Resized(burst.count) : burst.count), source);
    }
    // At 10 particles per second, a frame of 0.25 seconds owes 2.5: two appear now, and the next
    // such frame adds three.
    _owed += Pick(Resized(effect.ratePerSecond)) * std::min(seconds, effect.duration - _time);
    Add(std::floor(_owed), source);
    _owed -= std::floor(_owed);

    _time = until;
    if (_time >= effect.duration) {
        _time = 0;
        _giving = effect.looping;
    }
}

void ParticleSystem::Add(float count, const Matrix4& source) {
    // Particles beyond the pool's limit are dropped, not owed.
    const int room = std::min(int(std::lround(count)), _pool.free);
    const float scale = Length(source.Direction({1, 0, 0}));
    for (int i = 0; i < room; ++i) {
        // The square root keeps particles from crowding around the axis. With a spread of 30, a
        // random 0.25 leans by 15 degrees.
        const float lean = Radians(effect.spread) * std::sqrt(_pool.random.Float(0, 1));
        const float turn = _pool.random.Float(0, 2 * Pi);
        const Vector3 way = {std::sin(lean) * std::sin(turn), std::cos(lean), std::sin(lean) * std::cos(turn)};
        const Vector2 start = _pool.random.InUnitCircle() * effect.radius;
        _particles.push_back({source.Point({start.x, 0, start.y}),
                              source.Direction(way) * Pick(effect.startSpeed) * speed, 0,
                              std::max(Pick(effect.lifetime), 0.001f), Pick(effect.startSize) * scale});
    }
    _pool.free -= room;
}

void ParticleSystem::Draw(DrawList& list, const Mesh& mesh, const Material& material) const {
    list.DrawUnplaced(mesh, material, _places.size(), {{"_PlaceAndSize", _places}, {"_Tint", _colors}});
}

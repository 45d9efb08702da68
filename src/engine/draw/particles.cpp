#include "engine/draw/particles.h"

#include <algorithm>
#include <cmath>

void ParticleSystem::Play() {
    if (_giving) return;
    _giving = true;
    _time = _owed = 0;
}

void ParticleSystem::Advance(float seconds, const Matrix4& source) {
    Move(seconds);
    if (_giving) GiveOff(seconds, source);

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

void ParticleSystem::GiveOff(float seconds, const Matrix4& source) {
    const float until = _time + seconds;
    for (const ParticleEffect::Burst& burst : effect.bursts) {
        if (burst.time >= _time && burst.time < until) Add(Pick(burst.count), source);
    }
    _owed += Pick(effect.ratePerSecond) * std::min(seconds, effect.duration - _time);
    Add(std::floor(_owed), source);
    _owed -= std::floor(_owed);

    _time = until;
    if (_time >= effect.duration) {
        _time = 0;
        _giving = effect.looping;
    }
}

void ParticleSystem::Add(float count, const Matrix4& source) {
    const int room = std::min(int(std::lround(count)), _pool.free);
    const float scale = Length(source.Direction({1, 0, 0}));
    for (int i = 0; i < room; ++i) {
        const float lean = Radians(effect.spread) * std::sqrt(_pool.random.Float(0, 1));
        const float turn = _pool.random.Float(0, 2 * Pi);
        const Vector3 way = {std::sin(lean) * std::sin(turn), std::cos(lean), std::sin(lean) * std::cos(turn)};
        const Vector2 start = _pool.random.InUnitCircle() * effect.radius;
        _particles.push_back({source.Point({start.x, 0, start.y}), source.Direction(way) * Pick(effect.startSpeed), 0,
                              std::max(Pick(effect.lifetime), 0.001f), Pick(effect.startSize) * scale});
    }
    _pool.free -= room;
}

void ParticleSystem::Draw(DrawList& list, const Mesh& mesh, const Material& material) const {
    list.DrawUnplaced(mesh, material, _places.size(), {{"_PlaceAndSize", _places}, {"_Tint", _colors}});
}

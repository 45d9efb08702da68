/*
 * Plays one keyed effect as a set of layers, each pairing a mesh and a shared material with a
 * particle system of its own. The constructor builds the layers from the effect's description, and
 * the particles come from the pool of the scene's stage. MoveTo stores the place that Advance
 * later passes to each system, so it has to come first in a frame for the particles to use the new
 * place.
 */
#include "view/effects/particle_gun.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/model/models.h"

ParticleGun::ParticleGun(Scope& scene, std::string_view key) : _stage(scene.Get<ParticleStage>()) {
    const LayeredEffect* effect = scene.Need<ParticleEffects>().Find(key);
    if (!effect) {
        // Without layers the loops below do nothing and IsGiving stays false.
        LogError("No such particle effect: {}", key);
        return;
    }
    _scaler = effect->scaler;
    for (const ParticleLayer& layer : effect->layers) {
        _layers.push_back({scene.Need<Models>().Get(layer.model).parts[0].mesh,
                           layer.glows ? _stage.glowing : _stage.lit,
                           std::make_unique<ParticleSystem>(_stage.pool, layer)});
    }
}

void ParticleGun::MoveTo(const Matrix4& place) {
    // Only the x axis of the place is measured. With a slope of 0.5, a place scaled by 3 gives a
    // ratio of 0.5 * (3 - 1) + 1 = 2. The width factor is then 2 / 3, which turns the 3 already in
    // the place into 2. A scale of 0 gives a factor of 0 instead of a division by zero.
    const float asked = Length(place.Direction({1, 0, 0})), ratio = _scaler.RatioFor(asked);
    const float width = asked > 0 ? ratio / asked : 0, height = asked > 0 ? _scaler.HeightRatioFor(ratio) / asked : 0;
    _place = place * Matrix4::Placed({}, {}, {width, height, width});
    for (const Layer& layer : _layers) {
        const bool isModified = _scaler.use_modify_parameters;
        // Written on each move, so a new player setting takes effect with the next MoveTo.
        layer.system->amount = _stage.ParticleNumberRatio * (isModified ? ratio : 1);
        layer.system->speed = isModified && _scaler.use_modify_speed ? ratio : 1;
    }
}

void ParticleGun::Play() {
    for (const Layer& layer : _layers) layer.system->Play();
}

void ParticleGun::Stop() {
    for (const Layer& layer : _layers) layer.system->Stop();
}

bool ParticleGun::IsGiving() const {
    return std::ranges::any_of(_layers, [](const Layer& layer) { return layer.system->IsGiving(); });
}

void ParticleGun::Advance(float seconds) {
    for (const Layer& layer : _layers) layer.system->Advance(seconds, _place);
}

void ParticleGun::Draw(DrawList& list) const {
    for (const Layer& layer : _layers) layer.system->Draw(list, layer.mesh, layer.material);
}

#pragma once

#include <string_view>
#include <vector>

#include "engine/time/beat.h"
#include "sim/math/vectord.h"
#include "view/objects/scene_object.h"

class ParticleEffects;
class ParticleSystemManager;
class Scope;

class BuildingEffects {
public:
    BuildingEffects(Scope& scene, TileIndex tile, const SceneObject& building);

    void Play(std::string_view key) const;  // Plays the effect once, larger for a wider building.

    // Call these again and again while the work lasts. Not every call emits a puff.
    void GiveOffDust();
    void GiveOffSmoke();  // Smoke rises from each spot of the model that is named after a particle effect.

private:
    struct Chimney {
        std::string_view effect;
        Vector3 position;  // Relative to the model.
    };

    Matrix4 Footprint() const;
    void FindChimneys();

    const FrameClock& _clock;
    const ParticleEffects& _effects;
    ParticleSystemManager& _particles;
    const TileIndex _tile;
    const SceneObject& _building;
    const Model* _model = nullptr;
    std::vector<Chimney> _chimneys;
    size_t _puffs = 0;
    Beat _puffTimes;
};

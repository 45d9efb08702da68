#include "view/building/building_effects.h"

#include "engine/base/scope.h"
#include "engine/draw/particle_effects.h"
#include "view/effects/particle_system_manager.h"

namespace {

constexpr double PuffInterval = 0.5;
constexpr int GunsPerBuildingEffect = 10;

}  // namespace

BuildingEffects::BuildingEffects(Scope& scene, TileIndex tile, const SceneObject& building)
    : _clock(scene.Need<FrameClock>()),
      _effects(scene.Need<ParticleEffects>()),
      _particles(scene.Need<ParticleSystemManager>()),
      _tile(tile),
      _building(building) {}

void BuildingEffects::Play(std::string_view key) const {
    _particles.AddPlayParticleCommand(key, GunsPerBuildingEffect, Footprint());
}

void BuildingEffects::GiveOffDust() {
    if (_puffTimes.IsDue(_clock.Time(), PuffInterval))
        _particles.AddPlayParticleCommand(_tile, "building_progress", Footprint());
}

void BuildingEffects::GiveOffSmoke() {
    if (_model != &_building.GetModel()) FindChimneys();
    if (_chimneys.empty() || !_puffTimes.IsDue(_clock.Time(), PuffInterval)) return;
    const auto& [effect, position] = _chimneys[_puffs++ % _chimneys.size()];
    _particles.AddPlayParticleCommand(_tile, effect, Matrix4::Placed(_building.ToWorld().Point(position)));
}

Matrix4 BuildingEffects::Footprint() const {
    return Matrix4::Placed(_building.Position(), {}, Vector3{1, 1, 1} * float(_building.GetBuildingWidth()));
}

void BuildingEffects::FindChimneys() {
    _model = &_building.GetModel();
    _chimneys.clear();
    const std::vector<Matrix4> parts = ModelPose(*_model).Places();
    for (const Model::Spot& spot : _model->spots) {
        if (_effects.Find(spot.name)) _chimneys.push_back({spot.name, parts[size_t(spot.part)].Point(spot.position)});
    }
}

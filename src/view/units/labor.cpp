#include "view/units/labor.h"

#include "engine/app/scene_world.h"
#include "engine/model/models.h"
#include "view/effects/particle_system_manager.h"
#include "view/map/land_events.h"

namespace {

constexpr float WorkerSpeed = 1.3f;
constexpr double BornDuration = 0.4, DisappearDuration = 0.3, StrokeInterval = 0.8;
constexpr double StrokeHits = 0.4;  // Seconds into the clip.

}  // namespace

LaborSystem::LaborSystem(Scope& scene)
    : _scene(scene),
      _world(scene.Need<SceneWorld>().entities),
      _clock(scene.Need<FrameClock>()),
      _walking(scene.Need<WalkerSystem>()),
      _random(scene.Get<TownPlaces>().random),
      _workers(_world) {}

void LaborSystem::ShowWorkerByIndex(std::string_view figure, TileIndex building, std::vector<TileIndex> workingTiles) {
    bool isThere = workingTiles.empty();
    _workers.ForEach([&](const Entity, const Walker&, const Labor& labor) {
        isThere = isThere || (labor.working && labor.building == building && labor.figure == figure);
    });
    if (isThere) return;

    Labor labor{.figure = std::string(figure), .building = building, .tiles = std::move(workingTiles)};
    Walker walker{.model = &_scene.Need<Models>().Get(labor.figure),
                  .position = _walking.PlaceBefore(building),
                  .speed = WorkerSpeed};
    Enter(LaborState::Born, walker, labor);
    _world.Create(std::move(walker), std::move(labor));
}

void LaborSystem::HideWorkerByIndex(TileIndex building, std::string_view figure) {
    _workers.ForEach([&](const Entity, const Walker&, Labor& labor) {
        if (labor.building == building && (figure.empty() || labor.figure == figure)) labor.working = false;
    });
}

void LaborSystem::Updated() {
    _workers.ForEach([this](const Entity& entity, Walker& walker, Labor& labor) { GoOn(entity, walker, labor); });
}

void LaborSystem::GoOn(const Entity& entity, Walker& walker, Labor& labor) {
    const bool isOver = _clock.Time() >= labor.stateEnd;
    switch (labor.state) {
        case LaborState::Born:
            if (isOver) Enter(LaborState::Walking, walker, labor);
            break;
        case LaborState::Walking:
            if (!walker.IsWalking()) Enter(LaborState::Working, walker, labor);
            break;
        case LaborState::Working:
            if (_clock.Time() >= labor.nextStroke) Strike(walker, labor);
            if (!labor.working) {
                Enter(LaborState::Disappear, walker, labor);
            } else if (isOver) {
                Enter(LaborState::Walking, walker, labor);
            }
            break;
        case LaborState::Disappear:
            if (isOver) _world.DestroyLater(entity);
    }
}

void LaborSystem::Enter(LaborState state, Walker& walker, Labor& labor) {
    const double now = _clock.Time();
    labor.state = state;
    switch (state) {
        case LaborState::Born:
            labor.stateEnd = now + BornDuration;
            return walker.Play("born", now);
        case LaborState::Walking:
            labor.tile = labor.tiles[size_t(_random.Int(0, int(labor.tiles.size())))];
            return _walking.WalkTo(walker, labor.tile);
        case LaborState::Working:
            labor.stateEnd = now + _random.Int(3, 5);
            labor.nextStroke = now + StrokeHits;
            _walking.LookAt(walker, labor.figure == Builder ? labor.building : labor.tile);
            return walker.Play("interact", now);
        case LaborState::Disappear:
            labor.stateEnd = now + DisappearDuration;
            return walker.Play("disappear", now);
    }
}

void LaborSystem::Strike(const Walker& walker, Labor& labor) {
    labor.nextStroke += StrokeInterval;
    const Vector3 ahead = Quaternion::FromEuler({0, walker.heading, 0}) * Vector3{0, 0.15f, 0.3f};
    _scene.Need<ParticleSystemManager>().AddPlayParticleCommand(labor.building, labor.figure,
                                                                Matrix4::Placed(walker.position + ahead));
    if (labor.figure == Builder) return;
    const NaturalResourceInteractedArg struck{labor.tile};
    _scene.Need<EventBus>().Dispatch<ON_NATURAL_RESOURCE_INTERACTED>(struck);
}

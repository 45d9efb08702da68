#include "view/units/labor.h"

#include "engine/app/scene_world.h"
#include "engine/model/models.h"
#include "view/effects/particle_system_manager.h"
#include "view/map/land_events.h"

namespace {

constexpr float WorkerSpeed = 1.3f;
constexpr double BornDuration = 0.4, DisappearDuration = 0.3, StrokeInterval = 0.8;
constexpr double StrokeHits = 0.4;  // Seconds from the start of the clip to the hit.

}  // namespace

LaborSystem::LaborSystem(Scope& scene)
    : _events(scene.Need<EventBus>()),
      _models(scene.Need<Models>()),
      _effects(scene.Need<ParticleSystemManager>()),
      _world(scene.Need<SceneWorld>().entities),
      _clock(scene.Need<FrameClock>()),
      _walking(scene.Need<WalkerSystem>()),
      _random(scene.Get<TownPlaces>().random),
      _workers(_world) {
    InitStateMachine();
}

void LaborSystem::InitStateMachine() {
    using enum LaborState;
    _machine.AddState(Born, [this](Worker& worker) { Play(worker, "born", BornDuration); });
    _machine.AddState(Walking, [this](Worker& worker) { StartWalking(worker); });
    _machine.AddState(Working, [this](Worker& worker) { StartWorking(worker); });
    _machine.AddState(Disappear, [this](Worker& worker) { Play(worker, "disappear", DisappearDuration); });

    const auto isOver = [this](const Worker& worker) { return _clock.Time() >= worker.labor.stateEnd; };
    _machine.AddTransitionByState(Born, "CheckWalking", Walking, isOver);
    _machine.AddTransitionByState(Walking, "CheckArrived", Working,
                                  [](const Worker& worker) { return !worker.walker.IsWalking(); });
    _machine.AddTransitionByState(Working, "CheckToLeave", Disappear,
                                  [](const Worker& worker) { return !worker.labor.working; });
    _machine.AddTransitionByState(Working, "CheckToContinueWork", Walking, isOver);
}

void LaborSystem::ShowWorkerByIndex(std::string_view figure, TileIndex building, std::vector<TileIndex> workingTiles) {
    bool isThere = workingTiles.empty();
    _workers.ForEach([&](const Entity, const Walker&, const WorkingLaborAI& labor) {
        isThere = isThere || (labor.working && labor.building == building && labor.figure == figure);
    });
    if (isThere) return;

    WorkingLaborAI labor{.figure = std::string(figure), .building = building, .tiles = std::move(workingTiles)};
    Walker walker{
        .model = &_models.Get(labor.figure), .position = _walking.PlaceBefore(building), .speed = WorkerSpeed};
    Worker worker = {walker, labor};
    _machine.ForceChangeState(labor.actor, worker, LaborState::Born);
    labor.actor.StartRun();
    _world.Create(std::move(walker), std::move(labor));
}

void LaborSystem::ResetWorkingList(std::string_view figure, TileIndex building,
                                   const std::vector<TileIndex>& workingTiles, TileIndex target) {
    if (workingTiles.empty()) return;
    _workers.ForEach([&](const Entity, const Walker&, WorkingLaborAI& labor) {
        if (labor.building != building || labor.figure != figure) return;
        labor.tiles = workingTiles;
        labor.building = target;
        labor.working = true;
    });
}

void LaborSystem::HideWorkerByIndex(TileIndex building, std::string_view figure) {
    _workers.ForEach([&](const Entity, const Walker&, WorkingLaborAI& labor) {
        if (labor.building == building && (figure.empty() || labor.figure == figure)) labor.working = false;
    });
}

void LaborSystem::Updated() {
    const double now = _clock.Time();
    _workers.ForEach([&](const Entity entity, Walker& walker, WorkingLaborAI& labor) {
        Worker worker = {walker, labor};
        _machine.Update(labor.actor, worker, _clock.FixedTime());
        const std::optional<LaborState> state = labor.actor.GetCurrentState();
        if (state == LaborState::Working && now >= labor.nextStroke) Strike(worker);
        if (state == LaborState::Disappear && now >= labor.stateEnd) _world.DestroyLater(entity);
    });
}

void LaborSystem::Play(Worker& worker, std::string_view clip, double seconds) const {
    worker.walker.SetTrigger(clip, _clock.Time());
    worker.labor.stateEnd = _clock.Time() + seconds;
}

void LaborSystem::StartWalking(Worker& worker) {
    auto& [walker, labor] = worker;
    labor.tile = labor.tiles[size_t(_random.Int(0, int(labor.tiles.size())))];
    _walking.WalkTo(walker, labor.tile);
}

void LaborSystem::StartWorking(Worker& worker) {
    auto& [walker, labor] = worker;
    labor.nextStroke = _clock.Time() + StrokeHits;
    _walking.LookAtIndex(walker, labor.figure == Builder ? labor.building : labor.tile);
    walker.Work(_clock.Time());
    labor.stateEnd = _clock.Time() + _random.Int(3, 5);
}

void LaborSystem::Strike(Worker& worker) {
    auto& [walker, labor] = worker;
    labor.nextStroke += StrokeInterval;
    const Vector3 ahead = Quaternion::FromEuler({0, walker.heading, 0}) * Vector3{0, 0.15f, 0.3f};
    _effects.AddPlayParticleCommand(labor.building, labor.figure, Matrix4::Placed(walker.position + ahead));
    if (labor.figure == Builder) return;
    const NaturalResourceInteractedArg struck{labor.tile};
    _events.Dispatch<ON_NATURAL_RESOURCE_INTERACTED>(struck);
}

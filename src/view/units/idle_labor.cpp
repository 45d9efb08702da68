#include "view/units/idle_labor.h"

#include "engine/app/scene_world.h"
#include "engine/model/models.h"
#include "view/units/people_events.h"

IdleLaborSystem::IdleLaborSystem(Scope& scene)
    : _events(scene.Need<EventBus>()),
      _figure(scene.Need<Models>().Get(Figure)),
      _world(scene.Need<SceneWorld>().entities),
      _clock(scene.Need<FrameClock>()),
      _walking(scene.Need<WalkerSystem>()),
      _places(scene.Get<TownPlaces>()),
      _porters(_world) {
    AddStates();
    AddTransitions();
}

void IdleLaborSystem::AddStates() {
    using enum IdleState;
    _machine.AddState(Stay,
                      [this](Porter& porter) { porter.labor.stayEnd = _clock.Time() + _places.random.Int(1, 10); });
    _machine.AddState(StartMoving, [this](Porter& porter) {
        const BuildingDao* building = _places.RandomBuilding(true);
        porter.labor.targetBuilding = building ? std::optional(building->index) : std::nullopt;
    });
    _machine.AddState(WalkingToBuilding,
                      [this](Porter& porter) { _walking.EnterBuilding(porter.walker, *porter.labor.targetBuilding); });
    _machine.AddState(EnteringBuilding, [this](Porter& porter) {
        const BuildingInteractedArg entered{*porter.labor.targetBuilding};
        _events.Dispatch<ON_BUILDING_INTERACTED>(entered);
    });
    _machine.AddState(WalkingToStay, [this](Porter& porter) {
        _walking.WalkTo(porter.walker, _places.RandomTileNearABuilding(false));
    });
}

void IdleLaborSystem::AddTransitions() {
    using enum IdleState;
    const auto hasRested = [this](const Porter& porter) { return _clock.Time() >= porter.labor.stayEnd; };
    const auto knowsABuilding = [](const Porter& porter) { return porter.labor.targetBuilding.has_value(); };
    const auto hasArrived = [](const Porter& porter) { return !porter.walker.IsWalking(); };
    _machine.AddTransitionByState(Stay, "CheckMoving", StartMoving, hasRested);
    _machine.AddTransitionByState(StartMoving, "CheckWalkingToBuilding", WalkingToBuilding, knowsABuilding);
    _machine.AddTransitionByState(StartMoving, "CheckWalkingToStay", WalkingToStay, std::not_fn(knowsABuilding));
    _machine.AddTransitionByState(WalkingToBuilding, "CheckBuildingArrived", EnteringBuilding, hasArrived);
    _machine.AddTransitionByState(WalkingToStay, "CheckStayArrived", Stay, hasArrived);
    _machine.AddTransitionByState(EnteringBuilding, "CheckToStay", Stay, hasArrived);
}

void IdleLaborSystem::SetPresent(TileIndex home, bool present) {
    _porters.ForEach([&](const Entity entity, const Walker&, const IdleLaborAI& labor) {
        if (labor.home == home) _world.DestroyLater(entity);
    });
    if (!present) return;
    IdleLaborAI labor{.home = home};
    BeginWithARest(labor);
    _world.Create(Walker{.model = &_figure, .position = _walking.PlaceBefore(home)}, std::move(labor));
}

void IdleLaborSystem::OnEnd(TileIndex home) {
    _porters.ForEach([&](const Entity, Walker& walker, IdleLaborAI& labor) {
        if (labor.home != home) return;
        labor.actor.OnEnd();
        walker.CancelAllMovement(_clock.Time());
    });
}

void IdleLaborSystem::StartRun(TileIndex home) {
    _porters.ForEach([&](const Entity, const Walker&, IdleLaborAI& labor) {
        if (labor.home == home) BeginWithARest(labor);
    });
}

void IdleLaborSystem::BeginWithARest(IdleLaborAI& labor) const {
    _machine.InitStateMachine(labor.actor, IdleState::Stay);
    labor.actor.StartRun();
}

void IdleLaborSystem::Updated() {
    _porters.ForEach([this](const Entity, Walker& walker, IdleLaborAI& labor) {
        Porter porter = {walker, labor};
        _machine.Update(labor.actor, porter, _clock.FixedTime());
    });
}

#pragma once

#include <optional>

#include "view/units/state_machine.h"
#include "view/units/town_places.h"
#include "view/units/walker.h"

// Porters belong to a building but have no work there. They visit one building after the other.
class IdleLaborSystem : public System {
public:
    // The name of the porters' model. A building has a porter if its own model has a spot with this name.
    static constexpr char Figure[] = "labor_idle";

    explicit IdleLaborSystem(Scope& scene);

    void SetPresent(TileIndex home, bool present);

    // The building's porter stops, and does nothing until StartRun.
    void OnEnd(TileIndex home);
    void StartRun(TileIndex home);

private:
    enum class IdleState { Stay, StartMoving, WalkingToBuilding, EnteringBuilding, WalkingToStay };
    struct IdleLaborAI {
        TileIndex home;
        StateMachineActor<IdleState> actor;
        double stayEnd = 0;
        std::optional<TileIndex> targetBuilding;
    };
    struct Porter {
        Walker& walker;
        IdleLaborAI& labor;
    };

    void AddStates();
    void AddTransitions();
    void BeginWithARest(IdleLaborAI& labor) const;
    void Updated() override;

    const EventBus& _events;
    const Model& _figure;
    World& _world;
    const FrameClock& _clock;
    WalkerSystem& _walking;
    TownPlaces& _places;
    StateMachine<IdleState, Porter> _machine;
    Query<const Entity, Walker, IdleLaborAI> _porters;
};

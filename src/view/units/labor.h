#pragma once

#include "view/units/state_machine.h"
#include "view/units/town_places.h"
#include "view/units/walker.h"

class Models;
class ParticleSystemManager;

// Shows workers at buildings, and where a natural resource is being removed. They do not affect the match.
class LaborSystem : public System {
public:
    static constexpr std::string_view Builder = "labor_builder";
    static constexpr int LongestJobWithoutBuilder = 5;  // Seconds.

    explicit LaborSystem(Scope& scene);

    // Shows a worker at the building, unless it already has one with this `figure` or `workingTiles` is empty.
    void ShowWorkerByIndex(std::string_view figure, TileIndex building, std::vector<TileIndex> workingTiles);

    // Gives the worker of `building` new tiles, and makes him a worker of the building `target`.
    // Also calls back a worker who was sent away, unless he is already vanishing.
    void ResetWorkingList(std::string_view figure, TileIndex building, const std::vector<TileIndex>& workingTiles,
                          TileIndex target);

    // Sends a worker of the building away. Without a `figure`, sends all of them away.
    void HideWorkerByIndex(TileIndex building, std::string_view figure = {});

private:
    enum class LaborState { Born, Walking, Working, Disappear };
    struct WorkingLaborAI {
        std::string figure;  // Names the worker's model and the effect of his blows.
        TileIndex building;
        std::vector<TileIndex> tiles;
        TileIndex tile;  // The tile at which he works.
        StateMachineActor<LaborState> actor;
        double stateEnd = 0;
        double nextStroke = 0;
        bool working = true;  // False once the worker is sent away.
    };
    struct Worker {
        Walker& walker;
        WorkingLaborAI& labor;
    };

    void InitStateMachine();
    void Updated() override;
    void Play(Worker& worker, std::string_view clip, double seconds) const;
    void StartWalking(Worker& worker);
    void StartWorking(Worker& worker);
    void Strike(Worker& worker);

    const EventBus& _events;
    Models& _models;
    ParticleSystemManager& _effects;
    World& _world;
    const FrameClock& _clock;
    WalkerSystem& _walking;
    Random& _random;
    StateMachine<LaborState, Worker> _machine;
    Query<const Entity, Walker, WorkingLaborAI> _workers;
};

#pragma once

#include "view/units/state_machine.h"
#include "view/units/walker.h"

class AudioManager;
class FlowFields;
class GameTimer;
class Models;

// Ringers run ahead of a large wave and ring a bell at the first building. They are only for show.
class RingerSystem : public System {
public:
    explicit RingerSystem(Scope& scene);

    std::vector<Vector3> Places();

private:
    enum class RingerState { Walking, Ringing, Disappear };
    struct RingerEnemyAI {
        TileIndex startIndex;
        StateMachineActor<RingerState> actor;
        bool arrived = false;
        Fix ringingStartTime;
        double nextStroke = 0, vanishTime = 0;
    };
    struct Ringer {
        Entity entity;
        Walker& walker;
        RingerEnemyAI& ai;
    };

    void InitStateMachine();
    void StartRun(TileIndex bornCell);
    void Updated() override;
    void StartWalking(Ringer& ringer);
    void StartRinging(Ringer& ringer);
    void IntroduceOnce();
    bool CheckArrived(const Ringer& ringer) const;

    Scope& _scene;
    World& _world;
    const FrameClock& _clock;
    const GameTimer& _timer;
    const MapGrid& _grid;
    const FlowFields& _ways;
    const TileIndex _targetIndex;  // Where the ringers look while they ring.
    Models& _models;
    AudioManager& _audio;
    WalkerSystem& _walking;
    StateMachine<RingerState, Ringer> _machine;
    Query<const Entity, Walker, RingerEnemyAI> _ringers;
    bool _isIntroduced = false;
};

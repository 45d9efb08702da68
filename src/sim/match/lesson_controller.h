#pragma once

#include "sim/core/controller_basic.h"

struct GrantResources;
struct RaiseBuildingCount;
struct SetBuildDurationRate;
struct SetSoldierGroupLevel;
struct SpawnEnemies;

// Does to the match what the steps of a lesson ask for. Only a match that is played alone and has a guide obeys.
class LessonController : public ControllerBasic {
public:
    explicit LessonController(Scope& match);

    void AddToHash(StateHash& hash) const override;

private:
    template <typename Command, typename Handler>
    void Obey(Handler handler);

    void Grant(const GrantResources& command);
    void RaiseCount(const RaiseBuildingCount& command);
    void Spawn(const SpawnEnemies& command);
    void SetGroupLevel(const SetSoldierGroupLevel& command);
    void SetDurationRate(const SetBuildDurationRate& command);

    Scope& _match;
    LessonRules& _rules;
};

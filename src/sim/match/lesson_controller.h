#pragma once

#include "sim/core/controller_basic.h"

struct GrantResources;
struct RaiseBuildingCount;
struct SetBuildDurationRate;
struct SetSoldierGroupLevel;
struct SpawnEnemies;

// Executes the commands of a lesson's steps. Ignores them in matches without a guide.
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

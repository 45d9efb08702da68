#pragma once

#include <vector>

#include "engine/ecs/system.h"
#include "engine/model/model_crowd.h"
#include "sim/ecs/base/enemy_components.h"
#include "sim/ecs/base/soldier_components.h"
#include "view/battle/match_query.h"
#include "view/battle/unit_motion.h"

class Models;

// Shows the small enemies and the soldiers of the match: scene.Need<Crowds>().
class Crowds : public System {
public:
    explicit Crowds(Scope& scene);

    // Where an entity of the match is seen. None for one that is not.
    const FigureMotion* Find(Entity entity) const;

private:
    struct Figure {
        Entity entity;
        const Model* model = nullptr;
        FigureMotion motion;
    };

    void Updated() override;
    void Show(Entity entity, const std::string& model, const FixedPosition& place, const UnitAnimation& animation);

    const MatchView& _match;
    const FrameClock& _clock;
    Models& _models;
    MatchQuery<Entity, FixedPosition, UnitAnimation, EnemyAttackComponent, EnemyHideComponentData> _enemies;
    MatchQuery<Entity, FixedPosition, UnitAnimation, SoldierComponentData> _soldiers;
    std::vector<Figure> _figures;  // By the entity's index.
    ModelCrowd _crowd;
    Material _material{"model"};
};

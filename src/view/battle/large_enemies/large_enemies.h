#pragma once

#include <vector>

#include "engine/model/model_crowd.h"
#include "view/battle/large_enemies/large_enemy.h"

class MatchView;
class Templates;

// Shows the match's large enemies and bosses, each as an object of its own.
class LargeEnemies : public Component {
public:
    explicit LargeEnemies(Scope& scene);

    // Null if the enemy is not shown.
    Ref<LargeEnemy> Find(Entity body) const;

private:
    struct Shown {
        Entity body;
        Ref<LargeEnemy> enemy;  // Null once the clip event "Destroy" has removed it.
    };

    void Updated() override;
    void Show(const MonoEnemyBase& enemy);
    void Draw(DrawList& list);

    const MatchView& _match;
    Templates& _templates;
    LampMap& _lamps;
    CatchUpWatch _ticks;
    std::vector<Shown> _shown;
    ModelCrowd _crowd;
    Material _material{"model"};  // Rain and snow do not colour enemies, so that they stand out.
};

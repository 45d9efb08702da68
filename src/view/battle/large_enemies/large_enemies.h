#pragma once

#include <vector>

#include "engine/model/model_crowd.h"
#include "view/battle/large_enemies/large_enemy.h"

class MatchView;
class Templates;

// Shows the large enemies and bosses of the match, each as an object of its own. An object exists exactly as long as
// its enemy, whatever the match does with that.
class LargeEnemies : public Component {
public:
    explicit LargeEnemies(Scope& scene);

    // Null for one that is not shown yet, or no longer.
    Ref<LargeEnemy> Find(Entity body) const;

private:
    struct Shown {
        Entity body;
        Ref<LargeEnemy> enemy;  // Absent when one of its clips has taken it away.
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
    Material _material{"model"};  // Like the small ones, they stay clear of rain and snow.
};

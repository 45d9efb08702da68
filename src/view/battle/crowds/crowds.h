#pragma once

#include <vector>

#include "engine/base/owner.h"
#include "sim/ecs/base/enemy_components.h"
#include "sim/ecs/base/soldier_components.h"
#include "view/battle/crowds/unit_figure.h"
#include "view/battle/match_query.h"

class KnownLand;
class LampMap;
class SoldierSelection;
struct HurtEffectEditor;

// Shows the match's small enemies and soldiers: scene.Need<Crowds>().
class Crowds : public Owner {
public:
    explicit Crowds(Scope& scene);

    // Where a unit of the match was last drawn. Null if it is not visible.
    const FigureMotion* Find(Entity entity) const;
    const UnitFigure* FigureOf(Entity entity) const;

    // The elite enemies that flash in this frame, at most MostHurtElites. `health` is a part of the health in the
    // enemy's table row. It can be above 1.
    static constexpr size_t MostHurtElites = 300;
    struct HurtElite {
        Entity entity;
        Vector3 position;
        float height, health;
    };
    const std::vector<HurtElite>& HurtElites() const { return _hurtElites; }

private:
    // An enemy that fell into water. The match removes it at once, but its figure still sinks.
    struct Drowning {
        UnitFigure figure;
        Vector3 bottom;
        float tilt = 0;
        float seconds = 0;
    };

    void Update();
    void BeginFrame();
    void ShowEnemies();
    void NoteHurtElite(const UnitFigure& figure, const EnemyAttackComponent& enemy);
    void ShowSoldiers();
    void ShowDrowning();

    // Moves the entity's figure by one frame and returns it. Returns null if it is out of the picture or in the fog.
    UnitFigure* Advance(Entity entity, const std::string& model, const FixedPosition& place,
                        const UnitAnimation& asked);
    float Flash(UnitFigure& figure, int health, Color color, float duration) const;
    float TiltInFlight(const UnitFigure& figure, const EnemyHitFlyComponent& flight);
    Color TeamColorOf(const SoldierComponentData& soldier) const;

    const MatchView& _match;
    const FrameClock& _clock;
    const HurtEffectEditor& _looks;
    const SoldierSelection& _selection;
    VA_AnimationLibrary& _library;
    FigureCrowd& _crowd;
    LampMap& _lamps;
    const KnownLand& _known;
    MatchQuery<Entity, FixedPosition, UnitAnimation, EnemyAttackComponent, EnemyHideComponentData, EnemyHitFlyComponent,
               EnemyBurnState, EnemyPoisonState>
        _enemies;
    MatchQuery<Entity, FixedPosition, UnitAnimation, SoldierComponentData> _soldiers;

    std::vector<HurtElite> _hurtElites;
    std::vector<UnitFigure> _figures;  // By the entity's index.
    // `_overWater` were flying towards water in the last frame. `_drowning` are sinking now.
    std::vector<Drowning> _overWater, _drowning;

    CatchUpWatch _ticks;
    bool _isCatchingUp = false;
    Fix _now;
    MotionStep _step;
};

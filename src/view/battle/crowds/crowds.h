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

    // How a small enemy or a soldier was last drawn. Null if it is not visible.
    const FigureMotion* Find(Entity entity) const;
    const UnitFigure* FigureOf(Entity entity) const;

    // The elite enemies that flash in this frame.
    static constexpr size_t MostHurtElites = 300;
    struct HurtElite {
        Entity entity;
        Vector3 position;
        float height, health;  // `health` is the current health divided by the config's. It can exceed 1.
    };
    const std::vector<HurtElite>& HurtElites() const { return _hurtElites; }

private:
    // An enemy that falls into water. After the match has removed it, its figure still sinks.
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

    // Moves and returns the entity's figure. Null if the player cannot see it.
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
    // The enemies that flew towards water or lay in it in the last frame, and those that are sinking now.
    std::vector<Drowning> _overWater, _drowning;

    CatchUpWatch _ticks;
    bool _isCatchingUp = false;
    Fix _now;
    MotionStep _step;
};

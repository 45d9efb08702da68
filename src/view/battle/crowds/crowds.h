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

// Shows the small enemies and the soldiers of the match: scene.Need<Crowds>(). It works once the camera has settled,
// and only on those that it sees.
class Crowds : public Owner {
public:
    explicit Crowds(Scope& scene);

    // Where an entity of the match was last drawn. Null for one that is not in the picture.
    const FigureMotion* Find(Entity entity) const;
    const UnitFigure* FigureOf(Entity entity) const;

    // The elite enemies that flash in this frame, with their health from 0 to 1; so many at most.
    static constexpr size_t MostHurtElites = 300;
    struct HurtElite {
        Entity entity;
        Vector3 position;
        float height, health;
    };
    const std::vector<HurtElite>& HurtElites() const { return _hurtElites; }

private:
    // The rules remove an enemy that falls into water at once; its figure sinks by itself.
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

    // The entity's figure after this frame's step. Null when it is out of the picture.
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
    std::vector<UnitFigure> _figures;             // By the entity's index.
    std::vector<Drowning> _overWater, _drowning;  // Flying towards water in the last frame; sinking in it.

    // Of this frame.
    CatchUpWatch _ticks;
    bool _isCatchingUp = false;
    Fix _now;
    MotionStep _step;
};

#include "view/battle/crowds/crowds.h"

#include "engine/app/app.h"
#include "engine/model/models.h"
#include "sim/core/game_timer.h"
#include "sim/data/enemy_rows.h"
#include "sim/data/unit_rows.h"

Crowds::Crowds(Scope& scene)
    : _match(scene.Need<MatchView>()),
      _clock(scene.Need<FrameClock>()),
      _models(scene.Need<Models>()),
      _enemies(_match),
      _soldiers(_match) {
    scene.Need<EventBus>().Listen<ON_DRAW>(*this, [this](DrawList& list) { _crowd.Draw(list, _material); });
}

const FigureMotion* Crowds::Find(Entity entity) const {
    const bool isKnown = size_t(entity.index) < _figures.size() && _figures[entity.index].entity == entity;
    return isKnown ? &_figures[entity.index].motion : nullptr;
}

void Crowds::Updated() {
    _crowd.Clear();
    _enemies.ForEach([&](Entity entity, const FixedPosition& place, const UnitAnimation& animation,
                         const EnemyAttackComponent& enemy, const EnemyHideComponentData& hide) {
        if (!hide.Hidden) Show(entity, enemy.Config->prefab_key, place, animation);
    });
    _soldiers.ForEach(
        [&](Entity entity, const FixedPosition& place, const UnitAnimation& animation,
            const SoldierComponentData& soldier) { Show(entity, soldier.Config->prefab, place, animation); });
}

void Crowds::Show(Entity entity, const std::string& model, const FixedPosition& place, const UnitAnimation& animation) {
    constexpr std::string_view Clips[] = {"idle", "walk", "attack", "die"};
    if (size_t(entity.index) >= _figures.size()) _figures.resize(entity.index + 1);
    Figure& figure = _figures[entity.index];
    if (figure.entity != entity) {
        figure = {entity, &_models.Get(model)};
        figure.motion.JumpTo(place);
    }
    const bool walks = figure.motion.Follow(place, MotionStep::Of(_clock));
    const Matrix4 shown = Matrix4::Placed(figure.motion.position, Quaternion::FromEuler({0, figure.motion.yaw, 0}));
    if (place.Lock) {
        const float seconds = float(_match.Read<GameTimer>().CurrentTime() - animation.startTime);
        _crowd.Add(*figure.model, shown, Clips[size_t(animation.clip)], seconds * float(animation.speed));
    } else {
        _crowd.Add(*figure.model, shown, Clips[walks], _clock.Time() + 0.37 * entity.index);
    }
}

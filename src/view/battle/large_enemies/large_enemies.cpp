#include "view/battle/large_enemies/large_enemies.h"

#include <algorithm>

#include "engine/app/app.h"
#include "engine/object/get_or_add.h"
#include "engine/template/templates.h"
#include "sim/match/match_view.h"
#include "sim/units/enemies/mono_enemies.h"
#include "sim/units/enemies/mono_enemy_variants.h"
#include "view/battle/large_enemies/boss_skill_line.h"
#include "view/render/lamp_map.h"

namespace {

constexpr char UsualTemplate[] = "large_enemy";

}  // namespace

LargeEnemies::LargeEnemies(Scope& scene)
    : _match(scene.Need<MatchView>()), _templates(scene.Need<Templates>()), _lamps(scene.Get<LampMap>()) {
    auto& events = scene.Need<EventBus>();
    events.Listen<ON_DRAW>(*this, [this](DrawList& list) { Draw(list); });
    events.Listen<SHOW_BOSS_SKILL_LINE>(*this, [this](const BossSkillLineArg& line) {
        const Ref<Object> shown = _templates.Instantiate("boss_skill_line", GetObject());
        if (const auto band = shown->Get<BossSkillLine>()) band->Connect(line.from.ToVector3(), line.to.ToVector3());
    });
}

Ref<LargeEnemy> LargeEnemies::Find(Entity body) const {
    const auto shown = std::ranges::find(_shown, body, &Shown::body);
    return shown == _shown.end() ? Ref<LargeEnemy>() : shown->enemy;
}

void LargeEnemies::Updated() {
    const bool hasJumped = _ticks.HasJumped(_match.Read<FrameSyncService>());
    const auto& enemies = _match.Read<MonoEnemies>().All();
    std::erase_if(_shown, [&](const Shown& shown) {
        const bool isThere = std::ranges::any_of(
            enemies, [&](const auto& enemy) { return enemy->Body() == shown.body && !enemy->IsDestroyed(); });
        if (!isThere && shown.enemy) shown.enemy->GetObject().Parent()->Destroy();
        return !isThere;
    });
    for (const auto& enemy : enemies) {
        if (enemy->IsDestroyed()) continue;
        if (std::ranges::find(_shown, enemy->Body(), &Shown::body) == _shown.end()) Show(*enemy);
        if (const Ref<LargeEnemy> shown = Find(enemy->Body())) shown->Follow(*enemy, hasJumped);
    }
}

void LargeEnemies::Show(const MonoEnemyBase& enemy) {
    const std::string& own = enemy.Config().prefab_key;
    // The clip event "Destroy" removes the object's parent, so each enemy has a parent object of its own.
    const Ref<Object> object =
        _templates.Instantiate(_templates.IndexOf(own) < 0 ? UsualTemplate : own, *GetObject().AddChild("large_enemy"));
    _shown.push_back({enemy.Body(), GetOrAddComponent<LargeEnemy>(*object)});
}

void LargeEnemies::Draw(DrawList& list) {
    _crowd.Clear();
    for (const Shown& shown : _shown) {
        if (shown.enemy) shown.enemy->Draw(_crowd, _lamps);
    }
    _crowd.Draw(list, _material);
}

#include "view/battle/large_enemies/large_enemy_components.h"

#include "engine/template/register_all.h"
#include "view/battle/large_enemies/boss_entrance.h"
#include "view/battle/large_enemies/boss_show_time_view.h"
#include "view/battle/large_enemies/boss_skill_line.h"
#include "view/battle/large_enemies/large_enemies.h"
#include "view/view_components.h"

void RegisterLargeEnemyComponents(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<BossShowTimeView, BossSkillLine, LargeEnemy>(components, handlers);
}

void ShowLargeEnemies(Object& root) {
    Scope& scene = root.GetScope();
    scene.Lend<LargeEnemies>(*root.AddChild("large_enemies")->Add<LargeEnemies>(scene));
    scene.Make<BossEntrance>(scene);
}

#include "view/battle/shots/shot_components.h"

#include "engine/object/object.h"
#include "engine/template/register_all.h"
#include "view/battle/shots/battle_effects.h"
#include "view/battle/shots/flying_weapons.h"
#include "view/battle/shots/soldier_target_effect_system.h"
#include "view/battle/shots/weapon_effect_data_component.h"
#include "view/view_components.h"

void RegisterShotComponents(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<TrailComponentAuthoring, WeaponEffectDataComponent>(components, handlers);
}

void ShowShots(Object& root) {
    Scope& scene = root.GetScope();
    scene.Make<BattleEffects>(scene);
    root.Add<FlyingWeapons>(scene);
    scene.Lend<SoldierTargetEffectSystem>(*root.Add<SoldierTargetEffectSystem>(scene));
}

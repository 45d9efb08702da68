#include "view/battle/shots/shot_components.h"

#include "engine/object/object.h"
#include "engine/template/component_types.h"
#include "view/battle/shots/battle_effects.h"
#include "view/battle/shots/flying_weapons.h"
#include "view/battle/shots/soldier_target_effect_system.h"
#include "view/battle/shots/weapon_effect_data_component.h"

void RegisterShotComponents(ComponentTypes& components) {
    components.Register<TrailComponentAuthoring>("TrailComponentAuthoring");
    components.Register<WeaponEffectDataComponent>("WeaponEffectDataComponent");
}

void ShowShots(Object& root) {
    Scope& scene = root.GetScope();
    scene.Make<BattleEffects>(scene);
    root.Add<FlyingWeapons>(scene);
    scene.Lend<SoldierTargetEffectSystem>(*root.Add<SoldierTargetEffectSystem>(scene));
}

#include "meta/screens/levels/level_selection.h"

#include <utility>

#include "sim/data/rows/account_rows.h"
#include "sim/data/tables/configurator.h"
#include "view/resources/prefab_manager.h"

void LevelSelection::SetHero(int heroId) {
    const HeroConfig* hero = GetScope().Need<Configurator>().Get<HeroConfig>().At(heroId);
    if (hero) HeroIcon->SetSprite(GetScope().Need<PrefabManager>().GetHeroIconSprite(hero->key));
}

void LevelSelection::AddClickListener(const Owner& owner, std::function<void()> action) {
    ButtonClick->onClick.Listen(owner, std::move(action));
}

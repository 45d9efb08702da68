#include "view/ui/widgets/items/tab_fight_unit.h"

#include <fmt/format.h>

#include "engine/base/scope.h"
#include "sim/data/rows/building_rows.h"
#include "sim/data/rows/unit_rows.h"
#include "sim/data/tables/configurator.h"
#include "view/resources/prefab_manager.h"

void TabFightUnit::InitSoldier(std::string_view key, int level) {
    const SoldierGroupConfig* group = GetScope().Need<Configurator>().Get<SoldierGroupConfig>().Find(key);
    const bool isLast = group && level >= int(group->soldier_count_list.size()) - 1;
    IconImage->SetSprite(GetScope().Need<PrefabManager>().GetSoldierIconSprite(key, isLast));
    LevelText->SetText(fmt::format("Lv.{}", level + 1));
}

void TabFightUnit::InitTower(std::string_view key, int level) {
    const DefenceTowerConfig* tower = GetScope().Need<Configurator>().Get<DefenceTowerConfig>().Find(key);
    const bool isLast = tower && level >= tower->MaxLevel() - 1;
    IconImage->SetSprite(GetScope().Need<PrefabManager>().GetBuildingIconSprite(key, isLast));
    LevelText->SetText(fmt::format("Lv.{}", level + 1));
}

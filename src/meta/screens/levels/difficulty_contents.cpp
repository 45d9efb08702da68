#include "meta/screens/levels/difficulty_contents.h"

#include <algorithm>
#include <cmath>

#include "engine/template/templates.h"
#include "engine/text/strings.h"
#include "sim/data/localization.h"
#include "sim/data/lookups/row_lookups.h"
#include "view/ui/widgets/nodes/common_icon_node.h"

std::string BuildingHealthBonus(Scope& scope, Fix buildingHealthMult) {
    const double bonus = (double(buildingHealthMult) - 1) * 100;
    if (std::abs(bonus) <= 1) return "";
    return scope.Need<Localization>().Translate("所有建筑的生命值增加{0}%", {Miscs::NumberText(bonus, "0.##")});
}

std::vector<std::string> EnemyGroupsOf(Scope& scope, const std::vector<int>& enemyIds) {
    std::vector<std::string> groups;
    for (const int id : enemyIds) {
        const std::string_view group = GetEnemyGroupKey(scope.Need<Configurator>(), id);
        if (!std::ranges::count(groups, group)) groups.emplace_back(group);
    }
    return groups;
}

void AddIconNode(Object& holder, IconNode node) {
    const Ref<Object> icon = holder.GetScope().Need<Templates>().Instantiate("common_icon_node", holder);
    icon->Get<CommonIconNode>()->Init(std::move(node));
}

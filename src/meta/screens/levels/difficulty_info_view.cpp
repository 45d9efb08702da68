#include "meta/screens/levels/difficulty_info_view.h"

#include "sim/data/localization.h"
#include "sim/data/lookups/row_lookups.h"
#include "sim/data/rows/progress_rows.h"

void DifficultyInfoView::Init(const DifficultyConfig& difficulty) {
    Scope& scope = GetScope();
    const auto& texts = scope.Need<Localization>();
    const auto& tables = scope.Need<Configurator>();
    TitleText->SetKey("game_difficulty_title_" + std::to_string(difficulty.level));

    std::string rules = BuildingHealthBonus(scope, difficulty.building_hp_mult);
    for (const DifficultySelectionConfig& mark : tables.Get<DifficultySelectionConfig>()) {
        if (!mark.show || mark.lock_difficulty != difficulty.level) continue;
        rules += (rules.empty() ? "" : "\n") + texts.GetLocalizedStr("game_difficulty_mark_" + mark.key);
    }
    BuildingHealthTitle->SetActive(!rules.empty());
    BuildingHealthText->GetObject().SetActive(!rules.empty());
    BuildingHealthText->SetText(rules);

    std::vector<IconNode> maps, buffs;
    for (const std::string& map : difficulty.map_list) maps.push_back(MapIconNode(scope, map));
    for (const LeaderBuffConfig* buff : GetLeaderBuffListByDiffculty(tables, difficulty.level))
        buffs.push_back(LeaderBuffIconNode(scope, buff->id));
    ShowIcons(*MapTitle, *MapHolder, std::move(maps));
    ShowIcons(*BossTitle, *BossHolder, EnemyNodes(difficulty.boss_list));
    ShowIcons(*EliteTitle, *EliteHolder, EnemyNodes(difficulty.elit_enemy_list));
    ShowIcons(*LeaderBuffTitle, *LeaderBuffHolder, std::move(buffs));
}

std::vector<IconNode> DifficultyInfoView::EnemyNodes(const std::vector<int>& enemyIds) const {
    std::vector<IconNode> nodes;
    for (const std::string& group : EnemyGroupsOf(GetScope(), enemyIds))
        nodes.push_back(EnemyIconNode(GetScope(), group));
    return nodes;
}

void DifficultyInfoView::ShowIcons(Object& title, Object& holder, std::vector<IconNode> nodes) const {
    title.SetActive(!nodes.empty());
    holder.SetActive(!nodes.empty());
    for (IconNode& node : nodes) AddIconNode(holder, std::move(node));
}

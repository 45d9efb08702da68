/*
 * Builds the IconNode of each kind of thing from its localized texts and its sprite, looking up a
 * config row where the kind needs one. Nodes of soldiers, towers, heroes and buildings also get a
 * showMore, which asks the menu bus for a screen when it is called. ShowTipsView tries showMore
 * first, and opens the tips view if there is none or it returns false.
 */
#include "view/ui/widgets/nodes/icon_node.h"

#include <algorithm>

#include "engine/base/log.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/match_player.h"
#include "sim/data/localization.h"
#include "sim/data/rows/buff_rows.h"
#include "sim/data/rows/building_rows.h"
#include "view/resources/prefab_manager.h"
#include "view/texts/buff_descriptions.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/widgets/menu_events.h"
#include "view/ui/widgets/nodes/common_icon_node.h"

namespace {

// Joins the prefix and the key into one localization key. An empty prefix leaves the key as it is.
std::string Text(Scope& scope, std::string_view prefix, std::string_view key) {
    return scope.Need<Localization>().GetLocalizedStr(std::string(prefix).append(key));
}

// Searches the items in order and returns the first card with this key, or null. The check for a
// card keeps out other items that share the key.
const ItemConfig* FindCard(Scope& scope, const std::string& key) {
    const auto& items = scope.Need<Configurator>().Get<ItemConfig>();
    const auto item =
        std::ranges::find_if(items, [&](const ItemConfig& one) { return one.IsCard() && one.detailed_key == key; });
    return item == items.end() ? nullptr : &*item;
}

// Shows the player's own card, or the card at its first level if he does not have it.
bool ShowCard(Scope& scope, int itemId) {
    const auto* assets = PlayerScope(scope).Find<GamePaymentManager>();
    const auto owned = assets ? assets->GetUserCardById(itemId) : std::nullopt;
    // The fallback carries the item id alone, and also serves when there is no payment manager.
    // The empty cell asks for the card's details instead of buttons. The result is false if no
    // listener opened the screen.
    return MenuBus(scope).Ask<SHOW_CARD>({owned.value_or(UserCardItemData{{.ItemId = itemId}, 0}), {}}).isShown;
}

}  // namespace

IconNode MapIconNode(Scope& scope, std::string_view key) {
    return {Text(scope, "map_name_", key), scope.Need<PrefabManager>().GetMapIcon(key), Text(scope, "map_desc_", key),
            IconNode::Style::Square, AchievementType::MAP};
}

IconNode GameBuffIconNode(Scope& scope, int id) {
    // The id must name a row of the table, as the row is used without a check.
    const InGameBuffConfig& buff = *scope.Need<Configurator>().Get<InGameBuffConfig>().At(id);
    std::string tips;
    // Each part ends with a line break, so a buff with two parts gives two lines of tips.
    for (const int part : buff.buff_list) tips += BuffDescriptions(scope).GetGameBuffDescriptionById(part) + '\n';
    return {Text(scope, "", buff.name_key), scope.Need<PrefabManager>().GetGameBuffIconSprite(buff.icon), tips,
            IconNode::Style::Badge, AchievementType::BUFF};
}

IconNode LeaderBuffIconNode(Scope& scope, int id) {
    const LeaderBuffConfig& buff = *scope.Need<Configurator>().Get<LeaderBuffConfig>().At(id);
    return {Text(scope, "", buff.name_key), scope.Need<PrefabManager>().GetGameBuffIconSprite(buff.icon),
            BuffDescriptions(scope).GetLeaderBuffDesc(buff), IconNode::Style::Badge, AchievementType::BUFF};
}

IconNode SoldierIconNode(Scope& scope, const std::string& key) {
    auto& pictures = scope.Need<PrefabManager>();
    // A key found among the defence towers makes this a tower, which takes its texts and picture
    // from the buildings; any other key is treated as a soldier's.
    const bool isTower = scope.Need<Configurator>().Get<DefenceTowerConfig>().Find(key);
    IconNode node = {Text(scope, isTower ? "building_name_" : "soldier_name_", key),
                     isTower ? pictures.GetBuildingIconSprite(key, false) : pictures.GetSoldierIconSprite(key, false),
                     Text(scope, isTower ? "building_intro_" : "soldier_description_", key), IconNode::Style::Card,
                     AchievementType::CARD};
    // The key is captured by value, because the node outlives this call. The scope comes from
    // whoever calls showMore, so none is stored.
    node.showMore = [key](Scope& place) {
        if (const ItemConfig* card = FindCard(place, key)) return ShowCard(place, card->id);
        LogError("[{}]士兵无对应的Item配置，请检查", key);
        // True keeps ShowTipsView from opening the tips, so a soldier or tower without a card only
        // logs the error.
        return true;
    };
    return node;
}

IconNode HeroIconNode(Scope& scope, int id) {
    const HeroConfig& hero = *scope.Need<Configurator>().Get<HeroConfig>().At(id);
    return {Text(scope, "hero_name_", hero.key),
            scope.Need<PrefabManager>().GetHeroIconSprite(hero.key),
            Text(scope, "hero_description_", hero.key),
            IconNode::Style::Square,
            AchievementType::HERO,
            [id](Scope& place) { return MenuBus(place).Ask<SHOW_HERO>({id}).isShown; }};
}

IconNode EnemyIconNode(Scope& scope, std::string_view group) {
    return {Text(scope, "enemy_name_", group), scope.Need<PrefabManager>().GetEnemyIcon(group),
            Text(scope, "enemy_desc_", group), IconNode::Style::Card, AchievementType::ENEMY};
}

IconNode BuildingIconNode(Scope& scope, int id) {
    const std::string& key = scope.Need<Configurator>().Get<BuildingConfig>().At(id)->key;
    IconNode node = {Text(scope, "building_name_", key), scope.Need<PrefabManager>().GetBuildingIconSprite(key, false),
                     Text(scope, "building_intro_", key), IconNode::Style::Card, AchievementType::BUILDING};
    // Here a missing card returns false, so the building's tips appear instead.
    node.showMore = [key](Scope& place) {
        const ItemConfig* card = FindCard(place, key);
        return card && ShowCard(place, card->id);
    };
    return node;
}

void ShowTipsView(Scope& scope, const IconNode& node) {
    if (node.showMore && node.showMore(scope)) return;
    scope.Need<EUIViewManager>().Show<AchievementTipsView>("achievement_tips_view", node);
}

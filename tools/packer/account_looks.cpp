/*
 * Works out from the config tables which text keys and icon paths are needed, then reports each
 * one that the localization or the drawn sprites lack. The helpers only collect names into a set,
 * so a name that many rows share is looked up and reported once, and problems come out in
 * alphabetical order. The two Check functions do the comparing, and they share no state and can
 * run in either order. A new kind of row stays unchecked until its key is built here the way the
 * screens build it.
 */
#include <algorithm>
#include <set>

#include "engine/draw/sprite_entry.h"
#include "packer/account_checks.h"
#include "sim/data/localization.h"
#include "sim/data/lookups/account_rules.h"
#include "sim/data/lookups/achievement_lookups.h"
#include "sim/data/rows/buff_rows.h"
#include "sim/data/rows/map_rows.h"
#include "sim/data/rows/progress_rows.h"
#include "sim/data/rows/reward_rows.h"

namespace {

// Keys of texts or icons. The screens build the same keys from the rows.
using Names = std::set<std::string>;

void AddTextsOfItems(const Configurator& tables, Names& texts) {
    for (const ItemConfig& item : tables.Get<ItemConfig>()) {
        if (item.IsFightCard()) continue;  // Fight cards use the texts of their units.
        texts.insert({"item_name_" + std::to_string(item.id), "item_desc_" + std::to_string(item.id)});
    }
    // The start of the key decides which texts a commodity shares. Hero packs share one name but
    // each has its own descriptions. Coin packs share both the name and the short description, so
    // only the detailed one is looked up per key. Any other commodity needs three texts of its
    // own.
    for (const CommodityConfig& commodity : tables.Get<CommodityConfig>()) {
        if (commodity.key.starts_with("hero_pack"))
            texts.insert({"commodity_name_hero_pack", "commodity_desc_" + commodity.key,
                          "commodity_desc_detail_" + commodity.key});
        else if (commodity.key.starts_with("coin_pack"))
            texts.insert(
                {"commodity_name_coin_pack", "commodity_desc_coin_pack", "commodity_detail_desc_" + commodity.key});
        else
            texts.insert({"commodity_name_" + commodity.key, "commodity_desc_" + commodity.key,
                          "commodity_detail_desc_" + commodity.key});
    }
}

void AddTextsOfProgress(const Configurator& tables, Names& texts) {
    for (const HeroConfig& hero : tables.Get<HeroConfig>())
        texts.insert({"hero_name_" + hero.key, "hero_description_" + hero.key});
    // Many achievements can have the same type, and the set then keeps a single entry for the
    // type's text. The number in that key is the enumerator's value, so renumbering the enum
    // changes which texts are needed.
    for (const AchievementConfig& row : tables.Get<AchievementConfig>())
        texts.insert({"achievement_" + row.key, "achievement_type_" + std::to_string(int(row.type))});
    for (const BeginnerTaskConfig& task : tables.Get<BeginnerTaskConfig>()) texts.insert("task_name_" + task.key);
    for (const ScoreRuleConfig& rule : tables.Get<ScoreRuleConfig>()) texts.insert("score_title_" + rule.key);
    // Names of divisions count one higher than the levels in the table: level 0 needs
    // division_name_1. The icons in IconsOf use the level as it is, so the same row needs
    // division_icon_0.
    for (const DivisionConfig& division : tables.Get<DivisionConfig>())
        texts.insert("division_name_" + std::to_string(division.level + 1));
    for (const EndlessBuffConfig& buff : tables.Get<EndlessBuffConfig>()) texts.insert(buff.name_key);
}

void AddTextsOfMaps(const Configurator& tables, Names& texts) {
    // These maps, and the enemy groups below, come from the targets of achievements and not from
    // tables of their own. One that no such achievement names is not looked up by this loop.
    for (const std::string& map : GetAchievementTargetListByKey(tables, "map_clear"))
        texts.insert({"map_name_" + map, "map_desc_" + map});
    // Story maps use the same two prefixes as the maps above, with desc_key in place of the map's
    // key. If both loops give the same name, the set merges them.
    for (const StoryMapConfig& map : tables.Get<StoryMapConfig>())
        texts.insert({"map_name_" + map.desc_key, "map_desc_" + map.desc_key});
    for (const std::string& group : GetAchievementTargetListByKey(tables, "enemy_kill"))
        texts.insert({"enemy_name_" + group, "enemy_desc_" + group});
    for (const DifficultySelectionConfig& mark : tables.Get<DifficultySelectionConfig>())
        texts.insert("game_difficulty_mark_" + mark.key);
}

// Collects icon paths relative to the Icons folder and without a file ending. CheckAccountIcons
// adds the folder before it compares.
Names IconsOf(const Configurator& tables) {
    Names icons;
    // The first argument is more than a folder in many calls: it may end with the start of the
    // file name, because the two parts are joined with nothing in between.
    const auto need = [&](const char* folder, const std::string& name) { icons.insert(folder + name); };
    for (const ItemConfig& item : tables.Get<ItemConfig>()) {
        // The first branch that fits wins, so an icon named in the row goes before any icon built
        // from the key or id. A treasure box always takes this branch. With an empty icon it asks
        // for the bare folder path and does not fall back to its id. An item with id 12 that has
        // no icon and is no card needs bag_item_icon_12.
        if (!item.icon.empty() || item.type == ItemType::TreasureBox)
            need("InGame/BagItems/", item.icon);
        else if (item.type == ItemType::SoldierCard)
            need("InGame/SoldierIcons/soldier_icon_", item.detailed_key);
        else if (item.IsCard())
            need("InGame/BuildingIcons/building_icon_", item.detailed_key);
        else
            need("InGame/BagItems/bag_item_icon_", std::to_string(item.id));
    }
    for (const CommodityConfig& commodity : tables.Get<CommodityConfig>()) need("InGame/BagItems/", commodity.icon_key);
    for (const AttendanceRewardConfig& day : tables.Get<AttendanceRewardConfig>()) {
        // A day whose icon is item_card asks for no picture in the bag folder.
        if (day.icon != "item_card") need("InGame/BagItems/", day.icon);
    }
    for (const IapConfig& pack : tables.Get<IapConfig>()) need("InGame/Common/", pack.icon_key);
    for (const HeroConfig& hero : tables.Get<HeroConfig>()) {
        need("OnlyExternal/HeroIcons/hero_icon_", hero.key);
        need("NoPacking/HeroPortraits/hero_portrait_", hero.key);
    }
    for (const std::string& map : GetAchievementTargetListByKey(tables, "map_clear"))
        need("OnlyExternal/MapIcon/map_icon_", map);
    for (const StoryMapConfig& map : tables.Get<StoryMapConfig>()) need("OnlyExternal/StoryMap/", map.icon);
    for (const DifficultyConfig& difficulty : tables.Get<DifficultyConfig>())
        need("OnlyExternal/DifficultyIcon/diff_icon_", std::to_string(difficulty.level));
    for (const DivisionConfig& division : tables.Get<DivisionConfig>())
        need("OnlyExternal/DivisionIcon/division_icon_", std::to_string(division.level));
    for (const LeaderBuffConfig& buff : tables.Get<LeaderBuffConfig>()) need("InGame/BuffIcons/", buff.icon);
    return icons;
}

}  // namespace

void CheckAccountTexts(const Configurator& tables, const Localization& texts, Problems& problems) {
    Names names;
    AddTextsOfItems(tables, names);
    AddTextsOfProgress(tables, names);
    AddTextsOfMaps(tables, names);
    // Find gives something that tests false when a key has no text, and only that is checked here.
    // What the text says, or whether it is translated, plays no part.
    for (const std::string& name : names) {
        if (!texts.Find(name)) problems.Add("texts", name, "", "is missing");
    }
}

void CheckAccountIcons(const Configurator& tables, const std::vector<SpriteEntry>& sprites, Problems& problems) {
    Names drawn;
    // The paths go into a set first, so that each needed icon is a quick lookup and not a walk
    // through all sprites.
    for (const SpriteEntry& sprite : sprites) drawn.insert(sprite.path);
    for (const std::string& name : IconsOf(tables)) {
        // Sprite paths are compared without an ending. The .svg is added only to the report, so
        // that it names the file to draw.
        if (!drawn.contains("Icons/" + name)) problems.Add("icons", name + ".svg", "", "is missing");
    }
    // Catches a head that was drawn without raising HeadIconCount. A picture whose number equals
    // the count is already one too many: with a count of 8, player_head_8 is reported. This is the
    // one check here that complains about a picture that exists.
    const std::string oneMore = "OnlyExternal/PlayerHead/player_head_" + std::to_string(HeadIconCount);
    if (drawn.contains("Icons/" + oneMore))
        problems.Add("icons", oneMore + ".svg", "", "the server knows only {} heads: HeadIconCount", HeadIconCount);
}

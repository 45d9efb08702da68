#include "view/resources/prefab_manager.h"

#include <gmock/gmock.h>

#include "engine/base/log.h"
#include "sim/data/tables/all_rows.h"
#include "sim/units/soldiers/army_records.h"
#include "view/test_game.h"

namespace prefab_manager_test {

using Icon = PrefabManager::Icon;

struct PrefabManagerTest : testing::Test, TestGame {
    PrefabManager& Start() {
        StartView(app);
        return app.Need<PrefabManager>();
    }
    static std::string NameOf(const Icon& icon) { return icon ? icon->path.substr(icon->path.rfind('/') + 1) : "none"; }

    PrefabManager& prefabs = Start();
    Configurator& tables = app.Need<Configurator>();
    std::vector<std::string> log;
    LogTap tap{[this](LogLevel, std::string_view line) { log.emplace_back(line); }};
};

TEST_F(PrefabManagerTest, WhatStandsOnTheMapHasItsOwnIcon) {
    for (const BuildingConfig& building : tables.Get<BuildingConfig>())
        prefabs.GetBuildingIconSprite(building.key, false);
    for (const DefenceTowerConfig& tower : tables.Get<DefenceTowerConfig>()) {
        const DefenceTowerDao best = {.level = tower.MaxLevel() - 1, .config = &tower};
        EXPECT_EQ(NameOf(prefabs.GetBuildingIconSpriteIncludeFinal(tower.building_key, &best)),
                  "building_icon_" + tower.building_key + "_final");
    }
    for (const SoldierGroupConfig& group : tables.Get<SoldierGroupConfig>()) {
        for (const bool isMaxLevel : {false, true}) prefabs.GetSoldierIconSprite(group.soldier_key_prefix, isMaxLevel);
    }
    for (const EnemyConfig& enemy : tables.Get<EnemyConfig>()) prefabs.GetEnemyIcon(enemy.key);
    for (const ResourceConfig& resource : tables.Get<ResourceConfig>())
        EXPECT_TRUE(prefabs.GetResourceIconSprite(resource.key)) << resource.key;
    EXPECT_THAT(log, testing::IsEmpty());

    const Texture& home = prefabs.GetCommonIconSprite("home")->picture;
    EXPECT_EQ(home.Pixel(0, home.Height() - 1).a, 0) << "beside the roof";
    EXPECT_EQ(home.Pixel(home.Width() / 2, home.Height() / 2).a, 1);
}

TEST_F(PrefabManagerTest, EveryStandInIsPackedAndEachMissIsToldOnce) {
    const std::pair<Icon, const char*> cases[] = {
        {prefabs.GetLabItemIconSprite("x"), "lab_item_icon_default"},
        {prefabs.GetBagItemIconSpriteByItemId(-9), "bag_item_icon_default"},
        {prefabs.GetSoldierIconSprite("x", true), "building_icon_default"},
        {prefabs.GetHeroIconSprite("x"), "hero_icon_default"},
        {prefabs.GetHeroPortraitSprite("x"), "hero_portrait_default"},
        {prefabs.GetGameBuffIconSprite("x"), "buff_icon_default"},
        {prefabs.GetBondIconSprite("x"), "bond_icon_default"},
        {prefabs.GetPlayerHeadIconSprite(prefabs.GetPlayerHeadIconCount()), "player_head_0"},
        {prefabs.GetAttributeIcon("x"), "attribute_icon_default"},
        {prefabs.GetBattleCardIcon(-1), "battle_card_icon_0"},
    };
    for (const auto& [icon, name] : cases) EXPECT_EQ(NameOf(icon), name);
    EXPECT_EQ(log.size(), std::size(cases));
    EXPECT_THAT(log, testing::Contains("没有找到Icons/InGame/BagItems/bag_item_icon_-9"));

    log.clear();
    prefabs.GetBondIconSprite("x");
    EXPECT_FALSE(prefabs.GetCommonIconSprite("x"));
    EXPECT_FALSE(prefabs.GetStoryMapIcon("../../InGame/Common/home"));
    EXPECT_FALSE(prefabs.GetCommonIconSprite("../Common/home"));
    EXPECT_FALSE(prefabs.GetCommonIconSprite(std::string(300, 'x')));
    EXPECT_FALSE(prefabs.GetUISfxByKey("x"));
    EXPECT_THAT(log, testing::IsEmpty());
}

TEST_F(PrefabManagerTest, AnItemShowsItsIconOrWhatItStandsFor) {
    tables.Set<ItemConfig>({
        {.id = 0, .detailed_key = "gatekeeper", .type = ItemType::SoldierCard},
        {.id = 1, .detailed_key = "beacon", .type = ItemType::TowerCard},
        {.id = 2, .detailed_key = "beacon", .type = ItemType::TowerCard, .icon = "own"},
        {.id = 3, .type = ItemType::TreasureBox},
        {.id = 4, .type = ItemType::Common},
    });
    EXPECT_EQ(NameOf(prefabs.GetItemIconByItemId(0)), "soldier_icon_gatekeeper");
    EXPECT_EQ(NameOf(prefabs.GetItemIconByItemId(1)), "building_icon_beacon");
    for (const int id : {2, 3, 4, 99}) prefabs.GetItemIconByItemId(id);
    using testing::EndsWith;
    EXPECT_THAT(log, testing::ElementsAre(EndsWith("BagItems/own"), EndsWith("BagItems/"), EndsWith("bag_item_icon_4"),
                                          EndsWith("bag_item_icon_99")));
}

TEST_F(PrefabManagerTest, UnloadingForgetsTheIndexAndWhatNobodyHolds) {
    prefabs.LoadGameResources();
    EXPECT_TRUE(prefabs.GetPrefab("tornado"));
    EXPECT_FALSE(prefabs.GetPrefab("hurricane"));
    const Icon held = prefabs.GetResourceIconSprite("wood");
    const std::weak_ptr<const Sprite> dropped = prefabs.GetResourceIconSprite("food");

    prefabs.UnloadUnusedResources();
    EXPECT_FALSE(prefabs.GetPrefab("tornado"));
    EXPECT_TRUE(dropped.expired());
    EXPECT_EQ(prefabs.GetResourceIconSprite("wood"), held);
    prefabs.LoadResourcePaths();
    EXPECT_TRUE(prefabs.GetPrefab("tornado"));
    EXPECT_THAT(log, testing::Each(testing::EndsWith("which is not here")));  // The test lacks some components.
}

}  // namespace prefab_manager_test

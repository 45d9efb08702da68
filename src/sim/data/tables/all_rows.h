#pragma once

#include "sim/data/rows/account_rows.h"
#include "sim/data/rows/buff_rows.h"
#include "sim/data/rows/building_rows.h"
#include "sim/data/rows/enemy_rows.h"
#include "sim/data/rows/land_rows.h"
#include "sim/data/rows/map_rows.h"
#include "sim/data/rows/progress_rows.h"
#include "sim/data/rows/reward_rows.h"
#include "sim/data/rows/unit_rows.h"
#include "sim/data/tables/parameters.h"

template <typename... Rows>
struct RowTypes {
    // Calls `visit.template operator()<Row>()` for the row type of each table.
    template <typename Visitor>
    static void ForEach(Visitor&& visit) {
        (visit.template operator()<Rows>(), ...);
    }
};

// Every table of the game. A new one is a row type with its table's name, and a line here.
using AllRows = RowTypes<
    // The town
    BuildingConfig, BuildingResourceConfig, BuildingProductionConfig, BuildingPropertyConfig, BuildingCapacityConfig,
    BuildingPosRecommendConfig, BuildingProductionBuffConfig, BuffConfig, ProductionLinkConfig, ResourceConfig,
    NrResourceConfig, ParamContent,
    // Who fights for it
    SoldierConfig, SoldierGroupConfig, SoldierUpgradeLevelConfig, WeaponConfig, BuildingWeaponConfig,
    DefenceTowerConfig, LeaderNameConfig, BondTagBuffConfig,
    // Who attacks it
    EnemyConfig, MonoEnemyConfig, EnemyGenerateConfig, BossEventConfig, ExploreEventConfig,
    // What changes a match
    GameBuffConfig, GameBuffDescriptionConfig, InGameBuffConfig, LeaderBuffConfig, EndlessBuffConfig, LabConfig,
    LabItemConfig, DuplicateItemConfig, LevelConfig, TaskConfig, BattleCardConfig,
    // Where and how hard
    MapGeneratorConfig, TerrainConfig, MapConfig, StoryMapConfig, MultiPlayerMapConfig, EndlessConfig,
    EnvironmentConfig, EnvironmentArgConfig, WeathersConfig, DifficultyConfig, DifficultySelectionConfig,
    // The player's account
    ItemConfig, FightCardConfig, BuildingCardConfig, HeroConfig, TreasureBoxConfig, IapConfig, UserLevelConfig,
    AttendanceRewardConfig, EndlessRewardConfig, ExploreBoxConfig, BattlePassConfig, BattleExpRulesConfig,
    AchievementConfig, BeginnerTaskConfig, BeginnerTaskDayConfig, BattleDivisionConfig, DivisionConfig,
    DivisionRankLine,
    // What a server sells and pays
    CommodityConfig, DailyStoreConfig, ScoreRuleConfig, MatchRewardConfig, RankRewardConfig>;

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

// All tables of the game. To add a table, write a row type and add it here.
using AllRows = RowTypes<
    // The town
    BuildingConfig, BuildingResourceConfig, BuildingProductionConfig, BuildingPropertyConfig, BuildingCapacityConfig,
    BuildingPosRecommendConfig, BuildingProductionBuffConfig, BuffConfig, ProductionLinkConfig, ResourceConfig,
    NrResourceConfig, ParamContent,
    // Defenders
    SoldierConfig, SoldierGroupConfig, SoldierUpgradeLevelConfig, WeaponConfig, BuildingWeaponConfig,
    DefenceTowerConfig, LeaderNameConfig, BondTagBuffConfig,
    // Enemies
    EnemyConfig, MonoEnemyConfig, EnemyGenerateConfig, BossEventConfig, ExploreEventConfig,
    // Progress in a match
    GameBuffConfig, GameBuffDescriptionConfig, InGameBuffConfig, LeaderBuffConfig, EndlessBuffConfig, LabConfig,
    LabItemConfig, DuplicateItemConfig, LevelConfig, TaskConfig, BattleCardConfig,
    // Maps and difficulties
    MapGeneratorConfig, TerrainConfig, MapConfig, StoryMapConfig, MultiPlayerMapConfig, EndlessConfig,
    EnvironmentConfig, EnvironmentArgConfig, WeathersConfig, DifficultyConfig, DifficultySelectionConfig,
    // Accounts
    ItemConfig, FightCardConfig, BuildingCardConfig, HeroConfig, TreasureBoxConfig, IapConfig, UserLevelConfig,
    AttendanceRewardConfig, EndlessRewardConfig, ExploreBoxConfig, BattlePassConfig, BattleExpRulesConfig,
    AchievementConfig, BeginnerTaskConfig, BeginnerTaskDayConfig, BattleDivisionConfig, DivisionConfig,
    DivisionRankLine,
    // Prices and rewards
    CommodityConfig, DailyStoreConfig, ScoreRuleConfig, MatchRewardConfig, RankRewardConfig>;

#include "screen_sheet/samples/sample_veteran.h"

#include <algorithm>
#include <set>
#include <tuple>

#include "online/player/assets/account_level.h"
#include "online/player/assets/difficulty_manager.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/calls/user_remote_data_utils.h"
#include "online/player/players/player_profile.h"
#include "online/player/players/user_division.h"
#include "online/player/progress/achievement_manager.h"
#include "online/player/rewards/user_attendance_manager.h"
#include "online/player/rewards/user_battle_pass_manager.h"
#include "online/player/story/game_map_manager.h"
#include "screen_sheet/samples/sample_lists.h"
#include "screen_sheet/samples/sample_player.h"
#include "sim/data/lookups/achievement_lookups.h"
#include "sim/data/rows/map_rows.h"
#include "sim/data/rows/progress_rows.h"

namespace {

constexpr int ManyCoins = 12'345'678, ManyDiamonds = 98'765, ManyThings = 9'999, LastLayer = 99;

void FillStocks(const Configurator& tables, GamePaymentManager& assets) {
    UserAssetsChange found = {.NewCoin = ManyCoins, .NewDiamond = ManyDiamonds};
    found.CardChange.emplace();
    found.ItemChange.emplace();
    found.TreasureBoxChange.emplace();
    for (const ItemConfig& item : tables.Get<ItemConfig>()) {
        const UserCard card = {.CardId = item.id, .CardLevel = TopLevelOf(tables, item.id), .CardExp = ManyThings};
        if (item.IsCard())
            (assets.GetUserCardById(item.id) ? found.CardChange->ModifyList : found.CardChange->AddList)
                .push_back(card);
        else if (item.type != ItemType::Currency)
            found.ItemChange->AddList.push_back({.ItemId = item.id, .ItemCount = ManyThings});
    }
    std::vector<bool> isTaken(size_t(tables.GetParameters().TREASURE_BOX_SLOT_COUNT));
    for (const TreasureBoxItemData& box : assets.TreasureBoxList())
        if (box.SlotIndex >= 0) isTaken.at(size_t(box.SlotIndex)) = true;
    for (size_t slot = 0; slot < isTaken.size(); ++slot) {
        if (isTaken[slot]) continue;
        const int box = tables.GetParameters().EXPLORE_EVENT_QUALITY_BOX_LIST.back();
        found.TreasureBoxChange->AddList.push_back(
            {.Id = {{uint8_t(100 + slot)}}, .ItemId = box, .OpenTime = -1, .SlotIndex = int(slot)});
    }
    assets.UnpackAssetChange(found);

    std::vector<int> heroes;
    for (const HeroConfig& hero : tables.Get<HeroConfig>()) heroes.push_back(hero.id);
    assets.SetHeroes(heroes);
}

std::vector<UserAchievement> AllAchievements(const Configurator& tables) {
    std::vector<UserAchievement> states;
    std::set<std::string> keys;
    for (const AchievementConfig& row : tables.Get<AchievementConfig>()) keys.insert(row.key);
    for (const std::string& key : keys) {
        for (const std::string& target : GetAchievementTargetListByKey(tables, key)) {
            const AchievementConfig* row = GetAchievementConfig(tables, key, target);
            if (!row) continue;
            states.push_back({.ConfigId = row->id,
                              .Target = target,
                              .CurrentIndex = int(row->progress_list.size()) - 1,
                              .Progress = std::max(row->progress_list.back(), ManyCoins),
                              .Received = states.size() % 2 == 0});
        }
    }
    return states;
}

}  // namespace

void SpendAYear(Scope& app) {
    const auto& tables = app.Need<Configurator>();
    app.Need<PlayerProfile>().SetUser({.PlayerId = 7, .Name = WidestName, .Signature = std::string(200, 'M')});
    FillStocks(tables, app.Need<GamePaymentManager>());
    app.Need<AchievementManager>().OnAchievementChanged(AllAchievements(tables));
    app.Need<AccountLevel>().SetLevelInfo(
        {.Level = tables.Get<UserLevelConfig>().Rows().back().level, .LevelScore = ManyCoins, .RewardStatus = 0});
    auto& division = app.Need<UserDivision>();
    division.SetDivisionInfo({.DivisionScore = ManyCoins, .Division = int(tables.Get<DivisionConfig>().Rows().size())});
    std::tie(division.Rank, division.TotalCountInRank) = std::pair(9, 10);

    std::vector<int> layers, stars, maps;
    for (const DifficultyConfig& difficulty : tables.Get<DifficultyConfig>()) {
        layers.push_back(difficulty.endless ? LastLayer : int(difficulty.enemy_hp.size()) - 1);
        stars.push_back(ManyThings);
    }
    app.Need<DifficultyManager>().SetUnlockInfo(layers, stars);
    for (const StoryMapConfig& map : tables.Get<StoryMapConfig>()) maps.push_back(map.id);
    app.Need<GameMapManager>().InitStoryMapUnlockState(maps);

    app.Need<UserAttendanceManager>().SetUserAttendance({.RewardIndex = 0, .LoginStatus = 0x7f});
    const UserBattlePassInfo first = {.PassId = -1, .Exp = ManyThings, .ClaimStatus = {0, 0}, .SuperPassLevel = 1};
    const UserBattlePassInfo season = {.Exp = ManyThings, .ClaimStatus = {0, 0}, .SuperPassLevel = 1};
    app.Need<UserBattlePassManager>().SetBattlePassInfo({first, season});
    app.Need<UserRemoteDataUtils>().SetInt(UserRemoteDataUtils::Key::GAME_WIN_COUNT, ManyThings);
}

#include "screen_sheet/samples/sample_player.h"

#include <tuple>

#include "engine/device/device.h"
#include "online/backend/division_client.h"
#include "online/backend/game_match_client.h"
#include "online/backend/server_time_manager.h"
#include "online/platform/bridge/notification_helper.h"
#include "online/platform/http/http_client.h"
#include "online/platform/http/http_stack.h"
#include "online/platform/kit/log/analytics.h"
#include "online/player/assets/account_level.h"
#include "online/player/assets/difficulty_manager.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/calls/user_remote_data_utils.h"
#include "online/player/cards/hero_manager.h"
#include "online/player/cards/user_card_manager.h"
#include "online/player/mall/iap_manager.h"
#include "online/player/mall/store.h"
#include "online/player/players/player_profile.h"
#include "online/player/players/user_division.h"
#include "online/player/progress/achievement_manager.h"
#include "online/player/progress/task_manager.h"
#include "online/player/rewards/level_rewards.h"
#include "online/player/rewards/treasure_boxes.h"
#include "online/player/rewards/user_attendance_manager.h"
#include "online/player/rewards/user_battle_pass_manager.h"
#include "online/player/story/game_map_manager.h"
#include "screen_sheet/samples/sample_veteran.h"
#include "sim/data/lookups/achievement_lookups.h"
#include "sim/data/lookups/card_lookups.h"

namespace {

CardChange CardsOf(const Configurator& tables, bool rich) {
    CardChange cards;
    for (const ItemConfig& item : tables.Get<ItemConfig>()) {
        if (!item.IsCard() || !(rich ? item.id % 11 != 0 : item.default_item)) continue;
        const int level = !rich ? 0 : item.id % 10 == 0 ? TopLevelOf(tables, item.id) : item.id % 5;
        cards.AddList.push_back({.CardId = item.id, .CardLevel = level, .CardExp = rich ? item.id * 7 % 60 : 0});
    }
    return cards;
}

// A box that is unlocking, one that is ready and one that is still locked. The last slot is free.
TreasureBoxChange BoxesOf(int64_t now) {
    const auto box = [](uint8_t number, int item, int64_t openTime) {
        return UserTreasureBox{.Id = {{number}}, .ItemId = item, .OpenTime = openTime, .SlotIndex = number - 1};
    };
    return {.AddList = {box(1, 16, now - 60), box(2, 15, now - 1'000'000), box(3, 17, -1)}};
}

TreasureBoxChange TheFirstBox() { return {.AddList = {{.Id = {{1}}, .ItemId = 14, .OpenTime = -1, .SlotIndex = 0}}}; }

std::vector<UserAchievement> AchievementsOf(const Configurator& tables) {
    std::vector<UserAchievement> states;
    for (const char* key : {"map_clear", "hero_win_game", "soldier_use", "enemy_kill", "map_buff_use", "game_buff_use",
                            "build_building"}) {
        int place = 0;
        for (const std::string& target : GetAchievementTargetListByKey(tables, key)) {
            const AchievementConfig* row = GetAchievementConfig(tables, key, target);
            if (!row || ++place % 4 == 0) continue;
            const int stage = place % 3, last = int(row->progress_list.size()) - 1;
            UserAchievement state = {.ConfigId = row->id, .Target = target, .CurrentIndex = std::min(stage, last)};
            const int need = row->progress_list[size_t(state.CurrentIndex)];
            state.Progress = place % 5 == 1 ? need : need * (place % 7) / 7;
            if (place % 9 == 0) state = {0, row->id, target, last, row->progress_list.back(), true};
            states.push_back(state);
        }
    }
    return states;
}

FetchCommodityListReply WaresOf(const Configurator& tables, bool rich) {
    FetchCommodityListReply wares = {.CommonCommodities = tables.Get<CommodityConfig>().Rows()};
    for (const CommodityConfig& commodity : wares.CommonCommodities) {
        if (rich && commodity.buy_max == 1)
            wares.BoughtCommodities.push_back({.CommodityId = commodity.id, .Count = 1});
    }
    int card = 3;
    for (const DailyStoreConfig& offer : tables.Get<DailyStoreConfig>())
        wares.DailyStoreItems.push_back({.ItemId = ++card,
                                         .ItemCount = offer.item_count,
                                         .Price = offer.price,
                                         .PriceType = offer.price_type,
                                         .Bought = rich && offer.price == 0});
    return wares;
}

// Sets gifts, tasks and passes. `rich` means after a few days of play, otherwise it is the first day.
void ShowDaily(Scope& app, bool rich, int64_t now) {
    constexpr int Day = 24 * 60 * 60;
    app.Get<UserAttendanceManager>().SetUserAttendance(
        {.RewardIndex = rich ? 0b01101 : 0, .LoginStatus = rich ? 0b11111 : 1});
    UserBeginnerTask tasks = {.StartTime = now, .TaskList = {{0}, {1}, {2}}};
    if (rich) tasks = {0, now - 3 * Day, 3, 1, false, {{10, 60}, {11, 1}}};
    app.Get<TaskManager>().SetUserBeginnerTask(tasks);
    const UserBattlePassInfo first = {.PassId = -1, .Exp = rich ? 175 : 0, .ClaimStatus = {rich ? 0x7fff : 0, 0}};
    const UserBattlePassInfo season = {.Exp = rich ? 180 : 0, .ClaimStatus = {0b1111, 0}};
    app.Get<UserBattlePassManager>().SetBattlePassInfo({first, season});
}

}  // namespace

void SignInSample(Scope& app, SamplePlayer player) {
    if (player == SamplePlayer::None) return;
    const bool rich = player != SamplePlayer::New;
    const auto& tables = app.Need<Configurator>();
    const int64_t now = app.Get<ServerTimeManager>().GetCurrentTimeStamp();
    app.Get<Analytics>();
    app.Get<NotificationHelper>();
    app.Get<PlayerProfile>().SetUser({.PlayerId = 7,
                                      .Name = rich ? "Old Tom of the Hill" : "Founder1234",
                                      .Signature = "这个人暂时没什么可以说的..."});
    app.Get<AccountLevel>().SetLevelInfo(
        {.Level = rich ? 12 : 0, .LevelScore = rich ? 80 : 0, .RewardStatus = rich ? 0b11'1111'1110 : 0});
    // The lobby needs a client, but there is no server here.
    auto& server = app.Make<HttpClient>(app.Get<HttpStack>(), app.Need<Device>(), "http://127.0.0.1");
    app.Make<GameMatchClient>(server);
    app.Make<DivisionClient>(server);
    auto& division = app.Get<UserDivision>();
    division.SetDivisionInfo({.DivisionScore = rich ? 740 : 0, .Division = rich ? 4 : 1});
    if (rich) std::tie(division.Rank, division.TotalCountInRank) = std::pair(3, 10);
    app.Get<DifficultyManager>().SetUnlockInfo(rich ? std::vector{2, 2, 1} : std::vector{0},
                                               rich ? std::vector{3, 1, 2} : std::vector{0});
    app.Get<HeroManager>();
    app.Get<LevelRewards>();
    app.Get<TreasureBoxes>();
    app.Get<UserCardManager>();
    app.Get<GameMapManager>().InitStoryMapUnlockState(rich ? std::vector{0, 1, 2} : std::vector<int>());
    app.Get<IapManager>();
    app.Get<Store>().SetLists(WaresOf(tables, rich));

    if (rich) {
        for (const auto& [key, value] : {std::pair(UserRemoteDataUtils::Key::GAME_WIN_COUNT, 40),
                                         {UserRemoteDataUtils::Key::BATTLE_PASS_UNLOCK, 1},
                                         {UserRemoteDataUtils::Key::LAST_BATTLE_PASS_EXP, 355}})
            app.Need<UserRemoteDataUtils>().SetInt(key, value);
    }

    auto& assets = app.Get<GamePaymentManager>();
    UserAssetsChange owned = {.NewCoin = rich ? 128'450 : 100,
                              .NewDiamond = rich ? 3'260 : 10,
                              .LevelScore = rich ? 80 : 0,
                              .Level = rich ? 12 : 0,
                              .CardChange = CardsOf(tables, rich)};
    owned.TreasureBoxChange = rich ? BoxesOf(now) : TheFirstBox();
    assets.UnpackAssetChange(owned);
    assets.SetHeroes(rich ? std::vector{0, 2} : std::vector{0});
    app.Get<AchievementManager>().OnAchievementChanged(rich ? AchievementsOf(tables) : std::vector<UserAchievement>());
    ShowDaily(app, rich, now);
    if (player == SamplePlayer::Veteran) SpendAYear(app);
}

int TopLevelOf(const Configurator& tables, int card) {
    int level = 0;
    while (GetUpgradeNeedExpAndCoin(tables, {card, level}).exp > 0) ++level;
    return level;
}

#include <fmt/ranges.h>

#include <bit>
#include <numeric>

#include "server/backend/backend_fixture.h"
#include "server/calls/server_call.h"
#include "sim/data/lookups/account_rules.h"
#include "sim/data/lookups/achievement_lookups.h"
#include "sim/data/lookups/card_lookups.h"
#include "sim/data/lookups/row_lookups.h"
#include "sim/data/rows/progress_rows.h"

namespace account_month_test {

// Reports matches as one player, and takes the rewards.
class AccountMonth : public BackendFixture {
protected:
    static constexpr int Hour = 3600;

    // Counts what the player has done. `begun` is the number of boxes that he has begun to unlock.
    struct Taken {
        int begun = 0, opened = 0, claimed = 0, bought = 0, upgraded = 0;
        std::vector<std::string> news;
        int All() const { return begun + opened + claimed + bought + upgraded + int(news.size()); }
    };

    void Wait(int seconds) { server.clock.Advance(std::chrono::seconds(seconds)); }

    // Reports a match at the highest difficulty that the player has reached.
    void Play(bool win) {
        const UserAssets assets = Assets();
        GameEndMessage match;
        match.Difficulty = int(assets.DifficultyLevels.size()) - 1;
        match.DifficultyLevel = assets.DifficultyLevels.back();
        const bool isShort = match.Difficulty == 0 && match.DifficultyLevel == 0;
        const float share = win ? 1 : 0.6f;
        match.Win = win;
        match.GameTime = (isShort ? 730 : 1500) * share;
        match.GameStartTime = Now();
        Wait(int(match.GameTime));
        match.TimeStamp = Now();
        match.KillCount = int((isShort ? 1450 : 7500) * share);
        match.BuildingList = {{.Count = isShort ? 45 : 80}};
        match.ResourceScoreList = {{.Score = isShort ? 1500 : 4000}};
        match.ExpScoreList = {{.Exp = isShort ? 500.0f : 1400.0f}};
        match.MapUnlockRatio = isShort ? 0.35f : 0.5f;
        match.ExplorePoint = matches % 2;
        wins += win;
        ++matches;
        match.AchievementRecords = Achievements(match);
        match.TaskRecords = {{"build_building", 50},        {"use_soldier", 4},         {"kill_enemy", match.KillCount},
                             {"upgrade_logging_camp_0", 4}, {"build_defence_tower", 8}, {"upgrade_building", 12},
                             {"upgrade_stone_quarry_0", 2}, {"soldier_max_level", 1},   {"map_clear", win},
                             {"headquarter_max_level", win}};
        EXPECT_GT(Send(client, match).Value().ScoreTotal, 0);
    }

    // For the first two wins, the game reports the same achievements for every player.
    std::vector<AchievementRecord> Achievements(const GameEndMessage& match) const {
        if (match.Win && wins == 1) return {{"map_clear", "forest", 1}, {"map_clear", "rain", 1}};
        if (match.Win && wins == 2) return {{"enemy_kill", "enemy_0", 1650}, {"enemy_kill", "enemy_1", 50}};
        if (wins <= 2) return {};
        std::vector<AchievementRecord> records = {{"enemy_kill", "enemy_0", match.KillCount / 2},
                                                  {"enemy_kill", "enemy_1", match.KillCount / 10},
                                                  {"enemy_kill", "reed_runner", match.KillCount / 10},
                                                  {"enemy_kill", "bog_brute", 8}};
        if (match.Win) {
            records.push_back({"map_clear", matches % 2 ? "marsh" : "rain", 1});
            records.push_back({"hero_win_game", "0", 1});
        }
        // Each match reports the next few targets of each key, in turn.
        for (const auto& [key, count] :
             {std::pair("soldier_use", 6), {"map_buff_use", 2}, {"game_buff_use", 6}, {"build_building", 20}}) {
            const std::vector<std::string> targets = GetAchievementTargetListByKey(tables, key);
            for (int place = 0; place < count; ++place)
                records.push_back({key, targets.at(size_t(matches * count + place) % targets.size()), 1});
        }
        return records;
    }

    // The order matters: the rewards of earlier steps pay for later ones.
    void TakeAll(Taken& taken) {
        ClaimAchievements(taken);
        ClaimLevels(taken);
        ClaimTasks(taken);
        Attend(taken);
        ClaimPasses(taken);
        WinHeroes(taken);
        Buy(taken);
        OpenBoxes(taken);
        UpgradeCards(taken);
    }

    void OpenBoxes(Taken& taken) {
        bool isOneUnlocking = false;
        std::vector<const UserTreasureBox*> locked;
        const UserAssets assets = Assets();
        for (const UserTreasureBox& box : assets.UserTreasureBoxes) {
            const int64_t left =
                GetUnlockLeftTime(*tables.Get<TreasureBoxConfig>().At(box.ItemId), box.OpenTime, Now());
            if (box.SlotIndex < 0 || (box.OpenTime != -1 && left == 0)) {
                taken.opened += IsDone(Call(UserPaymentApi::OpenTreasureBox, {}, {.Id = box.Id}));
            } else if (box.OpenTime == -1) {
                locked.push_back(&box);
            } else {
                isOneUnlocking = true;
            }
        }
        if (!isOneUnlocking && !locked.empty())
            taken.begun += IsDone(Call(UserPaymentApi::UnlockTreasureBox, {.id = locked.front()->Id}));
    }

    void ClaimLevels(Taken& taken) {
        const UserAssets assets = Assets();
        for (int level = 1; level <= assets.Level; ++level) {
            if (assets.RewardStatus >> level & 1) continue;
            taken.claimed += IsDone(Call(UserLevelApi::ClaimLevelReward, {.level = level}));
            const int difficulty = tables.Get<UserLevelConfig>().At(level)->unlock_difficulty;
            if (difficulty >= 0) taken.news.push_back(fmt::format("difficulty {}", difficulty + 1));
        }
    }

    std::vector<UserAchievement> FinishedAchievements() const {
        std::vector<UserAchievement> achievements = Call(AchievementApi::GetUserAchievements).Value();
        std::erase_if(achievements, [&](const UserAchievement& achievement) {
            const auto* row = tables.Get<AchievementConfig>().At(achievement.ConfigId);
            return achievement.Received ||
                   achievement.Progress < row->progress_list.at(size_t(achievement.CurrentIndex));
        });
        return achievements;
    }
    void ClaimAchievements(Taken& taken) {
        for (const UserAchievement& achievement : FinishedAchievements())
            taken.claimed += IsDone(Call(AchievementApi::GetAchievementReward,
                                         {.configId = achievement.ConfigId, .target = achievement.Target}));
    }

    void ClaimTasks(Taken& taken) {
        const UserBeginnerTask tasks = Call(TaskApi::GetBeginnerTask).Value();
        for (int index = int(tasks.TaskList.size()); index-- > 0;) {
            const BeginnerTaskData& task = tasks.TaskList[size_t(index)];
            if (task.Progress >= tables.Get<BeginnerTaskConfig>().At(task.Id)->target_progress)
                taken.claimed += IsDone(Call(TaskApi::TakeTaskReward, {.index = index, .timeZoneOffset = 0}));
        }
        if (tasks.TaskList.empty() && !tasks.Received)
            taken.claimed += IsDone(Call(TaskApi::TakeDayReward, {.timeZoneOffset = 0}));
    }

    void Attend(Taken& taken) {
        const UserAttendance days = Call(UserAttendanceApi::GetUserAttendanceRecord, {.timeZoneOffset = 0}).Value();
        for (int day = 0; day < std::popcount(unsigned(days.LoginStatus)); ++day) {
            if (!(days.RewardIndex >> day & 1))
                taken.claimed += IsDone(Call(UserAttendanceApi::TakeAttendance, {.dayIndex = day}));
        }
    }

    void ClaimPasses(Taken& taken) {
        const FetchBattlePassInfoResult passes = Call(UserBattlePassApi::FetchBattlePassInfo).Value();
        const auto claim = [&](const UserBattlePassInfo& pass, bool isFirst, const auto& levels) {
            for (int level = 0; level < GetBattlePassLevel(levels, pass.Exp); ++level) {
                if (pass.ClaimStatus.at(0) >> level & 1) continue;
                taken.claimed += IsDone(Call(UserBattlePassApi::ClaimBattlePassRewards,
                                             {.firstPass = isFirst, .passLevel = level, .superPassLevel = 0}));
            }
        };
        claim(*passes.FirstPass, true, GetFirstPassConfig(tables));
        claim(*passes.BattlePass, false, GetBattlePassConfig(tables, passes.BattlePass->PassId));
    }

    void WinHeroes(Taken& taken) {
        const UserAssets assets = Assets();
        for (const HeroConfig& hero : tables.Get<HeroConfig>()) {
            if (!std::ranges::count(assets.Heroes, hero.id) && assets.CoinCount >= hero.unlock_coin &&
                IsDone(Call(UserPaymentApi::UnlockHero, {.heroId = hero.id})))
                taken.news.push_back(hero.key);
        }
    }

    void Buy(Taken& taken) {
        const FetchCommodityListReply store = Call(UserPaymentApi::FetchCommodityList, {.timeZoneOffset = 0}).Value();
        for (const UserDailyStoreItem& offer : store.DailyStoreItems) {
            if (!offer.Bought && Affords(offer.Price, offer.PriceType))
                taken.bought += IsDone(Call(UserPaymentApi::BuyDailyStoreItem, {.itemId = offer.ItemId}));
        }
        for (const CommodityConfig& offer : store.CommonCommodities) {
            const PayType money = offer.coin_price > 0 ? PayType::Coin : PayType::Diamond;
            const int price = money == PayType::Coin ? offer.coin_price : offer.diamond_price;
            if (offer.buy_max < 0 && !offer.item_list.empty() && Affords(price, money))
                taken.bought +=
                    IsDone(Call(UserPaymentApi::BuyCommodity, {.commodityId = offer.id, .payType = int(money)}));
        }
    }

    // True if the player would buy at this price. He first saves coins for heroes and upgrades.
    bool Affords(int price, PayType money) const {
        const UserAssets assets = Assets();
        if (money == PayType::Diamond || price == 0) return assets.DiamondCount >= price;
        const int left = assets.CoinCount - price;
        const bool doesCardWait = std::ranges::any_of(assets.UserCards, [&](const UserCard& card) {
            const CardUpgradeNeed need = GetUpgradeNeedExpAndCoin(tables, {card.CardId, card.CardLevel, card.CardExp});
            return need.exp >= 0 && card.CardExp >= need.exp && left < need.coin;
        });
        return left >= 0 && !doesCardWait && assets.Heroes.size() == tables.Get<HeroConfig>().Rows().size();
    }

    std::vector<int> UpgradableCards() const {
        const UserAssets assets = Assets();
        std::vector<int> cards;
        for (const UserCard& card : assets.UserCards) {
            if (CanUpgrade(tables, {card.CardId, card.CardLevel, card.CardExp}, assets.CoinCount))
                cards.push_back(card.CardId);
        }
        return cards;
    }
    void UpgradeCards(Taken& taken) {
        for (const int card : UpgradableCards())
            taken.upgraded += IsDone(Call(UserCardApi::UpgradeCard, {.cardId = card}));
    }

    int CountThingsSeen() const {
        const UserAssets assets = Assets();
        return int(assets.UserCards.size() + assets.Heroes.size() + assets.DifficultyLevels.size()) +
               std::accumulate(assets.DifficultyLevels.begin(), assets.DifficultyLevels.end(), assets.Level);
    }

    static bool IsDone(const RawAnswer& answer) { return answer.Error() == Accepted; }

    int matches = 0, wins = 0;
};

TEST_F(AccountMonth, TheFirstTwoWinsGiveTheMenuWhatItTeaches) {
    const auto claimTwoStages = [&] {
        const std::vector<UserAchievement> stages = FinishedAchievements();
        EXPECT_EQ(stages.size(), 2u);
        Taken taken;
        ClaimAchievements(taken);
    };
    Play(true);
    const UserTreasureBox box = Assets().UserTreasureBoxes.at(0);
    EXPECT_EQ(box.ItemId, tables.GetParameters().FIRST_GAME_TREASURE_BOX_ID);
    EXPECT_EQ(box.SlotIndex, 0);
    Call(UserPaymentApi::UnlockTreasureBox, {.id = box.Id});
    EXPECT_FALSE(IsDone(Call(UserPaymentApi::OpenTreasureBox, {}, {.Id = box.Id})));
    Wait(10);
    EXPECT_TRUE(IsDone(Call(UserPaymentApi::OpenTreasureBox, {}, {.Id = box.Id})));

    claimTwoStages();
    EXPECT_EQ(Assets().Level, 2);
    Taken taken;
    ClaimLevels(taken);
    EXPECT_EQ(taken.claimed, 2);

    // By now, two cards of the first hero can be upgraded, each of them once.
    const std::vector<int> cards = UpgradableCards();
    ASSERT_EQ(cards.size(), 2u);
    for (const int card : cards) {
        EXPECT_TRUE(std::ranges::count(tables.Get<HeroConfig>().At(0)->card_list, card));
        EXPECT_TRUE(IsDone(Call(UserCardApi::UpgradeCard, {.cardId = card})));
    }
    EXPECT_TRUE(UpgradableCards().empty());
    EXPECT_EQ(Assets().DifficultyLevels.size(), 1u);

    Play(true);
    claimTwoStages();
    EXPECT_EQ(Assets().Level, 5);
    EXPECT_EQ(Assets().DifficultyLevels.size(), 2u);
    const auto offers = Call(UserPaymentApi::FetchCommodityList, {.timeZoneOffset = 0}).Value().DailyStoreItems;
    EXPECT_EQ(std::ranges::count(offers, 0, &UserDailyStoreItem::Price), 1);
}

TEST_F(AccountMonth, RoomsAreOpenFromTheStartAndTheSecondWinOpensADifficultyAlsoForWhoClaimsNothing) {
    EXPECT_GE(Assets().Level, tables.GetParameters().COO_ROOM_UNLOCK_LEVEL);
    for (const size_t open : {1u, 2u}) {
        Play(true);
        EXPECT_EQ(Assets().DifficultyLevels.size(), open);
    }
}

// Also prints a table with the results of each day.
TEST_F(AccountMonth, EveryMatchLeavesSomethingToDo) {
    constexpr std::string_view Line = "{:>4} {:>5} {:>6} {:>6} {:>9} {:>6} {:>7} {:>7} {:>8} {:>7} {:>9} {:>4}  {}\n";
    fmt::print(Line, "day", "wins", "level", "coins", "diamonds", "cards", "levels", "opened", "claimed", "bought",
               "upgraded", "new", "news");
    int seenBefore = CountThingsSeen(), lastNews = 0;
    for (int day = 1; day <= 30; ++day) {
        if (day > 1) Wait(int(SecondsInADay - Now() % SecondsInADay) + 8 * Hour);
        Taken today;
        int newToday = 0;
        for (int visit = 0; visit < 3; ++visit) {
            Play(matches % 4 != 3);
            const int before = today.All();
            TakeAll(today);
            EXPECT_GT(today.All(), before) << "match " << matches;
            if (const int seen = CountThingsSeen(); seen > seenBefore) {
                seenBefore = seen;
                ++newToday;
                lastNews = matches;
            }
            EXPECT_LT(matches - lastNews, 9) << "nothing new up to match " << matches;
            Wait(3 * Hour);
        }
        const UserAssets assets = Assets();
        int cardLevels = 0;
        for (const UserCard& card : assets.UserCards) cardLevels += card.CardLevel;
        fmt::print(Line, day, wins, assets.Level + 1, assets.CoinCount, assets.DiamondCount, assets.UserCards.size(),
                   cardLevels, today.opened, today.claimed, today.bought, today.upgraded, newToday,
                   fmt::join(today.news, ", "));
    }
    EXPECT_EQ(Assets().Heroes.size(), tables.Get<HeroConfig>().Rows().size());
    const std::vector<int> levels = Assets().DifficultyLevels;
    EXPECT_EQ(levels.size(), tables.Get<DifficultyConfig>().Rows().size());
    EXPECT_GE(levels.back(), int(tables.Get<DifficultyConfig>().Rows().back().enemy_hp.size())) << "it has no end";
}

}  // namespace account_month_test

#pragma once

#include <numeric>
#include <string>
#include <string_view>
#include <vector>

#include "engine/record/record.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/rows/item_quality.h"

// The tables by which a server sells and rewards. A game shows what it hears of them.

enum class PayType : int { Coin, Diamond };

// The two count coins and diamonds in opposite order.
constexpr MoneyType MoneyOf(PayType pay) { return pay == PayType::Coin ? MoneyType::Coin : MoneyType::Diamond; }

// What the store sells for good. The backend lists it in this form.
struct CommodityConfig {
    int id = 0;
    std::string key;  // Begins with "coin_pack", or with "hero_pack" and ends in a hero's key; else names a model.
    std::string icon_key;
    int coin_price = 0, diamond_price = 0;                // 0: not for this money.
    std::vector<int> item_list, count_list, weight_list;  // The items of which it gives one, and how likely each is.
    int coin = 0, diamond = 0;                            // That it gives.
    int buy_max = 0;                                      // Below zero there is no limit.

    // The running sums of weight_list.
    std::vector<int> accu_weight_list;
    void OnAfterDeserialize() {
        accu_weight_list.resize(weight_list.size());
        std::partial_sum(weight_list.begin(), weight_list.end(), accu_weight_list.begin());
    }

    static constexpr std::string_view Table = "commodity_config";
    std::string_view Key() const { return key; }
    RECORD(CommodityConfig, id, key, icon_key, coin_price, diamond_price, item_list, count_list, weight_list, coin,
           diamond, buy_max, Unsaved(accu_weight_list))
};

// An offer of the daily store: some card of this quality, another one for each row.
struct DailyStoreConfig {
    int id = 0;
    ItemQuality quality = ItemQuality::Green;
    int item_count = 1;
    int price = 0;
    PayType price_type = PayType::Coin;

    static constexpr std::string_view Table = "daily_store_config";
    RECORD(DailyStoreConfig, id, quality, item_count, price, price_type)
};

// A line of a match's score: points for what was counted, or a factor of the whole. The server knows what each key
// counts. The factors of a difficulty and its marks stand in their own tables.
struct ScoreRuleConfig {
    std::string key;
    float score = 0;  // For each one that was counted,
    int most = 0;     // up to so many points.
    float multiplier = 1;

    static constexpr std::string_view Table = "score_rule_config";
    std::string_view Key() const { return key; }
    RECORD(ScoreRuleConfig, key, score, most, multiplier)
};

// What a match pays of an item: `base`, and one more for every `score` points.
struct MatchRewardConfig {
    int id = 0;
    bool win = false;
    int item = 0;
    int base = 0;
    int score = 1;
    int most = 0;  // Of both together.

    static constexpr std::string_view Table = "match_reward_config";
    RECORD(MatchRewardConfig, id, win, item, base, score, most)
};

// For a division that a player reaches for the first time, and for his place at a settlement.
enum class RankRewardType : int { Division, Rank, EndlessRank };

struct RankRewardConfig {
    int id = 0;
    RankRewardType type = RankRewardType::Division;
    int place = 0;  // The division; or the last place, counted from 0, that gets this. They rise.
    std::vector<int> item_list, count_list;

    static constexpr std::string_view Table = "rank_reward_config";
    RECORD(RankRewardConfig, id, type, place, item_list, count_list)
};

#pragma once

#include <numeric>
#include <string>
#include <string_view>
#include <vector>

#include "engine/record/record.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/rows/item_quality.h"

// The tables of prices and rewards. The server applies them, and the game only shows the results.

enum class PayType : int { Coin, Diamond };

// Not a plain cast, because the two enums number coins and diamonds differently.
constexpr MoneyType MoneyOf(PayType pay) { return pay == PayType::Coin ? MoneyType::Coin : MoneyType::Diamond; }

// A permanent offer of the shop.
struct CommodityConfig {
    int id = 0;
    std::string key;  // "coin_pack_...", "hero_pack_<key of a hero>", or the name of a 3D model.
    std::string icon_key;
    int coin_price = 0, diamond_price = 0;                // 0: can't be bought with this money.
    std::vector<int> item_list, count_list, weight_list;  // The buyer gets one random entry.
    int coin = 0, diamond = 0;
    int buy_max = 0;  // Negative: no limit.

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

// An offer of the daily shop: a random card of `quality`. No two offers have the same card.
struct DailyStoreConfig {
    int id = 0;
    ItemQuality quality = ItemQuality::Green;
    int item_count = 1;
    int price = 0;
    PayType price_type = PayType::Coin;

    static constexpr std::string_view Table = "daily_store_config";
    RECORD(DailyStoreConfig, id, quality, item_count, price, price_type)
};

// A line of a match's score: points for a count, or a factor for the total.
struct ScoreRuleConfig {
    std::string key;
    float score = 0;  // Points for each thing counted, such as a kill or a second.
    int most = 0;     // The most points that this row gives.
    float multiplier = 1;

    static constexpr std::string_view Table = "score_rule_config";
    std::string_view Key() const { return key; }
    RECORD(ScoreRuleConfig, key, score, most, multiplier)
};

// The amount of an item as a reward for a match: `base`, and 1 more for every `score` points.
struct MatchRewardConfig {
    int id = 0;
    bool win = false;
    int item = 0;
    int base = 0;
    int score = 1;
    int most = 0;  // The largest amount that this row gives.

    static constexpr std::string_view Table = "match_reward_config";
    RECORD(MatchRewardConfig, id, win, item, base, score, most)
};

// Division: a reward for reaching a division for the first time. The others: for a place in a ranking.
enum class RankRewardType : int { Division, Rank, EndlessRank };

struct RankRewardConfig {
    int id = 0;
    RankRewardType type = RankRewardType::Division;
    int place = 0;  // The division, or the last place in the ranking (from 0) that gets this reward.
    std::vector<int> item_list, count_list;

    static constexpr std::string_view Table = "rank_reward_config";
    RECORD(RankRewardConfig, id, type, place, item_list, count_list)
};

#include "server/backend/treasure_box_contents.h"

#include <algorithm>
#include <iterator>
#include <numeric>

#include "sim/data/lookups/card_lookups.h"

namespace {

int WeightAt(const std::vector<int>& weights, size_t place) { return place < weights.size() ? weights[place] : 0; }

// Removes a random card from the pool. Prefers cards of this quality, then cards of which the player needs copies.
const ItemConfig* TakeCard(std::vector<const ItemConfig*>& pool, int quality, const AssetBook& owned, Random& random) {
    std::vector<size_t> places, useful;
    for (size_t place = 0; place < pool.size(); ++place) {
        if (int(pool[place]->quality) == quality) places.push_back(place);
    }
    if (places.empty()) {
        places.resize(pool.size());
        std::iota(places.begin(), places.end(), size_t(0));
    }
    std::ranges::copy_if(places, std::back_inserter(useful),
                         [&](size_t place) { return owned.NeedsCopies(pool[place]->id); });
    if (!useful.empty()) places = useful;
    const size_t place = places[size_t(random.Int(0, int(places.size())))];
    const ItemConfig* card = pool[place];
    pool.erase(pool.begin() + ptrdiff_t(place));
    return card;
}

// Draws different cards, the guaranteed ones first. Then adds the box's remaining copies to random cards among them.
void DrawCards(const Configurator& tables, const TreasureBoxConfig& box, const AssetBook& owned, Random& random,
               std::vector<RewardItemData>& rewards) {
    std::vector<const ItemConfig*> pool = GetCardsOfBox(tables, box);
    const size_t kinds = std::min(pool.size(), size_t(std::clamp(box.different_card_count, 0, box.card_count)));
    std::vector<RewardItemData> cards;
    int left = box.card_count;
    for (size_t quality = 1; quality <= box.guarantee_count_list.size() && cards.size() < kinds; ++quality) {
        const int guaranteed = std::min(left, box.guarantee_count_list[quality - 1]);
        if (guaranteed <= 0) continue;
        cards.push_back({TakeCard(pool, int(quality), owned, random)->id, guaranteed});
        left -= guaranteed;
    }
    while (cards.size() < kinds && left > 0) {
        cards.push_back({TakeCard(pool, int(DrawByWeight(box.weight_list, random)), owned, random)->id, 1});
        --left;
    }
    for (; left > 0 && !cards.empty(); --left) {
        std::vector<int> weights(cards.size(), 1);
        for (size_t card = 0; card < cards.size() && !box.different_card_weight_list.empty(); ++card)
            weights[card] = WeightAt(box.different_card_weight_list, card);
        ++cards[DrawByWeight(weights, random)].Count;
    }
    rewards.insert(rewards.end(), cards.begin(), cards.end());
}

}  // namespace

size_t DrawByWeight(const std::vector<int>& weights, Random& random) {
    int drawn = random.Int(0, std::max(1, std::accumulate(weights.begin(), weights.end(), 0)));
    for (size_t place = 0; place < weights.size(); ++place) {
        if (drawn < weights[place]) return place;
        drawn -= weights[place];
    }
    return 0;
}

std::vector<RewardItemData> DrawTreasureBox(const Configurator& tables, const TreasureBoxConfig& box,
                                            const AssetBook& owned, Random& random) {
    std::vector<RewardItemData> rewards;
    const int coins = random.Int(box.coin_min, box.coin_max + 1),
              diamonds = random.Int(box.diamond_min, box.diamond_max + 1);
    if (coins > 0) rewards.push_back({int(MoneyType::Coin), coins});
    if (diamonds > 0) rewards.push_back({int(MoneyType::Diamond), diamonds});
    if (box.box_type == TreasureBoxType::FixedCardAndCount) {
        for (size_t card = 0; card < box.fixed_card_pool.size(); ++card)
            rewards.push_back({box.fixed_card_pool[card], std::max(1, WeightAt(box.fixed_card_count_list, card))});
    } else {
        DrawCards(tables, box, owned, random, rewards);
    }
    if (rewards.empty()) rewards.push_back({int(MoneyType::Coin), 1});
    return rewards;
}

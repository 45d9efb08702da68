#include "server/backend/treasure_box_contents.h"

#include <algorithm>
#include <numeric>

namespace {

int WeightAt(const std::vector<int>& weights, size_t place) { return place < weights.size() ? weights[place] : 0; }

std::vector<const ItemConfig*> CardsFor(const Configurator& tables, const TreasureBoxConfig& box) {
    std::vector<const ItemConfig*> cards;
    for (const ItemConfig& item : tables.Get<ItemConfig>()) {
        const bool fits = box.box_type == TreasureBoxType::FightCard      ? item.IsFightCard()
                          : box.box_type == TreasureBoxType::BuildingCard ? item.type == ItemType::BuildingCard
                          : box.box_type == TreasureBoxType::AllCard
                              ? item.IsCard()
                              : std::ranges::find(box.fixed_card_pool, item.id) != box.fixed_card_pool.end();
        if (fits) cards.push_back(&item);
    }
    return cards;
}

// Takes a card of that quality out of the pool, or else any.
const ItemConfig* TakeCard(std::vector<const ItemConfig*>& pool, int quality, Random& random) {
    std::vector<size_t> places;
    for (size_t place = 0; place < pool.size(); ++place) {
        if (int(pool[place]->quality) == quality) places.push_back(place);
    }
    const size_t place =
        places.empty() ? size_t(random.Int(0, int(pool.size()))) : places[size_t(random.Int(0, int(places.size())))];
    const ItemConfig* card = pool[place];
    pool.erase(pool.begin() + ptrdiff_t(place));
    return card;
}

// Each card gets one copy and its guaranteed ones; the others are shared by weight.
void DrawCards(const Configurator& tables, const TreasureBoxConfig& box, Random& random,
               std::vector<RewardItemData>& rewards) {
    std::vector<const ItemConfig*> pool = CardsFor(tables, box);
    const size_t kinds = std::min(pool.size(), size_t(std::clamp(box.different_card_count, 0, box.card_count)));
    std::vector<RewardItemData> cards;
    int left = box.card_count;
    for (size_t quality = 1; quality <= box.guarantee_count_list.size() && cards.size() < kinds; ++quality) {
        const int guaranteed = std::min(left, box.guarantee_count_list[quality - 1]);
        if (guaranteed <= 0) continue;
        cards.push_back({TakeCard(pool, int(quality), random)->id, guaranteed});
        left -= guaranteed;
    }
    while (cards.size() < kinds && left > 0) {
        cards.push_back({TakeCard(pool, int(DrawByWeight(box.weight_list, random)), random)->id, 1});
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

std::vector<RewardItemData> DrawTreasureBox(const Configurator& tables, const TreasureBoxConfig& box, Random& random) {
    std::vector<RewardItemData> rewards;
    const int coins = random.Int(box.coin_min, box.coin_max + 1),
              diamonds = random.Int(box.diamond_min, box.diamond_max + 1);
    if (coins > 0) rewards.push_back({int(MoneyType::Coin), coins});
    if (diamonds > 0) rewards.push_back({int(MoneyType::Diamond), diamonds});
    if (box.box_type == TreasureBoxType::FixedCardAndCount) {
        for (size_t card = 0; card < box.fixed_card_pool.size(); ++card)
            rewards.push_back({box.fixed_card_pool[card], std::max(1, WeightAt(box.fixed_card_count_list, card))});
    } else {
        DrawCards(tables, box, random, rewards);
    }
    if (rewards.empty()) rewards.push_back({int(MoneyType::Coin), 1});
    return rewards;
}

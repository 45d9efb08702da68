/*
 * Fills the card pool, deals from it and moves cards between hand, play and played cards; it also
 * decides what one card does against another. The constructor sorts the pool by level, opens its
 * first part and deals each player a hand. Filling, dealing and random plays all draw from one
 * seeded generator, so every device must make the same calls in the same order.
 */
#include "sim/match/room/battle_cards.h"

#include <algorithm>

#include "sim/core/state_hash.h"

namespace {

constexpr int SeedOfCards = 234;  // Added to the match's seed, because the land uses the seed itself.
// Bounds the search in Deal. Once all open cards are dealt, no redraw can find a new one, and a
// dealt card goes out again.
constexpr int MostRedraws = 1000;

}  // namespace

BattleCardState GetBattleCardState(CardType card, CardType against) {
    using enum BattleCardState;
    // A row for each type of card, and a column for each type of the opponent's card.
    static constexpr BattleCardState States[4][4] = {
        {Attack, Banned, Attack, Banned},
        {Attack, Attack, Reflected, Banned},
        {Reflected, Attack, Reflected, Reflected},
        {Self, Self, Self, Self},
    };
    // Swapping the arguments gives the other side's view: type 1 against type 2 is Reflected, but
    // type 2 against type 1 is Attack.
    return States[int(card)][int(against)];
}

BattleCards::BattleCards(const Configurator& tables, const MatchSetup& setup)
    : _random(int32_t(uint32_t(setup.seed) + SeedOfCards)) {
    const Parameters& parameters = tables.GetParameters();
    const int playerCount = int(setup.players.size());
    FillPool(tables.Get<BattleCardConfig>(), playerCount * parameters.MATCh_ROOM_CARD_EACH,
             parameters.MATCh_ROOM_CARD_RATIO);
    // GrowPool reads _growth, so the field first holds the size of the opening part, and then the
    // step for later calls.
    _growth = playerCount * parameters.MATCH_ROOM_INIT_RAND_POOL;
    GrowPool();
    _growth = playerCount * parameters.MATCH_ROOM_RAND_POOL_GROW_SPEED;
    for (const LocalPlayerInfo& player : setup.players) {
        CardList& hand = _players[player.PlayerId].hand;
        for (int card = 0; card < parameters.MATCH_ROOM_INIT_CARD_COUNT; ++card) Deal(hand);
    }
}

// Adds up to `cardCount` cards, and each survival card once. `ratio` is the ratio of required cards to other cards.
void BattleCards::FillPool(const Table<BattleCardConfig>& rows, int cardCount, const std::vector<int>& ratio) {
    std::vector<const BattleCardConfig*> required, others, survival;
    for (const BattleCardConfig& row : rows)
        (row.type == CardType::Survive ? survival : row.required ? required : others).push_back(&row);

    // The Id is the place before sorting, so it is not an index into the sorted _pool.
    const auto add = [this](const BattleCardConfig* row) { _pool.push_back({int(_pool.size()), row}); };
    const auto draw = [&](const std::vector<const BattleCardConfig*>& from, int count) {
        for (; !from.empty() && count > 0; --count) add(from[size_t(_random.Next(0, int(from.size())))]);
    };
    if (ratio.size() == 2 && ratio[0] + ratio[1] > 0) {
        // With 40 cards, a ratio of 3 to 1 and 7 required rows, 30 cards are required: four full
        // sets, then 2 random ones. The other rows supply 10.
        int requiredLeft = cardCount * ratio[0] / (ratio[0] + ratio[1]);
        for (; !required.empty() && requiredLeft >= int(required.size()); requiredLeft -= int(required.size()))
            std::ranges::for_each(required, add);
        draw(required, requiredLeft);
        draw(others, cardCount * ratio[1] / (ratio[0] + ratio[1]));
    }
    std::ranges::for_each(survival, add);
    // Cards of the same level keep their order, so the result doesn't depend on the library's
    // sort.
    std::ranges::stable_sort(_pool, {}, [](const BattleCardDao& card) { return card.Config->level; });
    _isDealt.resize(_pool.size());
}

void BattleCards::GrowPool() { _dealable = std::min(_dealable + _growth, int(_pool.size())); }

// Adds a random card to the hand. Prefers cards that are not dealt yet.
void BattleCards::Deal(CardList& hand) {
    if (_dealable < 1) return;
    int place = _random.Next(0, _dealable);
    for (int redraws = 0; _isDealt[size_t(place)] && redraws < MostRedraws; ++redraws)
        place = _random.Next(0, _dealable);
    _isDealt[size_t(place)] = true;
    hand.push_back(_pool[size_t(place)]);
}

bool BattleCards::AddCardToPlaying(int64_t playerId, int cardId) {
    PlayerCards* player = _players.Find(playerId);
    if (!player) return false;
    const auto chosen = std::ranges::find(player->hand, cardId, &BattleCardDao::Id);
    if (chosen == player->hand.end()) return false;
    // Copied before the erase, which invalidates `chosen`. The old card returns to the hand only
    // afterwards, because push_back could invalidate it too.
    const BattleCardDao card = *chosen;
    player->hand.erase(chosen);
    RemoveCardFromPlaying(playerId);
    player->playing = card;
    return true;
}

bool BattleCards::RemoveCardFromPlaying(int64_t playerId) {
    PlayerCards* player = _players.Find(playerId);
    if (!player || !player->playing.Config) return false;
    player->hand.push_back(std::exchange(player->playing, {}));
    return true;
}

bool BattleCards::PlayAnyIfNone(int64_t playerId) {
    const PlayerCards& player = _players.At(playerId);
    if (player.playing.Config) return true;
    if (player.hand.empty()) return false;
    return AddCardToPlaying(playerId, player.hand[size_t(_random.Next(0, int(player.hand.size())))].Id);
}

void BattleCards::Replace(int64_t playerId) {
    PlayerCards& player = _players.At(playerId);
    if (player.playing.Config) player.played.push_back(std::exchange(player.playing, {}));
    // The hand gets a new card even if none was in play.
    Deal(player.hand);
}

void BattleCards::AddToHash(StateHash& hash) const {
    hash.Shared("cards", _players);
    hash.Shared("dealable", _dealable);
}

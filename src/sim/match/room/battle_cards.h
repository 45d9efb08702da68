#pragma once

#include <cstdint>
#include <vector>

#include "engine/containers/ordered_map.h"
#include "engine/random/seeded_random.h"
#include "sim/core/match_setup.h"
#include "sim/data/rows/enemy_rows.h"
#include "sim/data/tables/configurator.h"

class StateHash;

// A card in the match. Several cards may share a row of the table.
struct BattleCardDao {
    int Id = -1;  // Unique in the match. -1: no card.
    const BattleCardConfig* Config = nullptr;
    RECORD(BattleCardDao, Id)
};

// The effect of a card against the opponent's card.
enum class BattleCardState {
    Attack,     // It affects the opponent.
    Self,       // It always affects its own player.
    Banned,     // It has no effect.
    Reflected,  // It affects its own player instead.
};
BattleCardState GetBattleCardState(CardType card, CardType against);

constexpr bool ReachesOpponent(BattleCardState state) { return state == BattleCardState::Attack; }
constexpr bool ReachesOwner(BattleCardState state) {
    return state == BattleCardState::Self || state == BattleCardState::Reflected;
}

// The cards of a versus match. All players draw from one pool, and all peers deal the same cards.
class BattleCards {
public:
    using CardList = std::vector<BattleCardDao>;
    struct PlayerCards {
        CardList hand, played;
        BattleCardDao playing;
        RECORD(PlayerCards, hand, played, playing)
    };

    BattleCards(const Configurator& tables, const MatchSetup& setup);

    const PlayerCards* Of(int64_t playerId) const { return _players.Find(playerId); }  // Null for an unknown player.

    // AddCardToPlaying plays a card from the hand. The card that was played before returns to the hand.
    // RemoveCardFromPlaying only takes the played card back. False if there is no such card.
    bool AddCardToPlaying(int64_t playerId, int cardId);
    bool RemoveCardFromPlaying(int64_t playerId);

    // Before a settlement: plays a random card if the player has not chosen any. False if he has no card.
    bool PlayAnyIfNone(int64_t playerId);

    // For a settlement. GrowPool allows more cards to be dealt. Replace swaps the played card for a new one.
    void GrowPool();
    void Replace(int64_t playerId);

    void AddToHash(StateHash& hash) const;

private:
    void FillPool(const Table<BattleCardConfig>& rows, int cardCount, const std::vector<int>& ratio);
    void Deal(CardList& hand);

    SeededRandom _random;
    CardList _pool;              // Sorted by level.
    std::vector<bool> _isDealt;  // For each card of _pool.
    int _dealable = 0;           // The number of cards that can be dealt, from the start of _pool.
    int _growth = 0;
    OrderedMap<int64_t, PlayerCards> _players;
};

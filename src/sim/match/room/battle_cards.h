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

// What a card does. This depends on the card that the opponent plays.
enum class BattleCardState {
    Attack,     // The card affects the opponent.
    Self,       // The card is meant for its own player, and affects him.
    Banned,     // The card has no effect.
    Reflected,  // The card is meant for the opponent, but affects its own player.
};
BattleCardState GetBattleCardState(CardType card, CardType against);

constexpr bool ReachesOpponent(BattleCardState state) { return state == BattleCardState::Attack; }
constexpr bool ReachesOwner(BattleCardState state) {
    return state == BattleCardState::Self || state == BattleCardState::Reflected;
}

// The cards of a versus match. All players draw from one pool. Every device deals the cards of all players, with the
// same result.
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

    // Plays a card from the hand. If another card is in play, it returns to the hand.
    bool AddCardToPlaying(int64_t playerId, int cardId);
    // Takes the played card back into the hand.
    bool RemoveCardFromPlaying(int64_t playerId);

    // Plays a random card if the player has not chosen any. False if he has no card.
    bool PlayAnyIfNone(int64_t playerId);

    // Allows more cards to be dealt.
    void GrowPool();
    // Puts the played card away, and adds a new card to the hand.
    void Replace(int64_t playerId);

    void AddToHash(StateHash& hash) const;

private:
    void FillPool(const Table<BattleCardConfig>& rows, int cardCount, const std::vector<int>& ratio);
    void Deal(CardList& hand);

    SeededRandom _random;
    CardList _pool;              // Sorted by level.
    std::vector<bool> _isDealt;  // For each card of _pool.
    int _dealable = 0;           // Only this many cards, from the start of _pool, can be dealt.
    int _growth = 0;
    OrderedMap<int64_t, PlayerCards> _players;
};

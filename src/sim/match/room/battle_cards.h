#pragma once

#include <cstdint>
#include <vector>

#include "engine/containers/ordered_map.h"
#include "engine/random/seeded_random.h"
#include "sim/core/match_setup.h"
#include "sim/data/rows/enemy_rows.h"
#include "sim/data/tables/configurator.h"

class StateHash;

// A dealt card. Several may share a row.
struct BattleCardDao {
    int Id = -1;  // Unique in the match, or -1.
    const BattleCardConfig* Config = nullptr;
    RECORD(BattleCardDao, Id)
};

// What becomes of a card against the one that its opponent plays.
enum class BattleCardState {
    Attack,     // It reaches the opponent.
    Self,       // It is meant for its own player.
    Banned,     // It has no effect.
    Reflected,  // It comes back to its own player.
};
BattleCardState GetBattleCardState(CardType card, CardType against);

// Whom it reaches then, if anybody.
constexpr bool ReachesOpponent(BattleCardState state) { return state == BattleCardState::Attack; }
constexpr bool ReachesOwner(BattleCardState state) {
    return state == BattleCardState::Self || state == BattleCardState::Reflected;
}

// The cards of a versus match. All players draw from one pool, with the match's seed: every peer deals the same.
class BattleCards {
public:
    using CardList = std::vector<BattleCardDao>;
    struct PlayerCards {
        CardList hand, played;
        BattleCardDao playing;
        RECORD(PlayerCards, hand, played, playing)
    };

    BattleCards(const Configurator& tables, const MatchSetup& setup);

    const PlayerCards* Of(int64_t playerId) const { return _players.Find(playerId); }  // Null for a stranger.

    // Puts a card of the player's hand into play instead of the present one, or takes that back. False: it is not in
    // his hand.
    bool AddCardToPlaying(int64_t playerId, int cardId);
    bool RemoveCardFromPlaying(int64_t playerId);

    // Before a settlement: a player who has not chosen plays any card of his hand. False when that is empty.
    bool PlayAnyIfNone(int64_t playerId);

    // After it: higher cards can be dealt from now on, and players who have played draw one.
    void GrowPool();
    void Replace(int64_t playerId);

    void AddToHash(StateHash& hash) const;

private:
    void FillPool(const Table<BattleCardConfig>& rows, int cardCount, const std::vector<int>& ratio);
    void Deal(CardList& hand);

    SeededRandom _random;
    CardList _pool;              // The lowest levels first.
    std::vector<bool> _isDealt;  // By the place in it.
    int _dealable = 0;           // So many of its first cards can be dealt.
    int _growth = 0;
    OrderedMap<int64_t, PlayerCards> _players;
};

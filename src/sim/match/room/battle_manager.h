#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/containers/ordered_map.h"
#include "engine/random/seeded_random.h"
#include "sim/building/building_dao.h"
#include "sim/core/controller_basic.h"
#include "sim/core/resource_pair.h"
#include "sim/data/enemy_rows.h"

// A dealt card. Several may share a row.
struct BattleCardDao {
    int Id = -1;  // Unique in the match; -1: none.
    const BattleCardConfig* Config = nullptr;
};

// The cues of a battle.

struct REFRESH_BATTLE_CARD_UI : EventWithout {};

struct NewOpponentArg {
    int64_t opponentId = -1;  // -1: nobody, until the next wave.
};
struct ON_NEW_OPPONENT : EventWith<NewOpponentArg> {};

// What the two cards of a pair have done to the local player and his opponent.
struct BattleCardReport {
    BattleCardDao ownCard, opponentCard;
    int64_t opponentId = -1;
    std::vector<int> buffsToOpponent, buffsToMe;            // Ids of game buffs.
    std::vector<ResourceKeyPair> robbedByMe, robbedFromMe;  // As the cards say, not what there was.
};
struct ON_BATTLE_CARDS_SETTLED : EventWith<BattleCardReport> {};

// He is silent for too long, or his headquarters has fallen: whoever is connected to the services reports it.
struct LostPlayerArg {
    int64_t playerId = 0;
};
struct ON_PLAYER_LOST : EventWith<LostPlayerArg> {};

// Runs a match in which players defend towns of their own against the same waves. Before each wave it pairs them off,
// by the worth of their towns, and settles the cards that they have put into play against each other. Every peer runs
// it on the same frames and with the same seed, so all come to the same; each applies what concerns his own player.
class BattleManager : public ControllerBasic {
public:
    using CardList = std::vector<BattleCardDao>;
    using Buildings = OrderedMap<TileIndex, BuildingDao>;

    explicit BattleManager(Scope& match);

    // Null for a player without any.
    const CardList* GetOccupiedBattleCard(int64_t playerId) const;  // His hand.
    const BattleCardDao* GetPlayingBattleCard(int64_t playerId) const;
    const CardList* GetPlayedCardList(int64_t playerId) const;
    const Buildings* GetBuildingDicByPlayerId(int64_t playerId) const;
    const std::string* GetEnemyMapByPlayerId(int64_t playerId) const;  // A byte for each of 10 x 10 blocks, row by row.

    int64_t Opponent() const;  // Of the local player; -1 for none.
    bool IsPlayerLost(int64_t playerId) const;
    int GetResourceCountByPlayerId(int64_t playerId, const std::string& key) const;  // As he last told it.

    // The local player's choices. They come back in a frame.
    void InputAddBattleCardToPlayingList(int cardId) const;
    void InputRemoveBattleCardFromPlayingList() const;

    void OnFixedUpdate(Fix currentTime, Fix deltaTime) override;
    void AddToHash(StateHash& hash) const override;

private:
    std::vector<BattleCardDao> _commonCardList;  // The pool, the lowest levels first.
    std::set<int> _occupiedCardIndexSet;         // Places of the pool that have been dealt.
    OrderedMap<int64_t, CardList> _occupiedCardDic, _playedCardDic;
    OrderedMap<int64_t, BattleCardDao> _playingCardDic;
    OrderedMap<int64_t, Buildings> _playerBuildingDic;
    OrderedMap<int64_t, std::string> _playerEnemyMap;
    OrderedMap<int64_t, int64_t> _opponentDic;
    std::set<int64_t> _lostPlayerSet;
    std::map<int64_t, std::map<std::string, int>> _resourceStatusByPlayer;
};

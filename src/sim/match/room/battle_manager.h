#pragma once

#include <string>
#include <vector>

#include "sim/commands/player_commands.h"
#include "sim/core/controller_basic.h"
#include "sim/match/room/battle_cards.h"
#include "sim/match/room/battle_losses.h"
#include "sim/match/room/battle_towns.h"

class EnemyModel;
class GameBuffController;
class GameTimer;
class ResourceController;

// The cues of a battle.

struct REFRESH_BATTLE_CARD_UI : EventWithout {};

struct NewOpponentArg {
    int64_t opponentId = -1;  // -1: nobody, until the next wave.
};
struct ON_NEW_OPPONENT : EventWith<NewOpponentArg> {};

// The two cards of a pair, whom each has reached, and what that has really cost him.
struct BattleCardReport {
    BattleCardDao ownCard, opponentCard;
    int64_t opponentId = -1;
    bool ownReachesOpponent = false, ownReachesMe = false, theirsReachesMe = false;
    std::vector<ResourceKeyPair> robbedByMe, lostByOwnCard, robbedFromMe;
};
struct ON_BATTLE_CARDS_SETTLED : EventWith<BattleCardReport> {};

// Runs a match in which players defend towns of their own against the same waves. Before each wave it pairs them off,
// by the worth of their towns, and settles the cards that they have put into play against each other. Every peer runs
// it on the same frames and with the same seed, so all come to the same; each applies what concerns his own player.
class BattleManager : public ControllerBasic {
public:
    using CardList = BattleCards::CardList;
    using Buildings = BattleTowns::Buildings;

    explicit BattleManager(Scope& match);

    // Null for a player without any.
    const CardList* GetOccupiedBattleCard(int64_t playerId) const;  // His hand.
    const BattleCardDao* GetPlayingBattleCard(int64_t playerId) const;
    const CardList* GetPlayedCardList(int64_t playerId) const;
    const Buildings* GetBuildingDicByPlayerId(int64_t playerId) const {
        return _towns.GetBuildingDicByPlayerId(playerId);
    }

    // How many enemies there are: a byte for each of 10 x 10 blocks, row by row.
    const std::string* GetEnemyMapByPlayerId(int64_t playerId) const { return _towns.GetEnemyMapByPlayerId(playerId); }

    int64_t Opponent() const;  // Of the local player; -1 for none.
    bool IsPlayerLost(int64_t playerId) const { return _losses.IsPlayerLost(playerId); }
    int GetResourceCountByPlayerId(int64_t playerId, const std::string& key) const {  // As the player last told it.
        return _towns.GetResourceCountByPlayerId(playerId, key);
    }

    // The local player's choices. They come back in a frame.
    void InputAddBattleCardToPlayingList(int cardId) const;
    void InputRemoveBattleCardFromPlayingList() const;

    void OnFixedUpdate(Fix currentTime, Fix deltaTime) override;

    // All players share it. So peers of a battle compare this alone: the rest of the match is each player's own town.
    void AddToHash(StateHash& hash) const override;

private:
    void HandleCards();
    void OnAddCard(const AddBattleCardToPlayingList& command);
    void OnCardChanged(int64_t playerId, const char* textKey);

    void ArrangementOpponent();
    int BuildingScoreOf(const Buildings& town) const;

    void CheckoutBattleCards(int waveId);
    void SettleOwnCards(int waveId);
    std::vector<ResourceKeyPair> SufferCard(const BattleCardConfig& card, int waveId);
    std::vector<ResourceKeyPair> RobOpponent(const BattleCardConfig& card);

    const FrameSyncService& _frames;
    const GameTimer& _timer;
    const EnemyModel& _waves;
    Commands& _commands;
    Cues& _cues;
    GameBuffController& _buffs;
    ResourceModel& _stock;
    ResourceController& _resources;
    ChatMessages& _chat;

    BattleCards _cards;
    BattleTowns _towns;
    BattleLosses _losses;
    OrderedMap<int64_t, int64_t> _opponentDic;
    int _lastArrangementId = -1, _lastCheckoutId = -1;  // Of waves.
    Fix _lastShowChangeCardMessageTime;
    bool _hasFallen = false;  // The own town.
};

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
    int64_t opponentId = -1;  // -1: no opponent until the next pairing.
};
struct ON_NEW_OPPONENT : EventWith<NewOpponentArg> {};

// What the cards of the local player and of his opponent have done.
struct BattleCardReport {
    BattleCardDao ownCard, opponentCard;
    int64_t opponentId = -1;
    bool ownReachesOpponent = false, ownReachesMe = false, theirsReachesMe = false;
    std::vector<ResourceKeyPair> robbedByMe, lostByOwnCard, robbedFromMe;
};
struct ON_BATTLE_CARDS_SETTLED : EventWith<BattleCardReport> {};

// Runs a battle: each player defends his own town, and plays cards against his opponent.
class BattleManager : public ControllerBasic {
public:
    using CardList = BattleCards::CardList;
    using Buildings = BattleTowns::Buildings;

    explicit BattleManager(Scope& match);

    // Null for an unknown player.
    const CardList* GetOccupiedBattleCard(int64_t playerId) const;
    // Null for an unknown player, or if the player has not chosen a card.
    const BattleCardDao* GetPlayingBattleCard(int64_t playerId) const;
    const CardList* GetPlayedCardList(int64_t playerId) const;  // Null for an unknown player.
    const Buildings* GetBuildingDicByPlayerId(int64_t playerId) const {
        return _towns.GetBuildingDicByPlayerId(playerId);
    }

    // The map has 10 rows of 10 blocks. Each byte is the square root of the number of enemies in one block. Null if
    // there is no map of this player.
    const std::string* GetEnemyMapByPlayerId(int64_t playerId) const { return _towns.GetEnemyMapByPlayerId(playerId); }

    int64_t Opponent() const;
    bool IsPlayerLost(int64_t playerId) const { return _losses.IsPlayerLost(playerId); }
    int GetResourceCountByPlayerId(int64_t playerId, const std::string& key) const {  // As last reported by the player.
        return _towns.GetResourceCountByPlayerId(playerId, key);
    }

    // Sends the local player's choice, which takes effect when it comes back in a frame.
    void InputAddBattleCardToPlayingList(int cardId) const;
    void InputRemoveBattleCardFromPlayingList() const;

    void OnFixedUpdate(Fix currentTime, Fix deltaTime) override;

    // Hashes only the state that all peers of a battle share.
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
    int _lastArrangementId = -1, _lastCheckoutId = -1;  // The ids of waves.
    Fix _lastShowChangeCardMessageTime;
    bool _hasFallen = false;
};

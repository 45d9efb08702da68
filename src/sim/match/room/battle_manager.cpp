#include "sim/match/room/battle_manager.h"

#include "sim/building/building_events.h"
#include "sim/building/resource_controller.h"
#include "sim/ecs/enemies/enemy_space_division_system.h"
#include "sim/match/room/chat_messages.h"
#include "sim/match/room/online_player_info_manager.h"
#include "sim/units/enemies/enemy_model.h"

namespace {

constexpr int FramesBetweenChecks = 10;  // Everybody's at the same ones.
constexpr int FirstCheck = 30;
constexpr int SilenceOfTheFallen = 21;
constexpr int SecondsToMeetOpponent = 100;  // Before a wave.
constexpr int SecondsToSettle = 5;
constexpr size_t EnemyMapSize = 100;
const Fix SecondsBetweenMessages = 5;

}  // namespace

BattleManager::BattleManager(Scope& match)
    : ControllerBasic(match),
      _tables(match.Need<MatchTables>()),
      _grid(match.Need<MapGrid>()),
      _map(match.Need<MapController>()),
      _frames(match.Need<FrameSyncService>()),
      _timer(match.Need<GameTimer>()),
      _waves(match.Need<EnemyModel>()),
      _ownTown(match.Need<BuildingModel>()),
      _players(match.Need<OnlinePlayerInfoManager>()),
      _commands(match.Need<Commands>()),
      _cues(match.Need<Cues>()),
      _buffs(match.Need<GameBuffController>()),
      _stock(match.Need<ResourceModel>()),
      _chat(match.Need<ChatMessages>()),
      _cards(_tables.Of(LocalPlayer), _setup) {
    // Who starts late has a headquarters all the same.
    for (const LocalPlayerInfo& player : _setup.players) {
        _playerBuildingDic[player.PlayerId];
        RecordAddBuilding(0, _map.GetMapCenter(player.PlayerId), player.PlayerId);
    }
    HandleCards();
    HandleTowns();
    ListenEvent<GRAB_OPPONENT>([this](OpponentArg& answer) { answer.playerId = Opponent(); });

    ListenEvent<ON_GAME_OVER>([this](const GameOverArg& end) { _hasFallen = !end.win; });
}

// Cards

const BattleManager::CardList* BattleManager::GetOccupiedBattleCard(int64_t playerId) const {
    const BattleCards::PlayerCards* cards = _cards.Of(playerId);
    return cards ? &cards->hand : nullptr;
}

const BattleCardDao* BattleManager::GetPlayingBattleCard(int64_t playerId) const {
    const BattleCards::PlayerCards* cards = _cards.Of(playerId);
    return cards && cards->playing.Config ? &cards->playing : nullptr;
}

const BattleManager::CardList* BattleManager::GetPlayedCardList(int64_t playerId) const {
    const BattleCards::PlayerCards* cards = _cards.Of(playerId);
    return cards ? &cards->played : nullptr;
}

void BattleManager::InputAddBattleCardToPlayingList(int cardId) const {
    _commands.Send(AddBattleCardToPlayingList{.cardId = cardId});
}

void BattleManager::InputRemoveBattleCardFromPlayingList() const { _commands.Send(RemoveBattleCardFromPlayingList{}); }

void BattleManager::HandleCards() {
    _commands.Handle<AddBattleCardToPlayingList>([this](const auto& command) { OnAddCard(command); });
    _commands.Handle<RemoveBattleCardFromPlayingList>([this](const auto& command) {
        if (_cards.RemoveCardFromPlaying(command.playerId))
            OnCardChanged(command.playerId, "battle_message_remove_playing_card");
    });
}

// The others' changes of mind are told only now and then.
void BattleManager::OnAddCard(const AddBattleCardToPlayingList& command) {
    const bool hadOne = GetPlayingBattleCard(command.playerId);
    if (!_cards.AddCardToPlaying(command.playerId, command.cardId)) return;
    const Fix now = _timer.CurrentTime();
    if (!IsSelf(command.playerId)) {
        if (now < _lastShowChangeCardMessageTime + SecondsBetweenMessages) return;
        _lastShowChangeCardMessageTime = now;
    }
    OnCardChanged(command.playerId, hadOne ? "battle_message_change_playing_card" : "battle_message_add_playing_card");
}

void BattleManager::OnCardChanged(int64_t playerId, const char* textKey) {
    if (IsSelf(playerId)) _cues.Tell<REFRESH_BATTLE_CARD_UI>();
    _chat.AddTextToQueue(playerId, textKey);
}

// The course of the match

void BattleManager::OnFixedUpdate(Fix currentTime, Fix) {
    const EnemyGenerateConfig* next = _waves.GetNextEnemyGenerateConfig();
    const auto isDue = [&](int seconds, int& lastId) {
        return next && next->time - currentTime <= seconds && std::exchange(lastId, next->id) != next->id;
    };
    if (isDue(SecondsToMeetOpponent, _lastArrangementId)) ArrangementOpponent();
    if (isDue(SecondsToSettle, _lastCheckoutId)) CheckoutBattleCards(next->id);

    const int frame = _frames.CurrentFrameIndex();
    if (frame % FramesBetweenChecks == _setup.PlayerIndex()) InputSyncResourceList();
    if (frame % FramesBetweenChecks == 0 && frame >= FirstCheck) CheckReportPlayerLost();
    TellWhatOthersMissed();

    // A town that has fallen stays so for the others, even if it is rebuilt: its player falls silent.
    if (_hasFallen && !_frames.IsCatchingFrame()) _commands.Stop();
}

void BattleManager::AddToHash(StateHash& hash) const {
    _cards.AddToHash(hash);
    hash.Shared("towns", _playerBuildingDic);
    hash.Shared("opponents", _opponentDic);
    hash.Shared("lostPlayers", _lostPlayerSet);
    hash.Shared("resources", _resourceStatusByPlayer);
    hash.Shared("pairedWave", _lastArrangementId);
    hash.Shared("settledWave", _lastCheckoutId);
}

// Opponents

int64_t BattleManager::Opponent() const { return _opponentDic.GetValueOrDefault(PlayerId(), -1); }

void BattleManager::ArrangementOpponent() {
    std::vector<std::pair<int, int64_t>> ranking;  // The best first; of equals the lower id.
    for (const auto& [playerId, town] : _playerBuildingDic) ranking.emplace_back(-BuildingScoreOf(town), playerId);
    std::ranges::sort(ranking);
    _opponentDic.Clear();
    for (size_t place = 0; place < ranking.size(); ++place) {
        const size_t partner = place % 2 == 0 ? place + 1 : place - 1;
        _opponentDic[ranking[place].second] = partner < ranking.size() ? ranking[partner].second : -1;
    }
    _cues.Show<ON_NEW_OPPONENT>({Opponent()});
}

int BattleManager::BuildingScoreOf(const Buildings& town) const {
    int score = 0;
    for (const auto& [index, building] : town) score += building.config->property_config.gain_exp;
    return score;
}

// The settlement

void BattleManager::CheckoutBattleCards(int waveId) {
    std::vector<int64_t> paired;
    for (const auto& [playerId, opponentId] : _opponentDic) {
        if (opponentId != -1) paired.push_back(playerId);
    }
    for (const int64_t playerId : paired) {
        if (!_cards.PlayAnyIfNone(playerId)) LogError("empty player cards. this should not happen at all!");
    }
    _cards.GrowPool();
    SettleOwnCards(waveId);
    for (const int64_t playerId : paired) _cards.Replace(playerId);
    _cues.Tell<REFRESH_BATTLE_CARD_UI>();
    LogTrace("结算卡牌");
}

void BattleManager::SettleOwnCards(int waveId) {
    const BattleCardDao* own = GetPlayingBattleCard(PlayerId());
    const BattleCardDao* theirs = GetPlayingBattleCard(Opponent());
    if (!own || !theirs) return;

    BattleCardReport report = {.ownCard = *own, .opponentCard = *theirs, .opponentId = Opponent()};
    const BattleCardState ownState = GetBattleCardState(own->Config->type, theirs->Config->type);
    const BattleCardState theirState = GetBattleCardState(theirs->Config->type, own->Config->type);
    const auto merge = [](const BattleCardDao& card, std::vector<int>& buffs, std::vector<ResourceKeyPair>& robbed) {
        std::ranges::copy(card.Config->buff_list, std::back_inserter(buffs));
        AddResources(robbed, card.Config->RobbingResourceList());
    };
    if (ReachesOpponent(theirState)) merge(*theirs, report.buffsToMe, report.robbedFromMe);
    if (ReachesOwner(ownState)) merge(*own, report.buffsToMe, report.robbedFromMe);
    if (ReachesOpponent(ownState)) merge(*own, report.buffsToOpponent, report.robbedByMe);

    for (const int buffId : report.buffsToMe) _buffs.AddBuff(buffId, LocalPlayer, "", waveId);
    Rob(report);
    _cues.Show<ON_BATTLE_CARDS_SETTLED>(std::move(report));
}

// Nobody loses what he does not have, or gains what his opponent has not got.
void BattleManager::Rob(const BattleCardReport& report) {
    std::vector<ResourceKeyPair> losses, gains;
    for (const auto& [key, count] : report.robbedFromMe)
        losses.push_back({key, -std::clamp(_stock.GetResourceLeftByKey(key), 0, count)});
    for (const auto& [key, count] : report.robbedByMe)
        gains.push_back({key, std::min(GetResourceCountByPlayerId(report.opponentId, key), count)});
    _stock.OnMakeResourceModification(losses);
    _stock.OnMakeResourceModification(gains);
}

// What the players tell of their towns

void BattleManager::HandleTowns() {
    const auto setDamaged = [this](const auto& change, bool damaged) {
        Buildings* town = _playerBuildingDic.Find(change.playerId);
        if (BuildingDao* building = town ? town->Find(change.index) : nullptr) building->damaged = damaged;
    };
    _commands.Handle<BuildingAdded>(
        [this](const auto& added) { RecordAddBuilding(added.configId, added.index, added.playerId); });
    _commands.Handle<BuildingListRemoved>([this](const auto& removed) {
        if (Buildings* town = _playerBuildingDic.Find(removed.playerId))
            std::ranges::for_each(removed.indexList, [town](TileIndex index) { town->Remove(index); });
    });
    _commands.Handle<BuildingDamaged>([setDamaged](const auto& change) { setDamaged(change, true); });
    _commands.Handle<BuildingRecovered>([setDamaged](const auto& change) { setDamaged(change, false); });
    _commands.Handle<SyncResourceList>([this](const auto& stock) {
        for (const ResPair& held : stock.resourceList) {
            if (const ResourceConfig* resource = _tables.Of(LocalPlayer).template Get<ResourceConfig>().At(held.id))
                _resourceStatusByPlayer[stock.playerId][resource->key] = std::max(0, held.count);
        }
    });
    _commands.Handle<SyncEnemyPos>([this](const auto& map) {
        if (map.data.size() == EnemyMapSize && _playerBuildingDic.ContainsKey(map.playerId))
            _playerEnemyMap[map.playerId] = map.data;
    });
}

// By the rows of its owner, which his cards have changed: they are the same for every peer. One that is told twice
// counts once.
void BattleManager::RecordAddBuilding(int configId, TileIndex index, int64_t playerId) {
    Buildings* town = _playerBuildingDic.Find(playerId);
    const BuildingConfig* config = _tables.Of(playerId).Get<BuildingConfig>().At(configId);
    if (!town || !config || !_grid.terrain.Contains(index)) return;
    town->TryAdd(
        index,
        {.player_id = playerId, .index = index, .config_id = configId, .health = config->health_max, .config = config});
}

const std::string* BattleManager::GetEnemyMapByPlayerId(int64_t playerId) const {
    const auto map = _playerEnemyMap.find(playerId);
    return map == _playerEnemyMap.end() ? nullptr : &map->second;
}

int BattleManager::GetResourceCountByPlayerId(int64_t playerId, const std::string& key) const {
    const auto stock = _resourceStatusByPlayer.find(playerId);
    if (stock == _resourceStatusByPlayer.end()) return 0;
    const auto count = stock->second.find(key);
    return count == stock->second.end() ? 0 : count->second;
}

void BattleManager::InputSyncResourceList() const {
    SyncResourceList stock;
    for (const ResourcePair& held : _stock.GetResourceList()) {
        const ResourceConfig* resource = _tables.Of(LocalPlayer).Get<ResourceConfig>().At(held.resource_id);
        if (resource && !resource->is_static) stock.resourceList.push_back({held.resource_id, held.count});
    }
    _commands.Send(std::move(stock));
}

// While missed frames are caught up the town goes on, but nothing is sent. Afterwards the others hear how it stands.
void BattleManager::TellWhatOthersMissed() {
    const bool isBehind = _frames.IsCatchingFrame();
    const Buildings* told = _playerBuildingDic.Find(PlayerId());
    if (!std::exchange(_othersMissedSomething, isBehind) || isBehind || !told) return;

    BuildingListRemoved removed;
    for (const auto& [index, building] : *told) {
        if (!_ownTown.GetBuildingDaoByIndex(index)) removed.indexList.push_back(index);
    }
    if (!removed.indexList.empty()) _commands.Send(std::move(removed));
    for (const BuildingDao* building : _ownTown.GetBuildingList()) {
        const BuildingDao* known = told->Find(building->index);
        if (!known) _commands.Send(BuildingAdded{.configId = building->config_id, .index = building->index});
        if (building->damaged == (known && known->damaged)) continue;
        if (building->damaged) {
            _commands.Send(BuildingDamaged{.index = building->index});
        } else {
            _commands.Send(BuildingRecovered{.index = building->index});
        }
    }
}

// Who is left

// At the same frames for every peer, also while it catches up, or a pairing would come between.
void BattleManager::CheckReportPlayerLost() {
    const size_t lostBefore = _lostPlayerSet.size();
    for (const LocalPlayerInfo& player : _setup.players) {
        if (IsPlayerLost(player.PlayerId) || !IsLostNow(player.PlayerId)) continue;
        _lostPlayerSet.insert(player.PlayerId);
        _playerBuildingDic.Remove(player.PlayerId);
        _playerEnemyMap.erase(player.PlayerId);
        _cues.Show<ON_PLAYER_LOST>({player.PlayerId});
        _chat.AddTextToQueue(player.PlayerId, "battle_player_lost");
    }
    const bool isIn = _playerBuildingDic.ContainsKey(PlayerId());
    if (_lostPlayerSet.size() == lostBefore || (isIn && _playerBuildingDic.Count() > 1)) return;
    GameOverArg end = {.win = isIn};
    _events.Dispatch<SET_GAME_OVER>(end);
}

bool BattleManager::IsLostNow(int64_t playerId) const {
    return _players.HasPlayerLeft(playerId) ||
           (_players.GetPlayerLostFrames(playerId) >= SilenceOfTheFallen && !IsPlayerSurvive(playerId));
}

bool BattleManager::IsPlayerSurvive(int64_t playerId) const {
    const Buildings* town = _playerBuildingDic.Find(playerId);
    const BuildingDao* headquarter = town ? town->Find(_map.GetMapCenter(playerId)) : nullptr;
    return headquarter && !headquarter->damaged;
}

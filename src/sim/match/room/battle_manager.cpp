/*
 * Pairs the players before each wave, settles their cards shortly before it comes, and passes card
 * commands on to the cards and the chat. OnFixedUpdate drives all of this from the time and the
 * frame number. Every device keeps the cards and pairings of all players, but applies buffs and
 * resource changes only to its own player. The opponent's device works out the other half of the
 * same duel. State that differs between devices must therefore stay out of the hash.
 */
#include "sim/match/room/battle_manager.h"

#include "sim/building/building_events.h"
#include "sim/building/resource_controller.h"
#include "sim/ecs/enemies/enemy_space_division_system.h"
#include "sim/match/room/chat_messages.h"
#include "sim/units/enemies/enemy_model.h"

namespace {

constexpr int FramesBetweenStocks = 10;
constexpr int SecondsToMeetOpponent = 100;  // Opponents are chosen once the next wave is this near.
constexpr int SecondsToSettle = 5;
const Fix SecondsBetweenMessages = 5;

}  // namespace

BattleManager::BattleManager(Scope& match)
    : ControllerBasic(match),
      _frames(match.Need<FrameSyncService>()),
      _timer(match.Need<GameTimer>()),
      _waves(match.Need<EnemyModel>()),
      _commands(match.Need<Commands>()),
      _cues(match.Need<Cues>()),
      _buffs(match.Need<GameBuffController>()),
      _stock(match.Need<ResourceModel>()),
      _resources(match.Need<ResourceController>()),
      _chat(match.Need<ChatMessages>()),
      _cards(match.Need<MatchTables>().Of(LocalPlayer), _setup),
      _towns(match),
      _losses(match, _towns) {
    HandleCards();
    // The asker reads the answer from the argument after the event. It is -1 without an opponent.
    ListenEvent<GRAB_OPPONENT>([this](OpponentArg& answer) { answer.playerId = Opponent(); });

    ListenEvent<ON_GAME_OVER>([this](const GameOverArg& end) { _hasFallen = !end.win; });
}

const BattleManager::CardList* BattleManager::GetOccupiedBattleCard(int64_t playerId) const {
    const BattleCards::PlayerCards* cards = _cards.Of(playerId);
    return cards ? &cards->hand : nullptr;
}

const BattleCardDao* BattleManager::GetPlayingBattleCard(int64_t playerId) const {
    const BattleCards::PlayerCards* cards = _cards.Of(playerId);
    // An empty slot has no Config. The pointer leads to the slot itself, so its content changes
    // when the card is replaced or taken back.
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

// Messages about other players' new cards are limited to one every 5 seconds.
void BattleManager::OnAddCard(const AddBattleCardToPlayingList& command) {
    // Must be read before the card is added, because afterwards there is always one in play.
    const bool hadOne = GetPlayingBattleCard(command.playerId);
    if (!_cards.AddCardToPlaying(command.playerId, command.cardId)) return;
    const Fix now = _timer.CurrentTime();
    if (!IsSelf(command.playerId)) {
        // After a message at 20 seconds, one at 23 is dropped and one at 25 is shown. Only the
        // message is dropped: the card has already changed.
        if (now < _lastShowChangeCardMessageTime + SecondsBetweenMessages) return;
        _lastShowChangeCardMessageTime = now;
    }
    OnCardChanged(command.playerId, hadOne ? "battle_message_change_playing_card" : "battle_message_add_playing_card");
}

void BattleManager::OnCardChanged(int64_t playerId, const char* textKey) {
    if (IsSelf(playerId)) _cues.Tell<REFRESH_BATTLE_CARD_UI>();
    _chat.AddTextToQueue(playerId, textKey);
}

void BattleManager::OnFixedUpdate(Fix currentTime, Fix) {
    const EnemyGenerateConfig* next = _waves.GetNextEnemyGenerateConfig();
    const auto isDue = [&](int seconds, int& lastId) {
        // The exchange must come last. If it ran before the wave is near, the id would be stored
        // too early and the wave would never be due. With a wave at 300 seconds, pairing is due at
        // 200 and settling at 295, once each.
        return next && next->time - currentTime <= seconds && std::exchange(lastId, next->id) != next->id;
    };
    // Pairing goes first, so that if both are due in the same frame, the cards are settled against
    // the new opponent.
    if (isDue(SecondsToMeetOpponent, _lastArrangementId)) ArrangementOpponent();
    if (isDue(SecondsToSettle, _lastCheckoutId)) CheckoutBattleCards(next->id);

    const int frame = _frames.CurrentFrameIndex();
    // Spreads the reports of the players over the frames: the player with index 3 reports in
    // frames 3, 13 and 23.
    if (frame % FramesBetweenStocks == _setup.PlayerIndex()) _towns.TellStock();
    if (BattleRecord::IsCheckedAt(frame)) _losses.CheckReportPlayerLost();
    _towns.TellWhatOthersMissed();

    // A defeated player sends no more commands. By this silence, the others know that he has lost.
    if (_hasFallen && !_frames.IsCatchingFrame()) _commands.Stop();
}

// _hasFallen and the time of the last message are left out, because they depend on who the local
// player is.
void BattleManager::AddToHash(StateHash& hash) const {
    _cards.AddToHash(hash);
    _towns.AddToHash(hash);
    _losses.AddToHash(hash);
    hash.Shared("opponents", _opponentDic);
    hash.Shared("pairedWave", _lastArrangementId);
    hash.Shared("settledWave", _lastCheckoutId);
}

int64_t BattleManager::Opponent() const { return _opponentDic.GetValueOrDefault(PlayerId(), -1); }

void BattleManager::ArrangementOpponent() {
    std::vector<std::pair<int, int64_t>> ranking;  // The best town first. In a tie, the lower player id.
    // The negative score puts the highest first in an ascending sort. With scores of 80 for player
    // 9 and 50 for players 3 and 7, the order is 9, 3, 7: 9 meets 3, and 7 has no opponent.
    for (const auto& [playerId, town] : _towns.All()) ranking.emplace_back(-BuildingScoreOf(town), playerId);
    std::ranges::sort(ranking);
    _opponentDic.Clear();
    for (size_t place = 0; place < ranking.size(); ++place) {
        // Places 0 and 1 meet, then 2 and 3. With an odd number of towns, the last one looks past
        // the end and gets -1.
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

void BattleManager::CheckoutBattleCards(int waveId) {
    // Players without an opponent are skipped: they play no card, and get no new one.
    std::vector<int64_t> paired;
    for (const auto& [playerId, opponentId] : _opponentDic) {
        if (opponentId != -1) paired.push_back(playerId);
    }
    for (const int64_t playerId : paired) {
        if (!_cards.PlayAnyIfNone(playerId)) LogError("empty player cards. this should not happen at all!");
    }
    // Grows before Replace, so that the new cards can already come from the larger part of the
    // pool. This happens even if nobody is paired.
    _cards.GrowPool();
    // Must come before Replace, which takes the cards out of play.
    SettleOwnCards(waveId);
    for (const int64_t playerId : paired) _cards.Replace(playerId);
    _cues.Tell<REFRESH_BATTLE_CARD_UI>();
    LogTrace("结算卡牌");
}

void BattleManager::SettleOwnCards(int waveId) {
    const BattleCardDao* own = GetPlayingBattleCard(PlayerId());
    const BattleCardDao* theirs = GetPlayingBattleCard(Opponent());
    // Also ends here without an opponent, because no player has the id -1.
    if (!own || !theirs) return;

    const BattleCardState ownState = GetBattleCardState(own->Config->type, theirs->Config->type);
    const BattleCardState theirState = GetBattleCardState(theirs->Config->type, own->Config->type);
    BattleCardReport report = {.ownCard = *own,
                               .opponentCard = *theirs,
                               .opponentId = Opponent(),
                               .ownReachesOpponent = ReachesOpponent(ownState),
                               .ownReachesMe = ReachesOwner(ownState),
                               .theirsReachesMe = ReachesOpponent(theirState)};
    // Losses come before gains, so that they are limited by what the player had before the
    // robbery. His own card then takes only from what the opponent's card has left.
    if (report.theirsReachesMe) report.robbedFromMe = SufferCard(*theirs->Config, waveId);
    if (report.ownReachesMe) report.lostByOwnCard = SufferCard(*own->Config, waveId);
    if (report.ownReachesOpponent) report.robbedByMe = RobOpponent(*own->Config);
    _cues.Show<ON_BATTLE_CARDS_SETTLED>(report);
}

// Applies a card to the local player. Takes no more resources than he can spend.
std::vector<ResourceKeyPair> BattleManager::SufferCard(const BattleCardConfig& card, int waveId) {
    for (const int buffId : card.buff_list) _buffs.AddBuff(buffId, LocalPlayer, "", waveId);
    std::vector<ResourceKeyPair> losses = card.RobbingResourceList();
    // If a card takes 50 and 30 are left, the loss is 30. A stock below zero gives a loss of 0.
    // The report shows these reduced counts.
    for (auto& [key, count] : losses) count = std::clamp(_stock.GetResourceLeftByKey(key), 0, count);
    _stock.OnMakeResourceModification(losses, true);
    return losses;
}

// Gives the local player the resources that his card takes from the opponent.
std::vector<ResourceKeyPair> BattleManager::RobOpponent(const BattleCardConfig& card) {
    std::vector<ResourceKeyPair> gains = card.RobbingResourceList();
    for (auto& [key, count] : gains) {
        // Limited by the stock that the opponent last reported: a card for 50 against a reported
        // 20 brings 20.
        count = std::min(GetResourceCountByPlayerId(Opponent(), key), count);
        _resources.TakeIn(key, count);
    }
    return gains;
}

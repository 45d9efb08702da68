#include "sim/match/room/online_player_info_manager.h"

#include "sim/building/building_model.h"
#include "sim/building/resource_model.h"
#include "sim/building/sent_orders.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/units/progress/progress_events.h"
#include "sim/units/soldiers/soldier_model.h"

namespace {

constexpr int FramesBetweenHeartBeats = 10;
constexpr int MostSilentFrames = 30;
constexpr int FramesPerSecond = 10;

}  // namespace

OnlinePlayerInfoManager::OnlinePlayerInfoManager(Scope& match)
    : ControllerBasic(match),
      _orders(match.Need<SentOrders>()),
      _frames(match.Need<FrameSyncService>()),
      _buildings(match.Need<BuildingModel>()),
      _stock(match.Need<ResourceModel>()),
      _army(match.Need<SoldierModel>()),
      _patience(match.Need<MatchTables>().Of(LocalPlayer).GetParameters().MATCH_ROOM_LOSE_TIME * FramesPerSecond) {
    for (const LocalPlayerInfo& player : _setup.players) _heartBeats[player.PlayerId];
    match.Need<Commands>().Handle<HeartBeat>([this](const HeartBeat& heartBeat) { RecordPlayerHeartBeat(heartBeat); });
    ListenEvent<HAS_PLAYER_LEFT>([this](HasPlayerLeftArg& player) { player.result = HasPlayerLeft(player.playerId); });
}

int64_t OnlinePlayerInfoManager::GetPlayerLostFrames(int64_t playerId) const {
    const auto heard = _heartBeats.find(playerId);
    return _frames.CurrentFrameIndex() - (heard == _heartBeats.end() ? 0 : heard->second.frameIndex);
}

bool OnlinePlayerInfoManager::IsPlayerTempLostConnection(int64_t playerId) const {
    return !_heartBeats.contains(playerId) || HasPlayerLeft(playerId) ||
           GetPlayerLostFrames(playerId) > MostSilentFrames;
}

bool OnlinePlayerInfoManager::HasPlayerLeft(int64_t playerId) const {
    const bool isPatient = !_setup.IsRemoteServer() || _patience == 0 || GetPlayerLostFrames(playerId) <= _patience;
    return HasPlayerLeftForGood(playerId) || !isPatient;
}

bool OnlinePlayerInfoManager::HasPlayerLeftForGood(int64_t playerId) const {
    const auto heard = _heartBeats.find(playerId);
    return heard != _heartBeats.end() && heard->second.isFarewell;
}

std::optional<PlayerBasicInfo> OnlinePlayerInfoManager::GetPlayerBasicInfo(int64_t playerId) const {
    const auto heard = _heartBeats.find(playerId);
    if (heard == _heartBeats.end()) return {};
    return heard->second.info;
}

void OnlinePlayerInfoManager::OnFixedUpdate(Fix, Fix) {
    const int frameIndex = _frames.CurrentFrameIndex();
    _isDue |= frameIndex % FramesBetweenHeartBeats == _setup.PlayerIndex();
    if (!_isDue || _frames.IsCatchingFrame()) return;  // The heartbeat waits until the device has caught up.
    _isDue = false;
    const PlayerBasicInfo scores = OwnScores();
    _orders.Send(HeartBeat{.frameIndex = frameIndex,
                           .buildingScore = scores.BuildingScore,
                           .battleUnitScore = scores.BattleScore,
                           .resourceScore = scores.ResourceScore},
                 {});
}

void OnlinePlayerInfoManager::AddToHash(StateHash& hash) const { hash.Shared("heartBeats", _heartBeats); }

// Ignores heartbeats with the index of a future frame, because they would hide that a player is silent.
void OnlinePlayerInfoManager::RecordPlayerHeartBeat(const HeartBeat& heartBeat) {
    PlayerHeartBeat& last = _heartBeats[heartBeat.playerId];
    if (heartBeat.frameIndex == Farewell) last.isFarewell = true;
    if (heartBeat.frameIndex < last.frameIndex || heartBeat.frameIndex > _frames.CurrentFrameIndex()) return;
    last.frameIndex = heartBeat.frameIndex;
    last.info = {heartBeat.buildingScore, heartBeat.battleUnitScore, heartBeat.resourceScore};
}

PlayerBasicInfo OnlinePlayerInfoManager::OwnScores() const {
    PlayerBasicInfo scores = {.ResourceScore = _stock.GetResourceScore()};
    for (const BuildingDao* building : _buildings.GetBuildingList())
        scores.BuildingScore += building->config->property_config.gain_exp;
    for (const SoldierGroupDao* group : _army.GetPlayerSoldierGroupList())
        scores.BattleScore += group->level * group->CountAtLevel();
    for (const DefenceTowerDao* tower : _army.GetPlayerDefenceTowerDaoList())
        scores.BattleScore += tower->level * tower->buildingCount;
    return scores;
}

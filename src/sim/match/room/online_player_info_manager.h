#pragma once

#include <map>
#include <optional>

#include "sim/commands/player_commands.h"
#include "sim/core/controller_basic.h"

class BuildingModel;
class FrameSyncService;
class ResourceModel;
class SentOrders;
class SoldierModel;

struct PlayerBasicInfo {
    int BuildingScore = 0;
    int BattleScore = 0;
    int ResourceScore = 0;
    RECORD(PlayerBasicInfo, BuildingScore, BattleScore, ResourceScore)
};

struct PlayerHeartBeat {
    int64_t frameIndex = 0;
    PlayerBasicInfo info;
    bool isFarewell = false;
    RECORD(PlayerHeartBeat, frameIndex, info, isFarewell)
};

// The players' heartbeats. They travel in frames, so all devices agree on who is silent.
class OnlinePlayerInfoManager : public ControllerBasic {
public:
    // When a player has left for good, the room sends a last heartbeat for him, with this frame index.
    static constexpr int64_t Farewell = -1;

    explicit OnlinePlayerInfoManager(Scope& match);

    // The frames since the player's last heartbeat, or since the start if there was none.
    int64_t GetPlayerLostFrames(int64_t playerId) const;
    bool IsPlayerTempLostConnection(int64_t playerId) const;

    // Whether the player has left for good or has been silent for too long. A silent player may still come back.
    bool HasPlayerLeft(int64_t playerId) const;
    bool HasPlayerLeftForGood(int64_t playerId) const;
    std::optional<PlayerBasicInfo> GetPlayerBasicInfo(int64_t playerId) const;
    const std::map<int64_t, PlayerHeartBeat>& GetPlayerHeartBeatDic() const { return _heartBeats; }  // By player id.

    void OnFixedUpdate(Fix currentTime, Fix deltaTime) override;
    void AddToHash(StateHash& hash) const override;

private:
    void RecordPlayerHeartBeat(const HeartBeat& heartBeat);
    PlayerBasicInfo OwnScores() const;

    SentOrders& _orders;
    const FrameSyncService& _frames;
    const BuildingModel& _buildings;
    const ResourceModel& _stock;
    const SoldierModel& _army;
    const int _patience;  // In frames. 0: waits forever.
    std::map<int64_t, PlayerHeartBeat> _heartBeats;
    bool _isDue = false;
};

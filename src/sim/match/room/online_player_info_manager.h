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

// The latest that was heard of a player.
struct PlayerHeartBeat {
    int64_t frameIndex = 0;  // At which he sent it.
    PlayerBasicInfo info;
    bool isFarewell = false;
    RECORD(PlayerHeartBeat, frameIndex, info, isFarewell)
};

// Every player of an online match puts a heartbeat with his scores into the frames, once in ten. So all know from the
// frames alone, and alike, how long each has been silent.
class OnlinePlayerInfoManager : public ControllerBasic {
public:
    // The frame of a heartbeat by which the room says that its player has left for good.
    static constexpr int64_t Farewell = -1;

    explicit OnlinePlayerInfoManager(Scope& match);

    // Frames since his last heartbeat; none was heard of a stranger.
    int64_t GetPlayerLostFrames(int64_t playerId) const;
    bool IsPlayerTempLostConnection(int64_t playerId) const;

    // For good, or he has been silent for so long that nobody waits for him. Then he may still come back.
    bool HasPlayerLeft(int64_t playerId) const;
    bool HasPlayerLeftForGood(int64_t playerId) const;
    std::optional<PlayerBasicInfo> GetPlayerBasicInfo(int64_t playerId) const;
    const std::map<int64_t, PlayerHeartBeat>& GetPlayerHeartBeatDic() const { return _heartBeats; }  // By player.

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
    const int _patience;  // In frames; 0: without end.
    std::map<int64_t, PlayerHeartBeat> _heartBeats;
    bool _isDue = false;  // The local player's heartbeat.
};

#pragma once

#include <optional>
#include <string>
#include <vector>

#include "sim/commands/sync_command.h"
#include "sim/math/vectord.h"

// The commands and messages of players. SYNC_COMMAND connects a record to its SyncMessage, which has the same name, and
// to a message in syncCommand.proto, which has the same fields.
//
// A new command also needs a number in sync_message.h and a handler. If it is for matches with other players, add it to
// command_sender.cpp, and check that server/rooms/command_rules.cpp allows it.

// clang-format off: it does not know this macro.
#define SYNC_COMMAND(Type, ArgumentMessage, ...)                  \
    static constexpr SyncMessage Id = SyncMessage::Type;          \
    static constexpr std::string_view Message = #ArgumentMessage; \
    RECORD(Type, __VA_ARGS__)
// clang-format on

struct ResPair {
    int32_t id = 0;
    int32_t count = 0;
    RECORD(ResPair, id, count)
};

// The players' actions. In a battle, they stay on the player's own device.

struct AddBuilding {
    int64_t playerId = 0;
    int32_t configId = 0;
    TileIndex index;
    SYNC_COMMAND(AddBuilding, AddBuildingArg, playerId, configId, index)
};

struct AddBuildingList {
    int64_t playerId = 0;
    int32_t configId = 0;
    std::vector<TileIndex> indexList;
    SYNC_COMMAND(AddBuildingList, AddBuildingListArg, playerId, configId, indexList)
};

struct RepairBuildingList {
    int64_t playerId = 0;
    std::vector<TileIndex> indexList;
    SYNC_COMMAND(RepairBuildingList, RepairBuildingListArg, playerId, indexList)
};

struct RemoveBuildingList {
    int64_t playerId = 0;
    std::vector<TileIndex> indexList;
    SYNC_COMMAND(RemoveBuildingList, RemoveBuildingListArg, playerId, indexList)
};

struct UpgradeBuildingList {
    int64_t playerId = 0;
    std::vector<TileIndex> indexList;
    SYNC_COMMAND(UpgradeBuildingList, UpgradeBuildingListArg, playerId, indexList)
};

struct UnlockTileList {
    int64_t playerId = 0;
    std::string key;
    int32_t cost = 0;
    std::vector<TileIndex> indexList;
    SYNC_COMMAND(UnlockTileList, UnlockTileListArg, playerId, key, cost, indexList)
};

struct AddSoldierGroup {
    int64_t playerId = 0;
    int32_t configId = 0;
    int32_t leaderNameId = 0;
    SYNC_COMMAND(AddSoldierGroup, AddSoldierGroupArg, playerId, configId, leaderNameId)
};

struct SetSoldierTarget {
    int32_t soldierId = 0;
    TileIndex targetIndex;
    int64_t playerId = 0;
    SYNC_COMMAND(SetSoldierTarget, SetSoldierTargetArg, soldierId, targetIndex, playerId)
};

struct UpgradeSoldierGroup {
    int64_t playerId = 0;
    int32_t groupId = 0;
    SYNC_COMMAND(UpgradeSoldierGroup, UpgradeSoldierGroupArg, playerId, groupId)
};

struct UnlockLab {
    int64_t playerId = 0;
    std::string key;
    SYNC_COMMAND(UnlockLab, UnlockLabArg, playerId, key)
};

struct UnlockDefenceTower {
    int64_t playerId = 0;
    std::string key;
    SYNC_COMMAND(UnlockDefenceTower, UnlockDefenceTowerArg, playerId, key)
};

struct UpgradeDefenceTower {
    int64_t playerId = 0;
    std::string key;
    SYNC_COMMAND(UpgradeDefenceTower, UpgradeDefenceTowerArg, playerId, key)
};

struct AddHeroBuff {
    int64_t playerId = 0;
    int32_t id = 0;
    std::optional<std::string> target;
    std::optional<std::string> tag;
    SYNC_COMMAND(AddHeroBuff, AddHeroBuffArg, playerId, id, target, tag)
};

struct RemoveNaturalResource {
    int64_t playerId = 0;
    TileIndex index;
    SYNC_COMMAND(RemoveNaturalResource, RemoveNaturalResourceArg, playerId, index)
};

struct AskForResource {
    int64_t playerId = 0;
    std::string key;
    int32_t count = 0;
    SYNC_COMMAND(AskForResource, AskForResourceArg, playerId, key, count)
};

struct ReplyAskForResource {
    int64_t playerId = 0;
    int64_t targetPlayerId = 0;
    bool give = false;
    SYNC_COMMAND(ReplyAskForResource, ReplyAskForResourceArg, playerId, targetPlayerId, give)
};

struct GiveResource {
    int64_t playerId = 0;
    int64_t targetPlayerId = 0;
    std::string key;
    int32_t count = 0;
    SYNC_COMMAND(GiveResource, GiveResourceArg, playerId, targetPlayerId, key, count)
};

struct ClickMilitaryButton {
    int64_t playerId = 0;
    SYNC_COMMAND(ClickMilitaryButton, ClickMilitaryButtonArg, playerId)
};

struct OpenLabSelectionPanel {
    int64_t playerId = 0;
    SYNC_COMMAND(OpenLabSelectionPanel, OpenLabSelectionPanelArg, playerId)
};

struct UseSoldierLevelUpContent {
    int64_t playerId = 0;
    SYNC_COMMAND(UseSoldierLevelUpContent, UseSoldierLevelUpContentArg, playerId)
};

struct UseLabLevelUpContent {
    int64_t playerId = 0;
    SYNC_COMMAND(UseLabLevelUpContent, UseLabLevelUpContentArg, playerId)
};

// Takes the resources that a level-up offers as one of its choices.
struct TakeResourcesCard {
    int64_t playerId = 0;
    SYNC_COMMAND(TakeResourcesCard, TakeResourcesCardArg, playerId)
};

struct TakeBuildingCountCard {
    int64_t playerId = 0;
    std::string key;  // The key of the building.
    SYNC_COMMAND(TakeBuildingCountCard, TakeBuildingCountCardArg, playerId, key)
};

struct PayForTrainSoldier {
    int64_t playerId = 0;
    SYNC_COMMAND(PayForTrainSoldier, PayForTrainSoldierArg, playerId)
};

struct AddBuff {
    int64_t playerId = 0;
    int32_t buffId = 0;
    SYNC_COMMAND(AddBuff, ChangeGameBuffArg, playerId, buffId)
};

struct RemoveBuff {
    int64_t playerId = 0;
    int32_t buffId = 0;
    SYNC_COMMAND(RemoveBuff, ChangeGameBuffArg, playerId, buffId)
};

struct CutInLine {
    int64_t playerId = 0;
    TileIndex index;
    SYNC_COMMAND(CutInLine, CutInLineArg, playerId, index)
};

struct ChooseBossEvent {
    int64_t playerId = 0;
    int32_t waveId = 0;
    int32_t offer = 0;  // The index of the offer in the wave.
    SYNC_COMMAND(ChooseBossEvent, ChooseBossEventArg, playerId, waveId, offer)
};

struct SkipToBattle {
    int64_t playerId = 0;
    int32_t waveId = 0;
    SYNC_COMMAND(SkipToBattle, SkipToBattleArg, playerId, waveId)
};

// Damages a building as an enemy would. Only works in matches that a script runs.
struct HitBuilding {
    int64_t playerId = 0;
    TileIndex index;
    int32_t damage = 0;
    SYNC_COMMAND(HitBuilding, HitBuildingArg, playerId, index, damage)
};

// For developers: the state of the match on one device, for FrameComparison.
struct DebugUploadFrameInfo {
    int64_t playerId = 0;
    int32_t headquarterHealth = 0;
    int32_t totalBuildingHealth = 0;
    int32_t totalSoldierHealth = 0;
    SYNC_COMMAND(DebugUploadFrameInfo, DebugUploadFrameInfoArg, playerId, headquarterHealth, totalBuildingHealth,
                 totalSoldierHealth)
};

// Commands of lessons, handled by LessonController.

struct GrantResources {
    int64_t playerId = 0;
    std::vector<ResPair> resourceList;  // A negative count takes resources away.
    SYNC_COMMAND(GrantResources, RecordAddResourceArg, playerId, resourceList)
};

struct RaiseBuildingCount {
    int64_t playerId = 0;
    std::string key;  // The player may build one more building with this key.
    SYNC_COMMAND(RaiseBuildingCount, TakeBuildingCountCardArg, playerId, key)
};

struct EnemyCount {
    int32_t id = 0;
    int32_t count = 0;
    RECORD(EnemyCount, id, count)
};

struct SpawnEnemies {
    int64_t playerId = 0;
    std::vector<EnemyCount> enemies;
    TileIndex start;
    // The enemies fill the rectangle from `start` to `end`. If both are the same tile, they fill a wide band from there
    // to the end of the map.
    TileIndex end;
    int32_t countPerTroop = 0;
    int32_t intervalMs = 0;  // Between two troops.
    bool idle = false;       // The enemies stand still until WakeUpEnemies.
    SYNC_COMMAND(SpawnEnemies, SpawnEnemiesArg, playerId, enemies, start, end, countPerTroop, intervalMs, idle)
};

struct WakeUpEnemies {
    int64_t playerId = 0;
    SYNC_COMMAND(WakeUpEnemies, WakeUpEnemiesArg, playerId)
};

struct SetSoldierGroupLevel {
    int64_t playerId = 0;
    int32_t groupId = 0;
    int32_t level = 0;
    SYNC_COMMAND(SetSoldierGroupLevel, SetSoldierGroupLevelArg, playerId, groupId, level)
};

struct SetBuildDurationRate {
    int64_t playerId = 0;
    int64_t rateRaw = 0;  // The raw value of a Fix.
    SYNC_COMMAND(SetBuildDurationRate, SetBuildDurationRateArg, playerId, rateRaw)
};

struct HalveBuildDurations {
    int64_t playerId = 0;
    bool halves = false;
    SYNC_COMMAND(HalveBuildDurations, HalveBuildDurationsArg, playerId, halves)
};

// In a battle, players tell each other about their towns and cards with these commands.

struct BuildingAdded {
    int64_t playerId = 0;
    int32_t configId = 0;
    TileIndex index;
    SYNC_COMMAND(BuildingAdded, AddBuildingArg, playerId, configId, index)
};

struct BuildingListRemoved {
    int64_t playerId = 0;
    std::vector<TileIndex> indexList;
    SYNC_COMMAND(BuildingListRemoved, RemoveBuildingListArg, playerId, indexList)
};

struct BuildingDamaged {
    int64_t playerId = 0;
    TileIndex index;
    SYNC_COMMAND(BuildingDamaged, BuildingStateChangeArg, playerId, index)
};

struct BuildingRecovered {
    int64_t playerId = 0;
    TileIndex index;
    SYNC_COMMAND(BuildingRecovered, BuildingStateChangeArg, playerId, index)
};

struct AddBattleCardToPlayingList {
    int64_t playerId = 0;
    int32_t cardId = 0;
    SYNC_COMMAND(AddBattleCardToPlayingList, AddBattleCardToPlayingArg, playerId, cardId)
};

struct RemoveBattleCardFromPlayingList {
    int64_t playerId = 0;
    SYNC_COMMAND(RemoveBattleCardFromPlayingList, RemoveBattleCardFromPlayingArg, playerId)
};

struct SyncResourceList {
    int64_t playerId = 0;
    std::vector<ResPair> resourceList;
    SYNC_COMMAND(SyncResourceList, SyncResourceListArg, playerId, resourceList)
};

// In matches with other players, each device reports its player's gains, scores and experience with these commands.

struct RecordAddResource {
    int64_t playerId = 0;
    std::vector<ResPair> resourceList;
    SYNC_COMMAND(RecordAddResource, RecordAddResourceArg, playerId, resourceList)
};

struct HeartBeat {
    int64_t playerId = 0;
    int64_t frameIndex = 0;
    int32_t buildingScore = 0;
    int32_t battleUnitScore = 0;
    int32_t resourceScore = 0;
    SYNC_COMMAND(HeartBeat, HeartBeatArg, playerId, frameIndex, buildingScore, battleUnitScore, resourceScore)
};

struct SyncTotalExp {
    int64_t playerId = 0;
    int64_t expFixRaw = 0;
    SYNC_COMMAND(SyncTotalExp, SyncTotalExpArg, playerId, expFixRaw)
};

// Messages between players, sent outside the frames. `playerId` is the sender.

struct SendChatMessage {
    int64_t playerId = 0;
    std::string message;
    SYNC_COMMAND(SendChatMessage, ChatMessageArg, playerId, message)
};

struct SyncEnemyPos {
    int64_t playerId = 0;
    std::string data;  // A byte for each cell of the sender's map of enemies.
    SYNC_COMMAND(SyncEnemyPos, SyncEnemyPosArg, playerId, data)
};

struct SendRoomSignal {
    int64_t playerId = 0;
    int32_t signalId = 0;
    TileIndex index;
    SYNC_COMMAND(SendRoomSignal, RoomSignalArg, playerId, signalId, index)
};

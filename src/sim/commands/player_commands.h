#pragma once

#include <optional>
#include <string>
#include <vector>

#include "sim/commands/sync_command.h"
#include "sim/math/vectord.h"

// Everything that players can command or tell each other. Commands (commands.h) sends these records, fills in who sent
// them, and calls the one who handles them. Each has its number and a message of syncCommand.proto, which has fields of
// the same names.
//
// To add one: a message in syncCommand.proto, a record here, and a handler where it takes effect.

// clang-format off: it does not know this macro.
#define SYNC_COMMAND(number, Type, ArgumentMessage, ...)          \
    static constexpr SyncMessage Id = SyncMessage(number);        \
    static constexpr std::string_view Message = #ArgumentMessage; \
    RECORD(Type, __VA_ARGS__)
// clang-format on

struct ResPair {
    int32_t id = 0;  // Of the resource.
    int32_t count = 0;
    RECORD(ResPair, id, count)
};

// What a player does. In a battle these stay on his own device.

struct AddBuilding {
    int64_t playerId = 0;
    int32_t configId = 0;
    TileIndex index;
    SYNC_COMMAND(0, AddBuilding, AddBuildingArg, playerId, configId, index)
};

struct AddBuildingList {
    int64_t playerId = 0;
    int32_t configId = 0;
    std::vector<TileIndex> indexList;
    SYNC_COMMAND(1, AddBuildingList, AddBuildingListArg, playerId, configId, indexList)
};

struct RepairBuildingList {
    int64_t playerId = 0;
    std::vector<TileIndex> indexList;
    SYNC_COMMAND(2, RepairBuildingList, RepairBuildingListArg, playerId, indexList)
};

struct RemoveBuildingList {
    int64_t playerId = 0;
    std::vector<TileIndex> indexList;
    SYNC_COMMAND(3, RemoveBuildingList, RemoveBuildingListArg, playerId, indexList)
};

struct UpgradeBuildingList {
    int64_t playerId = 0;
    std::vector<TileIndex> indexList;
    SYNC_COMMAND(4, UpgradeBuildingList, UpgradeBuildingListArg, playerId, indexList)
};

struct UnlockTileList {
    int64_t playerId = 0;
    std::string key;
    int32_t cost = 0;
    std::vector<TileIndex> indexList;
    SYNC_COMMAND(5, UnlockTileList, UnlockTileListArg, playerId, key, cost, indexList)
};

struct AddSoldierGroup {
    int64_t playerId = 0;
    int32_t configId = 0;
    int32_t leaderNameId = 0;
    SYNC_COMMAND(6, AddSoldierGroup, AddSoldierGroupArg, playerId, configId, leaderNameId)
};

struct SetSoldierTarget {
    int32_t soldierId = 0;
    TileIndex targetIndex;
    int64_t playerId = 0;
    SYNC_COMMAND(7, SetSoldierTarget, SetSoldierTargetArg, soldierId, targetIndex, playerId)
};

struct UpgradeSoldierGroup {
    int64_t playerId = 0;
    int32_t groupId = 0;
    SYNC_COMMAND(8, UpgradeSoldierGroup, UpgradeSoldierGroupArg, playerId, groupId)
};

struct UnlockLab {
    int64_t playerId = 0;
    std::string key;
    SYNC_COMMAND(9, UnlockLab, UnlockLabArg, playerId, key)
};

struct UnlockDefenceTower {
    int64_t playerId = 0;
    std::string key;
    SYNC_COMMAND(10, UnlockDefenceTower, UnlockDefenceTowerArg, playerId, key)
};

struct UpgradeDefenceTower {
    int64_t playerId = 0;
    std::string key;
    SYNC_COMMAND(11, UpgradeDefenceTower, UpgradeDefenceTowerArg, playerId, key)
};

struct AddHeroBuff {
    int64_t playerId = 0;
    int32_t id = 0;
    std::optional<std::string> target;
    std::optional<std::string> tag;
    SYNC_COMMAND(12, AddHeroBuff, AddHeroBuffArg, playerId, id, target, tag)
};

struct RemoveNaturalResource {
    int64_t playerId = 0;
    TileIndex index;
    SYNC_COMMAND(13, RemoveNaturalResource, RemoveNaturalResourceArg, playerId, index)
};

struct AskForResource {
    int64_t playerId = 0;
    std::string key;
    int32_t count = 0;
    SYNC_COMMAND(18, AskForResource, AskForResourceArg, playerId, key, count)
};

struct ReplyAskForResource {
    int64_t playerId = 0;
    int64_t targetPlayerId = 0;
    bool give = false;
    SYNC_COMMAND(19, ReplyAskForResource, ReplyAskForResourceArg, playerId, targetPlayerId, give)
};

struct GiveResource {
    int64_t playerId = 0;
    int64_t targetPlayerId = 0;
    std::string key;
    int32_t count = 0;
    SYNC_COMMAND(20, GiveResource, GiveResourceArg, playerId, targetPlayerId, key, count)
};

struct ClickMilitaryButton {
    int64_t playerId = 0;
    SYNC_COMMAND(21, ClickMilitaryButton, ClickMilitaryButtonArg, playerId)
};

struct OpenLabSelectionPanel {
    int64_t playerId = 0;
    SYNC_COMMAND(22, OpenLabSelectionPanel, OpenLabSelectionPanelArg, playerId)
};

struct UseSoldierLevelUpContent {
    int64_t playerId = 0;
    SYNC_COMMAND(23, UseSoldierLevelUpContent, UseSoldierLevelUpContentArg, playerId)
};

struct UseLabLevelUpContent {
    int64_t playerId = 0;
    SYNC_COMMAND(24, UseLabLevelUpContent, UseLabLevelUpContentArg, playerId)
};

struct PayForTrainSoldier {
    int64_t playerId = 0;
    SYNC_COMMAND(25, PayForTrainSoldier, PayForTrainSoldierArg, playerId)
};

struct AddBuff {
    int64_t playerId = 0;
    int32_t buffId = 0;
    SYNC_COMMAND(26, AddBuff, ChangeGameBuffArg, playerId, buffId)
};

struct RemoveBuff {
    int64_t playerId = 0;
    int32_t buffId = 0;
    SYNC_COMMAND(27, RemoveBuff, ChangeGameBuffArg, playerId, buffId)
};

struct CutInLine {
    int64_t playerId = 0;
    TileIndex index;
    SYNC_COMMAND(28, CutInLine, CutInLineArg, playerId, index)
};

// For tools that try the match out: an enemy's blow. No game handles it.
struct HitBuilding {
    int64_t playerId = 0;
    TileIndex index;
    int32_t damage = 0;
    SYNC_COMMAND(203, HitBuilding, HitBuildingArg, playerId, index, damage)
};

// What players in a battle tell of their towns.

struct BuildingAdded {
    int64_t playerId = 0;
    int32_t configId = 0;
    TileIndex index;
    SYNC_COMMAND(1000, BuildingAdded, AddBuildingArg, playerId, configId, index)
};

struct BuildingListRemoved {
    int64_t playerId = 0;
    std::vector<TileIndex> indexList;
    SYNC_COMMAND(1001, BuildingListRemoved, RemoveBuildingListArg, playerId, indexList)
};

struct BuildingDamaged {
    int64_t playerId = 0;
    TileIndex index;
    SYNC_COMMAND(1002, BuildingDamaged, BuildingStateChangeArg, playerId, index)
};

struct BuildingRecovered {
    int64_t playerId = 0;
    TileIndex index;
    SYNC_COMMAND(1003, BuildingRecovered, BuildingStateChangeArg, playerId, index)
};

struct AddBattleCardToPlayingList {
    int64_t playerId = 0;
    int32_t cardId = 0;
    SYNC_COMMAND(1004, AddBattleCardToPlayingList, AddBattleCardToPlayingArg, playerId, cardId)
};

struct RemoveBattleCardFromPlayingList {
    int64_t playerId = 0;
    SYNC_COMMAND(1005, RemoveBattleCardFromPlayingList, RemoveBattleCardFromPlayingArg, playerId)
};

struct SyncResourceList {
    int64_t playerId = 0;
    std::vector<ResPair> resourceList;
    SYNC_COMMAND(1006, SyncResourceList, SyncResourceListArg, playerId, resourceList)
};

// What every peer keeps of the others.

struct RecordAddResource {
    int64_t playerId = 0;
    std::vector<ResPair> resourceList;
    SYNC_COMMAND(2001, RecordAddResource, RecordAddResourceArg, playerId, resourceList)
};

struct HeartBeat {
    int64_t playerId = 0;
    int64_t frameIndex = 0;
    int32_t buildingScore = 0;
    int32_t battleUnitScore = 0;
    int32_t resourceScore = 0;
    SYNC_COMMAND(2002, HeartBeat, HeartBeatArg, playerId, frameIndex, buildingScore, battleUnitScore, resourceScore)
};

// What travels outside the frames, to one player of the room or to all.

struct SendChatMessage {
    int64_t playerId = 0;
    std::string message;
    SYNC_COMMAND(3000, SendChatMessage, ChatMessageArg, playerId, message)
};

struct SyncEnemyPos {
    int64_t playerId = 0;
    std::string data;  // A byte for each cell of the sender's map of enemies.
    SYNC_COMMAND(3001, SyncEnemyPos, SyncEnemyPosArg, playerId, data)
};

struct SyncTotalExp {
    int64_t playerId = 0;
    int64_t expFixRaw = 0;
    SYNC_COMMAND(3002, SyncTotalExp, SyncTotalExpArg, playerId, expFixRaw)
};

struct SendRoomSignal {
    int64_t playerId = 0;
    int32_t signalId = 0;
    TileIndex index;
    SYNC_COMMAND(3003, SendRoomSignal, RoomSignalArg, playerId, signalId, index)
};

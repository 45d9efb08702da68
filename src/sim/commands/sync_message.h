#pragma once

#include <cstdint>
#include <string>

// The commands' numbers on the wire. They never change.
// The thousands digit decides how a command travels, except for SyncTotalExp. See KindOf in commands.cpp.
#define SYNC_MESSAGES(ENTRY)                     \
    ENTRY(AddBuilding, 0)                        \
    ENTRY(AddBuildingList, 1)                    \
    ENTRY(RepairBuildingList, 2)                 \
    ENTRY(RemoveBuildingList, 3)                 \
    ENTRY(UpgradeBuildingList, 4)                \
    ENTRY(UnlockTileList, 5)                     \
    ENTRY(AddSoldierGroup, 6)                    \
    ENTRY(SetSoldierTarget, 7)                   \
    ENTRY(UpgradeSoldierGroup, 8)                \
    ENTRY(UnlockLab, 9)                          \
    ENTRY(UnlockDefenceTower, 10)                \
    ENTRY(UpgradeDefenceTower, 11)               \
    ENTRY(AddHeroBuff, 12)                       \
    ENTRY(RemoveNaturalResource, 13)             \
    ENTRY(AskForResource, 18)                    \
    ENTRY(ReplyAskForResource, 19)               \
    ENTRY(GiveResource, 20)                      \
    ENTRY(ClickMilitaryButton, 21)               \
    ENTRY(OpenLabSelectionPanel, 22)             \
    ENTRY(UseSoldierLevelUpContent, 23)          \
    ENTRY(UseLabLevelUpContent, 24)              \
    ENTRY(PayForTrainSoldier, 25)                \
    ENTRY(AddBuff, 26)                           \
    ENTRY(RemoveBuff, 27)                        \
    ENTRY(CutInLine, 28)                         \
    ENTRY(ChooseBossEvent, 29)                   \
    ENTRY(SkipToBattle, 30)                      \
    ENTRY(TakeResourcesCard, 31)                 \
    ENTRY(TakeBuildingCountCard, 32)             \
    ENTRY(GrantResources, 40)                    \
    ENTRY(RaiseBuildingCount, 41)                \
    ENTRY(SpawnEnemies, 42)                      \
    ENTRY(WakeUpEnemies, 43)                     \
    ENTRY(SetSoldierGroupLevel, 44)              \
    ENTRY(SetBuildDurationRate, 45)              \
    ENTRY(HalveBuildDurations, 46)               \
    ENTRY(Debug, 200)                            \
    ENTRY(DebugTestFrameSync, 201)               \
    ENTRY(DebugUploadFrameInfo, 202)             \
    ENTRY(HitBuilding, 203)                      \
    ENTRY(BuildingAdded, 1000)                   \
    ENTRY(BuildingListRemoved, 1001)             \
    ENTRY(BuildingDamaged, 1002)                 \
    ENTRY(BuildingRecovered, 1003)               \
    ENTRY(AddBattleCardToPlayingList, 1004)      \
    ENTRY(RemoveBattleCardFromPlayingList, 1005) \
    ENTRY(SyncResourceList, 1006)                \
    ENTRY(RecordAddResource, 2001)               \
    ENTRY(HeartBeat, 2002)                       \
    ENTRY(SendChatMessage, 3000)                 \
    ENTRY(SyncEnemyPos, 3001)                    \
    ENTRY(SyncTotalExp, 3002)                    \
    ENTRY(SendRoomSignal, 3003)

// For the arguments of each command, see player_commands.h.
enum class SyncMessage : int16_t {
#define SYNC_MESSAGE_ENUMERATOR(name, number) name = number,
    SYNC_MESSAGES(SYNC_MESSAGE_ENUMERATOR)
#undef SYNC_MESSAGE_ENUMERATOR
};

std::string ToString(SyncMessage message);

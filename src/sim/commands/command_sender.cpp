#include "sim/commands/command_sender.h"

#include "sim/commands/command_message.h"
#include "sim/commands/player_commands.h"

namespace {

template <typename... Commands>
std::optional<int64_t> SenderAmong(const SyncCommand& command) {
    std::optional<int64_t> sender;
    const auto read = [&]<typename Command>() {
        if (command.message != Command::Id) return;
        if (const auto arguments = CommandMessage::FromBytes<Command>(command.args)) sender = arguments->playerId;
    };
    (read.template operator()<Commands>(), ...);
    return sender;
}

}  // namespace

std::optional<int64_t> SenderOf(const SyncCommand& command) {
    return SenderAmong<AddBuilding, AddBuildingList, RepairBuildingList, RemoveBuildingList, UpgradeBuildingList,
                       UnlockTileList, AddSoldierGroup, SetSoldierTarget, UpgradeSoldierGroup, UnlockLab,
                       UnlockDefenceTower, UpgradeDefenceTower, AddHeroBuff, RemoveNaturalResource, AskForResource,
                       ReplyAskForResource, GiveResource, ClickMilitaryButton, OpenLabSelectionPanel,
                       UseSoldierLevelUpContent, UseLabLevelUpContent, TakeResourcesCard, TakeBuildingCountCard,
                       PayForTrainSoldier, AddBuff, RemoveBuff, CutInLine, ChooseBossEvent, SkipToBattle,
                       DebugUploadFrameInfo, BuildingAdded, BuildingListRemoved, BuildingDamaged, BuildingRecovered,
                       AddBattleCardToPlayingList, RemoveBattleCardFromPlayingList, SyncResourceList, RecordAddResource,
                       HeartBeat, SendChatMessage, SyncEnemyPos, SyncTotalExp, SendRoomSignal>(command);
}

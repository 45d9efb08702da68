/*
 * Finds out which player a command names as its sender. The command's id is compared with a fixed
 * list of command types, and for the matching type the player's id is read from the bytes. The
 * result is null if the type is not in the list or if its bytes can't be parsed.
 */
#include "sim/commands/command_sender.h"

#include "sim/commands/command_message.h"
#include "sim/commands/player_commands.h"

namespace {

// Holds only the sender of a command, so that its other fields are not copied.
template <typename Command>
struct SenderIn {
    // Fields match by name, so the protobuf message needs a field called `playerId` as well.
    int64_t playerId = 0;
    static constexpr std::string_view Message = Command::Message;
    RECORD(SenderIn, playerId)
};

template <typename... Commands>
std::optional<int64_t> SenderAmong(const SyncCommand& command) {
    std::optional<int64_t> sender;
    // Runs once for each type in the list, and returns at once unless the id matches. `sender`
    // stays null if no type does.
    const auto readAs = [&]<typename Command>() {
        if (command.message != Command::Id) return;
        if (const auto read = CommandMessage::FromBytes<SenderIn<Command>>(command.args)) sender = read->playerId;
    };
    (readAs.template operator()<Commands>(), ...);
    return sender;
}

}  // namespace

// A new command with a `playerId` must be added here, or its sender stays unknown. Listing one
// without that field makes the first such command throw AbsentError.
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

#include "server/rooms/battle_record.h"

#include <algorithm>

#include "sim/commands/command_message.h"
#include "sim/commands/player_commands.h"
#include "sim/match/room/online_player_info_manager.h"

namespace {

constexpr int FirstCheck = 30;
constexpr int SilenceOfTheFallen = 21;

template <typename Command, typename Action>
void IfIs(const SyncCommand& command, Action action) {
    if (command.message != Command::Id) return;
    if (const auto read = CommandMessage::FromBytes<Command>(command.args)) action(*read);
}

}  // namespace

void BattleRecord::Note(const SyncCommand& ownCommand, int frame) {
    const bool stood = _state == State::Stands;
    IfIs<HeartBeat>(ownCommand, [this](const HeartBeat& heartBeat) {
        _hasLeft |= heartBeat.frameIndex == OnlinePlayerInfoManager::Farewell;
        _lastHeartBeat = std::max(_lastHeartBeat, heartBeat.frameIndex);
    });
    IfIs<BuildingAdded>(ownCommand, [this](const BuildingAdded& building) {
        if (!_headquarters) _headquarters = building.index;
        if (building.index == _headquarters && _state == State::Removed) _state = State::Stands;
    });
    IfIs<BuildingListRemoved>(ownCommand, [this](const BuildingListRemoved& removed) {
        if (_headquarters && std::ranges::count(removed.indexList, *_headquarters) > 0) _state = State::Removed;
    });
    IfIs<BuildingDamaged>(ownCommand, [this](const BuildingDamaged& damaged) {
        if (damaged.index == _headquarters && _state == State::Stands) _state = State::Damaged;
    });
    IfIs<BuildingRecovered>(ownCommand, [this](const BuildingRecovered& recovered) {
        if (recovered.index == _headquarters && _state == State::Damaged) _state = State::Stands;
    });
    if (stood && _state != State::Stands) _fellAt = frame;
}

bool BattleRecord::IsLostAt(int frame, int longestSilence) const {
    if (frame < FirstCheck || frame % 10 != 0) return false;
    const int64_t silence = frame - _lastHeartBeat;
    return _hasLeft || (longestSilence > 0 && silence > longestSilence) ||
           (_state != State::Stands && silence >= SilenceOfTheFallen);
}

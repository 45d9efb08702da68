/*
 * Follows one player's commands to learn whether his headquarters stands, when it fell and when he
 * was last heard from. IsLostAt combines these into a verdict.
 */
#include "sim/match/room/battle_record.h"

#include <algorithm>

#include "sim/commands/command_message.h"
#include "sim/match/room/online_player_info_manager.h"

void BattleRecord::Note(const SyncCommand& ownCommand, int frame) {
    const auto noteIf = [&]<typename Command>() {
        if (ownCommand.message != Command::Id) return;
        if (const auto read = CommandMessage::FromBytes<Command>(ownCommand.args)) Note(*read, frame);
    };
    noteIf.operator()<BuildingAdded>();
    noteIf.operator()<BuildingListRemoved>();
    noteIf.operator()<BuildingDamaged>();
    noteIf.operator()<BuildingRecovered>();
    noteIf.operator()<HeartBeat>();
}

// Restores a removed headquarters, but not a damaged one: BuildingRecovered does that.
void BattleRecord::Note(const BuildingAdded& building, int) {
    // The first building with configId 0 becomes the headquarters, and its index stays fixed from
    // then on.
    if (!_headquarters && building.configId == 0) _headquarters = building.index;
    if (building.index == _headquarters && _state == State::Removed) _state = State::Stands;
}

void BattleRecord::Note(const BuildingListRemoved& removed, int frame) {
    if (!_headquarters || std::ranges::count(removed.indexList, *_headquarters) == 0) return;
    // A damaged headquarters has already fallen, so its removal keeps the earlier frame: damaged
    // in 100 and removed in 130, it fell in 100.
    if (_state == State::Stands) _fellAt = frame;
    _state = State::Removed;
}

void BattleRecord::Note(const BuildingDamaged& damaged, int frame) {
    if (damaged.index != _headquarters || _state != State::Stands) return;
    _fellAt = frame;
    _state = State::Damaged;
}

void BattleRecord::Note(const BuildingRecovered& recovered, int) {
    if (recovered.index == _headquarters && _state == State::Damaged) _state = State::Stands;
}

void BattleRecord::Note(const HeartBeat& heartBeat, int) {
    _hasLeft |= heartBeat.frameIndex == OnlinePlayerInfoManager::Farewell;
    // A heartbeat that arrives out of order can't move the last one back.
    _lastHeartBeat = std::max(_lastHeartBeat, heartBeat.frameIndex);
}

bool BattleRecord::IsLostAt(int frame, int longestSilence) const {
    if (!IsCheckedAt(frame)) return false;
    // If the last heartbeat is from frame 99, the silence in frame 120 is 21, just enough for a
    // fallen player to lose.
    const int64_t silence = frame - _lastHeartBeat;
    return _hasLeft || (longestSilence > 0 && silence > longestSilence) || (FellAt() && silence >= SilenceOfTheFallen);
}

#include "server/rooms/room_match.h"

#include <algorithm>
#include <utility>

#include "engine/time/wall_clock.h"
#include "online/multiplayer/messages.pb.h"
#include "server/backend/shown_text.h"
#include "sim/commands/command_message.h"
#include "sim/commands/command_sender.h"
#include "sim/commands/player_commands.h"
#include "sim/match/room/online_player_info_manager.h"

namespace {

constexpr int64_t FrameInterval = 100;
// In milliseconds. A longer gap means that a member is silent, or that the server has slept.
constexpr int64_t LongestGap = 3000;
constexpr int MostSessions = 8;          // For each member.
constexpr size_t LongestMessage = 1024;  // In bytes, for a message between members.
constexpr int NumberSize = 4;            // In bytes. A message between members begins with its SyncMessage number.
constexpr int CostOfTelling = 2000;      // In bytes. What a message between members takes from its sender's allowance.
constexpr int MostCards = 300;           // For each member. A long match brings some dozens.
constexpr size_t MostChatLines = 30;     // The players' apps keep no more chat messages either.

// In bytes of missed frames.
constexpr size_t LongestAnswer = 16 * 1024;  // The game asks for the rest. A longer answer would delay its new frames.
// Other clients ask only once. A longer answer could not pass a line of 1 Mbit/s before they give up the connection.
constexpr size_t LongestForOtherClients = 100 * 1024;

// After this many bytes of frames, the journal of a battle gets new BattleNotes.
constexpr size_t MostWithoutNotes = 64 * 1024;

}  // namespace

RoomMatch::RoomMatch(const MatchBeginning& beginning, const RoomServerSettings& settings, int64_t now,
                     std::filesystem::path journal)
    : _room(beginning.room),
      _longestAnswer(beginning.rules.empty() ? LongestForOtherClients : LongestAnswer),
      _settings(settings),
      _lastCompany(now),
      _journal(std::move(journal)) {
    for (const PlayerInfo& player : _room.PlayerList) _members.emplace_back().playerId = player.PlayerId;
}

void RoomMatch::Restore(const MatchEvent& event) {
    for (Member& member : _members) {
        if (event.entered == member.playerId) member.hasEntered = true;
        if (event.excused == member.playerId) member.isExcused = true;
        if (event.left == member.playerId) member.hasLeft = true;
    }
    if (event.frame) RestoreFrame(*event.frame);
    if (event.notes) RestoreNotes(*event.notes);
}

void RoomMatch::RestoreFrame(std::span<const uint8_t> message) {
    const int frameIndex = RoomProtocol::ReadFrameIndex(message);
    if (frameIndex <= _lastKept || frameIndex > _lastKept + LongestUnkept)
        throw std::runtime_error("its frames are not in their order");
    _lastKept = frameIndex;
    if (frameIndex >= 0) _frames.Restore(message);
}

void RoomMatch::RestoreNotes(const BattleNotes& notes) {
    _newestFrame = notes.frame;
    for (size_t index = 0; index < _members.size(); ++index) {
        const auto& [record, isLost] = notes.members.at(index);
        _members[index].record = record;
        _members[index].isLost = isLost;
        _members[index].fellAt = record.FellAt().value_or(NeverFell);
    }
}

// Makes the empty frames that members may have received but the journal lacks, and continues after them.
void RoomMatch::GoOn(int64_t now) {
    if (_lastKept < -1) return;  // The match has not started.
    while (_frames.Newest() + 1 < _lastKept + LongestUnkept) _frames.Make();
    NoteRestoredFrames();
    _startedAt = now - FrameInterval * _frames.Newest();
}

// Thread-safe functions

const RoomMatch::Member* RoomMatch::Find(int64_t playerId) const {
    const auto member = std::ranges::find(_members, playerId, &Member::playerId);
    return member == _members.end() ? nullptr : &*member;
}

void RoomMatch::Leave(int64_t playerId) {
    for (Member& member : _members) {
        if (member.playerId != playerId) continue;
        _journal.Add({.left = playerId});
        member.hasLeft = true;
    }
}

bool RoomMatch::HasLeft(int64_t playerId) const {
    const Member* member = Find(playerId);
    return !member || member->hasLeft;
}

bool RoomMatch::Excuse(int64_t playerId) {
    const auto member = std::ranges::find(_members, playerId, &Member::playerId);
    if (member == _members.end() || member->hasEntered) return false;
    if (!member->isExcused.exchange(true)) _journal.Add({.excused = playerId});
    return true;
}

bool RoomMatch::IsLost(int64_t playerId) const {
    const Member* member = Find(playerId);
    return member && member->isLost;
}

std::optional<int> RoomMatch::FellAt(int64_t playerId) const {
    const Member* member = Find(playerId);
    const int frame = member ? member->fellAt.load() : NeverFell;
    return frame == NeverFell ? std::nullopt : std::optional(frame);
}

bool RoomMatch::IsOver() const { return _hasEnded || std::ranges::all_of(_members, &Member::IsAway); }

// Beginning and end

void RoomMatch::End() {
    if (IsOver()) _journal.Delete();  // A server that shuts down keeps the journal.
    _hasEnded = true;
    _frames = {};
    _chat.clear();
    for (Member& member : _members) {
        if (member.quota) member.quota->commandBytes -= std::exchange(member.commandBytes, 0);
    }
}

bool RoomMatch::TakesSession(size_t index) const {
    return StillPlays(index) && _members[index].sessions < MostSessions;
}

void RoomMatch::Connect(size_t index, MemberQuota& quota) {
    ++_members[index].sessions;
    _members[index].quota = &quota;
}

void RoomMatch::Disconnect(size_t index, const MemberLine& line) {
    --_members[index].sessions;
    if (_members[index].line == &line) _members[index].line = nullptr;
}

ErrorCode RoomMatch::Enter(size_t index, MemberLine& line, int64_t roomId, int memberCount) {
    if (roomId != _room.RoomId) return ErrorCode::UNKNOWN;
    if (size_t(memberCount) != _members.size()) return ErrorCode::NOT_EVERY_ONE_SAME_MEMBER_COUNT;
    Member& member = _members[index];
    if (member.line == &line) return ErrorCode::SUCCESS;
    if (member.line) member.line->isClosed = true;
    member.line = &line;
    if (!member.hasEntered.exchange(true)) _journal.Add({.entered = member.playerId});
    member.knowsStart = false;
    member.unheard = _chat;
    return ErrorCode::SUCCESS;
}

std::vector<int> RoomMatch::ReportLoading(size_t index, int progress, int64_t now) {
    Member& member = _members[index];
    member.progress = std::clamp(progress, 0, 100);
    if (member.progress == 100 && !_firstLoadedAt) _firstLoadedAt = now;
    StartIfDue(now);
    TellStart(member, now);

    std::vector<int> all;
    for (const Member& each : _members) all.push_back(each.progress);
    return all;
}

bool RoomMatch::HaveAllLoaded() const {
    return std::ranges::all_of(_members,
                               [](const Member& member) { return member.IsAway() || member.progress == 100; });
}

void RoomMatch::StartIfDue(int64_t now) {
    if (_startedAt || !_firstLoadedAt) return;
    if (!HaveAllLoaded() && now - *_firstLoadedAt < 1000 * _settings.loadingTimeout) return;
    _startedAt = now;
    KeepFrame({-1}, RoomProtocol::WriteFrame({-1}));
    for (Member& member : _members) TellStart(member, now);
}

// Tells a member that the match has started, if he has loaded it. Each connection is told once.
void RoomMatch::TellStart(Member& member, int64_t now) {
    if (!_startedAt || !member.line || member.progress < 100 || std::exchange(member.knowsStart, true)) return;
    room_protocol::StartGame start;
    start.set_playerid(MemberNumber(member.playerId));
    start.set_servertime(WallClock().UtcNow().UnixMilliseconds());
    member.line->Send(RoomProtocol::WriteTagged(MessageKey::START_GAME, NoCall, RoomProtocol::ToBody(start)), now);
}

// The running match: commands, messages and frames

CommandSender RoomMatch::SenderAt(size_t index) const {
    return {_members[index].playerId, _room.GamingMode == GameMode::Battle, _settings.isForDevelopers,
            _frames.Newest()};
}

void RoomMatch::AddCommands(size_t index, RoomProtocol::CommandUpload upload) {
    if (upload.roomId != _room.RoomId || !_startedAt) return;
    const CommandSender sender = SenderAt(index);
    Member& member = _members[index];
    for (SyncCommand& command : upload.commands) {
        NameSender(sender, command);
        if (member.quota->commandBytes >= _settings.mostCommands || !MayCommand(sender, command)) continue;
        // Each card costs all members' devices more time than the one before.
        if (command.message == AddHeroBuff::Id && ++member.cards > MostCards) continue;
        const size_t size = RoomProtocol::SizeOf(command);
        member.commandBytes += size;
        member.quota->commandBytes += size;
        _frames.Add(index, std::move(command));
    }
}

// A modified game could send words that are not allowed, or line breaks that look like messages of other players.
std::vector<uint8_t> RoomMatch::WithShownText(const SyncCommand& message) const {
    auto chat = CommandMessage::FromBytes<SendChatMessage>(message.args).value();
    chat.message = ShownText(chat.message, TextKind::Line);
    if (_settings.filterWords) chat.message = _settings.filterWords(chat.message);
    return ToWire({SendChatMessage::Id, CommandMessage::ToBytes(chat)}, NumberSize);
}

void RoomMatch::Tell(size_t index, int32_t toMember, std::span<const uint8_t> message, int64_t now) {
    if (message.size() > LongestMessage) return;
    const std::optional<SyncCommand> command = FromWire(message, NumberSize);
    Allowance& toOthers = _members[index].toOthers;
    if (!command || !toOthers.IsLeft(now) || !MayTell(SenderAt(index), *command)) return;
    toOthers.Spend(CostOfTelling);
    std::vector<uint8_t> shown;
    if (command->message == SyncMessage::SendChatMessage) message = shown = WithShownText(*command);
    room_protocol::OnPlayerMsgArg told;
    told.set_msg(message.data(), message.size());
    const auto push = RoomProtocol::WriteTagged(MessageKey::ON_PLAYER_MSG, NoCall, RoomProtocol::ToBody(told));
    for (const Member& member : _members) {
        const bool isMeant = toMember == AllMembers || toMember == MemberNumber(member.playerId);
        if (isMeant && member.line) member.line->Send(push, now);
    }
    if (command->message != SyncMessage::SendChatMessage || toMember != AllMembers) return;
    _chat.push_back({_frames.Newest() + 1, push});
    if (_chat.size() > MostChatLines) _chat.pop_front();
}

void RoomMatch::SendMissed(size_t index, const RoomProtocol::FrameRequest& request, int64_t now) {
    Member& member = _members[index];
    if (!member.line) return;
    for (const ChatLine& said : std::exchange(member.unheard, {})) {
        if (said.nextFrame >= request.first) member.line->Send(said.message, now);
    }
    const int last = request.roomId == _room.RoomId ? request.last : -1;
    member.line->Send(_frames.Missed(request.first, last, _longestAnswer), now);
}

int64_t RoomMatch::Step(int64_t now) {
    EndIfAbandoned(now);
    RetryJournal(now);
    StartIfDue(now);
    if (!_startedAt) return now + FrameInterval;
    const auto nextDue = [&] { return *_startedAt + FrameInterval * (_frames.Newest() + 1); };
    const bool hasServerSlept = now - nextDue() > LongestGap;
    if (hasServerSlept || !IsAnybodyThere(now)) _startedAt = now - FrameInterval * _frames.Newest();
    while (nextDue() <= now) MakeFrame(now);
    return nextDue();
}

void RoomMatch::MakeFrame(int64_t now) {
    SayFarewellForTheGone();
    const ThreadStopwatch stopwatch;
    const FrameData frame = _frames.Make([&](size_t sender, size_t bytes) {
        if (sender == ServerIndex()) return true;
        return _members[sender].toOthers.IsLeft(now) && _members[sender].quota->HasThreadTime(bytes, now);
    });
    NoteBattle(frame);
    const std::vector<uint8_t> message = RoomProtocol::WriteFrame(frame);
    KeepFrame(frame, message);
    for (const Member& member : _members) {
        if (member.line) member.line->Send(message, now);
    }
    const int64_t time = stopwatch.Microseconds();
    for (const auto& [sender, bytes] : _frames.Shares()) {
        if (sender == ServerIndex()) continue;
        _members[sender].toOthers.Spend(int64_t(bytes));
        _members[sender].quota->SpendThreadTime(time * int64_t(bytes) / int64_t(message.size()), now);
    }
}

// Writes the frame to the journal. Of successive empty frames, only every tenth is written. Call it before sending.
void RoomMatch::KeepFrame(const FrameData& frame, const std::vector<uint8_t>& message) {
    if (frame.syncCommands.empty() && frame.frameIndex < _lastKept + LongestUnkept) return;
    _lastKept = frame.frameIndex;
    _journal.Add({.frame = message});
    _keptSinceNotes += message.size();
    if (_keptSinceNotes > MostWithoutNotes) KeepNotes();
}

// Tells the others at once who has left, so that they need not wait for him.
void RoomMatch::SayFarewellForTheGone() {
    for (Member& member : _members) {
        if (!member.hasLeft || std::exchange(member.isFarewellSaid, true)) continue;
        const HeartBeat farewell = {.playerId = member.playerId, .frameIndex = OnlinePlayerInfoManager::Farewell};
        _frames.Add(ServerIndex(), {HeartBeat::Id, CommandMessage::ToBytes(farewell)});
    }
}

void RoomMatch::NoteBattle(const FrameData& frame) {
    if (_room.GamingMode != GameMode::Battle) return;
    _newestFrame = frame.frameIndex;
    for (const SyncCommand& command : frame.syncCommands) {
        const std::optional<int64_t> sender = SenderOf(command);
        for (Member& member : _members) {
            if (member.playerId == sender) member.record.Note(command, frame.frameIndex);
        }
    }
    for (Member& member : _members) {
        if (member.record.IsLostAt(frame.frameIndex, 10 * _settings.defeatTimeout)) member.isLost = true;
        member.fellAt = member.record.FellAt().value_or(NeverFell);
    }
}

void RoomMatch::NoteRestoredFrames() {
    if (_room.GamingMode != GameMode::Battle) return;
    while (_newestFrame < _frames.Newest()) {
        const std::vector<uint8_t> some = _frames.Missed(_newestFrame + 1, _frames.Newest(), LongestAnswer);
        for (const FrameData& frame : RoomProtocol::ReadFrames(some)) {
            while (_newestFrame + 1 < frame.frameIndex) NoteBattle({_newestFrame + 1});
            NoteBattle(frame);
        }
    }
    KeepNotes();
}

void RoomMatch::KeepNotes() {
    _keptSinceNotes = 0;
    if (_room.GamingMode != GameMode::Battle) return;
    BattleNotes notes{_newestFrame};
    for (const Member& member : _members) notes.members.push_back({member.record, member.isLost});
    _journal.Add({.notes = std::move(notes)});
}

// Each event retries, too, but a paused match has no events.
void RoomMatch::RetryJournal(int64_t now) {
    constexpr int64_t Pause = 1000;
    if (now < _nextRetry) return;
    _nextRetry = now + Pause;
    _journal.Retry();
}

void RoomMatch::EndIfAbandoned(int64_t now) {
    if (std::ranges::any_of(_members, [](const Member& member) { return member.line != nullptr; })) _lastCompany = now;
    if (now - _lastCompany >= 1000 * _settings.abandonedTimeout) _hasEnded = true;
}

bool RoomMatch::IsAnybodyThere(int64_t now) const {
    return std::ranges::any_of(
        _members, [&](const Member& member) { return member.line && now - member.line->lastHeard < LongestGap; });
}

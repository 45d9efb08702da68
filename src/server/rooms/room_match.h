#pragma once

#include <atomic>
#include <deque>
#include <optional>
#include <span>
#include <vector>

#include "engine/net/kcp_session.h"
#include "online/multiplayer/room_protocol.h"
#include "server/rooms/command_rules.h"
#include "server/rooms/frame_log.h"
#include "server/rooms/member_quota.h"
#include "server/rooms/room_server.h"
#include "sim/match/room/battle_record.h"

struct MemberLine {
    KcpSession kcp;
    int64_t lastHeard;
    bool isClosed = false;

    void Send(std::span<const uint8_t> message, int64_t now) { kcp.Send(message, uint32_t(now)); }
};

// A match on the server. Only the functions of RunningMatch are thread-safe. An `index` is a member's position in
// the room's player list. Times are in milliseconds.
class RoomMatch : public RunningMatch {
public:
    RoomMatch(const MatchBeginning& beginning, const RoomServerSettings& settings, int64_t now,
              std::filesystem::path journal = {});

    // Continues a match after a restart of the server. Call Restore with each event of the journal, then GoOn.
    void Restore(const MatchEvent& event);  // Throws if the frames are out of order or have a large gap.
    void GoOn(int64_t now);

    const RoomInfo& Room() const override { return _room; }
    void Leave(int64_t playerId) override;
    bool HasLeft(int64_t playerId) const override;
    bool Excuse(int64_t playerId) override;
    bool IsLost(int64_t playerId) const override;
    std::optional<int> FellAt(int64_t playerId) const override;
    int NewestFrame() const override { return _newestFrame; }
    bool IsOver() const override;
    void Keep(const MatchEvent& event) override { _journal.Add(event); }

    // Ends the match, and frees its frames and chat.
    void End();
    bool HasEnded() const { return _hasEnded; }

    bool StillPlays(size_t index) const { return !_members[index].hasLeft && !_hasEnded; }
    bool TakesSession(size_t index) const;  // False if the member no longer plays or has too many sessions.
    void Connect(size_t index, MemberQuota& quota);
    void Disconnect(size_t index, const MemberLine& line);

    // From now on, sends the member's frames over `line`, and closes his earlier connection.
    ErrorCode Enter(size_t index, MemberLine& line, int64_t roomId, int memberCount);

    // Notes how far a member has loaded, in percent. Returns the progress of all members, in their order.
    std::vector<int> ReportLoading(size_t index, int progress, int64_t now);

    // Queues the member's commands for the next frames. Drops forbidden commands, and all commands once he has reached
    // his byte limit.
    void AddCommands(size_t index, RoomProtocol::CommandUpload upload);

    // Sends a message to a MemberNumber or to AllMembers. Drops it if it is forbidden, too long or over the quota.
    void Tell(size_t index, int32_t toMember, std::span<const uint8_t> message, int64_t now);

    // Answers a request for frames. A connection's first request also brings the chat that the member has missed.
    void SendMissed(size_t index, const RoomProtocol::FrameRequest& request, int64_t now);

    // Starts the match and makes its frames when they are due. Returns when to call it again.
    int64_t Step(int64_t now);

private:
    static constexpr int NeverFell = -1;
    static constexpr int LongestUnkept = 10;  // Of successive empty frames, the journal keeps every tenth.

    struct ChatLine {
        int nextFrame;  // The first frame after the message.
        std::vector<uint8_t> message;
    };

    struct Member {
        int64_t playerId = 0;
        std::atomic<bool> hasLeft = false, isLost = false;
        std::atomic<bool> hasEntered = false, isExcused = false;  // hasEntered stays true when his connection is lost.
        std::atomic<int> fellAt = NeverFell;
        int sessions = 0;
        MemberQuota* quota = nullptr;  // Null before his first session.
        MemberLine* line = nullptr;    // The connection that gets the frames. Can be null.
        int progress = 0;
        int cards = 0;                              // How many cards he has taken in this match.
        Allowance toOthers{128 * 1024, 16 * 1024};  // Limits his commands and messages to others, in bytes.
        size_t commandBytes = 0;                    // This match's part of quota->commandBytes.
        bool knowsStart = false;                    // Whether this connection was told that the match has started.
        std::deque<ChatLine> unheard;  // Earlier chat. The part that the member missed is sent with the first frames.
        bool isFarewellSaid = false;
        BattleRecord record;

        bool IsAway() const { return hasLeft || (isExcused && !hasEntered); }  // Ignores lost connections.
    };

    const Member* Find(int64_t playerId) const;
    size_t ServerIndex() const { return _members.size(); }  // The server's index as a sender of commands.
    CommandSender SenderAt(size_t index) const;
    std::vector<uint8_t> WithShownText(const SyncCommand& message) const;
    bool HaveAllLoaded() const;
    void StartIfDue(int64_t now);
    void TellStart(Member& member, int64_t now);
    void MakeFrame(int64_t now);
    void KeepFrame(const FrameData& frame, const std::vector<uint8_t>& message);
    void RestoreFrame(std::span<const uint8_t> message);
    void RestoreNotes(const BattleNotes& notes);
    void SayFarewellForTheGone();
    void NoteBattle(const FrameData& frame);
    void NoteRestoredFrames();
    void KeepNotes();
    void RetryJournal(int64_t now);
    void EndIfAbandoned(int64_t now);
    bool IsAnybodyThere(int64_t now) const;

    const RoomInfo _room;
    const size_t _longestAnswer;  // The most bytes of missed frames in one answer.
    const RoomServerSettings& _settings;
    std::deque<Member> _members;
    FrameLog _frames;
    std::atomic<int> _newestFrame = -1;  // Stays -1 unless the match is a battle.
    std::deque<ChatLine> _chat;
    std::optional<int64_t> _firstLoadedAt, _startedAt;
    int64_t _lastCompany;  // When a member was last connected.
    std::atomic<bool> _hasEnded = false;
    MatchJournal _journal;
    int64_t _nextRetry = 0;              // When the journal next tries to write what the disk has refused.
    int _lastKept = -1 - LongestUnkept;  // The last frame in the journal. Frame -1 stands for the match's start.
    size_t _keptSinceNotes = 0;          // The journal's frames since the last KeepNotes, in bytes.
};

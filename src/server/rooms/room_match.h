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

// The connection to a member.
struct MemberLine {
    KcpSession kcp;
    int64_t lastHeard;
    bool isClosed = false;

    void Send(std::span<const uint8_t> message, int64_t now) { kcp.Send(message, uint32_t(now)); }
};

// A match on the server: which members have come, when it starts, its frames, and what its members tell each other. All
// but what RunningMatch promises is for the server's thread alone. Members are known by their place in the room, times
// are in milliseconds.
class RoomMatch : public RunningMatch {
public:
    RoomMatch(const RoomInfo& room, const RoomServerSettings& settings, int64_t now,
              std::filesystem::path journal = {});

    // What has happened to it on an earlier server, one by one, and then it goes on. Before anybody else uses it.
    void Restore(const MatchEvent& event);  // Throws when a frame is missing.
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

    // No member can come back to it, and nothing is kept of it but how it ended. Other threads see only IsOver, which
    // can turn true before.
    void End();
    bool HasEnded() const { return _hasEnded; }

    // A member can have several sessions, as he may reconnect before the server notices that he was gone.
    bool StillPlays(size_t member) const { return !_members[member].hasLeft && !_hasEnded; }
    bool TakesSession(size_t member) const;
    void Connect(size_t member, MemberQuota& quota);
    void Disconnect(size_t member, const MemberLine& line);

    // The member asks to enter a room with so many players. From then on he gets its frames; his earlier line closes.
    ErrorCode Enter(size_t member, MemberLine& line, int64_t roomId, int memberCount);

    // Notes how far a member has loaded, in percent. Returns the progress of all members, in their order.
    std::vector<int> ReportLoading(size_t member, int progress, int64_t now);

    // Drops commands that the member may not send, and all when his matches keep too many of him.
    void AddCommands(size_t member, RoomProtocol::CommandUpload upload);

    // Drops messages that the member may not send, and all while he sends too many.
    void Tell(size_t member, int32_t toMember, std::span<const uint8_t> message, int64_t now);

    // The member lacks these frames, and so also what was said since the first of them.
    void SendMissed(size_t member, const RoomProtocol::FrameRequest& request, int64_t now);

    // Starts it and makes its frames when it is time, but none for the time in which no member was there to defend his
    // town, or the server slept. Gives when it is time again.
    int64_t Step(int64_t now);

private:
    static constexpr int NeverFell = -1;
    static constexpr int LongestUnkept = 10;  // Frames without commands that nobody needs to know of, in a row.

    struct ChatLine {
        int nextFrame;  // A member who has this frame has heard what was said before it.
        std::vector<uint8_t> message;
    };

    struct Member {
        int64_t playerId = 0;
        std::atomic<bool> hasLeft = false, isLost = false;
        std::atomic<bool> hasEntered = false, isExcused = false;  // Neither is ever taken back.
        std::atomic<int> fellAt = NeverFell;
        int sessions = 0;
        MemberQuota* quota = nullptr;  // Since his first session.
        MemberLine* line = nullptr;    // Of the session that has entered.
        int progress = 0;
        Allowance toOthers{128 * 1024, 16 * 1024};  // Bytes that the others receive of him. A game sends far less.
        size_t commandBytes = 0;                    // Of his commands, in the frames of this match.
        bool knowsStart = false;                    // On this connection.
        std::deque<ChatLine> unheard;  // Said before this connection, and sent with the first frames that he asks for.
        bool isFarewellSaid = false;
        BattleRecord record;

        bool IsAway() const { return hasLeft || (isExcused && !hasEntered); }  // Not for a lost connection.
    };

    const Member* Find(int64_t playerId) const;
    size_t ServerPlace() const { return _members.size(); }  // As a sender of commands, behind the members.
    CommandSender SenderAt(size_t member) const;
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
    void NoteLoneliness(int64_t now);
    bool IsAnybodyThere(int64_t now) const;

    const RoomInfo _room;
    const RoomServerSettings& _settings;
    std::deque<Member> _members;
    FrameLog _frames;
    std::atomic<int> _newestFrame = -1;  // Of a battle.
    std::deque<ChatLine> _chat;
    std::optional<int64_t> _firstLoadedAt, _startedAt;
    int64_t _lastCompany;  // When a member was last connected.
    std::atomic<bool> _hasEnded = false;
    MatchJournal _journal;
    int _lastKept = -1 - LongestUnkept;  // The start counts as frame -1.
    size_t _keptSinceNotes = 0;          // In bytes of frames.
};

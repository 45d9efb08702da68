#pragma once

#include <filesystem>
#include <functional>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "online/backend/room_messages.h"
#include "sim/match/room/battle_record.h"

// A player's final rank in a battle. 0 is the best.
struct BattlePlace {
    int64_t roomId = 0, playerId = 0;
    int place = 0, players = 0;
    int sharing = 1;
    bool isTooEarly = false;  // A rank from the battle's first minute can cost stars, but never adds any.
    bool operator==(const BattlePlace&) const = default;
    RECORD(BattlePlace, roomId, playerId, place, players, sharing, isTooEarly)
};

struct MatchBeginning {
    RoomInfo room;
    std::vector<MatchedPlayerInfo> players = {};  // The members' public profiles.
    std::string rules = {};  // A digest of the match rules, equal for all members. Empty for other clients.
    RECORD(MatchBeginning, room, players, rules)
};

// Identifies the running game program with which a player has entered his match.
struct MatchVisit {
    int64_t playerId = 0;
    std::string game;
    RECORD(MatchVisit, playerId, game)
};

// The state of a battle's members after `frame`, according to the commands in the frames.
struct BattleNotes {
    struct Member {
        BattleRecord record;
        bool isLost = false;
        RECORD(Member, record, isLost)
    };
    int frame = 0;
    std::vector<Member> members;  // In the order of the room's PlayerList.
    RECORD(BattleNotes, frame, members)
};

// A change in a match that has to be known after a restart of the server.
struct MatchEvent {
    std::optional<MatchBeginning> began;            // Always the first event.
    std::optional<int64_t> entered, excused, left;  // The player's id.
    std::optional<MatchVisit> visit;
    std::optional<std::vector<BattlePlace>> places;  // These ranks are only valid together, so one event has them all.
    std::optional<std::vector<uint8_t>> frame;       // Written by RoomProtocol::WriteFrame.
    std::optional<BattleNotes> notes;                // A restarted server only evaluates the frames after these notes.
    std::optional<std::string> machineRun;           // The boot id of the server's machine. Empty after a clean end.
    RECORD(MatchEvent, began, entered, excused, left, visit, places, frame, notes, machineRun)
};

// A file with a match's events, one on each line, for a restarted server. Thread-safe.
class MatchJournal {
public:
    explicit MatchJournal(std::filesystem::path file) : _file(std::move(file)) {}  // An empty path: nothing is kept.
    ~MatchJournal();

    // Writes an event. If the disk refuses it, the next call usually tries again. Deletes a journal that gets too long.
    void Add(const MatchEvent& event);
    void Retry();  // Tries again to write events that the disk has refused.
    void Delete();

    // Calls `take` for each event. Removes a half-written last line from the file. Throws
    // std::filesystem::filesystem_error if the file cannot be read, and another exception if it is damaged or its last
    // lines may be missing.
    static void Read(const std::filesystem::path& file, const std::function<void(MatchEvent)>& take);

    static std::string CurrentMachineRun();

private:
    void Write(bool isFirstTry);
    void RemoveFile();
    std::error_code SetExtension(const char* extension);

    std::mutex _mutex;  // Guards the members below, and the file on the disk.
    std::filesystem::path _file;
    size_t _size = 0;        // The size of this match's events since the server's last start, in bytes.
    std::string _unwritten;  // Lines that the disk has refused.
};

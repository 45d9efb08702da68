#pragma once

#include <filesystem>
#include <functional>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "online/backend/room_messages.h"
#include "sim/match/room/battle_record.h"

// A player's place in a battle, from 0. Players who share one have the best of the places that they take up.
struct BattlePlace {
    int64_t roomId = 0, playerId = 0;
    int place = 0, players = 0;
    int sharing = 1;
    bool isTooEarly = false;  // Nobody gains by a battle that was hardly played.
    bool operator==(const BattlePlace&) const = default;
    RECORD(BattlePlace, roomId, playerId, place, players, sharing, isTooEarly)
};

// A match as it began: so its members find it again, whatever has become of them since.
struct MatchBeginning {
    RoomInfo room;
    std::vector<MatchedPlayerInfo> players = {};  // As they were told of each other.
    std::string rules = {};                       // Of their games.
    RECORD(MatchBeginning, room, players, rules)
};

// The game with which a player has gone into his match.
struct MatchVisit {
    int64_t playerId = 0;
    std::string game;
    RECORD(MatchVisit, playerId, game)
};

// What a battle's frames have told of its members, up to and including `frame`.
struct BattleNotes {
    struct Member {
        BattleRecord record;
        bool isLost = false;
        RECORD(Member, record, isLost)
    };
    int frame = 0;
    std::vector<Member> members;  // In the order of the room.
    RECORD(BattleNotes, frame, members)
};

// What has happened to a match, as far as it has to be known after a restart of the server.
struct MatchEvent {
    std::optional<MatchBeginning> began;            // The first of all.
    std::optional<int64_t> entered, excused, left;  // The player who did.
    std::optional<MatchVisit> visit;
    std::optional<std::vector<BattlePlace>> places;  // Given at one moment: they hold only together.
    std::optional<std::vector<uint8_t>> frame;       // Its message.
    std::optional<BattleNotes> notes;                // The next server need not read the commands before them.
    std::optional<std::string> machineRun;           // On which the server plays it; empty once it has ended in order.
    RECORD(MatchEvent, began, entered, excused, left, visit, places, frame, notes, machineRun)
};

// A match on the disk, by which it outlives its server: a line for each event. It outlives a killed one too, for what
// was written is safe then; only the machine's own end can take the last lines. Callable from every thread.
class MatchJournal {
public:
    explicit MatchJournal(std::filesystem::path file) : _file(std::move(file)) {}  // An empty path: nothing is kept.
    ~MatchJournal();

    // When the disk does not take it, the journal goes: the members would come back to another match than they know.
    // One that has grown too long goes, too.
    void Add(const MatchEvent& event);
    void Delete();

    // Calls `take` for each event, and takes off a last one that is only half written. Throws
    // std::filesystem::filesystem_error when the file cannot be read, and another exception when it is damaged or its
    // end is missing.
    static void Read(const std::filesystem::path& file, const std::function<void(MatchEvent)>& take);

    static std::string CurrentMachineRun();

private:
    void RemoveFile();

    std::mutex _mutex;  // Guards the file, too.
    std::filesystem::path _file;
    size_t _size = 0;  // Of what this server has written.
};

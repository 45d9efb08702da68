#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "server/rooms/match_journal.h"

class TimeSource;

// All times in seconds.
struct RoomServerSettings {
    std::string address = "127.0.0.1";
    int port = 0;                  // The UDP port. 0 takes any free port.
    std::string token = "123";     // Games have to send it to be let in.
    bool isForDevelopers = false;  // Accepts developers' commands.
    int sessionTimeout = 10;       // A member who is silent for this long has to open a new session.
    // The match starts when all members have loaded, but at the latest this long after the first of them.
    int loadingTimeout = 30;
    int defeatTimeout = 120;         // Being silent for this long loses a battle. Must be enough to restart the game.
    int abandonedTimeout = 3600;     // Ends a match to which no member is connected. Until then, it is paused.
    size_t mostCommands = 4 << 20;   // In bytes, per player in running matches. Busy players send under 1 MB an hour.
    std::filesystem::path journals;  // The folder for the journals. Without a folder, no match survives a restart.
    // Null for the machine's time. Must be thread-safe. May run faster than real time.
    const TimeSource* time = nullptr;

    // Hides the sensitive words of a chat message. Null for no filter.
    std::function<std::string(std::string_view)> filterWords = nullptr;
};

// A match that has begun. The server ends it when it is over, or when nobody else holds this object. Thread-safe.
class RunningMatch {
public:
    virtual ~RunningMatch() = default;

    // The room with its members, whose order never changes.
    virtual const RoomInfo& Room() const = 0;

    // Removes the player for good.
    virtual void Leave(int64_t playerId) = 0;
    virtual bool HasLeft(int64_t playerId) const = 0;

    // Lets the others play without waiting for this player. He may still join. False if he has already entered.
    virtual bool Excuse(int64_t playerId) = 0;

    // True if the player has lost a battle: he has left, or was silent for too long.
    virtual bool IsLost(int64_t playerId) const = 0;

    // The frame in which the player's headquarters fell in a battle. Nullopt while it stands.
    virtual std::optional<int> FellAt(int64_t playerId) const = 0;

    // The number of a battle's newest frame. -1 before the first frame, and always outside battles.
    virtual int NewestFrame() const = 0;

    // True when no member plays or is expected any more, or when all were disconnected for too long.
    virtual bool IsOver() const = 0;

    // Saves an event that only matters after a restart of the server.
    virtual void Keep(const MatchEvent&) {}
};

// A match that began before the server was restarted.
struct KeptMatch {
    std::shared_ptr<RunningMatch> match;
    std::vector<MatchEvent> events;  // Its beginning, its places, and each player's latest visit.
};

// Connects the members of each match over KCP. Runs on a thread of its own.
class RoomServer {
public:
    explicit RoomServer(const RoomServerSettings& settings);  // Throws std::runtime_error when the port is taken.
    ~RoomServer();

    int Port() const;

    std::shared_ptr<RunningMatch> Begin(const MatchBeginning& beginning);

    // Continues the matches that an earlier server was playing when it ended, the oldest first. A match whose journal
    // may be damaged is lost.
    std::vector<KeptMatch> TakeUpKept();

    // Notes the IPv4 address of a player's last signed-in call. He can only open a session from there.
    void NoteHost(int64_t playerId, uint32_t host);
    uint32_t HostOf(int64_t playerId) const;  // 0 if it is unknown.

private:
    struct Parts;
    std::unique_ptr<Parts> _parts;
};

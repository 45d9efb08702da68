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
    int port = 0;                      // Of UDP; 0 takes a free one.
    std::string token = "123";         // With which the games verify themselves.
    bool isForDevelopers = false;      // Lets their commands pass.
    int silenceThatDisconnects = 10;   // A member comes back by a new session.
    int waitForLoading = 30;           // Since the first one has loaded; then the match starts without the others.
    int silenceThatLoses = 120;        // A battle. Must cover a restart of the game.
    int lonelinessThatEnds = 3600;     // A match in which no member is connected. It stands still meanwhile.
    size_t mostCommands = 4 << 20;     // In bytes, of a player in all matches. Busy ones send less than 1 MB an hour.
    std::filesystem::path journals;    // The folder in which matches outlive the server. Empty: they don't.
    const TimeSource* time = nullptr;  // By default the machine's. It may run faster, and is asked on another thread.

    // What others may read of a message. Null: all of it.
    std::function<std::string(std::string_view)> shownText = nullptr;
};

// A match that has begun: the room as it was then, and what its members send each other since. Callable from every
// thread. It goes on as long as a pointer to it is held.
class RunningMatch {
public:
    virtual ~RunningMatch() = default;

    // The room with its members, whose order never changes.
    virtual const RoomInfo& Room() const = 0;

    // The player no longer plays: his session ends, and he cannot come back.
    virtual void Leave(int64_t playerId) = 0;
    virtual bool HasLeft(int64_t playerId) const = 0;

    // The player has left the room as it began: the others need not wait for him, but he may still come. False when he
    // has been in it.
    virtual bool Excuse(int64_t playerId) = 0;

    // Whether the player has lost a battle, seen from the frames: he was silent for too long, or his headquarters has
    // fallen. Never in a match that is played together.
    virtual bool IsLost(int64_t playerId) const = 0;

    // In which frame of a battle the player's headquarters fell. Nullopt while it stands.
    virtual std::optional<int> FellAt(int64_t playerId) const = 0;

    // The last that it has made of a battle, from 0; below that before the first. None are made while nobody is there.
    virtual int NewestFrame() const = 0;

    // All have left or are excused, or no member has been connected for an hour.
    virtual bool IsOver() const = 0;

    // Keeps for after a restart of the server what the match itself need not know.
    virtual void Keep(const MatchEvent&) {}
};

// A match that an earlier server has begun, and what has happened in it, but for its frames.
struct KeptMatch {
    std::shared_ptr<RunningMatch> match;
    std::vector<MatchEvent> events;
};

// Brings the members of the matches together over KCP: makes the frames of each, ten a second, and hands on what they
// tell each other. It has a thread of its own.
class RoomServer {
public:
    explicit RoomServer(const RoomServerSettings& settings);  // Throws std::runtime_error when the port is taken.
    ~RoomServer();

    int Port() const;

    std::shared_ptr<RunningMatch> Begin(const MatchBeginning& beginning);

    // The matches that an earlier server was playing when it ended, the oldest first. They stand still until a member
    // comes back. One whose journal is damaged is lost.
    std::vector<KeptMatch> TakeUpKept();

    // Where a player's last signed-in call came from, as a number (UdpAddress): his session may only come from there.
    void NoteHost(int64_t playerId, uint32_t host);

private:
    struct Parts;
    std::unique_ptr<Parts> _parts;
};

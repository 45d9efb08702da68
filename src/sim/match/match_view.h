#pragma once

#include <concepts>
#include <string>
#include <string_view>

#include "engine/base/scope.h"
#include "engine/task/task.h"
#include "sim/commands/commands.h"

class BuildingRequests;
class Cues;
class DataUtil;
class EventBus;
class FrameSyncService;
class GameTimer;
class LevelUpRequests;
class Match;
class RoomLink;
class RunSaver;
class StateHash;

// What a screen keeps with the run, each by its key: where the camera stood, which hint was seen. No rule reads it.
// DataUtil tells what is noted.
class RunNotes {
public:
    explicit RunNotes(DataUtil& store) : _store(store) {}

    void SetIntegerByKey(std::string_view key, int value);
    void SetFloatByKey(std::string_view key, float value);
    void SetStringByKey(std::string_view key, std::string value);

private:
    DataUtil& _store;
};

// A match as a screen has it between the ticks: scene.Need<MatchView>(). Nothing here writes to the match's state.
//
//     const auto& town = match.Read<BuildingModel>();
//     match.Requests().AddBuilding(config, tile);
class MatchView {
public:
    explicit MatchView(Match& match);

    // A model, a controller, the setup. The match's bus is its own, and its cues are heard on the scene's.
    template <typename T>
    requires(!std::same_as<T, EventBus> && !std::same_as<T, Cues>) const T& Read() const { return _match.Need<T>(); }
    std::string GetMapCustomArgByKey(std::string_view key) const;
    StateHash Hash() const;

    // What the local player wants comes back in a frame. A request refuses what he cannot have; see Commands for the
    // rest.
    BuildingRequests& Requests() { return _requests; }
    LevelUpRequests& LevelUps() { return _levelUps; }
    template <typename Command>
    bool Send(Command command) {
        return _commands.Send(std::move(command));
    }
    template <typename Message>
    void Tell(Message message, int64_t playerId = -1) {
        _commands.Tell(std::move(message), playerId);
    }

    // Begins a new town: its ruined headquarters is repaired, and the time starts to pass.
    void StartGame();

    RunNotes& Notes() { return _notes; }

    // Done when the run, as it is now, is on the disk, and fails if it can't be written; MatchExit asks the player
    // then. Done at once where nothing is kept: in a match that has not begun or is over, in a lesson, online.
    Task<> SaveRun() const;

    // They shape the next tick's step; see GameTimer. The steps of a record stand already: there the player's speed and
    // pause change how fast the ticks come (MatchRunner).
    void SetTimeScale(int timeScale);
    void LockPause(bool forBuilding = false);
    void UnlockPause();
    void Pause();
    void Resume();
    void SetTimeHeld(const void* holder, bool held);

    // Its last tick has run, and nothing more is sent. The other players of a room go on.
    void Stop();

    // A match that a script or a record plays runs as it would without a screen: the locks that are taken meanwhile
    // hold nothing up.
    void SetScripted(bool scripted) { _isScripted = scripted; }
    bool IsScripted() const { return _isScripted || IsPlayBack(); }

    // A record plays: the player watches, and what he orders is lost. Where it ends, he plays on.
    bool IsPlayBack() const;

private:
    const Scope& _match;
    BuildingRequests& _requests;
    LevelUpRequests& _levelUps;
    Commands& _commands;
    GameTimer& _timer;
    FrameSyncService& _frames;
    const RoomLink& _room;
    RunSaver* _saver;  // Null when the run is not kept.
    RunNotes _notes;
    bool _isScripted = false;
    int _idleLocks = 0;
};

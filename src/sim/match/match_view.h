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

// Values that screens save with the run. They do not affect the match. To read them, use DataUtil.
class RunNotes {
public:
    explicit RunNotes(DataUtil& store) : _store(store) {}

    void SetIntegerByKey(std::string_view key, int value);
    void SetFloatByKey(std::string_view key, float value);
    void SetStringByKey(std::string_view key, std::string value);

private:
    DataUtil& _store;
};

// The screens' access to a match, between the ticks:
//
//     const auto& town = match.Read<BuildingModel>();
//     match.Requests().AddBuilding(config, tile);
class MatchView {
public:
    explicit MatchView(Match& match);

    // Returns a model, a controller or the setup of the match. To receive its cues, listen on the scene's bus.
    template <typename T>
    requires(!std::same_as<T, EventBus> && !std::same_as<T, Cues>) const T& Read() const { return _match.Need<T>(); }
    std::string GetMapCustomArgByKey(std::string_view key) const;
    StateHash Hash() const;

    // The local player's orders. They may take effect in a later tick. See Commands for Send and Tell.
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

    // Starts a new town: repairs its ruined headquarters and starts the time.
    void StartGame();

    RunNotes& Notes() { return _notes; }

    // Completes when the run is on the disk. Fails if it can't be written. Does nothing before the start, after the
    // end, online, in lessons and in replays.
    Task<> SaveRun() const;
    bool KeepsRun() const { return _saver; }  // False if SaveRun never saves this match.

    // These change the speed of the match. See GameTimer.
    void SetTimeScale(int timeScale);
    void LockPause(bool forBuilding = false);
    void UnlockPause();
    void Pause();
    void Resume();
    void SetTimeHeld(const void* holder, bool held);

    // Runs no more ticks and takes no more commands on this device. The other players of a room continue.
    void Stop();

    // While a script or a record plays the match, pause locks have no effect.
    void SetScripted(bool scripted) { _isScripted = scripted; }
    bool IsScripted() const { return _isScripted || IsPlayBack(); }

    // Whether a record is playing. The player's orders are ignored meanwhile.
    bool IsPlayBack() const;

private:
    const Scope& _match;
    BuildingRequests& _requests;
    LevelUpRequests& _levelUps;
    Commands& _commands;
    GameTimer& _timer;
    FrameSyncService& _frames;
    const RoomLink& _room;
    RunSaver* _saver;  // Null if the run is not saved.
    RunNotes _notes;
    bool _isScripted = false;
    int _idleLocks = 0;
};

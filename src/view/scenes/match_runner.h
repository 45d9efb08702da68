#pragma once

#include "engine/object/component.h"
#include "online/loading/loading_manager.h"
#include "sim/match/local_server.h"
#include "sim/match/match.h"

class App;
class Cues;
class FrameClock;
class FrameSyncService;
class GameTimer;
class MatchTimers;

// The match of a scene and the source of its frames. Screens use a MatchView instead.
struct HostedMatch {
    HostedMatch(Scope& app, PreparedMatch next);

    const std::shared_ptr<RoomLink> room;  // Null unless the match is played in a room.
    LocalServer server;                    // Without a room, plays the replay if there is one, then makes new frames.
    Match match;
};

// Keeps the scene's match up with real time and raises its cues on the interface's bus.
class MatchRunner : public Component {
public:
    explicit MatchRunner(Scope& scene);

private:
    void Updated() override;
    void RunTicks();
    void Destroyed() override;

    void KeepRecord();
    bool IsPlayBack() const;
    float Speed() const;  // The chosen speed, or 0.1 while the match is paused or held.

    Match& _match;
    const FrameSyncService& _frames;
    const GameTimer& _timer;
    const Cues& _cues;
    const EventBus& _events;
    MatchTimers& _screenTimers;
    FrameClock& _clock;
    App& _app;
    double _lastPicture = 0, _lastUpdate;
    bool _skipsPicture = false;
    bool _isRecordKept = false;
};

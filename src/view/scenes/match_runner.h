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

// The match of a scene and where its frames come from: a room, or else the server beside it. Only the code that runs
// the match asks for this, and the developers' tools; screens have a MatchView.
struct HostedMatch {
    HostedMatch(Scope& app, PreparedMatch next);

    const std::shared_ptr<RoomLink> room;  // Null for a match that is played alone.
    LocalServer server;                    // Runs a record again, if there is one.
    Match match;
};

// Lets the match of its scene keep up with real time, and raises what it tells on the interface's bus. The scaled clock
// of the frame goes as fast as the match.
class MatchRunner : public Component {
public:
    explicit MatchRunner(Scope& scene);

private:
    void Updated() override;
    void RunTicks();
    void Destroyed() override;

    void KeepRecord();
    bool IsPlayBack() const;
    float Speed() const;  // As the player has chosen it.

    Match& _match;
    const FrameSyncService& _frames;
    const GameTimer& _timer;
    const Cues& _cues;
    const EventBus& _events;
    MatchTimers& _screenTimers;
    FrameClock& _clock;
    App& _app;
    double _lastPicture = 0;
    bool _isRecordKept = false;
};

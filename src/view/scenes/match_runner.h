#pragma once

#include "engine/object/component.h"
#include "sim/match/local_server.h"
#include "sim/match/match.h"

class Cues;
class FrameClock;
class GameTimer;
class MatchTimers;

// The match of a scene and the server that makes its frames. Only who runs it asks for this; screens have a MatchView.
struct HostedMatch {
    HostedMatch(Scope& app, MatchSetup setup, RunSave save) : match(app, std::move(setup), server, std::move(save)) {
        match.Start();
    }

    LocalServer server;
    Match match;
};

// Lets the match of its scene keep up with real time, and raises what it tells on the interface's bus. The scaled clock
// of the frame goes as fast as the match.
class MatchRunner : public Component {
public:
    explicit MatchRunner(Scope& scene);

private:
    void Updated() override;
    void Destroyed() override;

    Match& _match;
    const GameTimer& _timer;
    const Cues& _cues;
    const EventBus& _events;
    MatchTimers& _screenTimers;
    FrameClock& _clock;
};

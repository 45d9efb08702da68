#pragma once

#include "sim/commands/room_link.h"
#include "sim/core/controller_basic.h"
#include "sim/match/match_record.h"

// One match. As a scope it holds all that the match has once, made in the order in which the constructor lists it; each
// can ask for what stands before it, and for what the app holds.
//
//     Match match(app, setup, room);
//     match.Start();
//     while (playing) {
//         match.Update(secondsSinceLastFrame);
//         match.Need<Cues>().RaiseOn(screenEvents);
//     }
class Match : public Scope {
public:
    // A run that was saved goes on from its save.
    Match(Scope& app, MatchSetup setup, RoomLink& room, RunSave save = {});

    // Makes a controller that starts and ticks after those that were added before. Tests add their own.
    template <typename Controller>
    Controller& Add();

    void Start();

    // One rendered frame: runs the ticks whose frames have come. A long backlog takes several.
    void Update(double realSeconds, int mostTicks = MaxPlayingSpeed);
    static constexpr int MaxPlayingSpeed = 20;

    // Of the state after the last tick.
    StateHash Hash() const;

    // Everything that the run needs to go on later.
    const RunSave& Save();

    // Of all ticks so far. A LocalServer runs it again.
    MatchRecord Record() const;

private:
    void Tick(FrameData& frame);
    void Advance(Fix now, Fix step);

    std::vector<ControllerBasic*> _controllers;  // As they are made, started and hashed.
    std::vector<ControllerBasic*> _tickOrder;
    MatchRecord _record;
};

template <typename Controller>
Controller& Match::Add() {
    Controller& controller = Make<Controller>(*this);
    _controllers.push_back(&controller);
    _tickOrder.push_back(&controller);
    return controller;
}

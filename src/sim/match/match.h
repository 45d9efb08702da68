#pragma once

#include "sim/core/controller_basic.h"
#include "sim/core/data_center.h"
#include "sim/core/room_link.h"

// One match. As a scope it holds everything that the match has once, made in the order in which the constructor lists
// it; whoever is made can ask for what stands before it.
//
//     Match match(setup, room);
//     match.Start();
//     while (playing) {
//         match.Update(secondsSinceLastFrame);
//         match.Need<Cues>().RaiseOn(screenEvents);
//     }
class Match : public Scope {
public:
    // A run goes on from its save.
    Match(MatchSetup setup, RoomLink& room, RunSave save = {});

    // Adds a controller behind the match's own: for tests and tools, before the start.
    template <typename Controller>
    Controller& Add();

    void Start();

    // One rendered frame: runs the ticks whose frames have come, at most `mostTicks`.
    void Update(double realSeconds, int mostTicks = 20);

    // The state after the last tick.
    StateHash Hash() const;

private:
    void Tick(FrameData& frame);
    void Advance(Fix now, Fix step);

    std::vector<ControllerBasic*> _controllers;  // As they were made.
    std::vector<ControllerBasic*> _tickOrder;
};

template <typename Controller>
Controller& Match::Add() {
    Controller& controller = Make<Controller>(*this);
    _controllers.push_back(&controller);
    _tickOrder.push_back(&controller);
    return controller;
}

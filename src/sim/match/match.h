#pragma once

#include "sim/commands/room_link.h"
#include "sim/core/controller_basic.h"
#include "sim/match/match_record.h"
#include "sim/match/tick_place.h"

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
    // A run that was saved goes on from its save. Throws for one that makes no sense; LoadRun finds one that does.
    Match(Scope& app, MatchSetup setup, RoomLink& room, RunSave save = {});

    // Makes a controller. It starts after those that were added before, and ticks at its place. Tests add their own.
    template <typename Controller>
    Controller& Add(TickPlace place = TickPlace::Others);

    void Start();

    // One rendered frame: runs the ticks whose frames have come. A long backlog takes several.
    void Update(double realSeconds, int mostTicks = MaxPlayingSpeed);
    static constexpr int MaxPlayingSpeed = 20;

    // Of the state after the last tick. The dump has all that the hash covers, a line for each value.
    StateHash Hash() const;
    std::string Dump() const;

    // Everything that the run needs to go on later.
    const RunSave& Save();

    // Of all ticks so far. A LocalServer runs it again.
    MatchRecord Record() const;

private:
    void Enter(ControllerBasic& controller, TickPlace place);
    void Tick(FrameData& frame);
    void Advance(Fix now, Fix step);
    void AddToHash(StateHash& hash) const;

    std::vector<ControllerBasic*> _controllers;  // As they are made, started and hashed.
    std::vector<ControllerBasic*> _tickOrder;
    std::vector<TickPlace> _tickPlaces;  // Of each in _tickOrder.
    size_t _beforeListeners = 0;         // How many of them tick before ON_FIXED_UPDATE.
    MatchRecord _record;
    bool _isPlayBack = false;  // Until the record that it runs has ended.
    int _startSecond = 0;      // By the match's clock, which goes on in a saved run.
};

template <typename Controller>
Controller& Match::Add(TickPlace place) {
    Controller& controller = Make<Controller>(*this);
    Enter(controller, place);
    return controller;
}

#pragma once

#include "sim/commands/room_link.h"
#include "sim/core/controller_basic.h"
#include "sim/match/match_record.h"
#include "sim/match/tick_place.h"

// One match, as the scope of its models and controllers:
//
//     Match match(app, setup, room);
//     match.Start();
//     while (playing) {
//         match.Update(secondsSinceLastFrame);
//         match.Need<Cues>().RaiseOn(screenEvents);
//     }
class Match : public Scope {
public:
    // Continues the run in `save`, if it has one. Lessons always start anew. Throws if the save is invalid.
    Match(Scope& app, MatchSetup setup, RoomLink& room, RunSave save = {});

    // Creates a controller. `place` decides when it ticks. Controllers with the same place tick in order of creation.
    template <typename Controller>
    Controller& Add(TickPlace place = TickPlace::Others);

    void Start();

    // Runs a tick for each frame that has arrived, up to `mostTicks`.
    void Update(double realSeconds, int mostTicks = MaxPlayingSpeed);
    static constexpr int MaxPlayingSpeed = 20;

    // The hash of the state after the last tick.
    StateHash Hash() const;
    // All hashed values, one per line.
    std::string Dump() const;

    const RunSave& Save();

    // Returns a record of all ticks since this Match was created, for replays.
    MatchRecord Record() const;

private:
    void Enter(ControllerBasic& controller, TickPlace place);
    void Tick(FrameData& frame);
    void Advance(Fix now, Fix step);
    void AddToHash(StateHash& hash) const;

    std::vector<ControllerBasic*> _controllers;  // In the order in which they are created, started and hashed.
    std::vector<ControllerBasic*> _tickOrder;
    std::vector<TickPlace> _tickPlaces;
    size_t _beforeListeners = 0;  // The number of controllers that tick before ON_FIXED_UPDATE.
    MatchRecord _record;
    bool _isPlayBack = false;
    int _startSecond = 0;  // The match time when this Match was created.
};

template <typename Controller>
Controller& Match::Add(TickPlace place) {
    Controller& controller = Make<Controller>(*this);
    Enter(controller, place);
    return controller;
}

#pragma once

#include <functional>
#include <vector>

#include "engine/event/event_bus.h"
#include "engine/math/color.h"
#include "sim/math/vectord.h"

class FrameClock;

// On the scene's bus: a screen marks a building by a tint, and takes that back.
struct BuildingEnterDiscolorArg {
    TileIndex index;
    Color color;
    float lifeTime = -1;
    int priority = 0;
};
struct BUILDING_ENTER_DISCOLOR : EventWith<const BuildingEnterDiscolorArg> {};
struct BuildingExitDiscolorArg {
    TileIndex index;
};
struct BUILDING_EXIT_DISCOLOR : EventWith<const BuildingExitDiscolorArg> {};

struct BuildingDiscolorInfo {
    Color color;
    double startTime = 0;  // On the unscaled clock.
    float lifeTime = 0;    // 0 or less has no end.
    int priority = 0;      // The larger one wins.

    bool Expired(double unscaledTime) const { return lifeTime > 0 && startTime + lifeTime < unscaledTime; }
};

// Decides which of the tints that are asked for each building shows, and for how long.
class BuildingDiscolorHandler {
public:
    // Gives the building on a tile a tint, or for null its own colours.
    using Painter = std::function<void(TileIndex, const BuildingDiscolorInfo*)>;

    BuildingDiscolorHandler(const FrameClock& clock, Painter paint) : _clock(clock), _paint(std::move(paint)) {}

    // Shown from the next pass on, unless one of a higher priority is there.
    void AddDiscolor(TileIndex index, Color color, float lifeTime, int priority);
    void ExitDiscolor(TileIndex buildingIndex);

    // A pass. It paints every tint anew, for a building that could not take it before.
    void ProcessDiscolor();

private:
    struct Tinted {
        TileIndex tile;
        BuildingDiscolorInfo tint;
    };

    BuildingDiscolorInfo* NextFor(TileIndex tile);

    const FrameClock& _clock;
    Painter _paint;
    std::vector<Tinted> _last, _next;  // Of the passes.
};

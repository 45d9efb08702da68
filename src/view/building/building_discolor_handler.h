#pragma once

#include <functional>
#include <vector>

#include "engine/event/event_bus.h"
#include "engine/math/color.h"
#include "sim/math/vectord.h"

class FrameClock;

// Events on the scene's bus, by which a screen tints a building and removes the tint.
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
    float lifeTime = 0;    // In seconds. 0 or less means no end.
    int priority = 0;      // The larger one wins.

    bool Expired(double unscaledTime) const { return lifeTime > 0 && startTime + lifeTime < unscaledTime; }
};

// Decides which of the requested tints each building shows, and for how long.
class BuildingDiscolorHandler {
public:
    // Tints the building on a tile. Null restores its own colours.
    using Painter = std::function<void(TileIndex, const BuildingDiscolorInfo*)>;

    BuildingDiscolorHandler(const FrameClock& clock, Painter paint) : _clock(clock), _paint(std::move(paint)) {}

    // Tints the building. Of several tints, the one with the highest priority appears.
    void AddDiscolor(TileIndex index, Color color, float lifeTime, int priority);
    void ExitDiscolor(TileIndex buildingIndex);

    // Applies new tints and removes expired ones.
    void ProcessDiscolor();

private:
    struct Tinted {
        TileIndex tile;
        BuildingDiscolorInfo tint;
    };

    BuildingDiscolorInfo* NextFor(TileIndex tile);

    const FrameClock& _clock;
    Painter _paint;
    std::vector<Tinted> _last, _next;  // Tints of the last and the next pass.
};

#include "view/building/building_discolor_handler.h"

#include <algorithm>

#include "engine/time/frame_clock.h"

void BuildingDiscolorHandler::AddDiscolor(TileIndex index, Color color, float lifeTime, int priority) {
    const BuildingDiscolorInfo tint = {color, _clock.UnscaledTime(), lifeTime, priority};
    BuildingDiscolorInfo* next = NextFor(index);
    if (!next) {
        _next.push_back({index, tint});
    } else if (next->priority < priority) {
        *next = tint;
    }
}

void BuildingDiscolorHandler::ExitDiscolor(TileIndex buildingIndex) {
    const auto isThere = [&](const Tinted& tinted) { return tinted.tile == buildingIndex; };
    std::erase_if(_last, isThere);
    std::erase_if(_next, isThere);
    _paint(buildingIndex, nullptr);
}

void BuildingDiscolorHandler::ProcessDiscolor() {
    for (const Tinted& last : _last) {
        const bool isOver = last.tint.Expired(_clock.UnscaledTime());
        if (BuildingDiscolorInfo* next = NextFor(last.tile)) {
            if (!isOver && last.tint.priority > next->priority) *next = last.tint;
        } else if (isOver) {
            _paint(last.tile, nullptr);
        } else {
            _next.push_back(last);
        }
    }
    _last.swap(_next);
    _next.clear();
    for (const auto& [tile, tint] : _last) _paint(tile, &tint);
}

BuildingDiscolorInfo* BuildingDiscolorHandler::NextFor(TileIndex tile) {
    const auto found = std::ranges::find(_next, tile, &Tinted::tile);
    return found == _next.end() ? nullptr : &found->tint;
}

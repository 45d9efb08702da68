#pragma once

#include <unordered_map>

#include "engine/model/model_crowd.h"
#include "engine/time/frame_clock.h"
#include "sim/map/map_controller.h"
#include "view/map/fog_search_line.h"

// Shows the explorations under way: a line around the land, and a scout.
class Explorations : public Owner {
public:
    explicit Explorations(Scope& scene);

private:
    struct Searcher {
        Searcher(Scope& scene, const PackSearchPoints& pack);

        FogSearchLine line;
        Matrix4 place;
    };

    void FollowPacks();
    void Draw(DrawList& list);

    Scope& _scene;
    const FrameClock& _clock;
    const MapController& _land;
    const Model& _figure;
    std::unordered_map<TileIndex, Searcher> _searchers;  // The key is the exploration's first tile.
    ModelCrowd _crowd;
    Material _material{"model"};
};

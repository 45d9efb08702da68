#pragma once

#include <unordered_map>

#include "engine/object/component.h"
#include "engine/time/beat.h"
#include "view/building/building.h"
#include "view/building/building_discolor_handler.h"

class FrameSyncService;
class MatchTables;
struct BuildingArg;

// Shows the town: one Building for each building of the match.
class Buildings : public Component {
public:
    explicit Buildings(Scope& scene);

    // The building with this middle tile, or null. It may be removed later: keep an OwnerRef, not the pointer.
    Building* Find(TileIndex tile);
    Building* FindAlong(const Ray& ray);  // The first building that the ray hits, or null.

    // Returns the muzzle of the tower that shoots from `start`, or `start` itself.
    Vector3 SeenStartOfShot(Vector3 start);

private:
    void Started() override;
    void Updated() override;

    void ListenForTints(EventBus& events);
    void Paint(TileIndex tile, const BuildingDiscolorInfo* tint);
    void Add(const BuildingArg& added);
    void Remove(TileIndex tile);
    BuildingDao RecordOf(const BuildingArg& added) const;
    void LookNow() { _looks = {}; }
    void Draw(DrawList& list);

    const FrameClock& _clock;
    const BuildingModel& _town;
    const MatchTables& _tables;
    const FrameSyncService& _frames;
    ClosingSites& _closingSites;
    std::unordered_map<TileIndex, Building> _buildings;
    Beat _looks;
    BuildingDiscolorHandler _tints;
    Beat _tintPasses;  // In unscaled time, because scaled time is slow while the player places a building.
    ObjectCrowd _crowd;
    ObjectCrowd _fields{false};  // Fields are so low that they need no shadows.
};

#pragma once

#include <unordered_map>

#include "engine/object/component.h"
#include "view/building/building.h"
#include "view/building/building_discolor_handler.h"

class FrameSyncService;
class MatchTables;
struct BuildingArg;

// The town on the screen. Creates and removes a Building on the match's cues, and updates each one from its record
// every 0.1 seconds of the frame clock.
class Buildings : public Component {
public:
    explicit Buildings(Scope& scene);

    // The building whose middle is on the tile, or the first that a ray hits; null if there is none. Keep an OwnerRef
    // to know later whether it still exists.
    Building* Find(TileIndex tile);
    Building* FindAlong(const Ray& ray);

    // Where the screen shows a shot that starts at this point in the match. For a tower, that is its muzzle.
    Vector3 SeenStartOfShot(Vector3 start);

private:
    void Started() override;
    void Updated() override;

    void ListenForTints(EventBus& events);
    void Paint(TileIndex tile, const BuildingDiscolorInfo* tint);
    void Add(const BuildingArg& added);
    void Remove(TileIndex tile);
    BuildingDao RecordOf(const BuildingArg& added) const;
    void LookNow() { _nextLook = 0; }
    void Draw(DrawList& list);

    const FrameClock& _clock;
    const BuildingModel& _town;
    const MatchTables& _tables;
    const FrameSyncService& _frames;
    ClosingSites& _closingSites;
    std::unordered_map<TileIndex, Building> _buildings;
    double _nextLook = 0;
    BuildingDiscolorHandler _tints;
    double _nextTintPass = 0;  // Unscaled, because scaled time is slow while the player places a building.
    ObjectCrowd _crowd;
    ObjectCrowd _fields{false};  // Fields are so low that they need no shadows.
};

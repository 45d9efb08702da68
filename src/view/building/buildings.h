#pragma once

#include <unordered_map>

#include "engine/object/component.h"
#include "view/building/building.h"
#include "view/building/building_discolor_handler.h"

class FrameSyncService;
class MatchTables;
struct BuildingArg;

// The town on the screen. It makes and drops a Building on the match's cues, and hears them before all that the scene
// gets after it. The state of each building it reads from the records, ten times a second.
class Buildings : public Component {
public:
    explicit Buildings(Scope& scene);

    // The one whose middle is on the tile, and the first that a ray meets; null if there is none. To know later whether
    // it is still there, keep an OwnerRef.
    Building* Find(TileIndex tile);
    Building* FindAlong(const Ray& ray);

    // Where a shot is seen to leave that the match starts at this point: at the muzzle, if a tower stands there.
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
    double _nextTintPass = 0;  // Unscaled: the other clock is slow while the player places a building.
    ObjectCrowd _crowd;
    ObjectCrowd _fields{false};  // Too low for anyone to miss their shadows.
};

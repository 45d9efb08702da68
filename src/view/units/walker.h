#pragma once

#include <functional>
#include <span>
#include <vector>

#include "engine/ecs/query.h"
#include "engine/ecs/system.h"
#include "engine/model/model_crowd.h"
#include "engine/object/object.h"
#include "engine/time/frame_clock.h"
#include "sim/map/map_grid.h"

class BuildingModel;
class FigureCrowd;
class KnownLand;
class Navigation;
class Scope;
class VA_AnimationLibrary;

// A small figure on the map. The simulation does not know it.
struct Walker {
    const Model* model = nullptr;
    int bookId = -1;  // An index into VA_AnimationLibrary::Books(), or -1 to animate the model itself.
    Vector3 position;
    float heading = 0;        // Degrees about the vertical; at 0 it looks along +z.
    float wantedHeading = 0;  // It turns to this heading.
    float speed = 1;          // Tiles a second.

    float walk_stop_distance = 0;  // The walk ends this far before its last point.
    Ref<Object> look_at_target;    // If set, the walker faces this object while it walks.

    // All points of its way, and the index of the next one.
    std::vector<Vector3> way;
    size_t next = 0;
    bool IsWalking() const { return next < way.size(); }

    struct Walk {
        std::function<void()> finishedCall;  // Not called if the walk is cancelled or replaced.
        float delay = 0;                     // Seconds until it sets out.
        float pace = 1;                      // A factor on its speed.
    } walk;

    void SetIndex(TileIndex tile) { position = MapAlgorithms::GetTilePositionByTileIndex(tile); }

    struct Look {
        std::function<void()> finishedCall;
        double end = 0;
    } look;

    // Starts to turn towards `place`.
    void TurnTo(Vector3 place);
    void CancelAllMovement(double now);

    // Plays a clip from its start. After "die", no other clip plays.
    void SetTrigger(std::string_view name, double now);
    void Born(double now) { SetTrigger("born", now); }
    void Disappear(double now) { SetTrigger("disappear", now); }
    void Die(double now) { SetTrigger("die", now); }
    void Work(double now) { SetTrigger("interact", now); }
    bool IsDead() const { return clip == "die"; }

    // A walker who is ready to fight plays the clip "battleStance" instead of "idle", if its model has one.
    void SetBattleStance(bool ready);
    std::string_view ShownClip() const;

    std::string_view clip = "idle";
    double clipStart = 0;
    bool battleStance = false;

    // Called when a clip begins, and when a clip that does not loop ends.
    std::function<void(std::string_view clip)> on_ani_play_started, on_ani_play_finished;
    double startTold = -1, endTold = -1;  // The `clipStart` of the last clip whose start, or end, was handled.
};

// Moves all walkers, and draws those that are not hidden.
class WalkerSystem : public System {
public:
    explicit WalkerSystem(Scope& scene);

    // Walks to the tile. If the tile is not free, stops before it.
    void WalkTo(Walker& walker, TileIndex tile);
    // Enters through the door. The next walk leaves by it, too.
    void EnterBuilding(Walker& walker, TileIndex building, std::function<void()> finishedCall = {});

    // If the tile is blocked or there is no way, `finishedCall` runs at once. Returns false only for a blocked tile.
    bool WalkToPosition(Walker& walker, Vector3 position, std::function<void()> finishedCall = {}, float delay = 0);

    // Walks through the points of `path`. Takes the time of `stepCount` tiles, however long the path is.
    void WalkByPath(Walker& walker, std::span<const Vector3> path, int stepCount,
                    std::function<void()> finishedCall = {}, float delay = 0);

    // The place before a building's door. `building` is the building's middle tile.
    Vector3 PlaceBefore(TileIndex building) const;

    void LookAtIndex(Walker& walker, TileIndex tile, std::function<void()> finishedCall = {}) const;

private:
    void Updated() override;
    void Turn(Walker& walker, float seconds);
    void Move(Walker& walker, float seconds);
    void Arrive(Walker& walker);
    void TellOfClip(Walker& walker);
    void Draw(DrawList& list);
    void AddFigures();

    bool FindWay(Walker& walker, TileIndex cell);  // False if there is no way.
    Vector3 PlaceIn(TileIndex cell) const;
    int BuildingOn(TileIndex tile) const { return _grid.building.Get(tile, -1); }
    bool IsFree(TileIndex tile) const { return BuildingOn(tile) < 0 && _grid.IsWalkable(tile, NavMap::Labor); }
    bool IsSeenAt(Vector3 position) const;

    const FrameClock& _clock;
    const MapGrid& _grid;
    const KnownLand& _known;
    const BuildingModel& _buildings;
    const Navigation& _navigation;
    Query<Walker> _walkers;
    const VA_AnimationLibrary& _library;
    FigureCrowd& _figures;
    std::vector<std::function<void()>> _finishedCalls;
    ModelCrowd _crowd;
    Material _material{"model"};
};

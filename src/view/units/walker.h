#pragma once

#include "engine/ecs/query.h"
#include "engine/ecs/system.h"
#include "engine/model/model_crowd.h"
#include "engine/time/frame_clock.h"
#include "sim/map/map_grid.h"

class BuildingModel;
class FigureCrowd;
class KnownLand;
class Navigation;
class Scope;
class VA_AnimationLibrary;

// A small figure on the map: a citizen, a worker. It belongs to the screen alone.
struct Walker {
    const Model* model = nullptr;
    int bookId = -1;  // Of its model's baked clips, if it comes in crowds.
    Vector3 position;
    float heading = 0;        // Degrees about the vertical; at 0 it looks along +z.
    float wantedHeading = 0;  // It turns there.
    float speed = 1;          // Tiles a second.

    // What is left of its way.
    std::vector<Vector3> way;
    size_t next = 0;
    bool IsWalking() const { return next < way.size(); }

    void SetIndex(TileIndex tile) { position = MapAlgorithms::GetTilePositionByTileIndex(tile); }

    // Begins to turn towards a place, unless it stands there.
    void TurnTo(Vector3 place);
    void CancelAllMovement(double now);

    // Plays a clip from its start. Nothing follows "die".
    void SetTrigger(std::string_view name, double now);
    void Born(double now) { SetTrigger("born", now); }
    void Disappear(double now) { SetTrigger("disappear", now); }
    void Die(double now) { SetTrigger("die", now); }
    void Work(double now) { SetTrigger("interact", now); }
    bool IsDead() const { return clip == "die"; }

    // Ready to fight, it rests in the clip "battleStance", if its model has one.
    void SetBattleStance(bool ready);
    std::string_view ShownClip() const;

    std::string_view clip = "idle";
    double clipStart = 0;
    bool battleStance = false;
};

// Moves all walkers of the screen and draws them. They are seen on free ground: not in a building, in the woods or on
// hidden land.
class WalkerSystem : public System {
public:
    explicit WalkerSystem(Scope& scene);

    // Sends him on the way that Navigation finds. To a tree or a rock he goes as near as he can still be seen.
    void WalkTo(Walker& walker, TileIndex tile);
    void EnterBuilding(Walker& walker, TileIndex building);  // Through its door, as he leaves it again.

    // Before the door of the building on that tile.
    Vector3 PlaceBefore(TileIndex building) const;

    void LookAtIndex(Walker& walker, TileIndex tile) const;

private:
    void Updated() override;
    void Turn(Walker& walker, float seconds) const;
    void Move(Walker& walker, float seconds) const;
    void Draw(DrawList& list);
    void AddFigures();

    void FindWay(Walker& walker, TileIndex cell);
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
    ModelCrowd _crowd;
    Material _material{"model"};
};

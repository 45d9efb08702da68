#pragma once

#include <string>
#include <vector>

#include "engine/object/object.h"
#include "engine/record/math_json.h"
#include "view/hud/placing/ground_tiles.h"

class GuideSystem;
class MatchView;
struct BuildingConfig;

// A wall that the player lays piece by piece, from one tile to the next, and takes back from its end. Only when he
// confirms does he order it. It slows the match while it is there.
class WallPlaceHolder : public Component {
public:
    static constexpr const char* HowToDrag = "wall_drag_too_short";  // The answer to a tap, too.

    void InitTileAt(TileIndex tile, const BuildingConfig& wall);

    // A step in a direction, which is a place in NeighborOffsetList4. The one back takes the last piece away.
    void OnMoveByIndex(int direction);
    void RollBack();

    // Shows what a drag along a direction to a point on the ground would lay or take away. Its end does so.
    void OnDrag(int direction, Vector3 point);
    void OnDragEnd();

    void OnConfirm();
    void OnCancel();

    const BuildingConfig& Config() const { return *_wall; }

    // With what the drag would do.
    int PlannedLength() const;

    // The last piece.
    TileIndex Head() const { return _pieces.back().index; }
    bool CanRollBack() const { return _pieces.size() > 1; }
    bool CanConfirm() const;

    // Its buttons, which end with it.
    std::vector<Ref<Object>> views;

    Color focusedTileColor = {0.22f, 1, 0, 0.78f}, normalTileColor = {1, 1, 1, 0.4f};
    Color dragAddTileColor, dragRemoveTileColor;
    RECORD(WallPlaceHolder, focusedTileColor, normalTileColor, dragAddTileColor, dragRemoveTileColor)

private:
    struct WallMovement {
        TileIndex index;
        TileIndex moveDir;  // From the piece before; zero for the first.
    };

    void Created() override;
    void Enabled() override;
    void Disabled() override;
    void Destroyed() override;

    std::string WhyNot(TileIndex tile, int count) const;  // It would be the `count`th from now on.
    bool AddTileAt(TileIndex tile, TileIndex direction);
    bool MoveByDir(TileIndex direction);
    void OnIndexStackChanged();
    std::vector<TileIndex> Tiles() const;

    void PlanPieces(TileIndex step, int count);
    void TellRefusalOf(WallMovement piece);
    void PlanRemoval(TileIndex step, int count);

    MatchView* _match = nullptr;
    const GuideSystem* _guide = nullptr;
    const BuildingConfig* _wall = nullptr;
    std::vector<WallMovement> _pieces;
    std::vector<WallMovement> _dragged;     // What the drag would do.
    bool _hasPlanned = false;               // The drag was long enough before.
    std::string _refusal;                   // Why the drag would lay no more; empty when it does all that it shall.
    WallMovement _lastRefusal = {{-1, 0}};  // Of the drag. It is told at once, and again at the end of a long drag.
    double _lastRefusalTime = 0;
    GroundTiles _tiles, _dragTiles;
};

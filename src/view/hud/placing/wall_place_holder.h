#pragma once

#include <string>
#include <vector>

#include "engine/object/object.h"
#include "engine/record/math_json.h"
#include "view/hud/placing/ground_tiles.h"

class GuideSystem;
class MatchView;
struct BuildingConfig;

// A wall that the player lays piece by piece. The order is sent only when he confirms.
class WallPlaceHolder : public Component {
public:
    static constexpr const char* HowToDrag = "wall_drag_too_short";  // A hint, shown after a tap or a short drag.

    void InitTileAt(TileIndex tile, const BuildingConfig& wall);

    // Steps in a direction of NeighborOffsetList4. A step back removes the last piece.
    void OnMoveByIndex(int direction);
    void RollBack();

    // Only previews the pieces that OnDragEnd will add or remove.
    void OnDrag(int direction, Vector3 point);
    void OnDragEnd();

    void OnConfirm();
    void OnCancel();

    const BuildingConfig& Config() const { return *_wall; }

    // Includes the changes of the current drag.
    int PlannedLength() const;

    // The tile of the last piece.
    TileIndex Head() const { return _pieces.back().index; }
    bool CanRollBack() const { return _pieces.size() > 1; }
    bool CanConfirm() const;

    // The wall's buttons and its price. They are destroyed with the wall.
    std::vector<Ref<Object>> views;

    Color focusedTileColor = {0.22f, 1, 0, 0.78f}, normalTileColor = {1, 1, 1, 0.4f};
    Color dragAddTileColor, dragRemoveTileColor;
    RECORD(WallPlaceHolder, focusedTileColor, normalTileColor, dragAddTileColor, dragRemoveTileColor)

private:
    struct WallMovement {
        TileIndex index;
        TileIndex moveDir;  // Zero for the first piece.
    };

    void Created() override;
    void Enabled() override;
    void Disabled() override;
    void Destroyed() override;

    std::string WhyNot(TileIndex tile, int count) const;  // `tile` would be the `count`th new piece.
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
    std::vector<WallMovement> _dragged;     // The steps that the drag would make.
    bool _hasPlanned = false;               // True once the drag has been long enough to change the wall.
    std::string _refusal;                   // A hint that says what is wrong with the drag; empty if nothing is.
    WallMovement _lastRefusal = {{-1, 0}};  // The last piece whose refusal was shown during the drag.
    double _lastRefusalTime = 0;
    GroundTiles _tiles, _dragTiles;
};

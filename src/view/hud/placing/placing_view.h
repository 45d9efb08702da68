#pragma once

#include "engine/math/rect.h"
#include "sim/math/vectord.h"

class CameraHolder;
class CameraUtil;
class Scope;

// What the panels leave free of the view while the player chooses a place for a building, and how a tile comes there.
class PlacingView {
public:
    explicit PlacingView(Scope& scene);

    TileIndex TileAt(Vector2 pixel) const;
    TileIndex Middle() const;  // Of the whole screen.

    bool Shows(TileIndex tile) const;
    bool ShowsWell(TileIndex tile) const;          // Not at the rim.
    TileIndex ShownNearest(TileIndex tile) const;  // The tile itself if it is shown well.

    void FocusOn(TileIndex tile);
    void BringIn(TileIndex tile);  // Moves no further than it must.
    void MoveBy(TileIndex way);
    bool IsMoving() const;  // By one of these, or by another's wish.

private:
    Vector2 PixelOf(TileIndex tile) const;
    Rect Free() const;
    Vector2 WellInside(Vector2 pixel) const;

    Scope& _scene;
    const CameraUtil& _cameraUtil;
    CameraHolder& _camera;
};

#pragma once

#include "engine/math/rect.h"
#include "sim/math/vectord.h"

class CameraHolder;
class CameraUtil;
class Scope;

// The part of the view that panels leave free during a placement.
class PlacingView {
public:
    explicit PlacingView(Scope& scene);

    TileIndex TileAt(Vector2 pixel) const;
    TileIndex Middle() const;  // The middle of the whole screen.

    bool Shows(TileIndex tile) const;
    bool ShowsWell(TileIndex tile) const;          // Not at the rim.
    TileIndex ShownNearest(TileIndex tile) const;  // Returns `tile` if it is shown well.

    void FocusOn(TileIndex tile);
    void BringIn(TileIndex tile);  // Moves the camera no further than necessary.
    void MoveBy(TileIndex way);
    bool IsMoving() const;  // True while the camera moves to any target.

private:
    Vector2 PixelOf(TileIndex tile) const;
    Rect Free() const;
    Vector2 WellInside(Vector2 pixel) const;

    Scope& _scene;
    const CameraUtil& _cameraUtil;
    CameraHolder& _camera;
};

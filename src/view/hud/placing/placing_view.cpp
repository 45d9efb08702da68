#include "view/hud/placing/placing_view.h"

#include <algorithm>

#include "sim/map/map_algorithms.h"
#include "view/hud/placing/building_confirm_view.h"
#include "view/ui/framework/camera/camera_holder.h"
#include "view/ui/framework/camera/camera_util.h"

PlacingView::PlacingView(Scope& scene)
    : _scene(scene), _cameraUtil(scene.Get<CameraUtil>()), _camera(scene.Need<CameraHolder>()) {}

TileIndex PlacingView::TileAt(Vector2 pixel) const {
    return MapAlgorithms::GetTileIndexByPosition(_cameraUtil.GetScreenWorldPosition(pixel, 1));
}

TileIndex PlacingView::Middle() const { return TileAt(_cameraUtil.ScreenSize() * 0.5f); }

bool PlacingView::Shows(TileIndex tile) const { return Free().Contains(PixelOf(tile)); }

bool PlacingView::ShowsWell(TileIndex tile) const {
    const Vector2 pixel = PixelOf(tile);
    return pixel == WellInside(pixel);
}

TileIndex PlacingView::ShownNearest(TileIndex tile) const { return TileAt(WellInside(PixelOf(tile))); }

void PlacingView::FocusOn(TileIndex tile) {
    _camera.ForcedCameraFocusOn(MapAlgorithms::GetTilePositionByTileIndex(tile), true);
}

void PlacingView::BringIn(TileIndex tile) {
    if (ShowsWell(tile)) return;
    const Vector3 place = MapAlgorithms::GetTilePositionByTileIndex(tile);
    const Vector3 shown = _cameraUtil.GetScreenWorldPosition(WellInside(PixelOf(tile)), place.y);
    _camera.ForcedCameraFocusOn(_camera.GetObject().Position() + place - shown, true);
}

void PlacingView::MoveBy(TileIndex way) {
    _camera.ForcedCameraFocusOn(_camera.GetObject().Position() + Vector3{float(way.x), 0, float(way.y)}, true);
}

bool PlacingView::IsMoving() const { return _camera.IsFocusing(); }

// For a tile behind the camera, returns a pixel below the screen.
Vector2 PlacingView::PixelOf(TileIndex tile) const {
    const Vector3 point = _cameraUtil.WorldToScreenPoint(MapAlgorithms::GetTilePositionByTileIndex(tile));
    return Vector2{point.x, point.y} * (point.z < 0 ? -1.0f : 1.0f);
}

Rect PlacingView::Free() const { return BuildingConfirmView::FreeView(_scene); }

Vector2 PlacingView::WellInside(Vector2 pixel) const {
    constexpr float Rim = 0.12f;
    const Rect free = Free();
    const Vector2 min = free.At({Rim, Rim}), max = free.At({1 - Rim, 1 - Rim});
    return {std::clamp(pixel.x, min.x, max.x), std::clamp(pixel.y, min.y, max.y)};
}

/*
 * Converts screen positions to points on the picture and those to tiles, in order to report
 * touches and to place two marks. A touch passes through both conversions and is raised as
 * OnEditMapInfo if its tile is on the map. SetMapWidth supplies the width that the scale depends
 * on and places the centre's mark once, whereas Updated moves the brush's mark in every frame.
 */
#include "devtools/map_editor_render_image.h"

#include <cmath>
#include <cstdlib>

#include "engine/event/event_bus.h"
#include "engine/ui/core/pointers.h"
#include "sim/map/map_controller.h"
#include "sim/match/match_view.h"
#include "view/guide/guide_events.h"

namespace {

constexpr int CenterWidth = 8;

}  // namespace

void MapEditorRenderImage::SetMapWidth(int mapWidth, int extendWidth) {
    _mapWidth = mapWidth;
    _extendWidth = extendWidth;
    const TileIndex center = CenterTile();
    // IsOpenToBrush closes the offsets from -4 to 4 around the centre, which makes nine tiles and
    // explains the added one.
    Place(*CenterImage, {float(center.x), float(center.y)}, CenterWidth + 1);
}

TileIndex MapEditorRenderImage::CenterTile() const {
    return GetScope().Need<MatchView>().Read<MapController>().GetMapCenter();
}

void MapEditorRenderImage::Place(Image& mark, Vector2 middle, int width) const {
    // The size of a tile on the picture: 4 for a picture 400 wide that shows 100 tiles.
    const float tile = RectTransform::Of(GetObject()).Size().x / float(_mapWidth);
    mark.GetRectTransform().SetPlacement(Anchor::BottomLeft, {}, Vector2{1, 1} * (tile * float(width)));
    mark.GetRectTransform().SetPivot({0.5f, 0.5f});
    // Whole numbers name a tile's lower left corner, so half a tile leads to its middle: at size
    // 4, tile 10 is centred on 42.
    mark.GetRectTransform().SetAnchoredPosition((middle + Vector2{0.5f, 0.5f}) * tile);
}

bool MapEditorRenderImage::IsOpenToBrush(TileIndex tile) const {
    // With an extendWidth of 5 the edge is 10 tiles, and on a map 100 wide the tiles 10 to 89
    // remain.
    const int first = EdgeWidth(), end = _mapWidth - EdgeWidth();
    if (tile.x < first || tile.y < first || tile.x >= end || tile.y >= end) return false;
    const TileIndex aside = CenterTile() - tile;
    // Being far enough on one axis is enough, so the closed area is a square.
    return std::abs(aside.x) > CenterWidth / 2 || std::abs(aside.y) > CenterWidth / 2;
}

void MapEditorRenderImage::Updated() {
    const TileIndex tile = TileAt(ScreenPointToLocalPoint(GetScope().Need<Pointers>().Position()));
    PivotImage->GetObject().SetActive(IsOpenToBrush(tile));
    if (!IsOpenToBrush(tile)) return;
    const std::vector<TileIndex> cells = MapAlgorithms::GetItemCoveredIndexByIndex(tile, _painterWidth);
    Vector2 sum;
    for (const TileIndex cell : cells) sum += Vector2{float(cell.x), float(cell.y)};
    // The mean of the covered tiles also suits even widths, whose middle lies between two tiles:
    // columns 4 and 5 give 4.5.
    Place(*PivotImage, sum * (1 / float(cells.size())), _painterWidth);
    OnUpdatePivotImage.Raise(PivotImage);
}

Vector2 MapEditorRenderImage::ScreenPointToLocalPoint(Vector2 pixel) const {
    const RectTransform& picture = RectTransform::Of(GetObject());
    return picture.FromScreen(pixel) - picture.GetRect().Min();
}

TileIndex MapEditorRenderImage::TileAt(Vector2 localPoint) const {
    const Vector2 tile = localPoint * (float(_mapWidth) / RectTransform::Of(GetObject()).Size().x);
    // Rounds down, where a plain cast would round towards zero: -0.3 has to become -1, or a touch
    // just outside the picture would count as tile 0.
    return {int(std::floor(tile.x)), int(std::floor(tile.y))};
}

void MapEditorRenderImage::OnClickImagePosition(Vector2 localPoint) {
    const TileIndex tile = TileAt(localPoint);
    if (tile.x >= 0 && tile.y >= 0 && tile.x < _mapWidth && tile.y < _mapWidth) OnEditMapInfo.Raise(tile);
}

bool MapEditorRenderImage::Takes(PointerEvent event, const PointerData&) const {
    using enum PointerEvent;
    return event == Down || event == BeginDrag || event == Drag || event == EndDrag;
}

void MapEditorRenderImage::OnPointer(PointerEvent event, const PointerData& pointer) {
    if (event == PointerEvent::Up) return;
    OnClickImagePosition(ScreenPointToLocalPoint(pointer.position));
    // Sent once per drag, after its last tile has been reported. A touch without a drag does not
    // send it.
    if (event == PointerEvent::EndDrag) GetScope().Need<EventBus>().Dispatch<ON_DRAG_MINI_MAP>();
}

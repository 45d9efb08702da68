#include "view/hud/placing/guide_cover_area.h"

#include "engine/app/app.h"
#include "engine/object/object.h"
#include "sim/map/map_algorithms.h"

void GuideCoverArea::Created() {
    _lineMaterial.Set("_Width", 0.1f);
    GetScope().Need<EventBus>().Listen<ON_DRAW>(*this, [this](DrawList& list) {
        const Vector3 ground = GetObject().Position() + Vector3{0, 0.05f, 0};
        _tiles.Draw(list, ground);
        list.Draw(_line, _lineMaterial, Matrix4::Placed(ground));
    });
}

void GuideCoverArea::SetPlaceHolder(TileIndex tile, int width) {
    GetObject().SetPosition(MapAlgorithms::GetTilePositionByTileIndex(tile));
    _tiles.Clear();
    for (const TileIndex covered : MapAlgorithms::GetItemCoveredIndexByIndex({}, width))
        _tiles.Paint(covered, tileColor);
}

void GuideCoverArea::SetWidth(int width) {
    const float middle = width % 2 == 0 ? 0.5f : 0, half = float(width) / 2;
    const float low = middle - half, high = middle + half;
    const Vector3 corners[] = {{low, 0, low}, {low, 0, high}, {high, 0, high}, {high, 0, low}};
    _line.Replace(LineAlong(corners, false, lineColor));
}

#pragma once

#include "engine/task/event.h"
#include "engine/ui/core/image.h"
#include "engine/ui/core/pointer_handler.h"
#include "sim/math/vectord.h"

// A picture of the whole map that reports the touched tiles.
class MapEditorRenderImage : public Component, public PointerHandler {
public:
    Ref<Image> PivotImage;   // Marks what the brush covers.
    Ref<Image> CenterImage;  // Marks the town's centre.

    Event<Ref<Image>> OnUpdatePivotImage;
    Event<TileIndex> OnEditMapInfo;

    void SetMapWidth(int mapWidth, int extendWidth);
    void SetPainterWidth(int width) { _painterWidth = width; }
    int EdgeWidth() const { return 2 * _extendWidth; }
    bool IsOpenToBrush(TileIndex tile) const;  // False for the town's centre and near the map's border.

    // Converts a position on the screen to one on the picture. The picture's lower left corner is {0, 0}.
    Vector2 ScreenPointToLocalPoint(Vector2 pixel) const;
    TileIndex TileAt(Vector2 localPoint) const;
    void OnClickImagePosition(Vector2 localPoint);

    bool Takes(PointerEvent event, const PointerData& pointer) const override;
    void OnPointer(PointerEvent event, const PointerData& pointer) override;

    RECORD(MapEditorRenderImage, PivotImage, CenterImage)

private:
    void Updated() override;
    TileIndex CenterTile() const;
    void Place(Image& mark, Vector2 middle, int width) const;

    int _mapWidth = 0, _extendWidth = 0, _painterWidth = 0;
};

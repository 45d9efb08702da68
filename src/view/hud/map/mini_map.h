#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/draw/texture.h"
#include "engine/time/beat.h"
#include "engine/ui/core/image.h"
#include "view/hud/map/mini_map_collect_system.h"

// The small map, with one pixel per tile and a mark for each boss.
class MiniMap : public Component {
public:
    Ref<RawImage> renderImage;
    Ref<RectTransform> enlargeContainer, pictureHolder;  // Null for a map that keeps its size.
    Ref<Object> backgroundContainer;                     // Shown only while the map is large.
    float scaleShrink = 1, scaleEnlarge = 1.6f;
    float pictureSize = 320;  // The picture's size while the map is small.

    void Enlarge() { BecomeLarge(true); }
    void Shrink() { BecomeLarge(false); }

    int MapWidth() const { return _cells->MapWidth(); }

    // Convert between tiles of the map and points of the picture. (0, 0) is the lower left corner of both.
    Vector2 ToPicture(Vector2 place) const;
    Vector2 ToMap(Vector2 point) const;
    Vector2 PlaceAt(Vector2 pixel) const;  // The place on the map under a pixel of the screen.

    RECORD(MiniMap, renderImage, enlargeContainer, pictureHolder, backgroundContainer, scaleShrink, scaleEnlarge,
           pictureSize)

private:
    void Created() override;
    void Updated() override;

    Vector2 TownInPicture() const;  // The hall's place, from 0 to 1 in the picture.
    void BecomeLarge(bool isLarge);
    void ResizePicture(float size);
    float SizeThatShowsAll() const;
    void MakeRoomForNews();
    void UpdateColorMap();
    void PlaceBosses();

    std::optional<MiniMapCollectSystem> _cells;
    std::vector<MiniMapCellType> _shown;
    std::vector<Rgba> _pixels;  // The colour of each MiniMapCellType.
    std::vector<Rgba> _row;     // A row of the picture, kept to reuse its memory.
    std::shared_ptr<Texture> _miniMapTexture;
    std::vector<Ref<RectTransform>> _bossNodeUIList;  // One for each boss. Spare ones are hidden.
    Beat _updates;
    bool _isLarge = false;
};

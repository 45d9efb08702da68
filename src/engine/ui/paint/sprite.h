#pragma once

#include <array>
#include <memory>
#include <optional>
#include <string>

#include "engine/ui/paint/atlas.h"

// A picture of the interface, such as an icon or a nine-sliced panel.
class Sprite {
public:
    // Pixels of the packed pictures for each unit of the interface.
    static constexpr float PixelsPerUnit = 2;

    Sprite(std::string itsPath, Texture itsPicture, Edges itsBorder = {}, Edges itsOverhang = {});

    const std::string path;  // "Icons/InGame/Common/home"
    const Texture picture;
    const Edges border;                      // In units, from the picture's edge. All 0 if it stretches as a whole.
    const Edges overhang;                    // How far the picture reaches beyond its element.
    const std::optional<Color> middleColor;  // Set if everything inside the border has one colour.

    // Its own size in units, without the overhang.
    Vector2 Size() const;

    // The picture in the atlas, shrunk to look sharp. `scale` is the size of one of its pixels in pixels of the screen.
    const AtlasRegion& In(Atlas& atlas, float scale) const;

private:
    mutable std::array<AtlasRegion, 17> _sizes;  // Ever smaller: four steps halve the width.
};

using SpriteRef = std::shared_ptr<const Sprite>;

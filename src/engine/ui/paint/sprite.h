#pragma once

#include <array>
#include <memory>
#include <optional>
#include <string>

#include "engine/ui/paint/atlas.h"

// A picture of the interface, such as an icon or a nine-sliced panel.
class Sprite {
public:
    // The number of picture pixels in a unit of the interface.
    static constexpr float PixelsPerUnit = 2;

    Sprite(std::string itsPath, Texture itsPicture, Edges itsBorder = {}, Edges itsOverhang = {});

    const std::string path;  // "Icons/InGame/Common/home"
    const Texture picture;
    const Edges border;                      // In units, from each edge. All 0 if the picture is not nine-sliced.
    const Edges overhang;                    // How far the picture reaches beyond its element.
    const std::optional<Color> middleColor;  // Set if everything inside the border has one colour.

    // The size in units of the interface, without the overhang.
    Vector2 Size() const;

    // The picture in the atlas, shrunk for sharpness. `scale` is in screen pixels per picture pixel.
    const AtlasRegion& In(Atlas& atlas, float scale) const;

private:
    mutable std::array<AtlasRegion, 17> _sizes;  // Entry 0 has the full width, entry 4 half of it, entry 8 a quarter.
};

using SpriteRef = std::shared_ptr<const Sprite>;

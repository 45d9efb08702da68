#pragma once

#include <array>
#include <memory>
#include <optional>
#include <string>

#include "engine/ui/paint/atlas.h"

// A picture of the interface: an icon, or a panel whose corners keep their size while its middle stretches.
class Sprite {
public:
    // Of the packed pictures, for each unit of the interface.
    static constexpr float PixelsPerUnit = 2;

    Sprite(std::string itsPath, Texture itsPicture, Edges itsBorder = {}, Edges itsOverhang = {});

    const std::string path;  // "Icons/InGame/Common/home"
    const Texture picture;
    const Edges border;    // In units, from the picture's rim; all 0 for one that stretches as a whole.
    const Edges overhang;  // How far the picture reaches beyond its element, with a shadow or a glow.
    const std::optional<Color> middleColor;  // Of a panel that has only one inside its border.

    // Its own size in units, without the overhang.
    Vector2 Size() const;

    // The picture in the atlas, shrunk to be sharp when each of its pixels covers `scale` pixels of the screen.
    const AtlasRegion& In(Atlas& atlas, float scale) const;

private:
    mutable std::array<AtlasRegion, 17> _sizes;  // Every fourth is half as wide.
};

using SpriteRef = std::shared_ptr<const Sprite>;

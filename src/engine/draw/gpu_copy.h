#pragma once

#include <memory>

// What the graphics card holds of a mesh, a texture or a material. The original keeps it for the renderer that drew it,
// and forgets it when it changes.
struct CardCopy {
    explicit CardCopy(std::shared_ptr<const void> itsCard) : card(std::move(itsCard)) {}
    virtual ~CardCopy() = default;

    const std::shared_ptr<const void> card;  // Only the same card can draw with it.
};

#pragma once

#include <optional>

#include "engine/ui/core/image.h"
#include "view/ui/widgets/preview/dusk_town.h"

// Fills its RawImage with the town at dusk. Draws again only after a change of size.
class TownPicture : public Component {
public:
    Vector3 position = {2.2f, 4.5f, -31}, euler = {-5, 2, 0};  // The camera's place and direction.
    float fieldOfView = 31;

    RECORD(TownPicture, position, euler, fieldOfView)

private:
    void Started() override { FitPicture(); }
    void Updated() override { FitPicture(); }
    void FitPicture();

    std::optional<DuskTown> _town;
};

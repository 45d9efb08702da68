#pragma once

#include "engine/base/owner.h"
#include "engine/model/figure_crowd.h"

class Scope;

// The one crowd of a scene's small figures: scene.Get<SceneFigures>().
// ON_CAMERA_SETTLED empties the crowd. Add your figures at that event, and call Get before you listen to it.
class SceneFigures : public Owner {
public:
    explicit SceneFigures(Scope& scene);

    FigureCrowd crowd;
};

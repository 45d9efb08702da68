#pragma once

#include "engine/base/owner.h"
#include "engine/model/figure_crowd.h"

class Scope;

// The one crowd of a scene's small figures, which share a budget of vertices: scene.Get<SceneFigures>(). It is emptied
// at ON_CAMERA_SETTLED; whoever asked for it before he began to listen to that event adds his figures then.
class SceneFigures : public Owner {
public:
    explicit SceneFigures(Scope& scene);

    FigureCrowd crowd;
};

#pragma once

#include "engine/base/owner.h"
#include "engine/model/figure_crowd.h"

class Scope;

// The one crowd of a scene's small figures, which share a budget of vertices: scene.Get<SceneFigures>(). It is emptied
// at ON_CAMERA_SETTLED: get it before you listen to that event, and add your figures when the event comes.
class SceneFigures : public Owner {
public:
    explicit SceneFigures(Scope& scene);

    FigureCrowd crowd;
};

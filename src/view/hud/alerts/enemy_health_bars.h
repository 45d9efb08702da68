#pragma once

#include <unordered_map>

#include "engine/object/component.h"
#include "view/battle/crowds/crowds.h"
#include "view/ui/widgets/followers/scene_icon_system.h"

class FrameClock;

// The health of elite enemies, for some seconds after they were hurt.
class EnemyHealthBars : public Component {
public:
    explicit EnemyHealthBars(Scope& scene);

private:
    struct EnemyProgressBarInfo {
        SceneIconSystem::Bar bar;
        double shownAt = 0;
    };

    void Updated() override;

    const FrameClock& _clock;
    const Crowds& _crowds;
    std::unordered_map<Entity, EnemyProgressBarInfo> _bars;
};

#pragma once

#include "engine/math/vector.h"
#include "engine/object/component.h"

class GameTimer;
class ParticleSystemManager;

// Shows a fountain of sparks when the clock of a frozen match starts.
class TownStart : public Component {
public:
    explicit TownStart(Scope& scene);

private:
    void Started() override;
    void Updated() override;

    const GameTimer& _timer;
    ParticleSystemManager& _particles;
    const Vector3 _headquarter;
};

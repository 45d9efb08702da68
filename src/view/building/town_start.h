#pragma once

#include "engine/math/vector.h"
#include "engine/object/component.h"

class GameTimer;
class ParticleSystemManager;

// Greets a new town with a fountain of sparks when the match's clock starts.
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

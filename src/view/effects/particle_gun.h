#pragma once

#include <memory>
#include <string_view>

#include "engine/base/scope.h"
#include "engine/draw/particle_effects.h"

// What the particle effects of a scene share: scene.Get<ParticleStage>().
struct ParticleStage {
    ParticleStage() {
        glowing.Set("_Glow", 1.0f);
        glowing.castsShadow = false;
    }

    ParticlePool pool;
    Material lit{"particle", Blend::Mixed}, glowing{"particle"};
    float ParticleNumberRatio = 1;  // The player's setting for the number of particles.
};

// One particle effect with all its layers. It can be played again and again.
class ParticleGun {
public:
    // An unknown key is logged, and plays nothing.
    ParticleGun(Scope& scene, std::string_view key);

    // A larger scale of `place` makes the effect larger.
    void MoveTo(const Matrix4& place);

    void Play();  // Starts all layers that are not emitting particles.
    void Stop();  // Particles in flight live on.
    bool IsGiving() const;

    void Advance(float seconds);
    void Draw(DrawList& list) const;

private:
    struct Layer {
        const Mesh& mesh;
        const Material& material;
        std::unique_ptr<ParticleSystem> system;
    };

    ParticleStage& _stage;
    ParticleScaler _scaler;
    std::vector<Layer> _layers;
    Matrix4 _place;
};

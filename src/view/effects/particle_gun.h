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
    float ParticleNumberRatio = 1;  // How many particles the player wants.
};

// Plays one effect with all its layers, as often and wherever it is wanted.
class ParticleGun {
public:
    // An unknown key is logged, and plays nothing.
    ParticleGun(Scope& scene, std::string_view key);

    // Its scale is what the effect is asked to have.
    void MoveTo(const Matrix4& place);

    void Play();  // One that still gives off particles just goes on.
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

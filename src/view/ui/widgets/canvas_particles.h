#pragma once

#include <deque>
#include <string>

#include "engine/draw/particle_effects.h"
#include "engine/ui/core/graphic.h"
#include "engine/ui/paint/sprite.h"

// Draws a particle effect of content/effects as an element of the interface.
class CanvasParticles : public Graphic {
public:
    std::string effect;
    bool playWhenEnabled = false;
    bool fromAllOver = false;  // In each frame, new particles start at another random place in the element.
    float unit = 100;          // A length of 1 in the effect is this long in the element.

    CanvasParticles() { raycastTarget = false; }

    void Play();
    void Stop();  // Starts no more particles. Those in flight live on.
    bool IsPlaying() const;

    void Paint(Painter& painter) override;

    void ReadShort(JsonReader& json) { effect = json.Text(); }

private:
    struct Layer {
        Layer(ParticlePool& pool, const ParticleLayer& layer, SpriteRef itsSprite)
            : system(pool, layer), sprite(std::move(itsSprite)), glows(layer.glows) {}

        ParticleSystem system;
        SpriteRef sprite;
        bool glows;
    };

    void Created() override;
    void Enabled() override;
    void Updated() override;

    ParticlePool _pool{.free = 300};
    std::deque<Layer> _layers;

public:
    RECORD_OF_BASE(CanvasParticles, Graphic, effect, playWhenEnabled, fromAllOver, unit)
};

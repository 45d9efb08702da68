#include "view/effects/effect_components.h"

#include "engine/template/component_types.h"
#include "view/effects/animator_helper.h"
#include "view/effects/particle_source.h"

void RegisterEffectComponents(ComponentTypes& components) {
    components.Register<AnimatorHelper>("AnimatorHelper");
    components.Register<ParticleRotate>("ParticleRotate");
    components.Register<ParticleSource>("ParticleSource");
}

#include "engine/template/register_all.h"
#include "view/effects/animator_helper.h"
#include "view/effects/particle_source.h"
#include "view/view_components.h"

void RegisterEffectComponents(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<AnimatorHelper, ParticleRotate, ParticleSource>(components, handlers);
}

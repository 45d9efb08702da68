/*
 * Passes HeroBasic and its handlers on to the two registries.
 */
#include "engine/template/register_all.h"
#include "view/units/hero_basic.h"
#include "view/view_components.h"

void RegisterUnitComponents(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<HeroBasic>(components, handlers);
}

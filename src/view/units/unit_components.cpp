#include "view/units/unit_components.h"

#include "engine/template/component_types.h"
#include "engine/template/handlers.h"
#include "view/units/hero_basic.h"

void RegisterUnitComponents(ComponentTypes& components, Handlers& handlers) {
    components.Register<HeroBasic>("HeroBasic");
    handlers.Register("OnSelectBtnClicked", &HeroBasic::OnSelectBtnClicked);
}

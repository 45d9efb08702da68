#include "view/panels/start/start_components.h"

#include "engine/template/component_types.h"
#include "view/panels/start/game_start_tip.h"
#include "view/panels/start/game_start_view.h"

void RegisterStartComponents(ComponentTypes& components) {
    components.Register<GameStartTip>("GameStartTip");
    components.Register<GameStartTipAnimation>("GameStartTipAnimation");
    components.Register<GameStartView>("GameStartView");
}

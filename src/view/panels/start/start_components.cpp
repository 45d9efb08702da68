#include "engine/template/register_all.h"
#include "view/panels/start/game_start_tip.h"
#include "view/panels/start/game_start_view.h"
#include "view/view_components.h"

void RegisterStartComponents(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<GameStartTip, GameStartTipAnimation, GameStartView>(components, handlers);
}

#include "engine/template/register_all.h"
#include "view/settings/ui_show_game_status.h"
#include "view/view_components.h"

void RegisterSettingsComponents(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<UIShowGameStatus>(components, handlers);
}

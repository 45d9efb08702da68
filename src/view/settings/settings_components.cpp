#include "view/settings/settings_components.h"

#include "engine/template/component_types.h"
#include "view/settings/ui_show_game_status.h"

void RegisterSettingsComponents(ComponentTypes& components) {
    components.Register<UIShowGameStatus>("UIShowGameStatus");
}

#include "engine/template/register_all.h"
#include "view/panels/settings/internal_settings_panel.h"
#include "view/panels/settings/replay_sign.h"
#include "view/view_components.h"

void RegisterSettingsPanels(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<InternalSettingsPanel, ReplaySign, SettingsBtn>(components, handlers);
}

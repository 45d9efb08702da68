#include "engine/template/register_all.h"
#include "view/panels/settings/internal_settings_panel.h"
#include "view/view_components.h"

void RegisterSettingsPanels(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<InternalSettingsPanel, SettingsBtn>(components, handlers);
}

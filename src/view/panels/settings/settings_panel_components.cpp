#include "view/panels/settings/settings_panel_components.h"

#include "engine/template/component_types.h"
#include "engine/template/handlers.h"
#include "view/panels/settings/internal_settings_panel.h"

void RegisterSettingsPanels(ComponentTypes& components, Handlers& handlers) {
    components.Register<InternalSettingsPanel>("InternalSettingsPanel");
    components.Register<SettingsBtn>("SettingsBtn");
    handlers.Register("OnClickExitGame", &InternalSettingsPanel::OnClickExitGame);
}

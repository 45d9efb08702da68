#include "view/panels/boss/boss_components.h"

#include "engine/template/component_types.h"
#include "engine/template/handlers.h"
#include "view/panels/boss/boss_dialog_panel.h"
#include "view/panels/boss/boss_event_panel.h"
#include "view/panels/boss/boss_event_panel_animation.h"

void RegisterBossComponents(ComponentTypes& components, Handlers& handlers) {
    components.Register<BossDialogPanel>("BossDialogPanel");
    handlers.Register("OnTap", &BossDialogPanel::OnTap);
    components.Register<BossEventPanel>("BossEventPanel");
    components.Register<BossEventPanelAnimation>("BossEventPanelAnimation");
    components.Register<TabBossEventItem>("TabBossEventItem");
}

#include "engine/template/register_all.h"
#include "view/panels/boss/boss_dialog_panel.h"
#include "view/panels/boss/boss_event_panel.h"
#include "view/panels/boss/boss_event_panel_animation.h"
#include "view/view_components.h"

void RegisterBossComponents(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<BossDialogPanel, BossEventPanel, BossEventPanelAnimation, TabBossEventItem>(components, handlers);
}

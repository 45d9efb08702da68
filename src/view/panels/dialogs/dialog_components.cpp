#include "view/panels/dialogs/dialog_components.h"

#include "engine/template/component_types.h"
#include "engine/template/handlers.h"
#include "view/panels/dialogs/dialog_panel_animation.h"
#include "view/panels/dialogs/guide_dialog_panel.h"
#include "view/panels/dialogs/system_intro_panel.h"

void RegisterDialogComponents(ComponentTypes& components, Handlers& handlers) {
    components.Register<DialogPanelAnimation>("DialogPanelAnimation");
    components.Register<GuideDialogPanel>("GuideDialogPanel");
    handlers.Register("OnClickDialog", &GuideDialogPanel::OnClick);
    components.Register<GuideFinishPanelAnimation>("GuideFinishPanelAnimation");
    components.Register<SystemIntroPanel>("SystemIntroPanel");
}

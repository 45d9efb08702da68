/*
 * Registers the dialog and introduction panels, together with two of the animations for their
 * speakers. A further component needs its header here and a place in the list.
 */
#include "engine/template/register_all.h"
#include "view/panels/dialogs/dialog_panel_animation.h"
#include "view/panels/dialogs/guide_dialog_panel.h"
#include "view/panels/dialogs/system_intro_panel.h"
#include "view/view_components.h"

void RegisterDialogComponents(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<DialogPanelAnimation, GuideDialogPanel, GuideFinishPanelAnimation, SystemIntroPanel>(components,
                                                                                                     handlers);
}

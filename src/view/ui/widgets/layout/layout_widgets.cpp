/*
 * Registers the layout components in one call. A new component of this kind must be added to the
 * type list here, and its header included, before this function registers it.
 */
#include "engine/template/register_all.h"
#include "engine/ui/text/label.h"
#include "view/ui/widgets/layout/circular_layout_group.h"
#include "view/ui/widgets/layout/game_version_display.h"
#include "view/ui/widgets/layout/scale_select_view.h"
#include "view/ui/widgets/layout/scrollview_auto_raycast.h"
#include "view/ui/widgets/layout/size_widgets.h"
#include "view/view_components.h"

void RegisterLayoutWidgets(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<CircularLayoutGroup, ContentFitterText, PanelAdaptiveSize, PanelScaler, UISizeSynchronizer,
                ScaleSelectView, ScrollviewAutoRaycast, GameVersionDisplay>(components, handlers);
}

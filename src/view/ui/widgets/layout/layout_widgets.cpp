#include "view/ui/widgets/layout/layout_widgets.h"

#include "engine/template/component_types.h"
#include "engine/ui/text/label.h"
#include "view/ui/widgets/layout/circular_layout_group.h"
#include "view/ui/widgets/layout/game_version_display.h"
#include "view/ui/widgets/layout/scale_select_view.h"
#include "view/ui/widgets/layout/scrollview_auto_raycast.h"
#include "view/ui/widgets/layout/size_widgets.h"

void RegisterLayoutWidgets(ComponentTypes& components) {
    components.Register<CircularLayoutGroup>("CircularLayoutGroup");
    components.Register<ContentFitterText>("ContentFitterText");
    components.Register<PanelAdaptiveSize>("PanelAdaptiveSize");
    components.Register<PanelScaler>("PanelScaler");
    components.Register<UISizeSynchronizer>("UISizeSynchronizer");
    components.Register<ScaleSelectView>("ScaleSelectView");
    components.Register<ScrollviewAutoRaycast>("ScrollviewAutoRaycast");
    components.Register<GameVersionDisplay>("GameVersionDisplay");
}

#include "view/ui/widgets/widget_components.h"

#include "engine/template/component_types.h"
#include "view/ui/widgets/basic/button_with_lock_mask.h"
#include "view/ui/widgets/basic/double_click_handler.h"
#include "view/ui/widgets/basic/label_link_handler.h"
#include "view/ui/widgets/basic/progress_bar.h"
#include "view/ui/widgets/basic/slider_bar.h"
#include "view/ui/widgets/basic/tool_tips_view.h"
#include "view/ui/widgets/flying/flying_icon.h"
#include "view/ui/widgets/flying/flying_icon_holder.h"
#include "view/ui/widgets/flying/flying_target_copy.h"
#include "view/ui/widgets/followers/scene_follower_inside_screen.h"
#include "view/ui/widgets/followers/ui_line_drawer.h"
#include "view/ui/widgets/selection/ui_selection_tab.h"

void RegisterWidgets(ComponentTypes& components, Handlers& handlers) {
    components.Register<ButtonWithLockMask>("ButtonWithLockMask");
    components.Register<CheckBoxText>("CheckBoxText");
    components.Register<CheckBoxTextAlwaysInteractable>("CheckBoxTextAlwaysInteractable");
    components.Register<DelayProgress>("DelayProgress");
    components.Register<DoubleClickHandler>("DoubleClickHandler");
    components.Register<FlyingIcon>("FlyingIcon");
    components.Register<FlyingIconHolder>("FlyingIconHolder");
    components.Register<FlyingIconScreenPosOnly>("FlyingIconScreenPosOnly");
    components.Register<FlyingTargetCopy>("FlyingTargetCopy");
    components.Register<LabelLinkHandler>("LabelLinkHandler");
    components.Register<ProgressBar>("ProgressBar");
    components.Register<SceneFollowerInsideScreen>("SceneFollowerInsideScreen");
    components.Register<SliderBar>("SliderBar");
    components.Register<ToolTipsView>("ToolTipsView");
    components.Register<UILineDrawer>("UILineDrawer");
    components.Register<UISceneFollower>("UISceneFollower");
    components.Register<UISelectionTab>("UISelectionTab");
    handlers.Register("OnClick", &DoubleClickHandler::OnClick);
    handlers.Register("OnClickCheckBox", &CheckBoxText::OnClick);
    handlers.Register("OnClickContent", &ToolTipsView::OnClickContent);
    handlers.Register("OnDoubleClick", &DoubleClickHandler::OnDoubleClick);
}

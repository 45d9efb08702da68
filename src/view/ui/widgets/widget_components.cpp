/*
 * Registers the general widgets, from buttons and dialogs to hints, items and tabs, in a single
 * RegisterAll call. The types are template arguments, so this list is fixed when the program is
 * built and nothing is discovered at run time. The text widgets, such as HyperLinkLabel, are not
 * in it, because RegisterTextWidgets handles them.
 */
#include "engine/template/register_all.h"
#include "view/ui/widgets/basic/button_with_lock_mask.h"
#include "view/ui/widgets/basic/clock_label.h"
#include "view/ui/widgets/basic/count_badge.h"
#include "view/ui/widgets/basic/double_click_handler.h"
#include "view/ui/widgets/basic/label_link_handler.h"
#include "view/ui/widgets/basic/level_lock.h"
#include "view/ui/widgets/basic/progress_bar.h"
#include "view/ui/widgets/basic/slider_bar.h"
#include "view/ui/widgets/basic/tap_tip.h"
#include "view/ui/widgets/basic/tool_tips_view.h"
#include "view/ui/widgets/cards/card_grid_component.h"
#include "view/ui/widgets/cards/preset_card_item.h"
#include "view/ui/widgets/dialogs/box_reward_change_view.h"
#include "view/ui/widgets/dialogs/box_reward_change_view_animation.h"
#include "view/ui/widgets/dialogs/confirm_close_view.h"
#include "view/ui/widgets/dialogs/confirm_view.h"
#include "view/ui/widgets/dialogs/tips_view_big_animation.h"
#include "view/ui/widgets/dialogs/ui_recover_canvas.h"
#include "view/ui/widgets/difficulty/difficulty_selection_component.h"
#include "view/ui/widgets/flying/flying_icon.h"
#include "view/ui/widgets/flying/flying_icon_holder.h"
#include "view/ui/widgets/flying/flying_target_copy.h"
#include "view/ui/widgets/followers/scene_follower_inside_screen.h"
#include "view/ui/widgets/followers/ui_line_drawer.h"
#include "view/ui/widgets/heroes/hero_button.h"
#include "view/ui/widgets/heroes/hero_selection_component.h"
#include "view/ui/widgets/hints/bullet_text.h"
#include "view/ui/widgets/hints/hint_text.h"
#include "view/ui/widgets/hints/message_text.h"
#include "view/ui/widgets/hints/message_view.h"
#include "view/ui/widgets/items/bag_item.h"
#include "view/ui/widgets/items/item_component.h"
#include "view/ui/widgets/items/preset_card_detail_item.h"
#include "view/ui/widgets/items/reward_item_list_component.h"
#include "view/ui/widgets/items/tab_box_content_item.h"
#include "view/ui/widgets/items/tab_fight_unit.h"
#include "view/ui/widgets/layout/stands_aside.h"
#include "view/ui/widgets/lists/list_notice.h"
#include "view/ui/widgets/lists/reward_track_cell.h"
#include "view/ui/widgets/money/money_button_group.h"
#include "view/ui/widgets/money/price_button.h"
#include "view/ui/widgets/nodes/common_icon_node.h"
#include "view/ui/widgets/players/user_head.h"
#include "view/ui/widgets/selection/ui_selection_tab.h"
#include "view/ui/widgets/tabs/ui_switcher.h"
#include "view/view_components.h"

// To add a widget, include its header above and put its class into the list. A listed name without
// a declaration stops the build, but a class that is left out gives no error here. Some listed
// types, such as DockerBtnHelper, ScreenObstacles and CheckBoxText, have no include named after
// them, so they come in through one of the other headers. Check this list before removing an
// include that looks unneeded.
void RegisterWidgets(ComponentTypes& components, Handlers& handlers) {
    // Only components belong here. UISwitchNode, for example, has a RECORD of its own but is a
    // plain struct inside UISwitcher's SwitchList, so it is not listed.
    RegisterAll<AchievementTipsView, CommonIconNode, BagItem, BoxRewardChangeView, BoxRewardChangeViewAnimation,
                BulletText, ButtonWithLockMask, CardGridComponent, CheckBoxText, CheckBoxTextAlwaysInteractable,
                ClockLabel, ConfirmCloseView, ConfirmView, CountBadge, DelayProgress, DifficultyLevelSelectionNode,
                DifficultySelectionComponent, DockerBtnHelper, DoubleClickHandler, ExternalToolTipsView, FlyingIcon,
                FlyingIconHolder, FlyingIconScreenPosOnly, FlyingTargetCopy, HeroButton, HeroSelectionComponent,
                HintText, ItemComponent, LabelLinkHandler, LevelLock, ListNotice, MessageText, MessageView,
                MoneyButtonGroup, PlayerHead, PresetCardDetailItem, PresetCardItem, PriceButton, ProgressBar,
                RewardItemListComponent, RewardTrackCell, SceneFollowerInsideScreen, ScreenObstacles, SliderBar,
                StandsAside, TabBoxContentItem, TabFightUnit, TapTip, TipsViewBigAnimation, ToolTipsView,
                TreasureBoxRewardItem, UILineDrawer, UIRecoverCanvas, UISceneFollower, UISelectionTab, UISwitcher,
                UserHead>(components, handlers);
}

#include "engine/template/register_all.h"
#include "view/hud/status/economy_system_hint.h"
#include "view/hud/status/game_info_view.h"
#include "view/hud/status/hud_buttons.h"
#include "view/hud/status/leader_buff_cards.h"
#include "view/hud/status/level_up_btns.h"
#include "view/hud/status/natural_resource_views.h"
#include "view/hud/status/operation_select_panel.h"
#include "view/hud/status/ui_game_exp.h"
#include "view/hud/status/ui_guide_task_item.h"
#include "view/hud/stock/resource_widgets.h"
#include "view/hud/stock/resources_panel.h"
#include "view/hud/stock/ui_resource_introduce.h"
#include "view/hud/stock/ui_resource_modified_view.h"
#include "view/hud/stock/upgrade_cost_views.h"
#include "view/hud/time/day_count_text_util.h"
#include "view/hud/time/enemy_promoption_item.h"
#include "view/hud/time/game_control_panel.h"
#include "view/hud/time/timeline_panel.h"
#include "view/view_components.h"

void RegisterStatusComponents(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<DayCountTextUtil, EconomySystemHint, EndlessBuffIcon, EnemyPromoptionItem, GameControlPanel,
                GameInfoBtn, GameInfoLeaderBuffNode, GameInfoView, HeadquarterBtn, LevelTaskLine, MilitaryBtn,
                MilitaryResourceComponent, MilitaryResourceView, NaturalResourceIntroView, OnlyIn, OperationSelectPanel,
                PanelBtn, PlayBtn, ResearchBtn, ResearchResourceView, ResourceRemoveConfirmView, ResourcesPanel,
                SkipTimeBtn, TabLeaderBuffItem, TimelinePanel, UIGameExp, UIGuideTaskItem, UILevelUpResource,
                UIResourceIntroduce, UIResourceItem, UIResourceModifiedView, UIResourcePair>(components, handlers);
}

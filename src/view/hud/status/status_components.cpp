#include "view/hud/status/status_components.h"

#include "engine/template/component_types.h"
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

void RegisterStatusComponents(ComponentTypes& components, Handlers& handlers) {
    components.Register<DayCountTextUtil>("DayCountTextUtil");
    components.Register<EndlessBuffIcon>("EndlessBuffIcon");
    components.Register<EnemyPromoptionItem>("EnemyPromoptionItem");
    components.Register<GameControlPanel>("GameControlPanel");
    components.Register<GameInfoBtn>("GameInfoBtn");
    components.Register<GameInfoLeaderBuffNode>("GameInfoLeaderBuffNode");
    components.Register<GameInfoView>("GameInfoView");
    components.Register<HeadquarterBtn>("HeadquarterBtn");
    components.Register<LevelTaskLine>("LevelTaskLine");
    components.Register<MilitaryBtn>("MilitaryBtn");
    components.Register<MilitaryResourceComponent>("MilitaryResourceComponent");
    components.Register<MilitaryResourceView>("MilitaryResourceView");
    components.Register<NaturalResourceIntroView>("NaturalResourceIntroView");
    components.Register<OnlyIn>("OnlyIn");
    components.Register<OperationSelectPanel>("OperationSelectPanel");
    components.Register<PanelBtn>("PanelBtn");
    components.Register<PlayBtn>("PlayBtn");
    components.Register<ResearchBtn>("ResearchBtn");
    components.Register<ResearchResourceView>("ResearchResourceView");
    components.Register<ResourceRemoveConfirmView>("ResourceRemoveConfirmView");
    components.Register<ResourcesPanel>("ResourcesPanel");
    components.Register<SkipTimeBtn>("SkipTimeBtn");
    components.Register<TabLeaderBuffItem>("TabLeaderBuffItem");
    components.Register<TimelinePanel>("TimelinePanel");
    components.Register<UIGameExp>("UIGameExp");
    components.Register<UIGuideTaskItem>("UIGuideTaskItem");
    components.Register<UILevelUpResource>("UILevelUpResource");
    components.Register<UIResourceIntroduce>("UIResourceIntroduce");
    components.Register<UIResourceItem>("UIResourceItem");
    components.Register<UIResourceModifiedView>("UIResourceModifiedView");
    components.Register<UIResourcePair>("UIResourcePair");
    handlers.Register("OnClick", &EndlessBuffIcon::OnClick);
    handlers.Register("OnClickSelection0", &OperationSelectPanel::OnClickSelection0);
    handlers.Register("OnModifyTimeScale", &GameControlPanel::OnModifyTimeScale);
    handlers.Register("OnPauseGame", &GameControlPanel::OnPauseGame);
    handlers.Register("OnBtnClicked", &TabLeaderBuffItem::OnBtnClicked);
    handlers.Register("ShowGameInfoView", &GameInfoBtn::ShowGameInfoView);
}

#include "view/panels/end/end_components.h"

#include "engine/template/component_types.h"
#include "engine/template/handlers.h"
#include "view/panels/end/battle_game_over_panel.h"
#include "view/panels/end/damage_record_panel.h"
#include "view/panels/end/endless_finish_panel.h"
#include "view/panels/end/endless_game_over_panel.h"
#include "view/panels/end/game_over_content_item.h"
#include "view/panels/end/game_over_opening.h"
#include "view/panels/end/game_over_pages.h"
#include "view/panels/end/game_over_panel.h"
#include "view/panels/end/game_over_panel_animation.h"
#include "view/panels/end/tab_endless_buff_item.h"

void RegisterEndComponents(ComponentTypes& components, Handlers& handlers) {
    components.Register<BattleGameOverPanel>("BattleGameOverPanel");
    components.Register<DamageRecordItem>("DamageRecordItem");
    components.Register<DamageRecordPanel>("DamageRecordPanel");
    components.Register<EndlessFinishPanel>("EndlessFinishPanel");
    components.Register<EndlessGameOverPanel>("EndlessGameOverPanel");
    components.Register<GameOverContentItem>("GameOverContentItem");
    components.Register<GameOverContentItemAnimation>("GameOverContentItemAnimation");
    components.Register<GameOverOpeningAnimation>("GameOverOpeningAnimation");
    components.Register<GameOverOpeningView>("GameOverOpeningView");
    components.Register<GameOverPages>("GameOverPages");
    components.Register<GameOverPanel>("GameOverPanel");
    components.Register<GameOverPanelAnimation>("GameOverPanelAnimation");
    components.Register<TabEndlessBuffItem>("TabEndlessBuffItem");
    handlers.Register("OnClickBuy", &TabEndlessBuffItem::OnClickBuy);
    handlers.Register("OnClickContinue", &EndlessFinishPanel::OnClickContinue);
    handlers.Register("OnHideUICanvasBtnClicked", &GameOverPages::OnHideUICanvasBtnClicked);
    handlers.Register("OnRewardPanelConfirmBtnClicked", &GameOverPages::OnRewardPanelConfirmBtnClicked);
    handlers.Register("OnScorePanelConfirmBtnClicked", &GameOverPages::OnScorePanelConfirmBtnClicked);
}

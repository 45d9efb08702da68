/*
 * Registers the panels that end a match, along with the items, pages and animations they are built
 * from. Parts such as GameOverContentItem need their own place in the list beside the panels that
 * use them. A further component also needs its header included here, since RegisterAll takes the
 * complete types.
 */
#include "engine/template/register_all.h"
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
#include "view/view_components.h"

void RegisterEndComponents(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<BattleGameOverPanel, DamageRecordItem, DamageRecordPanel, EndlessFinishPanel, EndlessGameOverPanel,
                GameOverContentItem, GameOverContentItemAnimation, GameOverOpeningAnimation, GameOverOpeningView,
                GameOverPages, GameOverPanel, GameOverPanelAnimation, TabEndlessBuffItem>(components, handlers);
}

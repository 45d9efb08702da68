#include "view/panels/end/end_components.h"

#include "engine/template/component_types.h"
#include "view/panels/end/damage_record_panel.h"
#include "view/panels/end/game_over_content_item.h"
#include "view/panels/end/game_over_opening.h"
#include "view/panels/end/game_over_panel_animation.h"

void RegisterEndComponents(ComponentTypes& components) {
    components.Register<DamageRecordItem>("DamageRecordItem");
    components.Register<DamageRecordPanel>("DamageRecordPanel");
    components.Register<GameOverContentItem>("GameOverContentItem");
    components.Register<GameOverContentItemAnimation>("GameOverContentItemAnimation");
    components.Register<GameOverOpeningAnimation>("GameOverOpeningAnimation");
    components.Register<GameOverOpeningView>("GameOverOpeningView");
    components.Register<GameOverPanelAnimation>("GameOverPanelAnimation");
}

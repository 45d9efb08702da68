#include "view/panels/battle_cards/battle_card_components.h"

#include "engine/template/component_types.h"
#include "view/panels/battle_cards/battle_card_panel.h"
#include "view/panels/battle_cards/battle_card_play_view.h"

void RegisterBattleCardComponents(ComponentTypes& components) {
    components.Register<BattleCard>("BattleCard");
    components.Register<BattleCardPanel>("BattleCardPanel");
    components.Register<BattleCardPlayView>("BattleCardPlayView");
    components.Register<BattleCardPlayViewAnimation>("BattleCardPlayViewAnimation");
}

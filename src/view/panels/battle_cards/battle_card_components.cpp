#include "view/panels/battle_cards/battle_card_components.h"

#include "engine/template/component_types.h"
#include "view/panels/battle_cards/battle_card_play_view_animation.h"

void RegisterBattleCardComponents(ComponentTypes& components) {
    components.Register<BattleCardPlayViewAnimation>("BattleCardPlayViewAnimation");
}

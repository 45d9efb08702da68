#include "engine/template/register_all.h"
#include "view/panels/battle_cards/battle_card_panel.h"
#include "view/panels/battle_cards/battle_card_play_view.h"
#include "view/view_components.h"

void RegisterBattleCardComponents(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<BattleCard, BattleCardPanel, BattleCardPlayView, BattleCardPlayViewAnimation>(components, handlers);
}

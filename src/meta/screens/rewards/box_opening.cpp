#include "meta/screens/rewards/box_opening.h"

#include "online/player/match_player.h"
#include "online/player/rewards/treasure_boxes.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/framework/screens/ui_loading_scope.h"
#include "view/ui/widgets/menu_news.h"

Task<> OpenTreasureBox(Scope& scope, Guid id, OpenTreasureBoxType openType) {
    constexpr float LongestOpening = 10;
    if (scope.Need<EUIViewManager>().IsWaiting()) co_return;  // Ignores the second tap of a double tap.
    const UILoadingScope loading(scope, LongestOpening);
    const auto opened = co_await PlayerScope(scope).Need<TreasureBoxes>().OpenTreasureBox(id, openType);
    if (opened) MenuBus(scope).Ask<SHOW_OPENED_BOX>({*opened});
}

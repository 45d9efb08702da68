#include "meta/screens/endless/endless_panel.h"

#include "sim/match/match_view.h"
#include "view/map/land_events.h"
#include "view/panels/settings/internal_settings_panel.h"

void EndlessPanel::OnAwake() {
    GetScope().Need<EventBus>().Dispatch<RESET_ALL_LIGHT>();
    CloseButton->onClick.Listen(*this, [this] {
        if (GetScope().Find<MatchView>()) InternalSettingsPanel::ExecuteExitGameProcess(GetScope());
        Close();
    });
}

/*
 * Hides a group of HUD parts while the local player's headquarter lies in ruins, and releases them
 * when it has recovered. The state is checked once at the start, and the component destroys itself
 * as soon as there is nothing left to wait for.
 */
#include "view/hud/building/hud_before_start.h"

#include "sim/building/building_events.h"
#include "sim/building/building_model.h"
#include "sim/match/match_view.h"
#include "view/ui/framework/screens/panel_system.h"

void HudBeforeStart::Started() {
    auto& panels = GetScope().Need<PanelSystem>();
    const auto& match = GetScope().Need<MatchView>();
    const BuildingDao* hall = match.Read<BuildingModel>().GetHeadquarter(LocalPlayer);
    if (match.IsPlayBack() || !hall || !hall->damaged || hall->building_state != BuildingStateType::BUILD_FINISHED)
        return DestroyNow();

    const std::vector hidden = {panels.mainBtnHodler,       panels.crazyBtnHolder, panels.resourcePanelHolder,
                                panels.gameCtrlPanelHolder, panels.miniMapHolder,  panels.seriousPromoptionPanelHolder};
    for (const auto& holder : hidden) panels.HideGameUI(holder);
    GetScope().Need<EventBus>().Listen<ON_BUILDING_RECOVERED>(
        *this, [this, &panels, hidden, hall = hall->index](const BuildingArg& building) {
            if (building.index != hall) return;
            for (const auto& holder : hidden) panels.ReleaseGameUI(holder);
            DestroyNow();
        });
}

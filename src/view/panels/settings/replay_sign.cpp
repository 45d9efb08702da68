#include "view/panels/settings/replay_sign.h"

#include "sim/match/match_end.h"
#include "sim/match/match_view.h"
#include "view/panels/settings/internal_settings_panel.h"
#include "view/ui/framework/screens/panel_system.h"

void ReplaySign::Started() {
    if (!GetScope().Need<MatchView>().Read<MatchSetup>().isPlayBack) return GetObject().Destroy();
    for (const auto& holder : HiddenHolders()) GetScope().Need<PanelSystem>().HideGameUI(holder);
    _hidesButtons = true;
}

void ReplaySign::Updated() {
    constexpr Vector2 AboveButtons = {-80, 126};
    const auto& match = GetScope().Need<MatchView>();
    if (!_hidesButtons || match.IsPlayBack() || match.Read<MatchEnd>().IsGameOver()) return;
    _hidesButtons = false;
    for (const auto& holder : HiddenHolders()) GetScope().Need<PanelSystem>().ReleaseGameUI(holder);
    RectTransform::Of(GetObject()).SetAnchoredPosition(AboveButtons);
}

std::array<Ref<RectTransform>, 2> ReplaySign::HiddenHolders() const {
    const auto& panels = GetScope().Need<PanelSystem>();
    return {panels.mainBtnHodler, panels.crazyBtnHolder};
}

// Leaves without a question, because a replay is never saved.
void ReplaySign::Leave() { InternalSettingsPanel::ExecuteExitGameProcess(GetScope()); }

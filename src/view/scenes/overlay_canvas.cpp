#include "view/scenes/overlay_canvas.h"

#include "engine/template/templates.h"
#include "sim/commands/frame_sync_service.h"
#include "sim/core/cues.h"
#include "sim/data/localization.h"
#include "sim/match/match_view.h"
#include "view/hud/stock/resources_panel.h"
#include "view/ui/framework/screens/panel_system.h"
#include "view/ui/framework/screens/player_hands.h"
#include "view/ui/framework/screens/ui_view_system.h"
#include "view/ui/widgets/hints/hint_view.h"
#include "view/ui/widgets/hints/message_view.h"

namespace {

template <typename Cue, typename Show>
void ShowTextsOf(Object& canvas, Show show) {
    Scope& scene = canvas.GetScope();
    scene.Need<EventBus>().Listen<Cue>(canvas, [&texts = scene.Need<Localization>(), show](const HintArg& cue) {
        show(texts.Translate(cue.text, cue.arguments));
    });
}

}  // namespace

void AddOverlayCanvas(Object& root) {
    Scope& scene = root.GetScope();
    Object& canvas = *scene.Need<Templates>().Instantiate("OverLayCanvas", root);
    scene.Lend<UIViewSystem>(*canvas.Get<UIViewSystem>());
    scene.Lend<PlayerHands>(*canvas.Get<PlayerHands>());
    scene.Lend<PanelSystem>(*canvas.Get<PanelSystem>());
    scene.Lend<MessageView>(*canvas.GetWithin<MessageView>());
    scene.Lend<ResourcesPanel>(*canvas.GetWithin<ResourcesPanel>());

    // A player who comes back into a match doesn't need the hints of its earlier frames.
    ShowTextsOf<SHOW_HINT>(canvas, [&scene](const std::string& text) {
        if (!scene.Need<MatchView>().Read<FrameSyncService>().IsCatchingFrame()) HintView::ShowHintText(scene, text);
    });
    ShowTextsOf<SHOW_MESSAGE>(canvas, [&scene](const std::string& text) { MessageView::ShowMessage(scene, text); });
}

#include "view/ui/widgets/hints/message_view.h"

#include "engine/object/scenes.h"
#include "engine/template/templates.h"
#include "sim/commands/frame_sync_service.h"
#include "sim/match/match_view.h"
#include "view/ui/widgets/hints/message_text.h"

void MessageView::ShowMessage(Scope& scope, std::string_view text) {
    Scope& scene = scope.Need<Scenes>().Root().GetScope();
    const MessageView* view = scene.Find<MessageView>();
    if (!view || scene.Need<MatchView>().Read<FrameSyncService>().IsCatchingFrame()) return;
    scene.Need<Templates>().Instantiate("message_text", view->GetObject())->Get<MessageText>()->SetText(text);
}

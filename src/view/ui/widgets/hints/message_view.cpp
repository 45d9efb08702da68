#include "view/ui/widgets/hints/message_view.h"

#include <utility>

#include "engine/object/scenes.h"
#include "engine/template/templates.h"
#include "sim/commands/frame_sync_service.h"
#include "sim/match/match_view.h"
#include "view/ui/widgets/hints/message_text.h"

namespace {

constexpr int MostMessages = 10;  // Shown at the same time.

}  // namespace

void MessageView::ShowMessage(Scope& scope, std::string_view text) {
    Scope& scene = scope.Need<Scenes>().Root().GetScope();
    const MessageView* view = scene.Find<MessageView>();
    if (!view || scene.Need<MatchView>().Read<FrameSyncService>().IsCatchingFrame()) return;
    if (view->GetObject().ChildCount() >= MostMessages) return;
    scene.Need<Templates>().Instantiate("message_text", view->GetObject())->Get<MessageText>()->SetText(text);
}

void MessageView::Updated() {
    const bool isAsked = requests && !requests->Children().empty();
    const float raise = isAsked ? requests->Size().y : 0;
    if (raise == _raisedBy) return;
    RectTransform& list = RectTransform::Of(GetObject());
    list.SetAnchoredPosition(list.AnchoredPosition() + Vector2{0, raise - std::exchange(_raisedBy, raise)});
}

/*
 * Keeps one canvas for the app in a shared record, which a CanvasUtil overwrites when it is
 * created, and hands it to callers. Hiding works on that same canvas, then puts a recovery
 * template under the scene root.
 */
#include "view/ui/framework/adaptation/canvas_util.h"

#include "engine/app/app.h"
#include "engine/object/scenes.h"
#include "engine/template/templates.h"
#include "engine/ui/core/canvas_group.h"
#include "engine/ui/core/ui_tweens.h"

namespace {

struct RegisteredCanvas {
    Ref<Canvas> canvas;
};

}  // namespace

Ref<Canvas> CanvasUtil::GameCanvas(Scope& scope) { return scope.Need<App>().Get<RegisteredCanvas>().canvas; }

void CanvasUtil::DoHideGameCanvas(Scope& scope) {
    const Ref<Canvas> canvas = GameCanvas(scope);
    if (!canvas || canvas->GetObject().name != "OverLayCanvas") return;
    CanvasGroup& group = CanvasGroup::Of(canvas->GetObject());
    // Stops input at once, so the buttons don't react during the 0.15-second fade.
    group.interactable = group.blocksRaycasts = false;
    UiTweens::Fade(group, 0, 0.15f);
    scope.Need<Templates>().Instantiate("ui_recover_canvas", scope.Need<Scenes>().Root());
}

void CanvasUtil::Created() { GetScope().Need<App>().Get<RegisteredCanvas>().canvas = GetObject().Get<Canvas>(); }

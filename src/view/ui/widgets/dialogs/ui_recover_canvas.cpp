/*
 * On a click, removes its own object and fades the game canvas back in, returning input only when
 * the fade has ended.
 */
#include "view/ui/widgets/dialogs/ui_recover_canvas.h"

#include "engine/base/scope.h"
#include "engine/motion/tweens.h"
#include "engine/ui/core/canvas_group.h"
#include "engine/ui/core/ui_tweens.h"
#include "view/ui/framework/adaptation/canvas_util.h"

void UIRecoverCanvas::Created() {
    RecoverButton->onClick.Listen(*this, [this] { Recover(); });
}

void UIRecoverCanvas::Recover() {
    GetObject().Destroy();
    const Ref<Canvas> canvas = CanvasUtil::GameCanvas(GetScope());
    if (!canvas) return;
    CanvasGroup& group = CanvasGroup::Of(canvas->GetObject());
    // A fade that is still running would go on changing the same alpha.
    GetScope().Need<Tweens>().Kill(group);
    UiTweens::Fade(group, 1, 0.15f).OnComplete([&group] { group.interactable = group.blocksRaycasts = true; });
}

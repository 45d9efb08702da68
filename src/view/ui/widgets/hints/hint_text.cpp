#include "view/ui/widgets/hints/hint_text.h"

#include <algorithm>

#include "engine/base/scope.h"
#include "engine/motion/tweens.h"
#include "engine/ui/core/canvas_group.h"
#include "engine/ui/core/ui_tweens.h"

void HintText::Started() {
    const Vector3 start = content->GetObject().LocalPosition();
    GetScope()
        .Need<Tweens>()
        .Sequence(*this)
        .Insert(0, UiTweens::Scale(*content, 1, scaleTime))
        .Insert(0, UiTweens::MoveLocal(*content, {start.x, deltaY, start.z}, moveTime).Eased(moveCurve))
        .Insert(std::max(moveTime, ReadingTime()) - fadeTime, UiTweens::Fade(CanvasGroup::Of(GetObject()), 0, fadeTime))
        .Call([this] { GetObject().Destroy(); })
        .Unscaled();
}

// In seconds. Letters that take longer to read are also wider: a Chinese character is as wide as two Latin letters.
float HintText::ReadingTime() const {
    constexpr float ToNotice = 0.6f, PerCharacter = 0.12f;  // For a character as wide as it is high.
    return ToNotice + PerCharacter * text->PreferredWidth() / text->FontSize();
}

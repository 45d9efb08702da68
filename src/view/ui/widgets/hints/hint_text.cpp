#include "view/ui/widgets/hints/hint_text.h"

#include <algorithm>

#include "engine/base/scope.h"
#include "engine/motion/tweens.h"
#include "engine/ui/core/canvas_group.h"
#include "engine/ui/core/ui_tweens.h"

void HintText::Started() {
    const Vector3 start = content->GetObject().LocalPosition();
    UiTweens::MoveLocal(*content, {start.x, deltaY, start.z}, moveTime).Eased(moveCurve);
}

void HintText::SetText(std::string_view line) {
    constexpr float Shrunk = 0.9f;  // So that the player sees that a text is new, even if it is the same as before.
    text->SetText(line);
    Object& plate = content->GetObject();
    plate.SetLocalScale(Vector3{1, 1, 1} * std::min(plate.LocalScale().x, Shrunk));
    _growth.Kill();
    _growth = UiTweens::Scale(*content, 1, scaleTime);

    CanvasGroup& group = CanvasGroup::Of(GetObject());
    group.alpha = 1;
    _life.Kill();
    _life = GetScope()
                .Need<Tweens>()
                .Sequence(*this)
                .Insert(std::max(moveTime, ReadingTime()) - fadeTime, UiTweens::Fade(group, 0, fadeTime))
                .Call([this] { GetObject().DestroyNow(); })  // At once, or the next text could still be set here.
                .Unscaled();
}

// In seconds. Letters that take longer to read are also wider: a Chinese character is as wide as two Latin letters.
float HintText::ReadingTime() const {
    constexpr float ToNotice = 0.6f, PerCharacter = 0.12f;  // For a character as wide as it is high.
    return ToNotice + PerCharacter * text->PreferredWidth() / text->FontSize();
}

/*
 * Creates a message from a template, lets it slide in and out, and destroys it afterwards, so
 * callers keep nothing.
 */
#include "meta/windows/kit/ui_temp_msg.h"

#include "engine/motion/tweens.h"
#include "engine/template/templates.h"
#include "engine/ui/core/ui_tweens.h"

void UITempMsg::ShowTmpMsg(Object& canvas, std::string_view msg, float seconds, const char* key) {
    const auto message = canvas.GetScope().Need<Templates>().Instantiate(key, canvas)->Get<UITempMsg>();
    message->text->SetText(msg);
    message->Slide(seconds);
}

// Slides the message in from above its canvas, and out again after `stayTime`.
void UITempMsg::Slide(float stayTime) {
    constexpr float MovingTime = 0.25f;
    RectTransform& line = RectTransform::Of(GetObject());
    // The text has just changed, and the height read below must already fit it.
    line.RebuildLayoutNow();
    const Vector2 shown = line.AnchoredPosition(), hidden = {shown.x, line.Size().y};
    line.SetAnchoredPosition(hidden);
    // A stay of 2 s takes 0.25 + 2 + 0.25 = 2.5 s in all, independent of the game's time scale.
    GetScope()
        .Need<Tweens>()
        .Sequence(*this)
        .Append(UiTweens::MoveAnchored(line, shown, MovingTime).Eased(ease))
        .Interval(stayTime)
        .Append(UiTweens::MoveAnchored(line, hidden, MovingTime).Eased(ease))
        .Call([this] { GetObject().Destroy(); })
        .Unscaled();
}

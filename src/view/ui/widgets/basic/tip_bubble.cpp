/*
 * Shows a message beside a target, or in the middle of the screen without one. ShowTips fills in
 * the content off screen and starts a short timer; then Appear places the tip and fades it in.
 * From then on FollowTarget places it again when the screen size or the target changes.
 */
#include "view/ui/widgets/basic/tip_bubble.h"

#include <algorithm>
#include <string>

#include "engine/motion/tweens.h"
#include "engine/text/strings.h"
#include "engine/ui/core/canvas_group.h"
#include "engine/ui/core/ui_tweens.h"
#include "view/sound/audio_manager.h"
#include "view/ui/framework/camera/camera_util.h"

void TipBubble::ShowTips(Ref<RectTransform> target, std::string_view message, bool clickContentAutoClose,
                         std::string_view key) {
    constexpr Vector3 OffScreen = {5000, 5000, 0};
    constexpr float SecondsToSettle = 0.15f;
    Text->SetText(message);
    _target = target;
    // Clears the direction of the previous tip, which is why SetTipsDirection has to come after
    // this call.
    _direction = TipDirection::Null;
    Content->GetObject().SetPosition(OffScreen);
    Arrow->GetObject().SetPosition(OffScreen);
    Scope& scope = _screen.GetScope();
    if (!Miscs::IsNullOrEmpty(key)) scope.Need<AudioManager>().Play("dub_" + std::string(key));
    ClickBack->SetActive(clickContentAutoClose);
    ContinueText->GetObject().SetActive(clickContentAutoClose);

    // While this is empty, FollowTarget does nothing, so the tip stays off screen until Appear.
    _placedOn.reset();
    // Otherwise the timer of an earlier call could make the tip appear too soon.
    _placing.Kill();
    _placing = scope.Need<Tweens>().After(_screen, SecondsToSettle, [this] { Appear(); }).Unscaled();
}

void TipBubble::FollowTarget() {
    if (_placedOn && (_placedOn != _screen.GetScope().Get<CameraUtil>().ScreenSize() || HasTargetMoved())) Place();
}

// Whether the target has moved since the tip was placed. Ignores the small moves of a pulsing target.
bool TipBubble::HasTargetMoved() const {
    constexpr float Throb = 12;
    if (!_target) return false;
    const Rect now = _target->WorldRect();
    // Checking both corners also notices a target that grows or shrinks while one corner stays
    // put.
    return std::max(Distance(now.Min(), _placedAt.Min()), Distance(now.Max(), _placedAt.Max())) > Throb;
}

void TipBubble::Appear() {
    Place();
    CanvasGroup& group = CanvasGroup::Of(_screen.GetObject());
    group.alpha = 0;
    UiTweens::Fade(group, 1, 0.12f);
}

void TipBubble::Place() {
    const Vector2 size = _placedOn.emplace(_screen.GetScope().Get<CameraUtil>().ScreenSize());
    // The new text may have changed the size, and the width is needed below to choose a side.
    Content->RebuildLayoutNow();
    if (!_target)
        return Content->GetObject().SetPosition({size.x / 2, size.y / 2, 0});  // Without a target, the tip is centred.
    _target->RebuildLayoutNow();
    _placedAt = _target->WorldRect();
    const TipDirection withRoom = ChooseTipDirection(_target->WorldRect().Center(), Content->WorldRect().width, size);
    PlaceTip(*Content, *Arrow, *_target, _direction == TipDirection::Null ? withRoom : _direction);
    const Rect body = Content->WorldRect();
    const bool isCutOff = body.x < 0 || body.y < 0 || body.x + body.width > size.x || body.y + body.height > size.y;
    // A direction set by the caller is only a preference. If it puts the body partly off screen,
    // the side chosen by position replaces it.
    if (isCutOff) PlaceTip(*Content, *Arrow, *_target, withRoom);
}

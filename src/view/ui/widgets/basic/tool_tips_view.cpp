#include "view/ui/widgets/basic/tool_tips_view.h"

#include <string>

#include "engine/motion/tweens.h"
#include "engine/text/strings.h"
#include "engine/ui/core/canvas_group.h"
#include "engine/ui/core/ui_tweens.h"
#include "view/sound/audio_manager.h"
#include "view/ui/framework/camera/camera_util.h"
#include "view/ui/framework/screens/ui_view_system.h"

void ToolTipsView::ShowTips(Ref<RectTransform> target, std::string_view message, bool clickContentAutoClose,
                            std::string_view key) {
    constexpr Vector3 OffScreen = {5000, 5000, 0};
    constexpr float SecondsToSettle = 0.15f;
    Text->SetText(message);
    _target = target;
    _direction = TipDirection::Null;
    Content->GetObject().SetPosition(OffScreen);
    Arrow->GetObject().SetPosition(OffScreen);
    if (!Miscs::IsNullOrEmpty(key)) GetScope().Need<AudioManager>().Play("dub_" + std::string(key));
    ClickBack->SetActive(clickContentAutoClose);
    ContinueText->GetObject().SetActive(clickContentAutoClose);

    _placedOn.reset();
    _placing.Kill();
    _placing = GetScope().Need<Tweens>().After(*this, SecondsToSettle, [this] { Appear(); }).Unscaled();
}

void ToolTipsView::OnClickContent() {
    const Ref<ToolTipsView> self = *this;
    if (const auto told = OnManuallyClose) told();
    if (self) Close();
}

void ToolTipsView::LateUpdated() {
    if (_placedOn && _placedOn != GetScope().Get<CameraUtil>().ScreenSize()) Place();
}

void ToolTipsView::Appear() {
    Place();
    CanvasGroup& group = CanvasGroup::Of(GetObject());
    group.alpha = 0;
    UiTweens::Fade(group, 1, 0.12f);
}

void ToolTipsView::Place() {
    const Vector2 size = _placedOn.emplace(GetScope().Get<CameraUtil>().ScreenSize());
    Content->RebuildLayoutNow();
    if (!_target)
        return Content->GetObject().SetPosition({size.x / 2, size.y / 2, 0});  // It may still have to be read.
    _target->RebuildLayoutNow();
    const TipDirection withRoom = ChooseTipDirection(_target->WorldRect().Center(), Content->WorldRect().width, size);
    PlaceTip(*Content, *Arrow, *_target, _direction == TipDirection::Null ? withRoom : _direction);
    const Rect body = Content->WorldRect();
    const bool isCutOff = body.x < 0 || body.y < 0 || body.x + body.width > size.x || body.y + body.height > size.y;
    if (isCutOff) PlaceTip(*Content, *Arrow, *_target, withRoom);
}

Ref<ToolTipsView> ShowToolTipView(Scope& scene, Ref<RectTransform> target, std::string_view message,
                                  bool clickContentAutoClose, std::string_view key) {
    const auto view = scene.Need<UIViewSystem>().ShowUIView<ToolTipsView>("tool_tips_view", true);
    if (view) view->ShowTips(target, message, clickContentAutoClose, key);
    return view;
}

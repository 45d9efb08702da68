#include "view/guide/guide_spotlight.h"

#include <algorithm>
#include <iterator>

#include "engine/base/scope.h"
#include "engine/routine/routines.h"
#include "engine/ui/core/ui_tweens.h"
#include "engine/ui/paint/painter.h"
#include "view/guide/guide_mark.h"
#include "view/ui/framework/input/touch_events_listener.h"

namespace {

constexpr float WidestZoom = 5;

}  // namespace

void GuideSpotLightMask::SetRaycastFilterTarget(Ref<RectTransform> target, bool blockAll) {
    _target = std::move(target);
    _blockAll = blockAll;
}

bool GuideSpotLightMask::BlocksTouch(Vector2 pixel) const {
    const auto holds = [pixel](const Ref<ScrollRect>& text) {
        return text && text->GetRectTransform().Contains(pixel);
    };
    return _blockAll || (_target && !_target->Contains(pixel) && std::ranges::none_of(texts, holds));
}

void GuideSpotLightMask::Paint(Painter& painter) {
    const Rect all = GetRectTransform().GetRect(), light = Intersection(all, hole);
    if (light.IsEmpty()) return painter.Fill(all, GetColor());
    const float left = light.x, right = light.Max().x, bottom = light.y, top = light.Max().y;
    painter.Fill(Rect::Between(all.Min(), {left, all.Max().y}), GetColor());
    painter.Fill(Rect::Between({right, all.y}, all.Max()), GetColor());
    painter.Fill(Rect::Between({left, all.y}, {right, bottom}), GetColor());
    painter.Fill(Rect::Between({left, top}, {right, all.Max().y}), GetColor());
}

void GuideSpotlight::Created() {
    blackCover->SetColor({0, 0, 0, 0});
    squareFrame->SetAlpha(0);
    // Repeats the light's movement after a tap on the map.
    const auto answer = [this](Vector2) { return CloseIn(), false; };
    GetScope().Need<TouchEventsListener>().ListenClickGesture(*this, answer);
}

void GuideSpotlight::FocusOn(Object& target, bool filterRaycast, bool blockAll, Vector2 padding, Vector2 offset) {
    _target = target.Get<RectTransform>();
    const Ref<GuideMark> mark = target.Get<GuideMark>();
    _readWith = mark ? mark->readWith : std::vector<Ref<RectTransform>>();
    _ground = mark ? mark->ground : Vector2{};
    _padding = padding;
    _offset = offset;
    _isOnlyRead = blockAll;
    if (_target) GetScope().Need<Routines>().Start(*this, Focus(filterRaycast, blockAll));
}

// Darkens the screen around the target once the target has its final size.
Routine GuideSpotlight::Focus(bool filterRaycast, bool blockAll) {
    constexpr int MostFrames = 30;
    Vector2 last = {-1, -1};
    for (int frame = 0; frame < MostFrames; ++frame) {
        if (!_target) co_return;
        const Vector2 now = _target->WorldRect().Size();
        if (now == last && now.x > 0) break;
        last = now;
        co_await NextFrame();
    }
    if (!_target) co_return;
    blackCover->SetRaycastFilterTarget(filterRaycast ? _target : Ref<RectTransform>(), blockAll);
    blackCover->texts.clear();
    for (const Ref<RectTransform>& read : _readWith) {
        if (read)
            std::ranges::copy(read->GetObject().GetAllWithin<ScrollRect>(), std::back_inserter(blackCover->texts));
    }
    Tweens& tweens = GetScope().Need<Tweens>();
    tweens.Complete(*blackCover);
    tweens.Complete(*squareFrame);
    blackCover->SetColor({0, 0, 0, 0});
    UiTweens::Tint(*blackCover, blackCoverColor, focusTime).Eased(EaseKind::OutCubic);
    squareFrame->SetAlpha(1);
    CloseIn();
}

void GuideSpotlight::CloseIn() {
    Tweens& tweens = GetScope().Need<Tweens>();
    tweens.Kill(*this);
    _zoom = WidestZoom;
    tweens.To(*this, _zoom, 1, focusTime).Eased(EaseKind::OutCubic).Unscaled();
    Follow();
}

void GuideSpotlight::LateUpdated() { Follow(); }

void GuideSpotlight::Follow() {
    const bool isSeen = _target && GuideMarkUtil::IsOnScreen(*_target);
    blackCover->GetObject().SetActive(isSeen);
    squareFrame->GetObject().SetActive(isSeen);
    if (!isSeen) return;
    const Rect light = LightOn(*_target, _padding);
    Rect withTexts = light;
    // Only texts inside the frame have padding. Around other texts, it would show a strip of bright land.
    const Vector2 textPadding = _isOnlyRead ? _padding : Vector2{};
    for (const Ref<RectTransform>& read : _readWith) {
        if (read) withTexts = Enclosing(withTexts, LightOn(*read, textPadding));
    }
    const Rect framed = _isOnlyRead ? withTexts : light;  // If there is nothing to press, the frame includes the texts.
    squareFrame->GetRectTransform().SetSize(framed.Size() + framePadding);
    squareFrame->GetObject().SetLocalPosition({framed.Center().x, framed.Center().y, 0});
    const Rect ground = {light.Center().x - _ground.x / 2, light.y - _ground.y, _ground.x, _ground.y};
    blackCover->hole = Enclosing(withTexts, ground);
}

// The lit area around an element, in the cover's units.
Rect GuideSpotlight::LightOn(const RectTransform& element, Vector2 padding) const {
    const RectTransform& cover = blackCover->GetRectTransform();
    const Rect seen = element.WorldRect();
    const Vector2 low = cover.FromScreen(seen.Min() + _offset), high = cover.FromScreen(seen.Max() + _offset);
    const Vector2 middle = (low + high) * 0.5f, size = (high - low + padding) * _zoom;
    return Rect::Between(middle - size * 0.5f, middle + size * 0.5f);
}

void GuideSpotlight::TurnOff() {
    _target = {};
    blackCover->SetRaycastFilterTarget({}, false);
    UiTweens::Fade(*blackCover, 0, fadeTime).Eased(EaseKind::OutCubic);
    UiTweens::Fade(*squareFrame, 0, fadeTime).Eased(EaseKind::OutCubic);
}

#include "view/hud/alerts/enemy_attack_hint_icon.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include "engine/screen/screen.h"
#include "engine/ui/core/ui_tweens.h"
#include "sim/building/building_model.h"
#include "sim/map/map_algorithms.h"
#include "sim/match/match_view.h"
#include "view/building/building_selection.h"
#include "view/ui/framework/camera/camera_events.h"
#include "view/ui/framework/camera/camera_holder.h"

namespace {

constexpr float LightBeyondRim = 52;  // The light's distance from a sign at the screen's edge, in canvas units.

constexpr std::string_view Warnings[] = {"敌人可能由此进攻", "一大波敌人正在靠近！", "敌人正在进攻！"};  // By alarm.

}  // namespace

void EnemyAttackHintIcon::Created() {
    _follower = GetObject().Get<SceneFollowerInsideScreen>();
    _uiAnim = GetObject().Get<UIAnimation>();
    _textColor = text->GetColor();
    text->SetColor({0, 0, 0, 0});
    text->SetKey(Warnings[int(_alarm)]);
    if (_uiAnim) _uiAnim->PlayBornAnimation();
}

void EnemyAttackHintIcon::Updated() {
    const Object& camera = GetScope().Need<CameraHolder>().GetObject();
    const Vector3 way = _follower->constantPos - Vector3{camera.Position().x, 1, camera.Position().z};
    const bool isNear = Length(way) < textDisplayDistance;
    // Near the view's middle, the arrow points away from the hall.
    const BuildingDao* hall = GetScope().Need<MatchView>().Read<BuildingModel>().GetHeadquarter(LocalPlayer);
    const bool leadsOut = isNear && !_follower->IsAtRim() && hall;
    const Vector3 shown =
        leadsOut ? _follower->constantPos - MapAlgorithms::GetTilePositionByTileIndex(hall->index) : way;
    const float clockwise = std::atan2(shown.x, shown.z) * 180 / std::numbers::pi_v<float>;
    rotateHolder->SetRotation(Quaternion::FromEuler({0, 0, camera.Rotation().Euler().y - clockwise}));
    iconHolder->SetRotation({});
    light->SetAnchoredPosition({0, _follower->IsAtRim() ? LightBeyondRim : 0});
    touchArea->raycastTarget = _size == Size::Sign && (!isNear || _follower->IsAtRim());  // Otherwise taps go through.
    const bool speaks = isNear && _size == Size::Sign && MoveTextToFreePlace();
    if (speaks != _isTextDisplay) ShowText(speaks);
}

std::optional<Rect> EnemyAttackHintIcon::SpokenWords() const {
    return _isTextDisplay ? std::optional(PlaceOfWords()) : std::nullopt;
}

// The part of the text's box that the words take up.
Rect EnemyAttackHintIcon::PlaceOfWords() const {
    const RectTransform& words = text->GetRectTransform();
    const Rect box = words.WorldRect();
    const float width = text->PreferredWidth() * box.width / words.Size().x;
    return {box.Center().x - width / 2, box.y, width, box.height};
}

// Moves the text above the sign, or below it. False if there is room in neither place.
bool EnemyAttackHintIcon::MoveTextToFreePlace() {
    const Ref<ScreenObstacles> hud = ScreenObstacles::Of(GetObject());
    if (!hud) return true;
    const auto isTaken = [&](const Rect& place) {
        return hud->Cover(place) ||
               std::ranges::any_of(taken, [&](const Rect& other) { return !Intersection(other, place).IsEmpty(); });
    };
    RectTransform& words = text->GetRectTransform();
    const RectTransform& sign = RectTransform::Of(GetObject());
    const Vector2 middle = sign.WorldRect().Center();
    const Rect line = PlaceOfWords();
    const float scale = words.WorldRect().width / words.Size().x, width = line.width;
    const Screen& screen = GetScope().Need<Screen>();
    const float rightmost = float(screen.Width()) - width;
    const float left = std::max(0.0f, std::min(middle.x - width / 2, rightmost));
    const auto isFree = [&](float side) {
        const float y = middle.y + side * std::abs(line.Center().y - middle.y);
        const Rect place = {left, y - line.height / 2, width, line.height};
        return place.y >= 0 && place.Max().y <= float(screen.Height()) && !isTaken(place);
    };
    const bool isBelow = !isFree(1);
    if (isBelow && !isFree(-1)) return false;
    Vector2 place = words.AnchoredPosition();
    place.x = (left + width / 2 - middle.x) / scale;
    if (std::exchange(_isTextBelow, isBelow) != isBelow)
        place.y = words.Size().y - sign.Size().y - place.y;  // Mirrors the text to the other side of the sign.
    words.SetAnchoredPosition(place);
    return true;
}

// Moves the view to the place, and closes the buttons of the selected building.
void EnemyAttackHintIcon::GoThere() {
    if (GetScope().Need<CameraHolder>().IsHeld()) return GetScope().Need<EventBus>().Dispatch<ON_HELD_VIEW_PULLED>();
    GetScope().Get<BuildingSelection>().Select(nullptr);
    const CameraFocusOnPositionArg focus = {.Position = _follower->constantPos};
    GetScope().Need<EventBus>().Dispatch<CAMERA_FOCUS_ON_POSITION>(focus);
}

void EnemyAttackHintIcon::ShowText(bool shown) {
    constexpr float Seconds = 0.2f;
    _isTextDisplay = shown;
    GetScope().Need<Tweens>().Kill(*text);
    UiTweens::Tint(*text, shown ? _textColor : Color{0, 0, 0, 0}, Seconds);
}

void EnemyAttackHintIcon::SetDistance(float distance) {
    distanceIndicator->SetColor(distanceGradient.At(distance / baseDistance));
}

void EnemyAttackHintIcon::SetAlarm(Alarm alarm) {
    if (std::exchange(_alarm, alarm) == alarm) return;
    text->SetKey(Warnings[int(alarm)]);
    if (!_uiAnim) return;
    alarm == Alarm::Attacking ? _uiAnim->PlaySpecialAnimation2() : _uiAnim->PlaySpecialAnimation1();
}

void EnemyAttackHintIcon::Resize(Size size) {
    constexpr float Scales[] = {1, 0.3f, 0};
    if (std::exchange(_size, size) != size) rotateHolder->SetLocalScale(Vector3{1, 1, 1} * Scales[int(size)]);
}

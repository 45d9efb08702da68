#include "view/ui/widgets/preview/ui_camera_controllers.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/object/scenes.h"
#include "engine/screen/renderer.h"
#include "engine/template/templates.h"
#include "engine/ui/core/canvas.h"
#include "engine/ui/core/ui_tweens.h"
#include "online/platform/bridge/game_helpers.h"
#include "view/ui/framework/input/touch_events_listener.h"

namespace {

constexpr float MaxRenderResolution = 1920;
constexpr float ScrollThreshold = 300;  // In pixels.
constexpr float MaxScrollModelOffsetDistance = 2, MaxScrollFadeAlpha = 0.5f;

// The open previews. Only the last one, which is the newest, is enabled.
struct PicturePreviews {
    std::vector<Ref<UICamaraControllerRenderTexture>> open;
};

}  // namespace

Ref<UICamaraControllerRenderTexture> UICamaraControllerRenderTexture::Instantiate(const std::string& key,
                                                                                  Object& holder) {
    return holder.GetScope().Need<Templates>().Instantiate(key, holder)->GetWithin<UICamaraControllerRenderTexture>();
}

void UICamaraControllerRenderTexture::Created() {
    auto& previews = GetScope().Need<App>().Get<PicturePreviews>().open;
    if (!previews.empty() && previews.back()) previews.back()->SetEnabled(false);
    previews.emplace_back(*this);
    UICameraControllerBase::Created();
    Cam.background = {0, 0, 0, 0};
    _picture->SetColor(Color::Hex(0x000000));
    UiTweens::Tint(*_picture, {}, 0.2f);
}

void UICamaraControllerRenderTexture::Destroyed() {
    auto& previews = GetScope().Need<App>().Get<PicturePreviews>().open;
    std::erase_if(previews, [this](const auto& one) { return !one || one == Ref(*this); });
    if (!previews.empty()) previews.back()->SetEnabled(true);
}

int UICamaraControllerRenderTexture::TouchPriority() const { return TouchEventPriorities::CARD_ROTATE_VIEW; }

void UICamaraControllerRenderTexture::LateUpdated() {
    FitTexture();
    if (!_picture->texture || (!_changed && _drawnBackground == Background.GetLook())) return;
    _changed = false;
    _drawnBackground = Background.GetLook();
    _list.Clear();
    Draw(_list);
    GetScope().Need<Renderer>().DrawInto(*_picture->texture, _list, Cam, StudioLight());
}

// Gives the texture as many pixels as the preview has on the screen, up to a limit.
void UICamaraControllerRenderTexture::FitTexture() {
    const Ref<Canvas> canvas = Canvas::RootOf(GetObject());
    const Vector2 pixels = GetRenderSize() * (canvas ? canvas->ScaleFactor() : 1);
    if (!(pixels.x > 0 && pixels.y > 0)) return;
    const float scale = std::min(MaxRenderResolution / std::max(pixels.x, pixels.y), 1.0f);
    const int width = int(std::ceil(pixels.x * scale)), height = int(std::ceil(pixels.y * scale));
    auto& texture = _picture->texture;
    if (texture && texture->Width() == width && texture->Height() == height) return;
    texture = std::make_shared<const Texture>(width, height, TextureOptions{TextureFilter::Smooth});
    _changed = true;
}

void UICameraControllerScene::Created() {
    UICameraControllerBase::Created();
    GetScope().Need<EventBus>().Listen<ON_DRAW>(*this, [this](DrawList& list) {
        if (!GetObject().IsActive()) return;
        GetScope().Get<Camera>() = Cam;
        GetScope().Get<Surroundings>() = StudioLight();
        Draw(list);
    });
}

int UICameraControllerScene::TouchPriority() const { return TouchEventPriorities::CARD_ROTATE_SCENE; }

Vector2 UICameraControllerScene::GetRenderSize() const {
    const auto& screen = GetScope().Need<Screen>();
    return {float(screen.Width()), float(screen.Height())};
}

void UICamearControllerEnemySelection::Created() {
    UICamaraControllerRenderTexture::Created();
    Frontground.SetAlpha(0);
}

void UICamearControllerEnemySelection::RegisterHandler(std::function<void()> onScrollLeft,
                                                       std::function<void()> onScrollRight) {
    _onScrollLeft = std::move(onScrollLeft);
    _onScrollRight = std::move(onScrollRight);
}

void UICamearControllerEnemySelection::SetDisableScroll(bool disable) {
    _disableScroll = disable;
    if (disable && std::exchange(_touchStarted, false)) ShowSwipe(0);  // Ends the swipe: its touch is now ignored.
}

void UICamearControllerEnemySelection::OnTouchEvents(const Touch& touch) {
    if (_disableScroll) return;
    if (touch.phase == TouchPhase::Began) {
        _touchStarted = IsTouchValid(*GetUIClickRectransform(), touch.position);
        _startTouchPos = touch.position;
        _lastDiff = 0;
    }
    if (!_touchStarted) return;

    const float way = touch.position.x - _startTouchPos.x;
    const bool farEnough = std::abs(way) > ScrollThreshold && HandlerOf(way);
    if (touch.phase == TouchPhase::Moved) {
        if (HandlerOf(way)) ShowSwipe(way);
        auto* vibration = GetScope().Find<VibrateHelper>();
        if (vibration && farEnough && std::abs(_lastDiff) <= ScrollThreshold) vibration->Vibrate(30);
        _lastDiff = way;
    } else if (touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled) {
        _touchStarted = false;
        ShowSwipe(0);
        if (farEnough) std::function(HandlerOf(way))();  // A copy, because the handler may call RegisterHandler.
    }
}

void UICamearControllerEnemySelection::ShowSwipe(float way) {
    const float part = std::clamp(way / ScrollThreshold, -1.0f, 1.0f);
    Frontground.SetAlpha(std::abs(part) * MaxScrollFadeAlpha);
    CameraOffset = {-MaxScrollModelOffsetDistance * part, 0, 0};
    Frame();
}

void UICamearControllerEnemySelection::Draw(DrawList& list) {
    UICamaraControllerRenderTexture::Draw(list);
    Frontground.Draw(list);
}

#include "meta/menu/menu_hall.h"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "engine/base/scope.h"
#include "engine/model/models.h"
#include "engine/screen/renderer.h"
#include "engine/time/frame_clock.h"
#include "sim/data/localization.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/widgets/hints/hint_view.h"

namespace {

constexpr char Hill[] = "menu_hill";
constexpr float ViewDistance = 38, FacingAngle = -12;
constexpr Color LampLight = Color::Hex(0xFFBE62, 0.9f);
constexpr Color SkyTop = Color::Hex(0x5C669E), SkyBelowTheHorizon = {1.55f, 0.98f, 0.38f};

Surroundings EveningLight() {
    return {.sunColor = Color::Hex(0xFFB06E),
            .sunIntensity = 1.35f,
            .sunRotation = Quaternion::FromEuler({16, -52, 0}),
            .shadowStrength = 0.85f,
            .shadowsFrom = -9,
            .shadowsTo = 9,
            .skyColor = Color::Hex(0x787CB6),
            .equatorColor = Color::Hex(0x927290),
            .groundColor = Color::Hex(0x6A5048),
            .fogColor = Color::Hex(0xF0AA7A),
            .fogStart = 44,
            .fogEnd = 100};
}

}  // namespace

void MenuHall::Started() {
    auto& renderer = GetScope().Need<Renderer>();
    renderer.renderScale = 1;  // A match may have needed a coarser picture.
    renderer.globals.Set("LampLight", LampLight);
    Background.SetAlpha(0);  // Hides the usual background, which is lit by a lamp.
    _skyColors.Set("_TopColor", SkyTop);
    _skyColors.Set("_BottomColor", SkyBelowTheHorizon);
    _skyColors.Set("_Lamp", 0.0f);
    Cam.fieldOfView = 30;
    Cam.rotation = Quaternion::FromEuler({10, 0, 0});
    CameraOffset.y = 6.6f;
    SetModel(Hill, {0, FacingAngle, 0}, ViewDistance);
    AddClickCallBack(*this, [this] { AnswerTap(); });
}

void MenuHall::AnswerTap() {
    constexpr const char* Speakers[] = {"headquarter_0", "house_0",       "headquarter_1",
                                        "house_1",       "headquarter_2", "house_2"};
    const char* speaker = Speakers[_taps++ % std::size(Speakers)];
    HintView::ShowHintText(GetScope(), GetScope().Need<Localization>().GetBuildingRoastByKey(speaker));
}

void MenuHall::Updated() {
    constexpr float Speed = 7, FreePart = 0.285f;  // FreePart: the share of the screen that an open page leaves free.
    UICameraControllerScene::Updated();
    const float wanted = GetScope().Need<EUIViewManager>().GetTopPanel() ? 1 : 0;
    if (std::abs(wanted - _aside) < 0.001f) return;
    _aside += (wanted - _aside) * std::min(Speed * GetScope().Need<FrameClock>().UnscaledDeltaTime(), 1.0f);
    const auto& screen = GetScope().Need<Screen>();
    const float aspect = float(screen.Width()) / float(screen.Height());
    const float halfWidthSeen = aspect * ViewDistance * std::tan(Radians(Cam.fieldOfView) / 2);
    CameraOffset.x = _aside * (1 - FreePart) * halfWidthSeen;
    Frame();
}

void MenuHall::Draw(DrawList& list) {
    GetScope().Get<Surroundings>() = EveningLight();
    list.DrawUnplaced(_sky, _skyColors, 1);
    UICameraControllerScene::Draw(list);
    auto& models = GetScope().Need<Models>();
    const Vector3 middle = models.Get(Hill).extent.Center();
    const Quaternion turn = Quaternion::FromEuler({0, FacingAngle + GetModel()->yaw, 0});
    const Matrix4 place = Matrix4::Placed({}, turn) * Matrix4::Placed(-middle);
    _around.Clear();
    _around.Add(models.Get("menu_village"), place, "work", GetScope().Need<FrameClock>().UnscaledTime());
    _around.Add(models.Get("menu_woods"), place);
    _around.Add(models.Get("menu_valley"), Matrix4::Placed(-middle, {}, {2, 2, 2}));
    _around.Draw(list, _material);
}

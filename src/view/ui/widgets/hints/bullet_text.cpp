#include "view/ui/widgets/hints/bullet_text.h"

#include <algorithm>

#include "engine/base/scope.h"
#include "engine/random/random.h"
#include "engine/screen/screen.h"
#include "engine/ui/core/ui_tweens.h"

namespace {

constexpr float BulletMargin = 50;     // Beyond each side of the screen.
constexpr float LongestCrossing = 30;  // In seconds. Longer lines move faster.

}  // namespace

void BulletText::Started() {
    Object& line = GetObject();
    RectTransform& element = RectTransform::Of(line);
    line.SetLocalScale({1, 1, 1});
    element.RebuildLayoutNow();
    const Screen& display = GetScope().Need<Screen>();
    const Vector2 screen = {float(display.Width()), float(display.Height())};
    const Vector3 start = {screen.x + BulletMargin,
                           screen.y * (1 - GetScope().Need<Random>().Float(TopSpaceBindRatio, TopSpaceRatio)), 0};
    const Vector3 end = {-BulletMargin - element.WorldRect().Size().x, start.y, 0};
    line.SetPosition(start);
    UiTweens::Move(element, end, std::min((start.x - end.x) / MovingSpeed, LongestCrossing))
        .Eased(EaseKind::Linear)
        .OnComplete([&line] { line.Destroy(); });
}

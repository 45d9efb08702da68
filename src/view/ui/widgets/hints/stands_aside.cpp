#include "view/ui/widgets/hints/stands_aside.h"

#include <algorithm>
#include <utility>

#include "engine/base/scope.h"
#include "engine/screen/screen.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/core/canvas.h"
#include "engine/ui/core/graphic.h"
#include "engine/ui/core/mask.h"
#include "view/ui/framework/screens/panel_system.h"
#include "view/ui/widgets/flying/flying_icon_holder.h"

namespace {

constexpr Rect Moved(const Rect& rect, Vector2 way) {
    return {rect.x + way.x, rect.y + way.y, rect.width, rect.height};
}

// The ground of other elements may be covered.
bool HasContent(const RectTransform& element) {
    const bool isGround = !element.Children().empty();
    return std::ranges::any_of(element.Parts(), [isGround](const Ref<ElementPart>& part) {
        return dynamic_cast<const Button*>(&*part) || (!isGround && dynamic_cast<const Graphic*>(&*part));
    });
}

}  // namespace

bool StandsAside::FindTaken(const RectTransform& tree, std::vector<Rect>& places, const Object* end) {
    const Object& object = tree.GetObject();
    if (&object == end) return false;
    ElementState state;
    for (const Ref<ElementPart>& part : tree.Parts()) part->Amend(state);
    if (!object.IsActive() || state.opacity <= 0) return true;
    if (const Ref<StandsAside> news = object.Get<StandsAside>()) {
        places.push_back(news->body->WorldRect());
        return true;
    }
    const Rect place = tree.WorldRect();
    const bool isCover = place.width >= float(object.GetScope().Need<Screen>().Width());
    if (!isCover && HasContent(tree)) places.push_back(place);

    const size_t first = places.size();
    const auto search = [&](const Ref<RectTransform>& child) { return FindTaken(*child, places, end); };
    const bool isWhole = std::ranges::all_of(tree.Children(), search);
    if (object.Get<Mask>()) {  // What has been scrolled away is in nobody's way.
        for (size_t i = first; i < places.size(); ++i) places[i] = Intersection(places[i], place);
    }
    return isWhole;
}

void StandsAside::LateUpdated() {
    const auto* panels = GetScope().Find<PanelSystem>();
    const Ref<Canvas> canvas = Canvas::RootOf(GetObject());
    if (!panels || !canvas) return;
    std::swap(_taken, _known);
    _taken.clear();
    const auto groups = canvas->GetRectTransform().Children();
    auto group = std::ranges::find(groups, panels->seriousPromoptionPanelHolder);  // Before that is the land.
    for (; group != groups.end(); ++group) {
        const bool areFlying = bool((*group)->GetObject().Get<FlyingIconHolder>());
        if (!areFlying && !FindTaken(**group, _taken, &GetObject())) break;
    }
    const float scale = canvas->ScaleFactor();
    const Rect home = Moved(body->WorldRect(), _shift * -scale);
    if (std::exchange(_home, home) == home && _taken == _known) return;

    const Vector2 shift = FindShift() / scale;
    RectTransform& element = RectTransform::Of(GetObject());
    if (shift != _shift) element.SetAnchoredPosition(element.AnchoredPosition() + shift - _shift);
    _shift = shift;
}

// Straight up or down, if it can. Without any free place it stays.
Vector2 StandsAside::FindShift() const {
    constexpr float Row = 4, Column = 32;
    const Screen& screen = GetScope().Need<Screen>();
    const float width = float(screen.Width()), height = float(screen.Height());
    const auto isFree = [&](Vector2 shift) {
        const Rect place = Moved(_home, shift);
        const bool isOnScreen = place.x >= 0 && place.y >= 0 && place.Max().x <= width && place.Max().y <= height;
        return isOnScreen &&
               std::ranges::none_of(_taken, [&](const Rect& taken) { return !Intersection(taken, place).IsEmpty(); });
    };
    for (float x = 0; x < width; x += Column) {
        for (float y = 0; y < height; y += Row) {
            for (const Vector2 shift : {Vector2{x, y}, {x, -y}, {-x, y}, {-x, -y}}) {
                if (isFree(shift)) return shift;
            }
        }
    }
    return {};
}

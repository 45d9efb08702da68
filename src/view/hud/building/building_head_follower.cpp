#include "view/hud/building/building_head_follower.h"

#include <algorithm>
#include <cmath>
#include <tuple>

#include "view/ui/framework/camera/camera_util.h"
#include "view/ui/widgets/layout/free_place.h"

namespace {

constexpr float Gap = 3;

// The texts over a scene's buildings, the oldest first.
struct HeadsInOrder {
    std::vector<Ref<BuildingHeadFollower>> heads;
    std::vector<Rect> taken;  // The areas that the text being placed must avoid. Kept to reuse the list's memory.
};

bool Holds(const Rect& view, const Rect& rect) {
    const Rect rounded = {view.x - 1, view.y - 1, view.width + 2, view.height + 2};
    return view.IsEmpty() || (rounded.Contains(rect.Min()) && rounded.Contains(rect.Max()));
}

// The shortest way past the taken areas, preferably inside the view and not downwards.
Vector2 WayAside(const std::vector<Rect>& taken, const Rect& own, const Rect& view) {
    std::tuple<bool, bool, float> least = {true, true, INFINITY};
    Vector2 aside;
    for (const Vector2 direction : {Vector2{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) {
        const Vector2 way = WayPast(taken, own, direction);
        const std::tuple cost = {!Holds(view, Moved(own, way)), direction.y < 0, Length(way)};
        if (cost >= least) continue;
        least = cost;
        aside = way;
    }
    return aside;
}

}  // namespace

void BuildingHeadFollower::Created() {
    UISceneFollower::Created();
    GetScope().Get<HeadsInOrder>().heads.emplace_back(*this);
}

void BuildingHeadFollower::OnUpdate() {
    auto& [heads, taken] = GetScope().Get<HeadsInOrder>();
    std::erase_if(heads, [](const Ref<BuildingHeadFollower>& head) { return !head; });
    taken.clear();
    const auto take = [&taken](const Ref<RectTransform>& element) {
        if (element && element->GetObject().IsActive()) taken.push_back(element->WorldRect());
    };
    const auto& [view, buttons] = GetScope().Get<RoomForHeads>();
    std::ranges::for_each(buttons, take);
    for (const Ref<BuildingHeadFollower>& head : heads) {
        if (head == Ref(*this)) break;
        for (const Ref<RectTransform>& line : RectTransform::Of(head->GetObject()).Children()) take(line);
    }

    const Rect own = RectTransform::Of(GetObject()).WorldRect();
    const auto move = [this](Vector2 way) {
        if (way != Vector2{}) GetObject().SetPosition(GetObject().Position() + Vector3{way.x, way.y, 0});
    };
    if (!view.IsEmpty() && !IsBuildingOnScreen())
        return move({-own.Max().x - Gap, 0});  // Moves the head off the screen, like its building.
    const Vector2 intoView = view.IsEmpty() ? Vector2{} : WayInto(view, own);
    move(intoView + WayAside(taken, Moved(own, intoView), view));
}

bool BuildingHeadFollower::IsBuildingOnScreen() const {
    const auto& camera = GetScope().Get<CameraUtil>();
    const Vector3 seen = camera.WorldToScreenPoint(followConstantPos ? constantPos : following_obj->Position());
    return Rect::Between({}, camera.ScreenSize()).Contains({seen.x, seen.y});
}

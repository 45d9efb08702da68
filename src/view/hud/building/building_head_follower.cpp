#include "view/hud/building/building_head_follower.h"

#include <algorithm>
#include <vector>

#include "engine/ui/core/rect_transform.h"

namespace {

// Of a scene, the oldest first.
struct HeadsInOrder {
    std::vector<Ref<BuildingHeadFollower>> heads;
};

}  // namespace

void BuildingHeadFollower::Created() {
    UISceneFollower::Created();
    GetScope().Get<HeadsInOrder>().heads.emplace_back(*this);
}

void BuildingHeadFollower::OnUpdate() {
    auto& heads = GetScope().Get<HeadsInOrder>().heads;
    std::erase_if(heads, [](const Ref<BuildingHeadFollower>& head) { return !head; });
    for (const Ref<BuildingHeadFollower>& head : heads) {
        if (head == Ref(*this)) return;
        for (const Ref<RectTransform>& line : RectTransform::Of(head->GetObject()).Children()) {
            if (line->GetObject().IsActive()) KeepClearOf(line->WorldRect());
        }
    }
}

// By the shortest way that does not lead down over the building.
void BuildingHeadFollower::KeepClearOf(const Rect& line) {
    constexpr float Gap = 3;
    const Rect own = RectTransform::Of(GetObject()).WorldRect();
    if (Intersection(own, line).IsEmpty()) return;
    const Vector3 ways[] = {
        {line.Max().x - own.x + Gap, 0, 0}, {line.x - own.Max().x - Gap, 0, 0}, {0, line.Max().y - own.y + Gap, 0}};
    GetObject().SetPosition(GetObject().Position() +
                            *std::ranges::min_element(ways, {}, [](Vector3 way) { return Length(way); }));
}

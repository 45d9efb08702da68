#include "view/ui/widgets/followers/ui_line_drawer.h"

#include <cmath>

#include "engine/base/log.h"
#include "engine/base/scope.h"
#include "engine/template/templates.h"
#include "engine/ui/core/rect_transform.h"

void UILineDrawer::AddStraightLineById(int id, Vector2 start, Vector2 end, float width) {
    constexpr float Slant = 0.01f;
    const Vector2 span = {std::abs(start.x - end.x), std::abs(start.y - end.y)}, middle = (start + end) / 2;
    const bool isLevel = span.y <= Slant, isUpright = span.x <= Slant;
    if (!isLevel && !isUpright) return LogError("func: AddStraightLineById 参数错误！");

    const Ref<Object> segment = GetScope().Need<Templates>().Instantiate(lineImage, GetObject());
    const Vector2 size = isLevel ? Vector2{span.x + width, width} : Vector2{width, span.y + width};
    RectTransform::Of(*segment).SetPlacement(Anchor::Center, {}, size);
    segment->SetLocalPosition({middle.x, middle.y, 0});
    _straightLinesById[id].push_back(segment);
}

int UILineDrawer::AddLine(Vector2 start, Vector2 end, float width) {
    const Vector2 upper = start.y > end.y ? start : end, lower = start.y > end.y ? end : start;
    const float across = (upper.y + lower.y) / 2;
    AddStraightLineById(_nextId, upper, {upper.x, across}, width);
    AddStraightLineById(_nextId, {upper.x, across}, {lower.x, across}, width);
    AddStraightLineById(_nextId, {lower.x, across}, lower, width);
    return _nextId++;
}

void UILineDrawer::RemoveLineById(int id) {
    const auto line = _straightLinesById.extract(id);
    if (!line) return;
    for (const Ref<Object>& segment : line.mapped()) {
        if (segment) segment->Destroy();
    }
}

void UILineDrawer::RemoveAllLines() {
    while (!_straightLinesById.empty()) RemoveLineById(_straightLinesById.begin()->first);
}

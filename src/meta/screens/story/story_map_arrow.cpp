#include "meta/screens/story/story_map_arrow.h"

#include <cmath>

void StoryMapArrow::Draw(StoryMapNode& from, StoryMapNode& to) {
    _from = from;
    _to = to;
    InitColor();
    DrawLine();
}

void StoryMapArrow::InitColor() {
    const bool isLocked = _to->IsLocked();
    ImageLine->GetObject().SetActive(!isLocked);
    ImageDashed->GetObject().SetActive(isLocked);
    ImageLine->SetThemeColor(_to->IsPassed() ? "ink_good" : "ink");
}

void StoryMapArrow::DrawLine() {
    constexpr float Margin = 20;
    const RectTransform &from = RectTransform::Of(_from->GetObject()), &to = RectTransform::Of(_to->GetObject());
    const Vector2 way = to.AnchoredPosition() - from.AnchoredPosition();
    RectTransform& own = RectTransform::Of(GetObject());
    const Vector3 scale = _from->GetObject().LocalScale();
    own.SetAnchoredPosition(from.AnchoredPosition() + way * 0.5f);
    own.SetSizeDelta({Length(way) / scale.x - (from.Size().x + to.Size().x) / 2 - 2 * Margin, own.SizeDelta().y});
    GetObject().SetLocalScale(scale);
    GetObject().SetLocalRotation(Quaternion::FromEuler({0, 0, Degrees(std::atan2(way.y, way.x))}));
}

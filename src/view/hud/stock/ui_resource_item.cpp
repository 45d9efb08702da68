#include "view/hud/stock/ui_resource_item.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "engine/text/strings.h"
#include "view/guide/guide_mark.h"
#include "view/resources/prefab_manager.h"

void UIResourceItem::InitByKey(const std::string& key) {
    icon_image->SetSprite(GetScope().Need<PrefabManager>().GetResourceIconSprite(key));
    GuideMarkUtil::AddGuideMarkByKey(GetObject(), "res_icon_" + key);
    GuideMarkUtil::AddGuideMarkByKey(speed_text->GetObject(), "res_production_" + key);
    if (const Ref<GuideMark> mark = speed_text->GetObject().Get<GuideMark>())
        mark->readWith = {RectTransform::Of(GetObject())};
}

void UIResourceItem::UpdateItemData(int amount, int capacity, int speed, bool updateAmount) {
    constexpr float NoRoom = 0.01f;  // With no capacity, any amount fills the bar.
    progressBar->DoFillAmount(std::clamp(float(amount) / (capacity < 1 ? NoRoom : float(capacity)), 0.0f, 1.0f), 0.5f);
    if (updateAmount) count_cap_text->SetText(Miscs::NumberText(amount, "N0"));
    const bool isFull = capacity >= 1 && amount >= capacity;
    if (std::exchange(_isFull, isFull) != isFull) count_cap_text->SetThemeColor(isFull ? fullColor : "");
    if (std::exchange(_speed, speed) == speed) return;
    speed_text->SetText(fmt::format("{:+}", speed));
    speed_text->SetThemeColor(speed < 0 ? decreaseColor : increaseColor);
}

void UIResourceItem::HideSpeedText() { speed_text->GetObject().SetActive(false); }

#include "meta/screens/cards/preset_card_select_view.h"

#include <algorithm>

#include "engine/base/scope.h"
#include "engine/text/numbers.h"
#include "view/ui/widgets/menu_events.h"

void PresetCardSelectView::Init(Ref<Object> parent, const UserCardItemData& item) {
    CardData = item;
    _followTarget = parent;
    // Turns off the card's usual reaction to a tap, which would select it again. Here, a tap opens its details.
    CardUIItem->EnableClick = false;
    CardUIItem->ButtonClick->onClick.Listen(*this, [this] { OnClickDetail(); });
    CardUIItem->Init(item);
    RefreshButtons();
    MoveTo(RectTransform::Of(*parent));
}

void PresetCardSelectView::LateUpdated() {
    if (IsClosed()) return;
    _followTarget = FindCell();
    _followTarget ? MoveTo(RectTransform::Of(*_followTarget)) : Close();
}

// The cell that shows the card now, or null. Lists reuse their cells.
Ref<Object> PresetCardSelectView::FindCell() const {
    const auto showsCard = [this](const Ref<Object>& cell) {
        const Ref<PresetCardItem> item = cell->Get<PresetCardItem>();
        return item && cell->IsActive() && item->ItemData.ItemId == CardData.ItemId;
    };
    if (!_followTarget || showsCard(_followTarget)) return _followTarget;
    const auto& cells = _followTarget->Parent()->Children();
    const auto other = std::ranges::find_if(cells, showsCard);
    return other == cells.end() ? Ref<Object>() : *other;
}

// Puts the lifted card over its cell, and the buttons beside it.
void PresetCardSelectView::MoveTo(const RectTransform& cell) {
    constexpr float Gap = 10;
    const Vector2 place = cell.WorldRect().Center();
    if (Miscs::Approximately(place, lifted->WorldRect().Center()) && lifted->Size() == cell.Size()) return;
    lifted->SetSize(cell.Size());
    lifted->GetObject().SetPosition({place.x, place.y, 0});

    const float way = (cell.Size().x + buttons->Size().x) / 2 + Gap;
    const RectTransform& screen = RectTransform::Of(GetObject());
    const bool fitsRight = screen.FromScreen(place).x + way + buttons->Size().x / 2 < screen.GetRect().Max().x;
    buttons->SetAnchoredPosition({fitsRight ? way : -way, 0});
}

void PresetCardSelectView::OnClickDetail() {
    MenuBus(GetScope()).Ask<SHOW_CARD>({CardData, {}});
    Close();
}

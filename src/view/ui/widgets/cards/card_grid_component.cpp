/*
 * Shows groups of cards through a RecyclingList and scrolls to chosen cells with the ScrollRect on
 * the same object. The groups are the source of truth: the list asks for cards by a running index
 * over all groups, and CardAt turns this into a group and a position. After the cards change in
 * place, the list must be refreshed, because its cells show copies.
 */
#include "view/ui/widgets/cards/card_grid_component.h"

#include <algorithm>
#include <span>

#include "engine/base/scope.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/match_player.h"
#include "sim/data/lookups/card_lookups.h"

void CardGridComponent::Show(std::vector<Group> groups) {
    _groups = std::move(groups);
    ShowAll();
}

void CardGridComponent::Refresh() {
    const auto* assets = PlayerScope(GetScope()).Find<GamePaymentManager>();
    for (Group& group : _groups) {
        for (UserCardItemData& card : group.cards) {
            // A card that the player's assets do not return keeps its present data. Neither the
            // order nor the number of cards changes, so the sections remain valid.
            if (assets) card = assets->GetUserCardById(card.ItemId).value_or(card);
        }
    }
    GetObject().Get<RecyclingList>()->Refresh();
}

void CardGridComponent::Sort(const Comparison& comesBefore, size_t fromGroup) {
    // The limit lets a `fromGroup` past the end give an empty span instead of an invalid one.
    // `comesBefore` must be a strict order, false for equal cards.
    for (Group& group : std::span(_groups).subspan(std::min(fromGroup, _groups.size())))
        std::ranges::sort(group.cards, comesBefore);
    RecyclingList& list = *GetObject().Get<RecyclingList>();
    list.Refresh();
    // Never scrolls back up: if the group starts at 600 and the offset is 900, it stays at 900.
    GlideTo(std::max(list.StartOfSection(int(fromGroup)), GetObject().Get<ScrollRect>()->Offset().y));
}

Ref<PresetCardItem> CardGridComponent::FindUpgradableCardItem(bool mayScroll) {
    const auto& tables = GetScope().Need<Configurator>();
    const auto* assets = PlayerScope(GetScope()).Find<GamePaymentManager>();
    RecyclingList& list = *GetObject().Get<RecyclingList>();
    // Goes through the data, not the cells, since a card out of sight may have no cell. Without
    // assets the loop does not run and the result is null.
    for (int index = 0; assets && index < list.Count(); ++index) {
        const UserCardItemData& card = CardAt(index);
        if (card.ItemCount < 1 || !CanUpgrade(tables, card, assets->Coin())) continue;
        // Scrolling to the row creates its cell, which the next line needs.
        if (mayScroll && !list.RowAt(index)) list.ScrollToRow(index);
        const Ref<Object> cell = list.RowAt(index);
        // The cell may exist but be partly cut off. The offset is set at once, without a glide, so
        // the cell is in its final place on return.
        if (mayScroll) GetObject().Get<ScrollRect>()->SetOffset({0, OffsetShowing(*cell)});
        return cell ? cell->Get<PresetCardItem>() : Ref<PresetCardItem>();
    }
    return {};
}

void CardGridComponent::ShowAll() {
    std::vector<int> counts;
    for (const Group& group : _groups) counts.push_back(int(group.cards.size()));
    // Cells are reused for other cards, so everything that depends on the card is set again here.
    const auto bindCard = [this](int index, Object& cell) {
        PresetCardItem& item = *cell.Get<PresetCardItem>();
        // Scrolls the whole cell into view, because the buttons for its card appear beside it.
        item.OnClickCallback = [this](PresetCardItem& tapped) { GlideTo(OffsetShowing(tapped.GetObject())); };
        item.Init(CardAt(index));
    };
    const auto bindHeading = [this](int group, Object& heading) {
        heading.GetWithin<Label>()->SetKey(_groups[size_t(group)].headingKey);
    };
    GetObject().Get<RecyclingList>()->SetSections(counts, bindCard, bindHeading);
}

const UserCardItemData& CardGridComponent::CardAt(int index) const {
    auto group = _groups.begin();
    // With groups of 3, 0 and 4 cards, index 5 becomes 2, skips the empty group and gives the
    // third card of the last one. The index must be below the total count, as nothing stops the
    // loop at the end.
    for (; index >= std::ssize(group->cards); ++group) index -= int(group->cards.size());
    return group->cards[size_t(index)];
}

// The nearest scroll offset at which the whole cell is visible.
float CardGridComponent::OffsetShowing(const Object& cell) const {
    const ScrollRect& scroll = *GetObject().Get<ScrollRect>();
    const RectTransform& element = *cell.Get<RectTransform>();
    const float middle = scroll.Content().FromScreen(element.WorldRect().Center()).y;
    // The distance from the content's top edge down to the cell's top edge.
    const float top = scroll.Content().GetRect().Max().y - middle - element.Size().y / 2;
    // For a cell 200 high at 1000 in a viewport of 800, offsets from 400 to 1000 show it whole. An
    // offset of 100 becomes 400, and 700 stays.
    const float offset = std::clamp(scroll.Offset().y, top + element.Size().y - scroll.Viewport().Size().y, top);
    return std::clamp(offset, 0.0f, std::max(scroll.Range().y, 0.0f));
}

void CardGridComponent::GlideTo(float offset) {
    constexpr float Seconds = 0.5f;
    ScrollRect& scroll = *GetObject().Get<ScrollRect>();
    const float range = scroll.Range().y;
    // ScrollTo gets a share of the range counted from the bottom: offset 300 of 1200 becomes 0.75.
    // A range of zero is skipped, as it cannot be divided by.
    if (range > 0 && offset != scroll.Offset().y) scroll.ScrollTo({0, 1 - std::min(offset / range, 1.0f)}, Seconds);
}

/*
 * Fills sample screens made of menu widgets with fixed content: cards, badges, bag items, heroes,
 * difficulty choices, reward tracks, list notices and tool tips. The table at the end pairs a
 * sample name with a function that gets the root object of a screen. These functions look up child
 * objects by path, reach services through the screen's scope and add further widgets from
 * templates. Names that differ only after the colon show the same widgets in another state.
 */
#include "engine/base/scope.h"
#include "engine/template/templates.h"
#include "online/player/assets/game_payment_manager.h"
#include "screen_sheet/samples/sample_lists.h"
#include "sim/data/localization.h"
#include "view/ui/widgets/basic/count_badge.h"
#include "view/ui/widgets/basic/tool_tips_view.h"
#include "view/ui/widgets/cards/card_grid_component.h"
#include "view/ui/widgets/difficulty/difficulty_selection_component.h"
#include "view/ui/widgets/heroes/hero_button.h"
#include "view/ui/widgets/items/bag_item.h"
#include "view/ui/widgets/items/item_texts.h"
#include "view/ui/widgets/items/preset_card_detail_item.h"
#include "view/ui/widgets/items/tab_box_content_item.h"
#include "view/ui/widgets/lists/list_notice.h"
#include "view/ui/widgets/lists/reward_track_cell.h"
#include "view/ui/widgets/money/price_button.h"
#include "view/ui/widgets/players/user_head.h"

namespace {

// Creates the template `key` under the child called `holder` and returns the component asked for.
// Every lookup is dereferenced at once, so the holder must exist in the screen and the template
// must carry a `Widget`.
template <typename Widget>
Widget& Add(Object& screen, const char* holder, const char* key) {
    return *screen.GetScope().Need<Templates>().Instantiate(key, *screen.FindWithin(holder))->Get<Widget>();
}

// Sorts every card of the item table into owned and missing ones and shows them as two groups. The
// player's assets are optional here: without a GamePaymentManager in the scope, all cards land in
// the second group.
void ShowCards(Object& page) {
    const auto& tables = page.GetScope().Need<Configurator>();
    const auto* assets = page.GetScope().Find<GamePaymentManager>();
    std::vector<UserCardItemData> owned, missing;
    for (const ItemConfig& item : tables.Get<ItemConfig>()) {
        if (!item.IsCard()) continue;
        const auto card = assets ? assets->GetUserCardById(item.id) : std::nullopt;
        if (card) owned.push_back(*card);
        // A missing card has no user data, so it gets a record with just its item id and a zero.
        if (!card) missing.push_back({{.ItemId = item.id}, 0});
    }
    page.GetWithin<CardGridComponent>()->Show({{"sample_card_0", owned}, {"sample_locked", missing}});
    // The two badges show both forms: one has a number, the other only a dot.
    page.FindWithin("tasks/badge")->Get<CountBadge>()->SetCount(12);
    page.FindWithin("news/badge")->Get<CountBadge>()->SetDot(true);
}

void ShowSigns(Object& beam) {
    beam.FindWithin("first/badge")->Get<CountBadge>()->SetCount(3);
    beam.FindWithin("second/badge")->Get<CountBadge>()->SetDot(true);
}

// Later lines pick widgets by child index, so the order of the calls matters. If the holder starts
// empty and new objects go last, the loop fills places 0 to 5, and the next two calls fill 6 and
// 7.
void ShowItems(Object& page) {
    for (const ItemData& item : std::initializer_list<ItemData>{{1, 640}, {0, 15}, {5, 12}, {7, 2}, {16, 1}, {18, 1}})
        Add<BagItem>(page, "items", "bag_item_icon").SetInfo(item);
    Add<BagItem>(page, "items", "bag_item_icon").SetInfo({11, 1}, false, true);
    Add<BagItem>(page, "items", "bag_item_icon").SetInfo({26, 3}, true);
    // Counted that way, child 1 is the item {0, 15} from the loop and child 7 is {26, 3}. An item
    // put in before them would move both marks to other widgets.
    page.FindWithin("items")->Child(1)->Get<BagItem>()->SetSelected(true);
    page.FindWithin("items")->Child(7)->Get<BagItem>()->SetNewTag();
    page.FindWithin("other")->Get<UserHead>()->Init({.PlayerId = 12, .IconIndex = 5});
    // The amount is passed as finished text, so a range such as "120~340" works as well as a
    // multiple.
    Add<TabBoxContentItem>(page, "contents", "tab_box_content").Init(1, NameOfItem(page.GetScope(), 1), "120~340");
    Add<TabBoxContentItem>(page, "contents", "tab_box_content").Init(4, NameOfItem(page.GetScope(), 4), "×24");
    Add<PresetCardDetailItem>(page, "values", "preset_card_detail_item")
        .Init("health", "120", PresetCardDetailItem::ItemType::Attribute);
    Add<PresetCardDetailItem>(page, "values", "preset_card_detail_item")
        .Init("wood", "34", PresetCardDetailItem::ItemType::ResCost);
}

// Difficulty and level are template parameters, so that each instantiation is a plain function of
// one object and can stand in the table without a lambda.
template <int Difficulty, int Level>
void ShowDifficulty(Object& page) {
    auto& chooser = *page.GetWithin<DifficultySelectionComponent>();
    // Only difficulty 3 is shown as someone who doesn't own the choice; this is the ":guest"
    // sample.
    chooser.SetIsOwner(Difficulty != 3);
    chooser.SetDifficulty(Difficulty, Level);
}

// Adds one button per row of the hero table, in table order. `key` picks the template, which must
// carry a HeroButton whichever size is shown.
void ShowHeroes(Object& page, const char* key) {
    for (const HeroConfig& hero : page.GetScope().Need<Configurator>().Get<HeroConfig>())
        Add<HeroButton>(page, "heroes", key).Init(hero);
    // Needs at least one child in the holder, and so a hero table with rows if the holder starts
    // empty.
    page.FindWithin("heroes")->Child(0)->Get<HeroButton>()->SetSelected(true);
}

// Builds six cells that run from claimed to locked. With `withSecond`, each cell gets a second
// slot and uses the wider pass template.
void ShowTrack(Object& page, bool withSecond) {
    using enum RewardTrackCell::State;
    // Indexed by level, so it needs as many entries as the loop has rounds.
    constexpr RewardTrackCell::State States[] = {Claimed, Claimed, Claimable, Claimable, Locked, Locked};
    for (int level = 0; level < 6; ++level) {
        // At level 3 this gives {1, 320} and {8, 3}.
        const ItemData items[] = {{level % 2, 100 * level + 20}, {5 + level, 3}};
        auto& cell = Add<RewardTrackCell>(page, "track", withSecond ? "reward_track_cell_pass" : "reward_track_cell");
        // Levels 0 to 3 are full, level 4 is at 0.4 and level 5 is empty, so the track shows one
        // partly reached step.
        cell.Init(level, level < 4 ? 1 : level == 4 ? 0.4f : 0);
        // With one slot, odd levels show both items and even levels only the first. With two
        // slots, the first item goes here and the second into the other slot.
        cell.ShowSlot(0, std::span(items, withSecond ? 1 : 1 + level % 2), States[level]);
        // The second slot is still claimable at levels 0 and 1, where the first is already
        // claimed, so both states meet in one cell.
        if (withSecond) cell.ShowSlot(1, std::span(items + 1, 1), level < 4 ? Claimable : Locked);
    }
}

ListNotice& NoticeOf(Object& page) { return *page.FindWithin("notice")->Get<ListNotice>(); }

// Shows a tip about item 1 next to a money counter made for this purpose. `times` repeats the
// description, which gives a short and a long text from the same source.
void ExplainMoney(Object& tip, Anchor anchor, Vector2 at, int times) {
    std::string words;
    while (times-- > 0) words += tip.GetScope().Need<Localization>().GetItemDescById(1) + " ";
    Object& counter = *tip.GetScope().Need<Templates>().Instantiate("money_buttons", *tip.Parent());
    counter.SetSiblingIndex(1);
    // The counter must have its place before ShowTips is called, because the tip is given its
    // rectangle.
    RectTransform::Of(counter).SetPlacement(anchor, at, {0, 48});
    tip.Get<ExternalToolTipsView>()->ShowTips(RectTransform::Of(counter), words, true);
}

}  // namespace

// Functions that need more than the page are wrapped in lambdas, which fix the remaining
// arguments.
SampleList MenuWidgetSamples() {
    return {
        {"sample_difficulty", ShowDifficulty<0, 0>},
        {"sample_difficulty:1", ShowDifficulty<1, 2>},
        {"sample_difficulty:2", ShowDifficulty<2, 1>},
        {"sample_difficulty:guest", ShowDifficulty<3, 12>},
        {"sample_heroes", [](Object& page) { ShowHeroes(page, "tab_hero_selection"); }},
        {"sample_heroes:small", [](Object& page) { ShowHeroes(page, "hero_icon"); }},
        {"sample_items", ShowItems},
        {"sample_list", [](Object& page) { NoticeOf(page).ShowWaiting(); }},
        {"sample_list:empty", [](Object& page) { NoticeOf(page).ShowEmpty("sample_news"); }},
        {"sample_list:failed", [](Object& page) { NoticeOf(page).ShowFailure({}); }},
        {"sample_page", ShowCards},
        {"sample_signs", ShowSigns},
        {"sample_track", [](Object& page) { ShowTrack(page, true); }},
        {"sample_track:level", [](Object& page) { ShowTrack(page, false); }},
        {"tool_tips_view_external",
         [](Object& tip) {
             ExplainMoney(tip, Anchor::TopRight, {-24, -24}, 1);
         }},
        {"tool_tips_view_external:long",
         [](Object& tip) {
             ExplainMoney(tip, Anchor::BottomLeft, {400, 24}, 6);
         }},
    };
}

/*
 * Runs the album page, where the player picks a hero and sees the cards in groups. OnAwake makes
 * an icon for each hero and starts the selector, whose callback moves the highlight and rebuilds
 * the groups. The lists of hero configs and icons run in parallel, and _currentSelectIndex is an
 * index into both, or -1 before the first choice. A tap on an icon goes through the selector, so
 * that the selector, the icons and the cards change together.
 */
#include "meta/screens/cards/preset_edit_panel.h"

#include <algorithm>
#include <tuple>
#include <utility>

#include "engine/template/templates.h"
#include "meta/screens/cards/preset_card_select_view.h"
#include "online/backend/game_client_event.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/calls/user_remote_data_utils.h"
#include "online/player/cards/hero_manager.h"
#include "online/player/cards/user_card_manager.h"
#include "online/player/match_player.h"
#include "view/ui/framework/screens/eui_view_manager.h"

namespace {

constexpr int ClaimFromMall = 53;  // A step of the menu's guide: the player takes the free offer in the mall.

// The groups of cards, in the order on the page.
enum CardGroup { CardsOfDay, CardsOfHero, BuildingCards, OtherCards, MissingCards, CardGroupCount };

}  // namespace

void PresetEditPanel::OnAwake() {
    Scope& player = PlayerScope(GetScope());
    // A HeroManager in the player's scope stands for an account. The steps after the early return
    // need the account's services, so they must stay below it.
    const bool hasAccount = player.Find<HeroManager>();
    album->SetActive(hasAccount);
    if (!hasAccount) return notice->ShowEmpty("list_no_account");
    ListenToAccount(player);
    sort->SetText("bag_card_sort_type_" + std::to_string(_currentSortType));
    ShowHeroes(player);
}

void PresetEditPanel::ListenToAccount(Scope& player) {
    auto& events = player.Need<GameClientEvent>();
    const auto refreshCards = [this] { cards->Refresh(); };
    events.OnCardChanged.Listen(*this, refreshCards);
    // Upgrades cost coins, so a new balance redraws the cards too.
    player.Need<GamePaymentManager>().OnUserCoinAndDiamondChanged.Listen(*this, refreshCards);
    events.OnHeroUnlocked.Listen(*this, [this] {
        for (const Ref<HeroButton>& hero : _heroIconList) hero->RefreshContent();
    });
}

// Lists the player's own heroes before the others.
void PresetEditPanel::ShowHeroes(Scope& player) {
    // Keeps pointers to the table's rows, not copies, so the rows must outlive the panel's use of
    // them.
    for (const HeroConfig& hero : player.Need<Configurator>().Get<HeroConfig>()) _heroConfigList.push_back(&hero);
    const auto& heroes = player.Need<HeroManager>();
    // False sorts before true, so unlocked heroes come first, and ids decide within each part. If
    // hero 1 is locked and 2 and 3 are unlocked, the order is 2, 3, 1.
    std::ranges::sort(_heroConfigList, {},
                      [&](const HeroConfig* hero) { return std::pair(!heroes.IsHeroUnlocked(hero->id), hero->id); });
    for (const HeroConfig* hero : _heroConfigList) {
        HeroButton& button = *GetScope().Need<Templates>().Instantiate("hero_icon", *HeroContent)->Get<HeroButton>();
        button.Init(*hero);
        // The index is taken before the icon is added, so it equals the icon's place in the list:
        // 0 for the first.
        button.ButtonClick->onClick.Listen(*this, [this, index = int(_heroIconList.size())] { OnClickHeroTab(index); });
        _heroIconList.emplace_back(button);
    }
    // The callback looks into both lists, so they must be filled before the selector starts.
    HeroSelectView->Init(0, [this](int index) { OnHeroIndexChanged(index); });
}

void PresetEditPanel::OnStart() {
    using Key = UserRemoteDataUtils::Key;
    auto* remote = PlayerScope(GetScope()).Find<UserRemoteDataUtils>();
    // The help opens by itself only after this guide step has been counted at least once.
    if (!remote || remote->GetDicInt(Key::MENU_GUIDE_DIC, ClaimFromMall) < 1) return;
    if (remote->GetInt(Key::SHOWED_PRESET_HELP_VIEW) > 0) return;
    // Marked as shown before it opens, so that the next start of the panel skips it.
    remote->SetInt(Key::SHOWED_PRESET_HELP_VIEW, 1);
    OnClickHelp();
}

void PresetEditPanel::OnClose() {
    // The lifted card has a view of its own, so it is hidden here along with the page.
    GetScope().Need<EUIViewManager>().HideUI<PresetCardSelectView>();
    EUIBasePanel::OnClose();
}

const HeroConfig* PresetEditPanel::CurrentHeroConfig() const {
    return _currentSelectIndex < 0 ? nullptr : _heroConfigList[size_t(_currentSelectIndex)];
}

void PresetEditPanel::OnClickHeroTab(int index) {
    // A tap on the current hero changes nothing. For another hero, the selector's callback does
    // the rest.
    if (index != _currentSelectIndex) HeroSelectView->SetCurrentSelectIndex(index, true, true);
}

void PresetEditPanel::OnHeroIndexChanged(int index) {
    // On the first call the index is still -1, and there is no icon to deselect.
    if (_currentSelectIndex >= 0) _heroIconList[size_t(_currentSelectIndex)]->SetSelected(false);
    _currentSelectIndex = index;
    _heroIconList[size_t(index)]->SetSelected(true);
    ShowCards();
}

void PresetEditPanel::ShowCards() {
    // A hero must be selected by now, since CurrentHeroConfig gives null at -1. OnHeroIndexChanged
    // stores the index before it calls this.
    std::vector<CardGridComponent::Group> groups = SplitCardGroup(*CurrentHeroConfig());
    for (CardGridComponent::Group& group : groups) std::ranges::sort(group.cards, SortFunc());
    cards->Show(std::move(groups));
    cards->GetObject().Get<ScrollRect>()->SetOffset({});
}

// A missing card of the hero is listed twice: in the hero's group, and among the missing cards.
std::vector<CardGridComponent::Group> PresetEditPanel::SplitCardGroup(const HeroConfig& hero) const {
    const Scope& player = PlayerScope(GetScope());
    const auto& items = player.Need<Configurator>().Get<ItemConfig>();
    const auto& assets = player.Need<GamePaymentManager>();
    // One entry for each value of CardGroup, which therefore serves as the index. The heading keys
    // run from card_group_0 to card_group_4, so a change in the enum's order also needs a change
    // in the texts.
    std::vector<CardGridComponent::Group> groups(CardGroupCount);
    for (int group = 0; group < CardGroupCount; ++group)
        groups[size_t(group)].headingKey = "card_group_" + std::to_string(group);

    // The account has no record of a card that the player lacks, so one is made from the id, with
    // no experience.
    const auto missing = [](int itemId) { return UserCardItemData{{.ItemId = itemId}, 0}; };
    groups[CardsOfDay].cards = player.Need<UserCardManager>().GetDailyCardPool();
    for (const int itemId : hero.card_list)
        groups[CardsOfHero].cards.push_back(assets.GetUserCardById(itemId).value_or(missing(itemId)));
    for (const UserCardItemData& card : assets.CardList()) {
        const ItemConfig* item = items.At(card.ItemId);
        // The hero's cards are already in their own group. Daily cards aren't left out, so they
        // can appear here a second time.
        if (!item || std::ranges::count(hero.card_list, card.ItemId) > 0) continue;
        groups[item->type == ItemType::BuildingCard ? BuildingCards : OtherCards].cards.push_back(card);
    }
    for (const ItemConfig& item : items) {
        if (item.IsCard() && !assets.GetUserCardById(item.id)) groups[MissingCards].cards.push_back(missing(item.id));
    }
    return groups;
}

int PresetEditPanel::SortValue(const UserCardItemData& card) const {
    const auto& tables = GetScope().Need<Configurator>();
    const ItemConfig* item = tables.Get<ItemConfig>().At(card.ItemId);
    switch (_currentSortType) {
        case QualityDescending:
            // An unknown item ranks below every quality from 0 up.
            return item ? int(item->quality) : -1;
        case LevelDescending:
            return GetShowingLevel(tables, card);
        default:
            // A yes counts as 1 and a no as 0, which puts the cards that can be upgraded first.
            return PlayerScope(GetScope()).Need<UserCardManager>().CanUpgrade(card);
    }
}

CardGridComponent::Comparison PresetEditPanel::SortFunc() const {
    // Captures the panel and reads its current sort type at each comparison, so the function must
    // not outlive the panel.
    return [this](const UserCardItemData& first, const UserCardItemData& second) {
        const auto order = [this](const UserCardItemData& card) {
            // Negated values put the highest first, and the lower id settles a full tie. By level,
            // a card with level 5, count 2 and id 7 gives (-5, -2, 7). It comes before (-5, -1,
            // 3), and both come before any card of level 4.
            return std::tuple(-SortValue(card), -card.ItemCount, card.ItemId);
        };
        return order(first) < order(second);
    };
}

void PresetEditPanel::OnClickSort() {
    // Wraps around after the last type. From the initial LevelDescending, the values go 1, 2, 0,
    // 1.
    _currentSortType = (_currentSortType + 1) % SortTypeCount;
    sort->SetText("bag_card_sort_type_" + std::to_string(_currentSortType));
    cards->Sort(SortFunc(), CardsOfHero);
}

void PresetEditPanel::OnClickHelp() {
    GetScope().Need<EUIViewManager>().ShowUIView<EUIBaseView>("preset_edit_help_view");
}

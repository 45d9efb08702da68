#include "meta/screens/heroes/hero_info_view.h"

#include <fmt/format.h>

#include <utility>

#include "engine/text/rich_text.h"
#include "online/backend/game_client_event.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/cards/hero_manager.h"
#include "online/player/match_player.h"
#include "online/player/rewards/user_attendance_manager.h"
#include "sim/data/localization.h"
#include "sim/data/tables/configurator.h"
#include "sim/data/text_colors.h"
#include "view/resources/prefab_manager.h"
#include "view/ui/framework/screens/double_tap_shield.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/framework/screens/ui_loading_scope.h"
#include "view/ui/widgets/heroes/hero_button.h"
#include "view/ui/widgets/hints/hint_view.h"
#include "view/ui/widgets/menu_events.h"

void HeroInfoView::OnAwake() {
    for (const Ref<Object>& tag : TagHolder->Children()) _tabs.RegisterHandle(*tag->Get<Button>());
    _tabs.OnDockerIndexChanged.Listen(*this, [this](int index) { OnTagChanged(index); });
    MenuBus(GetScope()).Listen<OPEN_MENU_PAGE>(*this, [this](const MenuPageArg& asked) {
        if (asked.isShown) Close();  // This view would cover the page.
    });
    auto* events = PlayerScope(GetScope()).Find<GameClientEvent>();
    if (!events) return;
    for (Event<>* change : {&events->OnCardUpgraded, &events->OnCardChanged, &events->OnHeroUnlocked})
        change->Listen(*this, [this] { Refresh(); });
}

void HeroInfoView::Init(int heroId) {
    _hero = GetScope().Need<Configurator>().Get<HeroConfig>().At(heroId);
    if (!_hero) return Close();
    HeroImage->SetSprite(GetScope().Need<PrefabManager>().GetHeroPortraitSprite(_hero->key));
    HeroNameText->SetKey("hero_name_" + _hero->key);
    DescriptionText->SetKey("hero_description_" + _hero->key);
    InitHeroCardGrid();
    _tabs.SetCurrentSelectIndex(0);
    UpdateButtonState();
}

// Includes the cards that the player lacks.
void HeroInfoView::InitHeroCardGrid() const {
    const auto* assets = PlayerScope(GetScope()).Find<GamePaymentManager>();
    std::vector<UserCardItemData> cards;
    for (const int id : _hero->card_list) {
        const auto owned = assets ? assets->GetUserCardById(id) : std::nullopt;
        cards.push_back(owned.value_or(UserCardItemData{{.ItemId = id}, 0}));
    }
    HeroCardGrid->Show({{"hero_cards", std::move(cards)}});
}

void HeroInfoView::OnTagChanged(int index) const {
    BagContainer->SetActive(index == 0);
    InfoContainer->SetActive(index != 0);
}

void HeroInfoView::Refresh() {
    if (!_hero) return;
    HeroCardGrid->Refresh();
    UpdateButtonState();
}

void HeroInfoView::UpdateButtonState() {
    const auto* heroes = PlayerScope(GetScope()).Find<HeroManager>();
    const int cards = heroes ? heroes->GetHeroUnlockCardCount(*_hero) : 0, all = int(_hero->card_list.size());
    const int need = _hero->unlock_min_count;
    const bool isOwned = HasHero(GetScope(), *_hero), hasCards = cards >= need;

    HeroImage->SetColor(isOwned ? Color() : Color{0.5f, 0.5f, 0.5f});
    CardCountText->SetKey("hero_unlock_card_count",
                          {std::to_string(cards), std::to_string(all),
                           fmt::format("{:.0f}", 100.0f * float(cards) / float(std::max(all, 1)))});
    UnlockBtn->GetObject().SetActive(heroes && !isOwned && hasCards);
    UnlockBtn->SetPrice(MoneyType::Coin, _hero->unlock_coin);
    BuyBtn->GetObject().SetActive(heroes && !isOwned && !hasCards);
    BuyBtn->GetObject().Child("label")->Get<Label>()->SetKey(ComesWithAttendance() ? "通过七日签到领取"
                                                                                   : "hero_find_cards");
    UnlockNeedText->GetObject().SetActive(!isOwned);
    const auto& texts = GetScope().Need<Localization>();
    UnlockNeedText->SetText(
        texts.GetLocalizedStr("hero_unlock_need", {Miscs::SetEnoughColor(cards, hasCards), std::to_string(need)}) +
        "\n\n" +
        texts.GetLocalizedStr("hero_unlock_need_tip",
                              {fmt::format("{}{}", Miscs::ToSpriteName("coin"), _hero->unlock_coin)}));
    if (std::exchange(_isAwaited, !isOwned) && isOwned) Welcome();
}

void HeroInfoView::Welcome() const {
    sparks->Play();
    const auto& texts = GetScope().Need<Localization>();
    HintView::ShowHint(GetScope(), "hero_joined", {texts.GetLocalizedStr("hero_name_" + _hero->key)});
}

// Whether the daily gifts are for this hero, and still contain one of his cards that the player lacks.
bool HeroInfoView::ComesWithAttendance() const {
    constexpr std::string_view HeroOfAttendance = "qingyuzhe";
    const auto* attendance = PlayerScope(GetScope()).Find<UserAttendanceManager>();
    if (_hero->key != HeroOfAttendance || !attendance) return false;
    std::vector<int> missing = _hero->card_list;
    std::erase_if(missing, [assets = PlayerScope(GetScope()).Find<GamePaymentManager>()](int id) {
        return assets && assets->GetUserCardById(id);
    });
    return attendance->StillHoldsAnyOf(missing);
}

// Leads to the page where the hero's cards are found.
void HeroInfoView::OnClickBuyHero() {
    if (IsClosed()) return;
    const bool comesWithAttendance = ComesWithAttendance();
    const DockerBtnActionType page = comesWithAttendance ? DockerBtnActionType::Main : DockerBtnActionType::Mall;
    if (!MenuBus(GetScope()).Ask<OPEN_MENU_PAGE>({page}).isShown) return;
    if (comesWithAttendance) GetScope().Need<EUIViewManager>().ShowUIPanel<EUIBaseView>("attendance_panel");
    Close();
}

void HeroInfoView::OnClickActive() {
    const std::string price = std::to_string(_hero->unlock_coin);
    GetScope().Need<EUIViewManager>().ShowConfirmView(
        {.content = GetScope().Need<Localization>().GetLocalizedStr("hero_unlock_confirm", {price}),
         .confirmCall = [self = Ref(*this)] {
             if (self) self->Unlock();
         }});
    DoubleTapShield::Raise(GetScope(), DoubleTapShield::Reading);
}

Task<> HeroInfoView::Unlock() {
    constexpr float LongestCall = 30;  // Seconds. Earlier calls of the account may delay this one.
    const UILoadingScope loading(GetScope(), LongestCall);
    co_await PlayerScope(GetScope()).Need<HeroManager>().UnlockHero(_hero->id);
}

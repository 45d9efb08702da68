#include "view/ui/widgets/heroes/hero_button.h"

#include <fmt/format.h>

#include "engine/text/rich_text.h"
#include "engine/text/strings.h"
#include "online/player/cards/hero_manager.h"
#include "online/player/match_player.h"
#include "view/resources/prefab_manager.h"
#include "view/ui/widgets/hints/hint_view.h"
#include "view/ui/widgets/menu_events.h"

bool HasHero(Scope& scope, const HeroConfig& hero) {
    const auto* heroes = PlayerScope(scope).Find<HeroManager>();
    return heroes ? heroes->IsHeroUnlocked(hero.id) : hero.default_hero;
}

void HeroButton::Created() {
    if (SelectImage) SelectImage->SetActive(false);
    if (DetailButton) DetailButton->onClick.Listen(*this, [this] { MenuBus(GetScope()).Ask<SHOW_HERO>({_hero->id}); });
}

void HeroButton::Init(const HeroConfig& hero) {
    _hero = &hero;
    RefreshContent();
}

void HeroButton::RefreshContent() {
    auto& pictures = GetScope().Need<PrefabManager>();
    const auto* heroes = PlayerScope(GetScope()).Find<HeroManager>();
    const int cards = heroes ? heroes->GetHeroUnlockCardCount(*_hero) : 0, all = int(_hero->card_list.size());
    const bool isOwned = HasHero(GetScope(), *_hero), canUnlock = !isOwned && cards >= _hero->unlock_min_count;

    IconImg->SetSprite(portrait ? pictures.GetHeroPortraitSprite(_hero->key) : pictures.GetHeroIconSprite(_hero->key));
    IconImg->SetThemeColor(isOwned ? "white" : "silhouette");
    NameText->SetKey("hero_name_" + _hero->key);
    CountText->SetKey("hero_card_share", {Miscs::ToSpriteName("card"),
                                          fmt::format("{:.0f}", 100.0f * float(cards) / float(std::max(all, 1)))});
    LokcedTab->SetActive(!isOwned && !canUnlock);
    LockedText->SetKey("hero_unlock_need", {fmt::format("{}", cards), fmt::format("{}", _hero->unlock_min_count)});
    CanUnlockTab->SetActive(canUnlock);
    if (DetailButtonText) DetailButtonText->SetKey(canUnlock ? "hero_btn_unlock" : "hero_btn_detail");
    if (CardLevelText && heroes)
        CardLevelText->SetKey("<sprite name=card>卡牌平均等级：{0}",
                              {Miscs::NumberText(heroes->GetHeroAverageCardLevel(_hero->id), "0.#")});
}

void HeroButton::SetSelected(bool selected) {
    if (SelectImage) SelectImage->SetActive(selected);
    if (DetailButton && !portrait) DetailButton->GetObject().SetActive(selected);
}

void HeroButton::AddClickListener(const Owner& owner, std::function<void()> action) {
    ButtonClick->onClick.Listen(owner, [this, action = std::move(action)] {
        HasHero(GetScope(), *_hero) ? action() : HintView::ShowHint(GetScope(), "尚未解锁该领袖");
    });
}

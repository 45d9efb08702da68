#include "view/ui/widgets/heroes/hero_selection_component.h"

#include "engine/text/strings.h"
#include "online/backend/game_client_event.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/cards/hero_manager.h"
#include "online/player/match_player.h"
#include "sim/data/tables/configurator.h"
#include "view/resources/prefab_manager.h"
#include "view/ui/widgets/menu_events.h"

void HeroSelectionComponent::Created() {
    ChangeHeroBtn->onClick.Listen(*this, [this] { OnClickHeroChange(); });
    HeroInfoBtn->onClick.Listen(*this, [this] { OnClickHeroInfoBtn(); });
    ChangeHeroLeftBtn->onClick.Listen(*this, [this] { OnClickChangeHeroLeft(); });
    ChangeHeroRightBtn->onClick.Listen(*this, [this] { OnClickChangeHeroRight(); });
    if (auto* events = PlayerScope(GetScope()).Find<GameClientEvent>()) {
        events->OnSelectedHeroChanged.Listen(*this, [this] { OnSelectedHeroChanged(); });
        events->OnCardUpgraded.Listen(*this, [this] { ShowHeroById(_heroId); });
    }
    OnSelectedHeroChanged();
}

void HeroSelectionComponent::OnSelectedHeroChanged() {
    const auto* assets = PlayerScope(GetScope()).Find<GamePaymentManager>();
    for (const Ref<Button>& step : {ChangeHeroLeftBtn, ChangeHeroRightBtn})
        step->GetObject().SetActive(assets && assets->HeroList().size() > 1);
    const auto* heroes = PlayerScope(GetScope()).Find<HeroManager>();
    ShowHeroById(heroes ? heroes->GetSelectedHero() : 0);
}

void HeroSelectionComponent::ShowHeroById(int heroId) {
    _heroId = heroId;
    const HeroConfig* hero = GetScope().Need<Configurator>().Get<HeroConfig>().At(heroId);
    if (!hero) return;
    HeroImg->SetSprite(GetScope().Need<PrefabManager>().GetHeroPortraitSprite(hero->key));
    HeroNameText->SetKey("hero_name_" + hero->key);
    const auto* heroes = PlayerScope(GetScope()).Find<HeroManager>();
    const float level = heroes ? heroes->GetHeroAverageCardLevel(heroId) : 0;
    CardLevelText->SetKey("当前<sprite name=card>卡牌平均等级：{0}", {Miscs::NumberText(level, "0.#")});
}

void HeroSelectionComponent::OnClickHeroChange() { MenuBus(GetScope()).Ask<CHOOSE_HERO>(); }
void HeroSelectionComponent::OnClickHeroInfoBtn() { MenuBus(GetScope()).Ask<SHOW_HERO>({_heroId}); }

void HeroSelectionComponent::Step(int distance) {
    if (auto* heroes = PlayerScope(GetScope()).Find<HeroManager>()) heroes->SelectNeighbour(distance);
}

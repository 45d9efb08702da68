#include "meta/screens/heroes/change_hero_view.h"

#include <algorithm>

#include "engine/template/templates.h"
#include "online/player/cards/hero_manager.h"
#include "online/player/match_player.h"
#include "sim/data/tables/configurator.h"
#include "view/ui/widgets/heroes/hero_button.h"

void ChangeHeroView::OnAwake() {
    for (const HeroConfig& hero : GetScope().Need<Configurator>().Get<HeroConfig>()) _heroes.push_back(&hero);
    std::ranges::stable_partition(_heroes, [this](const HeroConfig* hero) { return HasHero(GetScope(), *hero); });
    for (int index = 0; index < std::ssize(_heroes); ++index) {
        const Ref<Object> tab = GetScope().Need<Templates>().Instantiate("tab_hero_selection", *ContentHolder);
        tab->Get<HeroButton>()->Init(*_heroes[size_t(index)]);
        tab->Get<HeroButton>()->AddClickListener(*this, [this, index] { OnClickTab(index); });
    }
    MarkSelected();
}

void ChangeHeroView::OnClickTab(int index) {
    if (auto* heroes = PlayerScope(GetScope()).Find<HeroManager>()) heroes->SelectHero(_heroes[size_t(index)]->id);
    MarkSelected();
}

// Marks the selected hero, or the first one if there is no account.
void ChangeHeroView::MarkSelected() const {
    const auto* heroes = PlayerScope(GetScope()).Find<HeroManager>();
    const int selected = heroes ? heroes->GetSelectedHero() : 0;
    for (size_t index = 0; index < _heroes.size(); ++index)
        ContentHolder->Child(int(index))->Get<HeroButton>()->SetSelected(_heroes[index]->id == selected);
}

void ChangeHeroView::OnClickConfirm() {
    if (IsClosed()) return;
    const std::function<void()> confirmed = _onConfirmAction;
    Close();
    if (confirmed) confirmed();
}

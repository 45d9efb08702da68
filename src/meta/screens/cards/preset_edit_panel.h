#pragma once

#include <vector>

#include "view/ui/framework/screens/eui_base_view.h"
#include "view/ui/widgets/cards/card_grid_component.h"
#include "view/ui/widgets/heroes/hero_button.h"
#include "view/ui/widgets/layout/scale_select_view.h"
#include "view/ui/widgets/lists/list_notice.h"

// A button whose title shows the current choice, such as the sort order.
class PresetDockerBtn : public Component {
public:
    Ref<Button> button;
    Ref<Label> textTitle;

    void SetText(std::string_view key) { textTitle->SetKey(key); }

    RECORD(PresetDockerBtn, button, textTitle)
};

// The album of all cards, even those that the player lacks.
class PresetEditPanel : public EUIBasePanel {
public:
    enum BagCardSortType { QualityDescending, LevelDescending, Upgradable, SortTypeCount };

    Ref<Object> album;
    Ref<ScaleSelectView> HeroSelectView;
    Ref<Object> HeroContent;
    Ref<CardGridComponent> cards;
    Ref<PresetDockerBtn> sort;
    Ref<ListNotice> notice;  // Shown without an account.

    // The cell of the first card that can be upgraded, or null. With `mayScroll`, scrolls to that card. Otherwise,
    // returns null if the card is out of sight.
    Ref<PresetCardItem> FindUpgradableCardItem(bool mayScroll = true) {
        return cards->FindUpgradableCardItem(mayScroll);
    }

    const HeroConfig* CurrentHeroConfig() const;
    void OnClickHeroTab(int index);
    void OnClickSort();
    void OnClickHelp();

    RECORD_OF_BASE(PresetEditPanel, EUIBasePanel, album, HeroSelectView, HeroContent, cards, sort, notice)
    HANDLERS(PresetEditPanel, OnClickSort, OnClickHelp)

private:
    void OnAwake() override;
    void OnStart() override;
    void OnClose() override;

    void ListenToAccount(Scope& player);
    void ShowHeroes(Scope& player);
    void OnHeroIndexChanged(int index);
    void ShowCards();
    std::vector<CardGridComponent::Group> SplitCardGroup(const HeroConfig& hero) const;
    int SortValue(const UserCardItemData& card) const;
    CardGridComponent::Comparison SortFunc() const;

    std::vector<Ref<HeroButton>> _heroIconList;
    std::vector<const HeroConfig*> _heroConfigList;
    int _currentSelectIndex = -1;
    int _currentSortType = LevelDescending;
};

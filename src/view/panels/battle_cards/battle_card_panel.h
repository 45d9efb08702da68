#pragma once

#include <vector>

#include "sim/match/room/battle_cards.h"
#include "view/panels/battle_cards/battle_card.h"
#include "view/ui/framework/screens/panel_base.h"

// The local player's hand in a battle and the card that he has put into play.
class BattleCardPanel : public PanelBase {
public:
    Ref<Object> CardHolder, PlayingBattleCardHolder;
    std::vector<Ref<Label>> tips;                // One text for each type of card: what it does.
    std::string EffectTipColor, NormalTipColor;  // Colours of the theme.

    void Show(BattleCards::CardList hand, const BattleCardDao* playing);

    RECORD_OF_BASE(BattleCardPanel, PanelBase, CardHolder, PlayingBattleCardHolder, tips, EffectTipColor,
                   NormalTipColor)

private:
    void OnAwake() override;

    void Refresh();
    bool MayPlay() const;  // In a replay, shows a hint and returns false.
    Button& AddCard(Object& holder, const BattleCardConfig& card) const;
    void CalmTips() const;
    void HighlightTip(CardType kind) const;
};

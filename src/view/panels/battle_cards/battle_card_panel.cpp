#include "view/panels/battle_cards/battle_card_panel.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/template/templates.h"
#include "engine/ui/core/ui_tweens.h"
#include "engine/ui/paint/theme.h"
#include "sim/data/localization.h"
#include "sim/data/text_colors.h"
#include "sim/match/match_view.h"
#include "sim/match/room/battle_manager.h"
#include "view/ui/framework/animation/ui_animator.h"
#include "view/ui/widgets/hints/hint_view.h"

void BattleCardPanel::OnAwake() {
    const auto& texts = GetScope().Need<Localization>();
    for (size_t kind = 0; kind < tips.size(); ++kind) {
        const std::string name = texts.GetLocalizedStr(fmt::format("battle_card_type_{}", kind));
        tips[kind]->SetText(fmt::format("{} {}  {}", Miscs::ToSpriteName(fmt::format("battle_card_type_{}", kind)),
                                        Miscs::SetBold(Miscs::SetColor(name, Consts::BattleCardColorByType[kind])),
                                        texts.GetLocalizedStr(fmt::format("battle_card_tip_{}", kind))));
    }
    ListenEvent<REFRESH_BATTLE_CARD_UI>([this] { Refresh(); });
    Refresh();
}

void BattleCardPanel::Refresh() {
    const auto& setup = GetScope().Need<MatchView>().Read<MatchSetup>();
    if (!setup.IsBattleMode()) return;
    const auto& battle = GetScope().Need<MatchView>().Read<BattleManager>();
    const BattleCards::CardList* hand = battle.GetOccupiedBattleCard(setup.localPlayerId);
    Show(hand ? *hand : BattleCards::CardList(), battle.GetPlayingBattleCard(setup.localPlayerId));
}

void BattleCardPanel::Show(BattleCards::CardList hand, const BattleCardDao* playing) {
    CardHolder->DestroyChildren();
    std::ranges::stable_sort(hand, {}, [](const BattleCardDao& card) { return card.Config->level; });
    for (const BattleCardDao& card : hand) {
        AddCard(*CardHolder, *card.Config).onClick.Listen(*this, [this, id = card.Id] {
            if (MayPlay()) GetScope().Need<MatchView>().Read<BattleManager>().InputAddBattleCardToPlayingList(id);
        });
    }

    CalmTips();
    PlayingBattleCardHolder->DestroyChildren();
    if (!playing) return;
    Button& card = AddCard(*PlayingBattleCardHolder, *playing->Config);
    card.onClick.Listen(*this, [this] {
        if (MayPlay()) GetScope().Need<MatchView>().Read<BattleManager>().InputRemoveBattleCardFromPlayingList();
    });
    const auto animator = card.GetObject().Get<UIAnimator>();
    animator->Play("Confirm");
    animator->SetFlag("Marking", true);
    HighlightTip(playing->Config->type);
}

bool BattleCardPanel::MayPlay() const {
    const bool isPlayBack = GetScope().Need<MatchView>().IsPlayBack();
    if (isPlayBack) HintView::ShowHint(GetScope(), "playback_only_watch");
    return !isPlayBack;
}

Button& BattleCardPanel::AddCard(Object& holder, const BattleCardConfig& card) const {
    Object& shown = *GetScope().Need<Templates>().Instantiate("battle_card", holder);
    shown.Get<BattleCard>()->Init(card);
    return *shown.Get<Button>();
}

void BattleCardPanel::CalmTips() const {
    auto& tweens = GetScope().Need<Tweens>();
    for (const Ref<Label>& tip : tips) {
        tweens.Kill(*tip);
        tweens.Kill(tip->GetRectTransform());
        tip->GetObject().SetLocalScale({1, 1, 1});
        tip->SetThemeColor(NormalTipColor);
    }
}

void BattleCardPanel::HighlightTip(CardType kind) const {
    constexpr float StepSeconds = 0.2f, Swollen = 1.05f;
    Label& tip = *tips[size_t(kind)];
    RectTransform& element = tip.GetRectTransform();
    tip.GetObject().SetLocalScale({2, 2, 1});
    UiTweens::Scale(element, 1, StepSeconds).Eased(EaseKind::InOutBack);
    UiTweens::Scale(element, Swollen, StepSeconds).Delay(StepSeconds).Loops(Endless, Loop::Yoyo);
    const Color glow = GetScope().Need<Theme>().ColorOf(EffectTipColor);
    UiTweens::Tint(tip, glow, StepSeconds).Delay(StepSeconds).Loops(Endless, Loop::Yoyo);
}

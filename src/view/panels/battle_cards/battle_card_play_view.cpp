#include "view/panels/battle_cards/battle_card_play_view.h"

#include <fmt/format.h>

#include <utility>

#include "engine/template/templates.h"
#include "sim/building/building_events.h"
#include "sim/core/player_names.h"
#include "sim/data/localization.h"
#include "sim/match/match_view.h"
#include "sim/match/room/battle_manager.h"
#include "view/resources/prefab_manager.h"
#include "view/texts/buff_descriptions.h"
#include "view/ui/framework/adaptation/canvas_util.h"
#include "view/ui/widgets/hints/message_view.h"

void BattleCardPlayView::Show(Scope& scene, const BattleCardReport& report) {
    scene.Need<Templates>()
        .Instantiate("battle_card_play_view", CanvasUtil::GameCanvas(scene)->GetObject())
        ->Get<BattleCardPlayView>()
        ->Init(*report.ownCard.Config, *report.opponentCard.Config,
               scene.Need<MatchView>().Read<MatchSetup>().localPlayerId, report.opponentId,
               DescribeReport(scene, report));
}

void BattleCardPlayView::Init(const BattleCardConfig& ownCard, const BattleCardConfig& opponentCard, int64_t playerId,
                              int64_t opponentId, std::string message) {
    _uiAnim = GetObject().Get<BattleCardPlayViewAnimation>();
    _message = std::move(message);
    ShowPlayer(playerId, *PlayerNameText, *PlayerHead);
    ShowPlayer(opponentId, *OpponentNameText, *OpponentHead);
    PlayingCard->Init(ownCard);
    OpponentCard->Init(opponentCard);

    const Side own{*PlayingCard, *PlayerHead, *PlayingText, ownCard};
    const Side other{*OpponentCard, *OpponentHead, *OpponentText, opponentCard};
    _uiAnim->PlayBornAnimation();
    const TweenSequence scene = GetScope().Need<Tweens>().Sequence(*this);
    scene.Unscaled();
    scene.Append(_uiAnim->PlayCardBornAnimation());
    scene.Append(PlayEffect(own, other)).Append(PlayEffect(other, own));
    scene.OnComplete([this] { Close(); });
    auto& events = GetScope().Need<EventBus>();
    events.Listen<ON_GAME_OVER>(*this, [this](const GameOverArg&) { GetObject().Destroy(); });
    // No animation ends while the window is minimised. So the next battle cards replace this view.
    events.Listen<ON_BATTLE_CARDS_SETTLED>(*this, [this](const BattleCardReport&) {
        ShowMessage();
        GetObject().Destroy();
    });
}

void BattleCardPlayView::ShowPlayer(int64_t playerId, Label& name, Image& head) const {
    const auto& setup = GetScope().Need<MatchView>().Read<MatchSetup>();
    const LocalPlayerInfo* player = setup.FindPlayer(playerId);
    if (!player) return;
    head.SetSprite(GetScope().Need<PrefabManager>().GetPlayerHeadIconSprite(player->HeadIconIndex));
    name.SetText(ColoredNameOfPlayer(setup, playerId));
}

Tween BattleCardPlayView::PlayEffect(const Side& side, const Side& other) const {
    using enum BattleCardState;
    const BattleCardState state = GetBattleCardState(side.config.type, other.config.type);
    const bool isCountered = state == Banned || state == Reflected;
    side.text.SetKey(state == Reflected ? "被反制！" : state == Banned ? "被无效！" : "");

    Ref<RectTransform> target, counter;
    if (state != Banned) target = (state == Attack ? other : side).head.GetRectTransform();
    if (isCountered) counter = RectTransform::Of(other.card.GetObject());
    return _uiAnim->PlayCardEffectAnimation(RectTransform::Of(side.card.GetObject()), target, side.text, counter);
}

void BattleCardPlayView::Close() {
    _uiAnim->PlayDeathAnimation();
    GetScope().Need<Tweens>().After(*this, _uiAnim->destroyDelayTime, [this] { GetObject().Destroy(); }).Unscaled();
    ShowMessage();
}

void BattleCardPlayView::ShowMessage() {
    if (!_message.empty()) MessageView::ShowMessage(GetScope(), std::exchange(_message, {}));
}

std::string DescribeReport(const Scope& scene, const BattleCardReport& report) {
    const auto& texts = scene.Need<Localization>();
    const BuffDescriptions descriptions(scene);
    const std::string name = ColoredNameOfPlayer(scene.Need<MatchView>().Read<MatchSetup>(), report.opponentId);
    std::string text;
    const auto add = [&](const BattleCardDao& card, std::string_view buffs,
                         const std::vector<ResourceKeyPair>& resources, std::string_view robbed) {
        if (!card.Config->buff_list.empty()) text += texts.Translate(buffs, {name});
        for (const int buff : card.Config->buff_list) text += descriptions.GetGameBuffDescriptionById(buff) + '\n';
        if (resources.empty()) return;
        text += texts.Translate(robbed, {name});
        for (const auto& [key, count] : resources) text += fmt::format("{}{} ", Miscs::ToSpriteName(key), count);
        text += '\n';
    };
    if (report.ownReachesOpponent)
        add(report.ownCard, "你向{0}施加了效果：", report.robbedByMe, "你抢夺了{0}如下资源：");
    if (report.theirsReachesMe)
        add(report.opponentCard, "{0}向你施加了效果：", report.robbedFromMe, "{0}抢夺了你如下资源：");
    if (report.ownReachesMe) add(report.ownCard, "你自己的卡牌带来：", report.lostByOwnCard, "你自己的卡牌让你失去：");
    if (!text.empty()) text.pop_back();  // Removes the last line break.
    return text;
}

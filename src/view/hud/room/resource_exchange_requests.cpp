#include "view/hud/room/resource_exchange_requests.h"

#include <algorithm>

#include "engine/template/templates.h"
#include "engine/text/rich_text.h"
#include "sim/building/sent_orders.h"
#include "sim/core/player_names.h"
#include "sim/data/localization.h"
#include "sim/data/tables/configurator.h"
#include "sim/match/match_end.h"
#include "sim/match/match_view.h"
#include "view/resources/prefab_manager.h"

void ResourceExchangeRequestNode::Init(const AskForResourceRecord& record) {
    const auto& match = GetScope().Need<MatchView>();
    const auto& setup = match.Read<MatchSetup>();
    const bool isNew = record.PlayerId != _record.PlayerId || record.StartTime != _record.StartTime;
    _record = record;
    if (isNew) ShowRequest();
    if (isNew || _answersShown != record.PlayerState.size()) ShowAnswers();

    const Fix waited = match.Read<GameTimer>().CurrentTime() - record.StartTime;
    const int longest = GetScope().Need<Configurator>().GetParameters().ASK_FOR_RESOURCE_CD;
    ProgressBar->SetProgress(std::clamp(float(waited / longest), 0.0f, 1.0f));
    const bool mayAnswer = !setup.IsSelf(record.PlayerId) && !record.PlayerState.contains(setup.localPlayerId);
    const bool isAnswerOnItsWay = match.Read<SentOrders>().Has(SyncMessage::ReplyAskForResource);
    for (const Ref<Button>& answer : {BtnRefuse, BtnAccept}) {
        answer->GetObject().SetActive(mayAnswer);
        answer->interactable = !isAnswerOnItsWay;
    }
}

void ResourceExchangeRequestNode::ShowRequest() const {
    const auto& setup = GetScope().Need<MatchView>().Read<MatchSetup>();
    if (const LocalPlayerInfo* player = setup.FindPlayer(_record.PlayerId))
        PlayerIcon->SetSprite(GetScope().Need<PrefabManager>().GetPlayerHeadIconSprite(player->HeadIconIndex));
    TitleText->SetKey("[{0}]请求资源", {ColoredNameOfPlayer(setup, _record.PlayerId)});
    RequestText->SetText(Miscs::ToSpriteName(_record.Key) + "×" + std::to_string(_record.Count));
    for (const Ref<Button>& answer : {BtnRefuse, BtnAccept}) answer->reason = "已经处理过该索要请求";
}

void ResourceExchangeRequestNode::ShowAnswers() {
    AnswerStateHolder->DestroyChildren();
    for (const auto& [playerId, gives] : _record.PlayerState) {
        GetScope()
            .Need<Templates>()
            .Instantiate("resource_exchange_ans_node", *AnswerStateHolder)
            ->Get<Image>()
            ->SetSprite(gives ? "confirm" : "close");
    }
    _answersShown = _record.PlayerState.size();
}

void ResourceExchangeRequestNode::Reply(bool give) const {
    GetScope().Need<MatchView>().Read<ResourceExchange>().InputReplyAskForResource(_record.PlayerId, give);
}

void ResourceExchangeRquestList::Updated() {
    const auto& match = GetScope().Need<MatchView>();
    const auto& request = match.Read<ResourceExchange>().CurrentRequest();
    if (!request || match.Read<MatchEnd>().IsGameOver()) {
        if (_node) _node->GetObject().Destroy();
        _node = {};
        return;
    }
    if (!_node)
        _node = GetScope()
                    .Need<Templates>()
                    .Instantiate("resource_exchange_request", GetObject())
                    ->Get<ResourceExchangeRequestNode>();
    _node->Init(*request);
}

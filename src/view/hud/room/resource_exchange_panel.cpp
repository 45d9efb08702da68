#include "view/hud/room/resource_exchange_panel.h"

#include <algorithm>

#include "engine/template/templates.h"
#include "engine/time/frame_clock.h"
#include "sim/core/player_names.h"
#include "sim/data/localization.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/data/text_colors.h"
#include "sim/match/match_view.h"
#include "sim/match/resource_exchange.h"
#include "sim/units/progress/lab_model.h"
#include "view/resources/prefab_manager.h"
#include "view/texts/descriptions.h"
#include "view/ui/widgets/hints/hint_view.h"

void ResourceExchangePlayerNode::Init(int64_t playerId) {
    _playerId = playerId;
    const auto& setup = GetScope().Need<MatchView>().Read<MatchSetup>();
    const LocalPlayerInfo* player = setup.FindPlayer(playerId);
    if (!player) return;
    Icon->SetSprite(GetScope().Need<PrefabManager>().GetPlayerHeadIconSprite(player->HeadIconIndex));
    NameText->SetText(ColoredNameOfPlayer(setup, playerId));
}

void ResourceExchangeResNode::Created() {
    const auto buttons = ButtonHolder->GetAllWithin<Button>();
    for (size_t i = 0; i < buttons.size(); ++i) {
        const int step = i < std::size(Steps) ? Steps[i] : 1;
        buttons[i]->GetObject().GetWithin<Label>()->SetText(
            step > 0 ? Miscs::SetIncreasedColor(fmt::format("+{}", step)) : Miscs::SetDecreasedColor(step));
        buttons[i]->onClick.Listen(*this, [this, step] { OnClickAddCount.Raise(step); });
    }
}

void ResourceExchangeResNode::Init(const std::string& resourceKey) const {
    NameText->SetText(Descriptions(GetScope()).GetResourceNameWithIconByKey(resourceKey));
}

void ResourceExchangePanel::OnAwake() {
    BtnAskForResource->onClick.Listen(*this, [this] { OnClickAskForResource(); });
    UpdateFocusedResource();
    AddPlayers();
    AddResources();
}

void ResourceExchangePanel::AddPlayers() {
    const auto& setup = GetScope().Need<MatchView>().Read<MatchSetup>();
    for (const LocalPlayerInfo& player : setup.players) {
        if (setup.IsSelf(player.PlayerId)) continue;
        const auto node = GetScope()
                              .Need<Templates>()
                              .Instantiate("resource_exchange_player_node", *PlayerHolder)
                              ->Get<ResourceExchangePlayerNode>();
        node->Init(player.PlayerId);
        node->OnGiveResource.Listen(*this, [this](int64_t playerId) { OnClickGiveResource(playerId); });
    }
}

void ResourceExchangePanel::AddResources() {
    const auto& match = GetScope().Need<MatchView>();
    const Configurator& tables = match.Read<MatchTables>().Of(LocalPlayer);
    for (const ResourceConfig& resource : tables.Get<ResourceConfig>()) {
        const bool isForLastLevels = resource.key == tables.GetParameters().LEVEL_UP_FINAL_RESOURCE_KEY;
        if (isForLastLevels || !match.Read<LabModel>().IsResourceUnlocked(resource.key)) continue;
        const auto node = GetScope()
                              .Need<Templates>()
                              .Instantiate("resource_exchange_res_node", *ResourceHolder)
                              ->Get<ResourceExchangeResNode>();
        node->Init(resource.key);
        node->OnClickAddCount.Listen(*this, [this, key = resource.key](int step) { OnClickAddCount(key, step); });
    }
}

void ResourceExchangePanel::OnClickAddCount(const std::string& key, int step) {
    _count = std::max(0, (key == _targetKey ? _count : 0) + step);
    _targetKey = key;
    UpdateFocusedResource();
}

void ResourceExchangePanel::UpdateFocusedResource() const {
    FocusedResourceItem->UpdateData(_targetKey, std::to_string(_count), BuildingResourceItem::ItemStyle::owned, false);
}

void ResourceExchangePanel::OnClickGiveResource(int64_t playerId) {
    const auto& exchange = GetScope().Need<MatchView>().Read<ResourceExchange>();
    if (_count < 1) return HintView::ShowHint(GetScope(), "请先选择需要赠与的资源数量");
    if (exchange.InputGiveResource(playerId, _targetKey, _count)) Close();
}

void ResourceExchangePanel::OnClickAskForResource() {
    const auto& exchange = GetScope().Need<MatchView>().Read<ResourceExchange>();
    if (_count < 1) return HintView::ShowHint(GetScope(), "请先选择需要索要的资源数量");
    const bool isOtherOpen = exchange.CurrentRequest().has_value();
    exchange.InputAskForResource(_targetKey, _count);
    if (!isOtherOpen) Close();  // While a request is open, the match refuses another.
}

void ResourceExchangePanel::Updated() {
    constexpr double UpdateInterval = 1;
    if (_updates.IsDue(GetScope().Need<FrameClock>().RealTime(), UpdateInterval)) UpdateButtonState();
}

void ResourceExchangePanel::UpdateButtonState() const {
    const auto& match = GetScope().Need<MatchView>();
    const int left = match.Read<ResourceExchange>().SecondsUntilNextRequest();
    if (left <= 0) {
        BtnAskForResource->SetInteractable(true);
        return AskForResourceText->SetKey("请求援助");
    }
    const std::vector seconds = {std::to_string(left)};
    BtnAskForResource->SetInteractable(
        false, GetScope().Need<Localization>().Translate("需等待{0}秒后才能再次索要资源", seconds));
    AskForResourceText->SetKey("请求援助({0}s)", seconds);
}

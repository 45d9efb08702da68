#include "meta/screens/players/ui_user_rank_panel.h"

#include <algorithm>

#include "engine/time/frame_clock.h"
#include "meta/screens/players/ui_user_rank_item.h"
#include "online/backend/game_client_event.h"
#include "online/backend/server_time_manager.h"
#include "online/platform/bridge/notification_helper.h"
#include "online/player/match_player.h"
#include "online/player/player_account.h"
#include "online/player/players/player_profile.h"
#include "online/player/players/user_division.h"
#include "online/player/results/match_results.h"
#include "sim/data/localization.h"
#include "sim/data/lookups/account_rules.h"

namespace {

enum RankTab { GroupTab, WorldTab, EndlessTab };

const std::optional<UserInfo>& OwnUser(Scope& scope) {
    static const std::optional<UserInfo> Nobody;
    const auto* profile = PlayerScope(scope).Find<PlayerProfile>();
    return profile ? profile->User() : Nobody;
}

bool IsOwnRow(const UserRankResponseUnit& row, const std::optional<UserInfo>& own) {
    return own && row.UserInfo && row.UserInfo->PlayerId == own->PlayerId;
}

}  // namespace

void UIUserRankPanel::Created() {
    for (const Ref<Object>& tab : TabBtnHolder->Children()) _group.RegisterHandle(*tab->Get<Button>());
    _group.OnDockerIndexChanged.Listen(*this, [this](int tab) {
        OnSwitchRankList(tab);
        ContentHolder->ScrollToRow(0);
    });
    _group.SetCurrentSelectIndex(GroupTab);
}

void UIUserRankPanel::Updated() {
    constexpr double RefreshDuration = 60;
    const double now = GetScope().Need<FrameClock>().RealTime();
    if (_lastRefreshRankTime && now < *_lastRefreshRankTime + RefreshDuration) return;
    Scope& player = PlayerScope(GetScope());
    if (!player.Find<PlayerAccount>()) return;
    if (!_lastRefreshRankTime) {
        LeftTimeText->Follow([this] { return LeftTime(); });
        player.Need<GameClientEvent>().OnUserInfoChanged.Listen(
            *this, [this] { OnSwitchRankList(_group.GetCurrentSelectIndex()); });
        player.Need<MatchResults>().OnSent.Listen(*this, [this] { RefreshInfo(); });
    }
    _lastRefreshRankTime = now;
    RefreshInfo();
}

Task<> UIUserRankPanel::RefreshInfo() {
    for (int tab : {GroupTab, WorldTab, EndlessTab}) {
        if (!PlayerScope(GetScope()).Find<UserDivision>()) co_return;  // The player has signed out meanwhile.
        auto fetched = co_await Fetch(tab);
        _lists[size_t(tab)].hasFailed = !fetched.Succeeded();
        if (fetched.Succeeded())
            SetRankList(tab, std::move(fetched.reply.UserList));
        else if (tab == _group.GetCurrentSelectIndex())
            OnSwitchRankList(tab);
    }
}

Task<CallOutcome<GetUserDivisionGroupInfoResponse>> UIUserRankPanel::Fetch(int tabIndex) const {
    auto& division = PlayerScope(GetScope()).Need<UserDivision>();
    if (tabIndex == WorldTab) return division.FetchWorldTop50();
    if (tabIndex == EndlessTab) return division.FetchEndlessTop50();
    const auto& own = OwnUser(GetScope());
    return division.FetchDivisionGroup(own ? own->PlayerId : 0);
}

// Sorts the list by score. Among equal scores the signed-in player comes first.
void UIUserRankPanel::SetRankList(int tabIndex, std::vector<UserRankResponseUnit> list) {
    const auto& own = OwnUser(GetScope());
    std::ranges::stable_sort(list, std::greater(), [&](const UserRankResponseUnit& row) {
        return std::pair(row.HighestScore, IsOwnRow(row, own));
    });
    _lists[size_t(tabIndex)].users = std::move(list);
    if (tabIndex == _group.GetCurrentSelectIndex()) OnSwitchRankList(tabIndex);
}

void UIUserRankPanel::OnSwitchRankList(int tabIndex) {
    const auto& [users, hasFailed] = _lists[size_t(tabIndex)];
    if (users && users->empty())
        TabEmptyRank->ShowEmpty(tabIndex == GroupTab ? "text_group_rank_empty" : "text_rank_empty");
    else if (users)
        TabEmptyRank->Hide();
    else if (hasFailed)
        TabEmptyRank->ShowFailure([this] {
            TabEmptyRank->ShowWaiting();
            RefreshInfo();
        });
    else
        TabEmptyRank->ShowWaiting();

    ContentHolder->SetRows(users ? int(users->size()) : 0, [this, tabIndex](int index, Object& row) {
        const UserRankResponseUnit& user = (*_lists[size_t(tabIndex)].users)[size_t(index)];
        const auto& own = OwnUser(GetScope());
        auto& item = *row.Get<UIUserRankItem>();
        const bool isOwn = IsOwnRow(user, own);
        item.SetInfo(user.HighestScore, isOwn ? *own : user.UserInfo.value_or(UserInfo()), index, user.Win);
        item.SetCurrentUser(isOwn);
    });
}

// Counts down to the next settlement. Then it stops, because only a new visit to the menu shows the result.
std::string UIUserRankPanel::LeftTime() {
    const auto& texts = GetScope().Need<Localization>();
    const auto& clock = GetScope().Need<ServerTimeManager>();
    if (!clock.IsKnown()) return texts.Translate("暂无时间数据");
    const int64_t now = clock.GetCurrentTimeStamp();
    const int64_t next = GetNextDivisionSettlement(now);
    if (_nextRefreshTime < 0 || next < _nextRefreshTime) {  // The server's clock may have been set back.
        _nextRefreshTime = next;
        if (auto* reminders = GetScope().Find<NotificationHelper>())
            reminders->GenerateDivisionChangedNotification(int(_nextRefreshTime - now));
    }
    return DescribeLeftTime(texts, _nextRefreshTime - now);
}

std::string UIUserRankPanel::DescribeLeftTime(const Localization& texts, int64_t seconds) {
    constexpr int64_t Minute = 60, Hour = 60 * Minute, Day = 24 * Hour;
    const auto with = [&](std::string_view text, int64_t count) {
        return texts.Translate(text, {std::to_string(count)});
    };
    if (seconds < 0) return texts.Translate("新的周期已开始，请重启游戏结算分数！");
    if (seconds >= Day) return with("距离段位结算：{0}天以后", seconds / Day);
    if (seconds >= Hour) return with("距离段位结算：{0}小时以后", seconds / Hour);
    if (seconds >= Minute) return with("距离段位结算：{0}分钟以后", seconds / Minute);
    return with("距离段位结算：{0}秒", seconds);
}

#pragma once

#include <array>
#include <optional>

#include "engine/ui/controls/recycling_list.h"
#include "online/backend/division_messages.h"
#include "online/backend/server_utils.h"
#include "view/ui/widgets/basic/clock_label.h"
#include "view/ui/widgets/lists/list_notice.h"
#include "view/ui/widgets/tabs/docker_button_group.h"

class Localization;

class UIUserRankPanel : public Component {
public:
    Ref<Object> TabBtnHolder;
    Ref<RecyclingList> ContentHolder;
    Ref<ListNotice> TabEmptyRank;
    Ref<ClockLabel> LeftTimeText;

    // Sets the list of a tab. The players in it can have any order.
    void SetRankList(int tabIndex, std::vector<UserRankResponseUnit> list);

    // `seconds` is negative once the settlement is past.
    static std::string DescribeLeftTime(const Localization& texts, int64_t seconds);

    RECORD(UIUserRankPanel, TabBtnHolder, ContentHolder, TabEmptyRank, LeftTimeText)

private:
    struct RankList {
        std::optional<std::vector<UserRankResponseUnit>> users;  // Null until it was fetched.
        bool hasFailed = false;                                  // The last fetch has failed.
    };

    void Created() override;
    void Updated() override;

    Task<> RefreshInfo();
    Task<CallOutcome<GetUserDivisionGroupInfoResponse>> Fetch(int tabIndex) const;
    void OnSwitchRankList(int tabIndex);
    std::string LeftTime();

    DockerButtonGroup _group;
    std::array<RankList, 3> _lists;              // One for each tab: group, world, endless.
    std::optional<double> _lastRefreshRankTime;  // In seconds of real time.
    int64_t _nextRefreshTime = -1;               // The settlement that LeftTime counts down to, in Unix seconds.
};

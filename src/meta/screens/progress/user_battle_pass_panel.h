#pragma once

#include <optional>
#include <vector>

#include "engine/ui/controls/recycling_list.h"
#include "view/ui/framework/screens/eui_base_view.h"
#include "view/ui/widgets/basic/clock_label.h"
#include "view/ui/widgets/basic/count_badge.h"
#include "view/ui/widgets/lists/list_notice.h"
#include "view/ui/widgets/tabs/ui_switcher.h"

// Shows the first battle pass and the season's pass.
class UserBattlePassPanel : public EUIBasePanel {
public:
    struct PassNode : UISwitchNode {
        Ref<CountBadge> RedPoint;
        Ref<RecyclingList> ScrollView;
        Ref<Button> buy;
        Ref<Object> bought;
        RECORD_OF_BASE(PassNode, UISwitchNode, RedPoint, ScrollView, buy, bought)
    };
    std::vector<PassNode> _switchList;
    Ref<Button> _unlockBattlePassButton;
    Ref<ClockLabel> LeftTimeText;
    Ref<ListNotice> notice;  // Shown until the passes are known.

    void OnClickUnlockBattlePass();

    RECORD_OF_BASE(UserBattlePassPanel, EUIBasePanel, _switchList, _unlockBattlePassButton, LeftTimeText, notice)
    HANDLERS(UserBattlePassPanel, OnClickUnlockBattlePass)

private:
    void OnAwake() override;
    void RefreshPanelData();
    void ShowLevels(bool firstPass);
    void OnSwitchTab(int index);
    Task<> Buy(bool firstPass);
    std::string LeftTime() const;

    DockerButtonGroup _dockerGroup;
    std::optional<int> _shownPassId;
};

#pragma once

#include <functional>

#include "online/backend/progress_messages.h"
#include "sim/data/rows/account_rows.h"
#include "view/ui/widgets/lists/reward_track_cell.h"

// A level of a pass, and its rewards on the free and on the bought track.
class BattlePassItem : public Component {
public:
    // `buy` is called when the player has reached a reward and taps it, but has not bought its track.
    void Init(const BattlePassConfig& level, int expBefore, const UserBattlePassInfo& pass, std::function<void()> buy);

    RECORD(BattlePassItem)

private:
    void Created() override;
    RewardTrackCell::State StateOf(int track) const;
    void OnClaimBtnClicked(int track);

    const BattlePassConfig* _config = nullptr;
    UserBattlePassInfo _pass;
    std::function<void()> _onClickedBuyBtnCallback;
};

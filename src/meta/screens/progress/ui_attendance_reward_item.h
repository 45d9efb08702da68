#pragma once

#include "engine/ui/controls/button.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "sim/data/rows/account_rows.h"

// The gift for one of the player's first seven login days.
class UIAttendanceRewardItem : public Component {
public:
    Ref<Label> TestText, QualityText, CountText, ClaimText;
    Ref<Image> Icon, QualityImg;
    Ref<Button> button;
    Ref<Object> claimable, claimed;

    void Init(const AttendanceRewardConfig& config);
    void Refresh() const;

    void OnClaimBtnClicked();

    RECORD(UIAttendanceRewardItem, TestText, QualityText, CountText, ClaimText, Icon, QualityImg, button, claimable,
           claimed)
    HANDLERS(UIAttendanceRewardItem, OnClaimBtnClicked)

private:
    void ShowGift(const AttendanceRewardConfig& config) const;

    int _day = 0;
};

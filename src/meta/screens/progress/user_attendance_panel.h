#pragma once

#include "meta/screens/progress/ui_attendance_reward_item.h"
#include "view/ui/framework/screens/eui_base_view.h"
#include "view/ui/widgets/lists/list_notice.h"

// Seven gifts, one for each of the first seven days on which the player opens the game.
class UserAttendancePanel : public EUIBasePanel {
public:
    Ref<Object> ItemHolder;
    Ref<ListNotice> notice;  // Shown until the attendance data has arrived.

    RECORD_OF_BASE(UserAttendancePanel, EUIBasePanel, ItemHolder, notice)

private:
    void OnAwake() override;
    void Refresh();
    void ShowDays() const;
};

#include "meta/screens/progress/user_attendance_panel.h"

#include "engine/template/templates.h"
#include "online/backend/game_client_event.h"
#include "online/backend/server_utils.h"
#include "online/player/match_player.h"
#include "online/player/rewards/user_attendance_manager.h"
#include "sim/data/tables/configurator.h"

void UserAttendancePanel::OnAwake() {
    Scope& player = PlayerScope(GetScope());
    auto* attendance = player.Find<UserAttendanceManager>();
    if (!attendance) return notice->ShowEmpty("list_no_account");
    player.Need<GameClientEvent>().OnAttendanceDataChanged.Listen(*this, [this] { Refresh(); });
    attendance->OnLookedAt();
    if (attendance->UserAttendanceData()) return Refresh();
    notice->Await([attendance] { return attendance->FetchAttendance(Hints::Hidden); });
}

void UserAttendancePanel::Refresh() {
    notice->Hide();
    if (ItemHolder->ChildCount() == 0) ShowDays();
    for (const Ref<Object>& day : ItemHolder->Children()) day->Get<UIAttendanceRewardItem>()->Refresh();
}

void UserAttendancePanel::ShowDays() const {
    for (const AttendanceRewardConfig& day : GetScope().Need<Configurator>().Get<AttendanceRewardConfig>()) {
        GetScope()
            .Need<Templates>()
            .Instantiate("attendance_reward_item", *ItemHolder)
            ->Get<UIAttendanceRewardItem>()
            ->Init(day);
    }
}

#include "meta/screens/progress/beginner_task_tab.h"

#include <fmt/format.h>

#include <optional>

#include "engine/base/scope.h"
#include "engine/text/rich_text.h"
#include "online/backend/server_time_manager.h"
#include "online/player/match_player.h"
#include "online/player/progress/task_manager.h"
#include "sim/core/consts.h"
#include "sim/data/localization.h"
#include "sim/data/lookups/account_rules.h"
#include "view/resources/prefab_manager.h"
#include "view/texts/time_texts.h"

void BeginnerTaskTab::Init(int day, bool isShown) {
    _day = day;
    chosen->SetActive(isShown);
    ButtonClick->chosen = isShown;
    ButtonClick->interactable = !isShown;
    const BeginnerTaskDayConfig& row = *GetScope().Need<Configurator>().Get<BeginnerTaskDayConfig>().At(day);
    _iconImage->SetSprite(GetScope().Need<PrefabManager>().GetItemIconByItemId(row.reward_item));
    _dayText->SetText(std::to_string(day + 1));
    _progressText->Follow([this] { return ProgressText(); });
}

int64_t BeginnerTaskTab::SecondsUntilDay() const {
    const Scope& player = PlayerScope(GetScope());
    const auto& time = player.Need<ServerTimeManager>();
    const int64_t start = player.Need<TaskManager>().UserBeginnerTask()->StartTime;
    const int offset = GetScope().Need<Configurator>().GetParameters().TASK_UPDATE_TIME_OFFSET;
    return GetTaskDayOpeningTime(start, _day, time.GetZoneOffsetSec(), offset) - time.GetCurrentTimeStamp();
}

std::string BeginnerTaskTab::ProgressText() const {
    const auto& texts = GetScope().Need<Localization>();
    const auto& tables = GetScope().Need<Configurator>();
    const auto* tasks = PlayerScope(GetScope()).Find<TaskManager>();
    const auto task = tasks ? tasks->UserBeginnerTask() : std::nullopt;
    if (!task) return "";  // The player has signed out, and the page is closing.
    if (_day < task->DayIndex) return texts.Translate("已完成");

    const int64_t left = SecondsUntilDay();
    if (left > Consts::SecondOneDay) return texts.Translate("未解锁");
    if (left > 0) return Miscs::ToSpriteName("time") + Miscs::FromSecondToTimeStringFormatDetailed(texts, int(left));
    const int finished = _day == task->DayIndex ? task->FinishedCount : 0;
    return fmt::format("{}/{}", finished, tables.Get<BeginnerTaskDayConfig>().At(_day)->task_count);
}

#include "view/hud/stock/ui_resource_introduce.h"

#include <fmt/format.h>

#include "sim/building/resource_controller.h"
#include "sim/building/resource_model.h"
#include "sim/data/localization.h"
#include "sim/data/text_colors.h"
#include "sim/match/match_view.h"
#include "sim/units/enemies/enemy_controller.h"
#include "view/texts/store_room.h"
#include "view/ui/framework/timers/match_timers.h"

void UIResourceIntroduce::SetResourceInfo(const std::string& key) {
    GetScope().Need<MatchTimers>().KeepUpToDate(*this, [this, key] { Refresh(key); });
}

void UIResourceIntroduce::Refresh(const std::string& key) const {
    constexpr int Boundless = 9999;
    const auto& texts = GetScope().Need<Localization>();
    const auto& match = GetScope().Need<MatchView>();
    const auto& stock = match.Read<ResourceModel>();
    title->SetText(texts.GetResourceNameByKey(key));

    const int left = stock.GetResourceLeftByKey(key, false);
    std::string body = texts.GetResourceIntroByKey(key);
    if (key == "population" && left < 0)
        body += "\n\n" + texts.GetLocalizedStr("resource_people_homeless", {std::to_string(-left)});
    if (!stock.IsResourceStatic(key)) {
        const int daily = match.Read<ResourceController>().GetResProductionSpeed(key);
        if (daily < 0) body += "\n\n" + texts.GetLocalizedStr("resource_shrinks", {std::to_string(-daily)});
        if (daily < 0 && match.Read<EnemyController>().EnemyEconomySystem())
            body += "\n\n" + texts.GetLocalizedStr("resource_want_helps_enemies");
        // GetResourceLeftByKey includes the overdraft that buffs allow.
        if (daily < 0 || stock.GetResourceLeftByKey(key) < 0)
            body += "\n\n" + texts.GetLocalizedStr("resource_below_zero");
    }
    const auto addLimit = [&](const char* name, int limit) {
        body +=
            fmt::format("\n\n{} {}", Miscs::SetEmphasizeColor(texts.Translate(name)), Miscs::SetEmphasizeColor(limit));
    };
    const int capacity = stock.GetResourceCapacity(key);
    if (capacity > 0 && capacity != Boundless) {
        addLimit("最大容量", capacity);
        if (left >= capacity)
            body += "\n\n" + texts.GetLocalizedStr("resource_store_full") + DescribeMoreRoom(GetScope(), key);
    } else if (key == "explore_point") {
        addLimit("最大数量", match.Read<Configurator>().GetParameters().MAX_EXPLORE_POINT_COUNT);
    }
    text->SetText(body);
}

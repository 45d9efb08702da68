#include "view/hud/stock/ui_resource_introduce.h"

#include <fmt/core.h>

#include "sim/building/resource_model.h"
#include "sim/data/localization.h"
#include "sim/data/text_colors.h"
#include "sim/match/match_view.h"
#include "view/texts/store_room.h"

void UIResourceIntroduce::SetResourceInfo(const std::string& key) {
    constexpr int Boundless = 9999;
    const auto& texts = GetScope().Need<Localization>();
    const auto& match = GetScope().Need<MatchView>();
    title->SetText(texts.GetResourceNameByKey(key));

    const int left = match.Read<ResourceModel>().GetResourceLeftByKey(key, false);
    std::string body = texts.GetResourceIntroByKey(key);
    if (key == "population" && left < 0)
        body += "\n\n" + texts.GetLocalizedStr("resource_people_homeless", {std::to_string(-left)});
    const auto addLimit = [&](const char* name, int limit) {
        body +=
            fmt::format("\n\n{} {}", Miscs::SetEmphasizeColor(texts.Translate(name)), Miscs::SetEmphasizeColor(limit));
    };
    const int capacity = match.Read<ResourceModel>().GetResourceCapacity(key);
    if (capacity > 0 && capacity != Boundless) {
        addLimit("最大容量", capacity);
        if (left >= capacity)
            body += "\n\n" + texts.GetLocalizedStr("resource_store_full") + DescribeMoreRoom(GetScope(), key);
    } else if (key == "explore_point") {
        addLimit("最大数量", match.Read<Configurator>().GetParameters().MAX_EXPLORE_POINT_COUNT);
    }
    text->SetText(body);
}

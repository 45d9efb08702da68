#include "view/texts/gift_text.h"

#include <fmt/format.h>

#include <algorithm>

#include "sim/building/resource_model.h"
#include "sim/data/localization.h"
#include "sim/data/text_colors.h"
#include "sim/match/match_view.h"

int GetFittingAmount(const Scope& scene, const ResourceKeyPair& gift) {
    const auto& stock = scene.Need<MatchView>().Read<ResourceModel>();
    const int room = stock.GetResourceCapacity(gift.key) - stock.GetResourceLeftByKey(gift.key, false);
    return std::clamp(room, 0, gift.count);
}

std::string DescribeGift(const Scope& scene, const ResourceKeyPair& gift, std::string_view sign, std::string_view gap) {
    const int taken = GetFittingAmount(scene, gift);
    const std::string amount = fmt::format("{}{}", sign, taken);
    if (taken == gift.count) return amount;
    const auto lost = [&](const char* key) {
        return Miscs::SetDecreasedColor(
            scene.Need<Localization>().GetLocalizedStr(key, {std::to_string(gift.count - taken)}));
    };
    return taken == 0 ? lost("gift_lost_all") : fmt::format("{}{}{}", amount, gap, lost("gift_lost"));
}

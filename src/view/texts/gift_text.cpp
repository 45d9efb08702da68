#include "view/texts/gift_text.h"

#include <fmt/format.h>

#include <algorithm>

#include "sim/building/resource_model.h"
#include "sim/data/localization.h"
#include "sim/data/text_colors.h"
#include "sim/match/match_view.h"

std::string DescribeGift(const Scope& scene, const ResourceKeyPair& gift) {
    const auto& stock = scene.Need<MatchView>().Read<ResourceModel>();
    const int room = stock.GetResourceCapacity(gift.key) - stock.GetResourceLeftByKey(gift.key, false);
    const int taken = std::clamp(room, 0, gift.count);
    if (taken == gift.count) return std::to_string(taken);
    const std::string lost = std::to_string(gift.count - taken);
    return fmt::format("{} {}", taken,
                       Miscs::SetDecreasedColor(scene.Need<Localization>().GetLocalizedStr("gift_lost", {lost})));
}

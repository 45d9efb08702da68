#include "view/texts/gift_text.h"

#include <algorithm>

#include "sim/building/resource_model.h"
#include "sim/data/localization.h"
#include "sim/data/text_colors.h"
#include "sim/match/match_view.h"

std::string DescribeGift(const Scope& scene, const ResourceKeyPair& gift) {
    const auto& stock = scene.Need<MatchView>().Read<ResourceModel>();
    const int room = stock.GetResourceCapacity(gift.key) - stock.GetResourceLeftByKey(gift.key, false);
    const std::string taken = std::to_string(std::clamp(room, 0, gift.count));
    if (room >= gift.count) return taken;
    return taken + ' ' + Miscs::SetDecreasedColor(scene.Need<Localization>().GetLocalizedStr("gift_store_full"));
}

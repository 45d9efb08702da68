#include "view/hud/placing/shortage_text.h"

#include "sim/building/building_model.h"
#include "sim/data/localization.h"
#include "sim/match/building_requests.h"
#include "sim/match/match_view.h"
#include "view/texts/descriptions.h"

std::string ShortageText(const Scope& scope, const ResourceShortage& shortage) {
    if (shortage.resources.empty()) return "";
    const BuildingDao* hall = scope.Need<MatchView>().Read<BuildingModel>().GetHeadquarter(LocalPlayer);
    if (hall && hall->damaged)
        // A ruined hall produces nothing. The shortage may end once it is rebuilt.
        return scope.Need<Localization>().Translate("要等城镇中心建好");
    const auto& [resource, count] = shortage.resources.front();
    return scope.Need<Localization>().Translate(
        shortage.isDaily ? "所需资源产量不足，还需要{0}{1}/每天" : "所需资源不足，还需要：{0}{1}",
        {std::to_string(count), Descriptions(scope).GetResourceNameWithIconByKey(resource)});
}

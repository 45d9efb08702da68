#include "view/hud/building/building_head_holder.h"

#include <fmt/format.h>

#include <algorithm>

#include "sim/data/localization.h"
#include "sim/data/rows/building_rows.h"
#include "sim/data/tables/configurator.h"
#include "sim/data/text_colors.h"
#include "view/guide/guide_system.h"
#include "view/texts/descriptions.h"

namespace {

void ShowLine(Object& line, std::string_view text) {
    line.SetActive(true);
    line.GetWithin<Label>()->SetText(text);
}

void MarkOnce(Object& line, std::string_view key, Vector2 ground = {}) {
    if (line.Get<GuideMark>()) return;
    GuideMarkUtil::AddGuideMarkByKey(line, key);
    if (const Ref<GuideMark> mark = line.Get<GuideMark>()) mark->ground = ground;
}

}  // namespace

void BuildingHeadHolder::FollowTarget(const IconAnchor& target, Vector3 offset) {
    GetObject().Get<UISceneFollower>()->HangOver(target, offset);
}

void BuildingHeadHolder::ResetAll() {
    for (const auto& line : {productionIcon, buffIcon, resIcon, weatherIcon, expIcon}) line->SetActive(false);
}

void BuildingHeadHolder::ShowProductionBuffIcon(Fix ratio, std::span<const std::string> resources, bool showDetailed) {
    const bool grows = ratio > Fix::One;
    std::string text = NamesOf(resources);
    if (showDetailed) {
        const int change = std::abs(Mathd::RoundToInt(ratio * 100) - 100);
        text += GetScope().Need<Localization>().Translate(grows ? "提升" : "降低") + fmt::format("{}%", change);
    }
    text += Miscs::ToSpriteName(grows ? "increase" : "decrease");
    if (!grows && std::ranges::count(resources, "ink") > 0) MarkOnce(*productionIcon, "building_head_ink_decrease");
    ShowLine(*productionIcon, Miscs::SetEnoughColor(text, grows));
}

void BuildingHeadHolder::ShowBuffIcon(const ResourceKeyPair& fromNeighbours, bool showDetailed) {
    if (fromNeighbours.count == 0) return buffIcon->SetActive(false);
    std::string text = AmountOf(fromNeighbours);
    if (showDetailed) text += GetScope().Need<Localization>().Translate(" (来自相邻建筑)");
    ShowLine(*buffIcon, text);
}

void BuildingHeadHolder::ShowExpIcon(int count) { ShowLine(*expIcon, AmountOf({"exp", count})); }

void BuildingHeadHolder::ShowResIcon(const ResourceKeyPair& gain, bool isPerDay) {
    MarkOnce(*resIcon, "bph_resource_" + gain.key, GroundInLessons);
    ShowLine(*resIcon, AmountOf(gain, isPerDay));
}

void BuildingHeadHolder::ShowHeroBuffIcon(const ResourceKeyPair& gain, bool isPerDay) {
    const std::string text = AmountOf(gain, isPerDay) + GetScope().Need<Localization>().Translate(" (来自增益效果)");
    ShowLine(*weatherIcon, Miscs::SetEnoughColor(text, gain.count >= 1));
}

void BuildingHeadHolder::SetCanBuildState(bool canBuild) {
    GetObject().SetLocalScale(canBuild ? Vector3{1, 1, 1} : Vector3{});
}

std::string BuildingHeadHolder::AmountOf(const ResourceKeyPair& gain, bool isPerDay) const {
    std::string text = fmt::format("{} {}{}", Descriptions(GetScope()).GetResourceNameWithIconByKey(gain.key),
                                   gain.count > 0 ? "+" : "", gain.count);
    if (isPerDay) text += GetScope().Need<Localization>().GetLocalizedStr("basic_per_day");
    return text;
}

std::string BuildingHeadHolder::NamesOf(std::span<const std::string> resources) const {
    const auto& rows = GetScope().Need<Configurator>().Get<ResourceConfig>();
    std::string names;
    for (const std::string& key : resources) {
        if (!names.empty()) names += '/';
        names += Descriptions(GetScope()).GetResourceNameWithIconByKey(key);
        const ResourceConfig* resource = rows.Find(key);
        if (resource && !resource->is_static)
            names += GetScope().Need<Localization>().GetLocalizedStr("basic_production");
    }
    return names;
}

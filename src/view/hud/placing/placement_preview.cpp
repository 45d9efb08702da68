#include "view/hud/placing/placement_preview.h"

#include <algorithm>

#include "sim/building/building_worth.h"
#include "sim/match/match_view.h"
#include "view/building/building_discolor_handler.h"
#include "view/effects/hurt_effect_editor.h"
#include "view/guide/guide_events.h"
#include "view/guide/guide_system.h"
#include "view/hud/building/building_heads.h"
#include "view/hud/placing/placing_events.h"
#include "view/texts/descriptions.h"

namespace {

constexpr float TintSeconds = 0.2f;  // How long buildings in the way stay tinted. Each preview update renews the tint.

Color SoilColor(int productivity) {
    return ProductivityColors[size_t(std::clamp<int>(productivity, 0, std::size(ProductivityColors) - 1))];
}

ProductionInfluence TotalInfluence(const std::vector<ProductionInfluence>& influences) {
    ProductionInfluence total;
    for (const ProductionInfluence& influence : influences) {
        total.ratio *= influence.ratio;
        for (const std::string& resource : influence.resources) {
            if (!std::ranges::count(total.resources, resource)) total.resources.push_back(resource);
        }
    }
    return total;
}

}  // namespace

PlacementPreview::PlacementPreview(Scope& scene)
    : _events(scene.Need<EventBus>()),
      _match(scene.Need<MatchView>()),
      _town(_match.Read<BuildingModel>()),
      _guide(scene.Get<GuideSystem>()),
      _looks(scene.Get<HurtEffectEditor>()),
      _heads(scene.Get<BuildingHeads>()) {}

void PlacementPreview::UpdateBuildingPlaceHolderState(BuildingPlaceHolder& placeHolder, TileIndex centerTileIndex) {
    const BuildingConfig& config = *placeHolder.config;
    placeHolder.MoveTo(centerTileIndex);
    PlacementReport report = _match.Read<PlacementRules>().Examine(centerTileIndex, config);
    if (_guide.IsExistBuildPositionLimit(config.key, centerTileIndex))
        report.conflicts.reasons.Add(BuildingFailedError::BUILD_POSITION_LIMIT);
    const bool canBuild = report.CanBuild() && _match.Requests().IsBuildingCanBuildDetailed(config);

    PaintTiles(placeHolder, report);
    for (const TileIndex building : report.conflicts.closeBuildings) {
        const BuildingEnterDiscolorArg tint = {building, _looks.blockBuildingColor, TintSeconds, 1};
        _events.Dispatch<BUILDING_ENTER_DISCOLOR>(tint);
    }
    _heads.ResetAllBuildingHead();
    placeHolder.SetCanBuildState(canBuild);
    canBuild ? ShowWorth(placeHolder) : placeHolder.DrawDisasterLine({});
    _heads.ClearExpiredBuildingHead();

    canBuild ? _events.Dispatch<ON_ENABLE_BPH_CONFIRM_BTN>() : TellWhyNot(config, report);
    const PlaceHolderArg place = {config, centerTileIndex};
    _events.Dispatch<UPDATE_BUILDING_PLACE_HOLDER>(place);
}

void PlacementPreview::PaintTiles(BuildingPlaceHolder& placeHolder, const PlacementReport& report) const {
    const auto& land = _match.Read<MapGrid>();
    const BuildingConfig& config = *placeHolder.config;
    const TileIndex center = placeHolder.Index();
    const bool livesOffSoil = config.production_config.nr_catch == "productivity";
    bool allUnlocked = true;
    placeHolder.SetInnerEnabled(true);
    for (const TileIndex tile : MapAlgorithms::GetItemCoveredIndexByIndex(center, config.width)) {
        allUnlocked &= land.IsTileUnlocked(tile);
        if (livesOffSoil) placeHolder.SetInnerTileColor(tile - center, SoilColor(land.GetTileProductivityLevel(tile)));
    }
    for (const TileIndex tile : report.blockedTiles) placeHolder.SetTileEnabledByIndex(tile - center, false);

    placeHolder.SetOuterEnabled();
    for (const PlacementReport::CoveredTile& tile : report.covered) {
        if (tile.taken) {
            placeHolder.SetOuterEnabledByIndex(tile.index - center, false);
        } else if (tile.caught > 0 && allUnlocked) {
            Color color = livesOffSoil ? SoilColor(tile.caught) : placeHolder.outer_effect_color;
            color.a = placeHolder.outer_effect_color.a;  // Fainter than the tiles under the building.
            placeHolder.SetOuterEffectByIndex(tile.index - center, color);
        }
    }
}

void PlacementPreview::ShowWorth(BuildingPlaceHolder& placeHolder) {
    const BuildingConfig& config = *placeHolder.config;
    const TileIndex index = placeHolder.Index();
    const auto& worth = _match.Read<BuildingWorth>();
    const auto& economy = _match.Read<ResourceController>();
    BuildingHeadHolder& head = placeHolder.Head();
    head.ResetAll();
    if (const auto yield = worth.GetYieldOfPlace(config, index)) {
        head.ShowResIcon({yield->resource, yield->count}, yield->isDaily);
        if (yield->byBuffs != 0) head.ShowHeroBuffIcon({yield->resource, yield->byBuffs}, yield->isDaily);
    }
    const bool livesOffPlace = config.production_config.nr_catch != "none";
    if (const int gained = worth.CalculateBuildingAddExp(config, index); livesOffPlace && gained > 0)
        head.ShowExpIcon(gained);

    const std::vector<ProductionInfluence> influences = economy.CalculateInfluencesOnIfBuilt(config, index);
    placeHolder.DrawDisasterLine(influences);
    if (const ProductionInfluence total = TotalInfluence(influences); total.ratio != Fix::One)
        head.ShowProductionBuffIcon(total.ratio, total.resources, true);
    for (const auto& [neighbour, ratio, resources] : economy.CalculateInfluencesOfIfBuilt(config, index))
        _heads.ShowProductionBuffIconOnBuilding(*_town.GetBuildingDaoByIndex(neighbour), resources, ratio);

    const BuildingWorth::NeighbourExp exp = worth.GetNeighbourExp(config, index);
    head.ShowBuffIcon({"exp", exp.total}, true);
    for (const auto& [neighbour, count] : exp.ofNeighbours)
        _heads.ShowBuffIconOnBuilding(*_town.GetBuildingDaoByIndex(neighbour), {"exp", count});
}

void PlacementPreview::TellWhyNot(const BuildingConfig& config, const PlacementReport& report) const {
    OnDisableConfirmBtnArg refusal;
    const BuildingRequests& requests = _match.Requests();
    if (_guide.CanShowBuildingFailedReason()) {
        refusal.ReasonDic = report.conflicts.reasons;
        refusal.LackingResList = requests.GetShortage(config);
        refusal.otherReason = requests.HasTowerInStock(config) ? "无法建造" : "这种防御塔还没备好";
    }
    _events.Dispatch<ON_DISABLE_BPH_CONFIRM_BTN>(refusal);
}

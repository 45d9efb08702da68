#include "view/hud/stock/resource_gains.h"

#include <cmath>

#include "engine/motion/tweens.h"
#include "engine/template/templates.h"
#include "sim/building/building_events.h"
#include "sim/building/building_model.h"
#include "sim/building/resource_controller.h"
#include "sim/commands/frame_sync_service.h"
#include "sim/ecs/enemies/kill_rewards.h"
#include "sim/match/exploration.h"
#include "sim/match/match_view.h"
#include "sim/units/progress/progress_events.h"
#include "view/building/building_selection.h"
#include "view/building/buildings.h"
#include "view/hud/building/selected_building.h"
#include "view/hud/stock/resource_widgets.h"
#include "view/hud/stock/resources_panel.h"
#include "view/hud/stock/ui_resource_modified_view.h"
#include "view/ui/framework/camera/camera_holder.h"
#include "view/ui/widgets/flying/flying_icon.h"
#include "view/ui/widgets/flying/flying_icon_holder.h"
#include "view/ui/widgets/followers/scene_icon_system.h"

namespace {

constexpr float NearEnough = 30;         // A distance from the middle of the view, in tiles.
constexpr float SecondsBetween = 0.05f;  // Unscaled, between two icons.
constexpr float SecondsBetweenNumbers = 0.5f;
constexpr float LineHeight = 28;  // The distance between two numbers.
constexpr size_t LinesOfButtons = 2;

}  // namespace

ResourceGains::ResourceGains(Scope& scene) : _scene(scene), _match(scene.Need<MatchView>()) { ListenToMatch(); }

void ResourceGains::ListenToMatch() {
    auto& events = _scene.Need<EventBus>();
    events.Listen<GENERATE_FLYING_RESOURCE_ON_POSITION>(*this, [this](const GenerateFlyingResourceIconArg& gain) {
        GenerateFlyingResourceIconListOnPosition({{std::string(gain.key), gain.count}}, gain.position.ToVector3(), 1);
    });
    events.Listen<GENERATE_EXP_ICON_ON_BUILDING>(*this, [this](const ExpIconArg& gain) {
        GenerateFlyingResourceIconListOnBuilding({gain.resourcePair}, gain.index);
    });
    events.Listen<ON_EXPLORE_REWARD>(*this, [this](const ResourceKeyPair& gain) {
        GenerateFlyingResourceIconListOnScreenCenter({gain});
        if (gain.key == "explore_point") ShowResourceModifiedIconOnScreenCenter(gain, 0);
    });
    events.Listen<ON_BUILDING_FINISH>(*this, [this](const OnBuildingFinishArg& finished) {
        const BuildingDao* building = FindOwnBuilding(finished.index);
        if (!building) return;
        ShowYield(*building);
        GenerateFlyingResourceIconListOnBuilding(building->real_resource_add_list, building->index);
    });
    events.Listen<ON_BUILDING_RECOVERED>(*this, [this](const BuildingArg& recovered) {
        if (const BuildingDao* building = FindOwnBuilding(recovered.index)) ShowYield(*building);
    });
    events.Listen<ON_NATURAL_RESOURCE_CLEARED>(*this, [this](const NaturalResourceClearedArg& cleared) {
        ShowResourceModifiedIconByIndex(cleared.index, cleared.gain, 0);
    });
    events.Listen<ON_DAY_COUNT_CHANGED>(*this, [this] {
        for (const BuildingDao* building : _match.Read<BuildingModel>().GetBuildingList()) {
            if (!IsNear(MapAlgorithms::GetTilePositionByTileIndex(building->index))) continue;
            Resources changes;
            for (const auto& change : _match.Read<ResourceController>().GetBuildingProductionList(building->index)) {
                const ResourceKeyPair whole = change.ToResourceKeyPair();
                if (whole.count != 0) changes.push_back(whole);
            }
            ShowBuildingResourceModifiedIconByIndex(building->index, changes);
        }
    });
}

const BuildingDao* ResourceGains::FindOwnBuilding(TileIndex tile) const {
    const BuildingDao* building = _match.Read<BuildingModel>().GetBuildingDaoByIndex(tile);
    return building && _match.Read<MatchSetup>().IsSelf(building->player_id) ? building : nullptr;
}

// Shows what the building makes in a day, without the effects of the neighbours and the weather.
void ResourceGains::ShowYield(const BuildingDao& building) {
    Resources yield;
    for (const auto& change : _match.Read<ResourceController>().GetBuildingProductionList(building.index))
        yield.push_back({change.key, change.count});
    GenerateProductionIconListOnBuilding(yield, building.index);
}

int ResourceGains::CalculateIconCount(float count) { return int(std::ceil(std::sqrt(std::max(count, 0.0f) * 0.25f))); }

Vector3 ResourceGains::ViewCenter() const { return _scene.Need<CameraHolder>().GetObject().Position(); }

bool ResourceGains::IsNear(Vector3 position) const {
    return !_match.Read<FrameSyncService>().IsCatchingFrame() && Distance(ViewCenter(), position) <= NearEnough;
}

void ResourceGains::GenerateFlyingResourceIconListOnPosition(const Resources& gains, Vector3 position, float height) {
    if (!IsNear(position)) return;
    for (const ResourceKeyPair& gain : gains) {
        for (int icon = 0; icon < CalculateIconCount(float(gain.count)); ++icon) {
            const auto fly = [=, this] { Fly(gain, position, {0, height, 0}, {-30, 0, 0}); };
            _scene.Need<Tweens>().After(*this, float(icon) * SecondsBetween, fly).Unscaled();
        }
    }
}

void ResourceGains::GenerateFlyingResourceIconListOnBuilding(const Resources& gains, TileIndex building) {
    if (const Building* shown = _scene.Need<Buildings>().Find(building))
        GenerateFlyingResourceIconListOnPosition(gains, shown->Position(), 1);
}

void ResourceGains::GenerateFlyingResourceIconListOnScreenCenter(const Resources& gains) {
    GenerateFlyingResourceIconListOnPosition(gains, ViewCenter(), 1);
}

void ResourceGains::GenerateProductionIconListOnBuilding(const Resources& gains, TileIndex building) {
    const Building* shown = _scene.Need<Buildings>().Find(building);
    if (!shown || !IsNear(shown->Position())) return;
    for (const ResourceKeyPair& gain : gains) {
        for (int icon = 0; icon < CalculateIconCount(float(gain.count)); ++icon)
            Fly(gain, shown->Position(), {0, shown->Height(), 0}, {-40, 0, 0});
    }
}

void ResourceGains::Fly(const ResourceKeyPair& gain, Vector3 position, Vector3 startOffset, Vector3 endOffset) {
    const Ref<RectTransform> target = _scene.Need<ResourcesPanel>().GetTargetTransformByKey(gain.key);
    if (!target) return;
    const Ref<Object> icon =
        _scene.Need<Templates>().Instantiate("resource_flying_icon", FlyingIconHolder::In(_scene)->GetObject());
    icon->Get<FlyingIcon>()->Init(target, position, startOffset, endOffset);
    icon->Get<UIResourcePair>()->SetResourcePair(gain, false);
}

void ResourceGains::ShowBuildingResourceModifiedIconByIndex(TileIndex building, const Resources& changes) {
    const Building* shown = _scene.Need<Buildings>().Find(building);
    if (!shown || !IsNear(shown->Position())) return;
    float delay = 0, height = shown->Height();
    size_t line = changes.size();  // Counts down: the first number is at the top, because it rises first.
    const bool hasButtons = _scene.Get<BuildingSelection>().Selected() == shown;
    if (hasButtons) {
        height += SelectedBuilding::ButtonsOverRoof;
        line += LinesOfButtons;
    }
    for (const ResourceKeyPair& change : changes) {
        PopUp(change, {*shown, shown->Position()}, height, delay, --line);
        delay += SecondsBetweenNumbers;
    }
}

void ResourceGains::ShowResourceModifiedIconByIndex(TileIndex tile, const ResourceKeyPair& change, float height) {
    PopUp(change, MapAlgorithms::GetTilePositionByTileIndex(tile), height, 0);
}

void ResourceGains::ShowResourceModifiedIconOnScreenCenter(const ResourceKeyPair& change, float height) {
    PopUp(change, ViewCenter(), height, 0);
}

void ResourceGains::PopUp(const ResourceKeyPair& change, const IconAnchor& anchor, float height, float delay,
                          size_t line) {
    const Ref<Object> number =
        _scene.Need<Templates>().Instantiate("res_modified_view", _scene.Get<SceneIconSystem>().IconHolder());
    UIResourceModifiedView& view = *number->Get<UIResourceModifiedView>();
    view.SetResourceEnable(true);
    view.moving_holder->SetAnchoredPosition({0, LineHeight * float(line)});
    view.SetResourcePair(change, anchor, {0, height, 0}, delay);
}

/*
 * Shows a name tag and the operation buttons when a building is selected, and takes both away when
 * the selection ends. A press beside the building or the end of the game does not hide them
 * directly but tells BuildingSelection to select nothing; the clean-up belongs to Hide, which runs
 * on the unselected event. The tag of the name is kept between the two events, because Hide needs
 * it to remove the right icon.
 */
#include "view/hud/building/selected_building.h"

#include "sim/building/building_controller.h"
#include "sim/building/building_events.h"
#include "sim/building/building_model.h"
#include "sim/data/localization.h"
#include "sim/match/match_view.h"
#include "sim/units/soldiers/soldier_controller.h"
#include "view/building/building_selection.h"
#include "view/building/buildings.h"
#include "view/guide/guide_events.h"
#include "view/hud/building/building_operation_view.h"
#include "view/hud/building/ui_building_name.h"
#include "view/texts/descriptions.h"
#include "view/ui/framework/screens/back_key.h"
#include "view/ui/framework/screens/panel_system.h"
#include "view/ui/framework/screens/ui_view_system.h"
#include "view/ui/widgets/followers/scene_icon_system.h"

SelectedBuilding::SelectedBuilding(Scope& scene) : _scene(scene) {
    auto& events = scene.Need<EventBus>();
    events.Listen<ON_BUILDING_SELECTED>(*this, [this](const BuildingDao& building) { Show(building); });
    events.Listen<ON_BUILDING_UNSELECTED>(*this, [this](const BuildingDao& building) { Hide(building); });
    events.Listen<ON_GAME_OVER>(*this,
                                [&scene](const GameOverArg&) { scene.Get<BuildingSelection>().Select(nullptr); });
}

void SelectedBuilding::ShowRebuildView(const BuildingDao& building) {
    ShowView<BuildingRebuildView>("building_rebuild_view", building);
}

void SelectedBuilding::Show(const BuildingDao& record) {
    const Building* building = _scene.Need<Buildings>().Find(record.index);
    // A record without a building in the scene has nothing to hang the name or the buttons on.
    if (!building) return;
    // The building is the key of this listener, and Hide erases it by the same key.
    _scene.Need<BackKey>().pressedBeside.Listen(*building,  // The listener ends with the building.
                                                [&scene = _scene] { scene.Get<BuildingSelection>().Select(nullptr); });
    ShowBuildingName(*building, record);
    // After the game is over a building can still show its name, but no buttons.
    if (!_scene.Need<PanelSystem>().GameOver) ShowView<BuildingOperationView>("building_operation_view", record);
}

void SelectedBuilding::Hide(const BuildingDao& record) {
    // The building may already be gone, for example when it was destroyed while selected. Its
    // listener has then ended with it, but the name and the buttons must still be removed.
    if (const Building* building = _scene.Need<Buildings>().Find(record.index))
        _scene.Need<BackKey>().pressedBeside.Erase(*building);
    _scene.Get<SceneIconSystem>().RemoveSceneFollowerByTag(_buildingNameTagId);
    _scene.Need<UIViewSystem>().HideUIView(typeid(BuildingOperationView));
}

void SelectedBuilding::ShowBuildingName(const Building& building, const BuildingDao& record) {
    const auto& match = _scene.Need<MatchView>();
    const std::string& key = record.config->key;
    const DefenceTowerDao* tower = match.Read<SoldierController>().GetDefenceTowerDaoByKey(key, record.player_id);
    // The name sits slightly below the roof and the buttons well above it, so they do not overlap:
    // for a height of 3 the offsets are 2.6 and 4.7.
    const Vector3 below = {0, building.Height() - 0.4f, 0};
    const auto name =
        _scene.Get<SceneIconSystem>().Show<UIBuildingName>("building_name", {building, building.Position()}, below);
    name.view->SetName(_scene.Need<Localization>().GetBuildingNameByKey(key));
    name.view->SetLevel(Descriptions(_scene).GetLevelStarsByBuildingKey(key, tower));
    name.view->SetBuildPriority(match.Read<BuildingController>().GetWorkerPriority(record.index));
    _buildingNameTagId = name.tag;
}

// Works for view types that have InitWithBuildingDao and whose object carries a UISceneFollower.
template <typename View>
void SelectedBuilding::ShowView(const char* key, const BuildingDao& record) {
    const Building* building = _scene.Need<Buildings>().Find(record.index);
    const auto view = building ? _scene.Need<UIViewSystem>().ShowUIView<View>(key) : Ref<View>();
    // The view is null if the building was not found or the view could not be shown. The building
    // is used below this line only because a valid view implies that it was found.
    if (!view) return;
    const Vector3 above = {0, building->Height() + ButtonsOverRoof, 0};
    view->GetObject().template Get<UISceneFollower>()->HangOver({*building, building->Position()}, above);
    view->InitWithBuildingDao(record);
}

/*
 * Gives guide steps one place from which to read the match and act on its screen. The constructor
 * collects the services of the scene, and most methods are thin calls to them. Some keep state
 * between calls: the two camera locks, the panels hidden behind the settings, and whether an
 * instruction was interrupted. StandBackForSettings and KeepAskingFor compare the present with
 * that state, so they have to be called repeatedly to notice a change.
 */
#include "view/lessons/guide_stage.h"

#include "engine/object/scenes.h"
#include "engine/ui/core/canvases.h"
#include "sim/building/building_model.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/ecs/enemies/enemy_alert_system.h"
#include "sim/map/map_algorithms.h"
#include "sim/map/map_model.h"
#include "view/hud/placing/building_placement.h"
#include "view/hud/placing/placing_events.h"
#include "view/panels/choices/level_up_panel_base.h"
#include "view/panels/dialogs/guide_dialog_panel.h"
#include "view/panels/settings/internal_settings_panel.h"
#include "view/ui/widgets/followers/ui_scene_follower.h"

namespace {

// The component of the object, or of its nearest parent that has one.
template <typename T>
Ref<T> FindAbove(Ref<Object> object) {
    while (object && !object->Get<T>()) object = object->Parent();
    return object ? object->Get<T>() : Ref<T>();
}

}  // namespace

// The paths have to match the names in the canvas exactly, including their odd spellings. The last
// two are dereferenced at once for their Button, so those objects must exist, while the others are
// only stored.
GuideHud::GuideHud(const Object& canvas)
    : IconHolder(canvas.Child("Icons")),
      PanelHolder(canvas.Child("panels")),
      BuildButton(canvas.Child("BottomBtnHolder/MainBtnList/HorizontalContent/BuildBtn")),
      ResourceUI(canvas.Child("ResourcePanel")),
      CrazyButton(canvas.Child("BottomBtnHolder/CrazyBtn")),
      SoldierOperationUI(canvas.Child("BottomBtnHolder/SoldierGroup")),
      TimeControlUI(canvas.Child("GameControlPanel")),
      MilitaryButton(canvas.Child("BottomBtnHolder/MainBtnList/HorizontalContent/MillitaryBtn")),
      ResearchButton(canvas.Child("BottomBtnHolder/MainBtnList/ResearchBtnHolder/ResearchBtn")),
      MiniMap(canvas.Child("minMapContainer")),
      RedArea(canvas.Child("red_areas")),
      TimelineUI(canvas.Child("SeriousPromoptionPanel/TimeLinePanel")),
      LeftSwitcherBtnRoot(canvas.Child("SeriousPromoptionPanel/Switcher/head/btn_holder")),
      GameInfoButton(canvas.Child("minMapContainer/map/info_btn")),
      Experience(canvas.Child("BottomBtnHolder/MainBtnList/experience")),
      PauseTimeButton(canvas.Child("GameControlPanel/timeControl/playBtn")->Get<Button>()),
      ScaleTimeButton(canvas.Child("GameControlPanel/timeControl/scaleBtn")->Get<Button>()) {}

// Members are initialised in the order of their declaration, so panels must stay declared before
// hud, which reads it.
GuideStage::GuideStage(Scope& scene)
    : scene(scene),
      match(scene.Need<MatchView>()),
      guide(scene.Get<GuideSystem>()),
      events(scene.Need<EventBus>()),
      tweens(scene.Need<Tweens>()),
      camera(scene.Need<CameraHolder>()),
      panels(scene.Need<PanelSystem>()),
      views(scene.Need<UIViewSystem>()),
      hands(scene.Need<PlayerHands>()),
      hud(panels.GetObject()) {}

Ref<Object> GuideStage::Town() const { return scene.Need<Scenes>().Root(); }

TileIndex GuideStage::CenterTile() const { return match.Read<MapModel>().GetHeadquarterIndices().front(); }

void GuideStage::LockMoving(bool locked) {
    // Only a change is passed on. Two calls with true lock the camera once, so a single false
    // releases it, and a false without an earlier true does nothing.
    if (std::exchange(_holdsMoving, locked) != locked) camera.LockMoving.SetLocked(locked);
}

void GuideStage::LockCamera(bool locked) {
    // Has its own flag, apart from the one of LockMoving, so releasing one of the two leaves the
    // other's request in place.
    if (std::exchange(_holdsCamera, locked) == locked) return;
    for (RCLock* lock : {&camera.LockMoving, &camera.LockRotation, &camera.LockCameraDistance}) lock->SetLocked(locked);
}

void GuideStage::Grant(const std::vector<ResourceKeyPair>& resources) {
    GrantResources grant;
    for (const ResourceKeyPair& resource : resources) {
        // Steps name resources by key, but the match wants ids. A key without a row in the local
        // player's tables is skipped, and the rest is still granted.
        const ResourceConfig* row = match.Read<MatchTables>().Of(LocalPlayer).Get<ResourceConfig>().Find(resource.key);
        if (row) grant.resourceList.push_back({row->id, resource.count});
    }
    match.Send(std::move(grant));
}

const BuildingDao* GuideStage::BuildingAt(TileIndex tile) const {
    return match.Read<BuildingModel>().GetBuildingDaoByIndex(tile);
}

bool GuideStage::Stands(std::string_view building, TileIndex tile) const {
    const BuildingDao* there = BuildingAt(tile);
    return there && there->config->key == building;
}

Ref<BuildingPlaceHolder> GuideStage::PlaceHolder() const { return scene.Need<BuildingPlacement>().PlaceHolder(); }

int GuideStage::EnemyCount() const { return match.Read<EnemyAlertSystem>().GetEnemyCount(); }

std::optional<TileIndex> GuideStage::EnemyHintTile() const {
    const Ref<GuideMark> mark = guide.GetGuideUIMark(GuideMarkType::EnemyHint);
    // The position is held by a follower on the mark or on one of its parents. Without a mark or a
    // follower there is no tile.
    const auto follower = mark ? FindAbove<UISceneFollower>(mark->GetObject()) : Ref<UISceneFollower>();
    if (!follower) return {};
    return MapAlgorithms::GetTileIndexByPosition(follower->constantPos);
}

void GuideStage::CloseWhatIsOpen() {
    events.Dispatch<ON_CANCEL_BUILD_BUILDING>();
    panels.PopPanel();
    views.HideAllMutexUIView();
}

void GuideStage::Uncover(const GuideMark& mark) const {
    using enum GuideMarkType;
    const bool isMainButton =
        mark.markType == BuildingButton || mark.markType == MilitaryButton || mark.markType == ResearchButton;
    // A placement in progress is cancelled only for the three main buttons, so a mark that belongs
    // to the placement itself keeps it.
    if (isMainButton && PlaceHolder()) events.Dispatch<ON_CANCEL_BUILD_BUILDING>();
    panels.CloseAbove(mark.GetObject());
    if (!mark.GetObject().IsActive()) {  // Deselects the card that hides the mark.
        if (const auto hand = scene.Need<Scenes>().Find<LevelUpPanelBase>()) hand->OnSelectLab(-1);
    }
    // Closes a view in front of the mark.
    const Vector2 middle = mark.GetObject().Get<RectTransform>()->WorldRect().Center();
    // Runs after the steps above, so the ray meets what is still in front. The view that contains
    // the mark itself is spared, as closing it would take the mark away.
    const auto view = FindAbove<UIViewBase>(scene.Need<Canvases>().Raycast(middle));
    if (view && view->clickClose && view != FindAbove<UIViewBase>(mark.GetObject())) view->Close();
}

bool GuideStage::StandBackForSettings() {
    const bool isAway = panels.IsPanelVisible(typeid(InternalSettingsPanel));
    // _hidden also tells whether the panels were already hidden. Without the test for empty, a
    // second call would save the zero scales as the former ones, and the panels would stay
    // invisible.
    if (isAway && _hidden.empty()) {
        for (const Ref<Object>& shown : hud.PanelHolder->Children()) {
            if (shown->Get<InternalSettingsPanel>()) continue;
            _hidden.emplace_back(shown, shown->LocalScale());
            // A zero scale hides the panel but leaves it active.
            shown->SetLocalScale({});
        }
    } else if (!isAway) {
        // Empties the list before restoring, so that the next opening starts afresh. A panel may
        // have been destroyed in the meantime, hence the check of each reference.
        for (const auto& [shown, scale] : std::exchange(_hidden, {})) {
            if (shown) shown->SetLocalScale(scale);
        }
    }
    return isAway;
}

void GuideStage::Say(const std::vector<std::string>& keys) const {
    ShowGuideDialogByLocalizationKeys(scene, keys, portrait, true);
}
void GuideStage::AskFor(const std::string& key) const {
    ShowGuideDialogByLocalizationKeys(scene, {key}, portrait, false);
}
// In a lesson, shows the instruction whenever no panel is open. In other matches, only shows it again after a panel has
// replaced it.
void GuideStage::KeepAskingFor(const std::string& key) {
    // Keeps the previous answer of IsTalking and stores the new one, so the moment when the dialog
    // disappears can be seen.
    const bool hasPanel = panels.CurrentHasPanelShow(), wasTalking = std::exchange(_wasTalking, IsTalking());
    if (hasPanel) {
        // If the dialog was there in the last call and another panel is there now, this becomes
        // true, and it stays true while that panel is open. Once no panel is left, the instruction
        // is shown again, and the next call that sees the dialog resets this to false. A dialog
        // that closes with no panel after it does not count as interrupted.
        _isInterrupted = !_wasTalking && (wasTalking || _isInterrupted);
    } else if (guide.IsInGuideScene() || (_isInterrupted && !views.IsInBuildOrModifyState())) {
        AskFor(key);
    }
}
bool GuideStage::IsTalking() const { return panels.IsPanelVisible(typeid(GuideDialogPanel)); }
void GuideStage::StopTalking() const {
    // PopPanel is not tied to the dialog, so without the check it could close some other panel.
    if (IsTalking()) panels.PopPanel();
}

#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/scope.h"
#include "engine/event/event_bus.h"
#include "engine/motion/tweens.h"
#include "engine/object/object.h"
#include "engine/ui/controls/button.h"
#include "sim/map/map_algorithms.h"
#include "sim/match/match_view.h"
#include "view/guide/guide_system.h"
#include "view/hud/placing/building_place_holder.h"
#include "view/ui/framework/camera/camera_holder.h"
#include "view/ui/framework/screens/panel_system.h"
#include "view/ui/framework/screens/player_hands.h"
#include "view/ui/framework/screens/ui_view_system.h"

struct BuildingDao;
struct ResourceKeyPair;

struct GuideHud {
    explicit GuideHud(const Object& canvas);

    Ref<Object> IconHolder, PanelHolder;  // Objects added to PanelHolder are in front of open panels.
    Ref<Object> BuildButton, ResourceUI, CrazyButton, SoldierOperationUI, TimeControlUI, MilitaryButton, ResearchButton;
    Ref<Object> MiniMap, RedArea, TimelineUI, LeftSwitcherBtnRoot, GameInfoButton, Experience;
    Ref<Button> PauseTimeButton, ScaleTimeButton;
};

// What the steps of a guide need: the match, its screen, and operations on both.
class GuideStage {
public:
    explicit GuideStage(Scope& scene);

    Scope& scene;
    MatchView& match;
    GuideSystem& guide;
    EventBus& events;
    Tweens& tweens;
    CameraHolder& camera;
    PanelSystem& panels;
    UIViewSystem& views;
    const PlayerHands& hands;
    const GuideHud hud;
    Ref<Object> enemyAttackHint;                   // The lesson's own arrow towards the enemies. Can be null.
    std::string_view portrait = "guide_portrait";  // The speaker's picture.

    Ref<Object> Town() const;  // The parent for things on the ground.
    TileIndex CenterTile() const;
    static Vector3 PositionOf(TileIndex tile) { return MapAlgorithms::GetTilePositionByTileIndex(tile); }
    void FocusOn(TileIndex tile) const { camera.ForcedCameraFocusOn(PositionOf(tile), true); }

    // Locks or releases the view. One release is enough, however often it was locked.
    void LockMoving(bool locked);
    void LockCamera(bool locked);  // Also locks rotation and distance.

    void Grant(const std::vector<ResourceKeyPair>& resources);

    const BuildingDao* BuildingAt(TileIndex tile) const;  // Null if no building has its middle there.
    bool Stands(std::string_view building, TileIndex tile) const;
    Ref<BuildingPlaceHolder> PlaceHolder() const;  // Can be null.
    int EnemyCount() const;
    std::optional<TileIndex> EnemyHintTile() const;  // The tile to which the warning of enemies points.

    // Closes what covers or hides the mark.
    void Uncover(const GuideMark& mark) const;
    void CloseWhatIsOpen();  // Closes the front panel and most views, and cancels a placement.

    // Hides the other panels while the settings are open. Returns whether the settings are open.
    bool StandBackForSettings();

    // Shows the guide's texts one after the other, until the player has read them.
    void Say(const std::vector<std::string>& keys) const;
    void AskFor(const std::string& key) const;  // Shows an instruction. Taps beside it still work.
    // Call it each frame. Shows the instruction again after a panel closes.
    void KeepAskingFor(const std::string& key);
    bool IsTalking() const;
    void StopTalking() const;

private:
    bool _holdsMoving = false, _holdsCamera = false;
    bool _wasTalking = false, _isInterrupted = false;
    // The panels that are hidden while the settings are open, with their former scales.
    std::vector<std::pair<Ref<Object>, Vector3>> _hidden;
};

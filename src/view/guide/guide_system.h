#pragma once

#include <map>
#include <set>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/owner.h"
#include "engine/object/ref.h"
#include "sim/math/vectord.h"
#include "view/guide/guide_mark.h"
#include "view/ui/framework/camera/rc_lock.h"

class MatchView;

class GuideStepLimits {
public:
    virtual ~GuideStepLimits() = default;
    virtual bool IsBuildingStep() const = 0;
    virtual bool CanBuildAt(std::string_view building, TileIndex index) const = 0;
    virtual bool CanBuildWall(std::span<const TileIndex> pieces) const = 0;
    virtual TileIndex TileUnlockTarget() const = 0;  // NoTile when there is none.
};

// What a lesson allows, and the elements that it can point at: scene.Get<GuideSystem>().
// Outside lessons and replays, everything is allowed.
class GuideSystem : public Owner {
public:
    static constexpr TileIndex NoTile = {-1, 0};

    explicit GuideSystem(Scope& scene);

    // While a guide only gives hints, IsGuideSystemWorking is true and IsInGuideScene is false.
    bool IsGuideSystemWorking() const { return isWorking; }
    bool IsInGuideScene() const { return isWorking && EnableUpdate; }
    bool isWorking = false;
    bool EnableUpdate = true;

    bool CanUnlockTile() const { return Allows(OpenTileUnlock); }
    bool CanDoNormalLevelUp() const { return Allows(OpenNormalLevelUp); }
    bool CanDoSoldierLevelUp() const { return Allows(OpenSoldierLevelUp); }
    bool CanBossTalk() const { return Allows(OpenBossTalk); }
    bool CanShowSystemIntro() const { return Allows(OpenSystemIntro); }
    bool EnableIssueDetect() const { return !IsInGuideScene() || OpenIssueDetect; }
    bool EnableBuildingDelete() const { return Allows(CanDeleteBuilding); }
    bool EnableBuildingRepair() const { return Allows(CanRepairBuilding); }
    bool EnableFreeBuilding() const { return Allows(CanAddFreeBuilding); }
    bool CanUpgradeBuilding() const { return Allows(EnableBuildingUpgrade); }
    bool CanBuild(const std::string& building) const {
        return !IsInGuideScene() || !ControlBuildingList || BuildingKeyList.contains(building);
    }

    bool EnableConfirmBhp() const { return !isWorking || CanConfirmBph; }
    bool EnableCancelBhp() const { return !isWorking || CanCancelBph; }
    bool IsExistBuildPositionLimit(std::string_view building, TileIndex index) const;
    bool IsBuildingWantedAt(std::string_view building, TileIndex index) const;  // False without a lesson.
    bool CanShowBuildingFailedReason() const;
    bool CanBuildWall(std::span<const TileIndex> pieces) const;
    TileIndex GetTileUnlockGuideTarget() const;

    // The rules during a lesson.
    bool OpenTileUnlock = false, OpenNormalLevelUp = false, OpenSoldierLevelUp = false, OpenBossTalk = false;
    bool OpenSystemIntro = false, OpenIssueDetect = false;
    bool CanDeleteBuilding = false, CanRepairBuilding = true, CanAddFreeBuilding = false, EnableBuildingUpgrade = false;
    bool CanConfirmBph = true, CanCancelBph = true;
    bool EnableAutoFindNextBuildingPlace = true;  // Offers the next place after a new building.
    bool AutoCloseBphAfterConfirm = false;
    bool ControlBuildingPosition = true, ControlBuildingList = false;
    std::set<std::string> BuildingKeyList;
    std::string BuildingConfirmViewHints;     // Shown while a building is placed.
    const GuideStepLimits* limits = nullptr;  // Null without a lesson.

    RCLock LockGuideStep;  // While it is held, the lesson waits.

    // The newest living mark of that type, or null.
    Ref<GuideMark> GetGuideUIMark(GuideMarkType type) const;

private:
    bool Allows(bool flag) const;

    const MatchView* _match;  // Null in the menu.
    std::map<GuideMarkType, std::vector<Ref<GuideMark>>> _guideMarkDict;
};

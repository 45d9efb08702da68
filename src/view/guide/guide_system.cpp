#include "view/guide/guide_system.h"

#include "engine/base/scope.h"
#include "sim/match/match_view.h"
#include "view/guide/guide_events.h"

GuideSystem::GuideSystem(Scope& scene) : _match(scene.Find<MatchView>()) {
    const auto* setup = _match ? &_match->Read<MatchSetup>() : nullptr;
    if (setup && !setup->lesson.guide.empty() && !setup->isPlayBack) {
        isWorking = true;
        EnableUpdate = setup->lesson.inLesson;
    }
    auto& events = scene.Need<EventBus>();
    events.Listen<ON_ADD_GUIDE_MARK>(*this,
                                     [this](GuideMark& mark) { _guideMarkDict[mark.markType].emplace_back(mark); });
    events.Listen<ON_REMOVE_GUIDE_MARK>(
        *this, [this](GuideMark& mark) { std::erase(_guideMarkDict[mark.markType], Ref<GuideMark>(mark)); });
}

bool GuideSystem::Allows(bool flag) const { return IsInGuideScene() ? flag : !_match || !_match->IsPlayBack(); }

bool GuideSystem::IsExistBuildPositionLimit(std::string_view building, TileIndex index) const {
    return IsInGuideScene() && ControlBuildingPosition && limits && !limits->CanBuildAt(building, index);
}

bool GuideSystem::IsBuildingWantedAt(std::string_view building, TileIndex index) const {
    return IsInGuideScene() && limits && limits->CanBuildAt(building, index);
}

bool GuideSystem::CanShowBuildingFailedReason() const {
    return !IsInGuideScene() || !limits || limits->IsBuildingStep();
}

bool GuideSystem::CanBuildWall(std::span<const TileIndex> pieces) const {
    return !IsInGuideScene() || !limits || limits->CanBuildWall(pieces);
}

TileIndex GuideSystem::GetTileUnlockGuideTarget() const {
    return IsInGuideScene() && limits ? limits->TileUnlockTarget() : NoTile;
}

Ref<GuideMark> GuideSystem::GetGuideUIMark(GuideMarkType type) const {
    const auto marks = _guideMarkDict.find(type);
    return marks == _guideMarkDict.end() || marks->second.empty() ? Ref<GuideMark>() : marks->second.back();
}

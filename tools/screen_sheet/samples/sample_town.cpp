#include "screen_sheet/samples/sample_town.h"

#include "engine/ui/core/image.h"
#include "sim/building/building_model.h"
#include "sim/data/localization.h"
#include "sim/match/match_view.h"
#include "sim/units/soldiers/defence_towers.h"
#include "sim/units/soldiers/soldier_groups.h"
#include "sim/units/soldiers/soldier_model.h"
#include "view/scenes/match_runner.h"
#include "view/ui/framework/camera/camera_util.h"
#include "view/ui/widgets/followers/ui_scene_follower.h"

Vector3 MiddleOfTown(Object& screen) {
    const CameraUtil& camera = screen.GetScope().Get<CameraUtil>();
    return camera.GetScreenWorldPosition(camera.ScreenSize() / 2, 1);
}

std::string TextOf(Object& screen, std::string_view key, const Localization::Arguments& arguments) {
    return screen.GetScope().Need<Localization>().Translate(key, arguments);
}

const BuildingDao& HallOf(Object& screen) {
    return *screen.GetScope().Need<MatchView>().Read<BuildingModel>().GetHeadquarter(LocalPlayer);
}

void HangOverHall(Object& screen) {
    screen.Get<UISceneFollower>()->HangOver(HallOf(screen).GetBuildingPos().ToVector3(), {0, 2, 0});
}

void Darken(const Object& panel) {
    Object& cover = *panel.Parent()->AddChild("cover");
    cover.SetSiblingIndex(0);
    cover.Add<Image>()->SetThemeColor("cover");
}

Match& RaiseArmy(const Object& panel) {
    Match& match = panel.GetScope().Need<HostedMatch>().match;
    const int64_t player = match.Need<MatchSetup>().localPlayerId;
    if (!match.Need<SoldierModel>().GetPlayerSoldierGroupList().empty()) return match;
    for (const int group : {1, 4}) match.Need<SoldierGroups>().AddSoldierGroup(group, 0, player);
    match.Need<DefenceTowers>().AddDefenceTower("arrow_tower", player);
    return match;
}

const EndlessSavingDao& LongRun() {
    static const EndlessSavingDao run = {.MoneyCount = 52,
                                         .ActiveBuffs = {{0, ""}, {3, ""}, {9, ""}, {14, ""}, {17, ""}},
                                         .BuffSelections = {{{1, ""}, true}, {{13, ""}, false}, {{18, ""}, false}},
                                         .CurrentLevel = 6,
                                         .KillCount = 4120};
    return run;
}

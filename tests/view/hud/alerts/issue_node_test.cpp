#include <gmock/gmock.h>

#include "sim/building/building_events.h"
#include "sim/data/localization.h"
#include "sim/ecs/enemies/enemy_spawner_system.h"
#include "sim/match/match_view.h"
#include "sim/units/progress/level_up_model.h"
#include "sim/units/progress/level_up_requests.h"
#include "sim/units/soldiers/soldier_groups.h"
#include "sim/units/soldiers/soldier_model.h"
#include "support/expected_log.h"
#include "view/hud/alerts/alert_animations.h"
#include "view/hud/alerts/issue_node.h"
#include "view/hud/army/battle_group_detail_view.h"
#include "view/hud/building/building_info_panel.h"
#include "view/test_room_scene.h"
#include "view/test_town_scene.h"
#include "view/texts/language_setting.h"
#include "view/ui/framework/camera/camera_holder.h"
#include "view/ui/framework/screens/panel_system.h"
#include "view/ui/framework/screens/ui_view_system.h"

namespace issue_node_test {

TEST(Issues, CountWhatIsLeftOfTheHall) {
    TestTownScene town{{.seed = 1, .lesson = {.enemiesCome = false}}};
    BuildingDao& hall = *town.buildings.GetHeadquarter(Everybody);
    for (const int percent : {99, 87, 4}) {
        hall.health = hall.MaxHealth() * percent / 100;
        town.Scene().Need<EventBus>().Ask<ON_BUILDING_HURT>({.index = hall.index});
        town.Seconds(0.3);
        EXPECT_THAT(town.Named<Label>("issue_node/text").ParsedText(), testing::HasSubstr(std::to_string(percent)));
    }
    town.Seconds(2);
    EXPECT_TRUE(town.Named("issue_node").IsActive()) << "a single enemy strikes less than once a second";
    hall.health = hall.MaxHealth();
    town.Seconds(1);
    EXPECT_FALSE(town.Named("issue_node").IsActive()) << "nobody is left there";
}

TEST(Issues, ATapOnTheAlarmLeadsToTheHall) {
    TestTownScene town;
    BuildingDao& attacked = *town.buildings.GetHeadquarter(Everybody);
    attacked.health -= 1;
    const TileIndex hall = attacked.index, house = town.Add("house_0", {9, 0}).index;
    const auto& camera = town.Scene().Need<CameraHolder>().GetObject();
    for (int tap = 0; tap < 2; ++tap) {
        for (const TileIndex hit : {hall, house}) town.Scene().Need<EventBus>().Ask<ON_BUILDING_HURT>({.index = hit});
        town.Seconds(0.3);
        EXPECT_TRUE(town.Named("issue_node/alarm").IsActive());
        town.Scene().Need<CameraHolder>().ForcedCameraFocusOn({150, 1, 150}, false);
        town.Tap("issue_node");
        town.Seconds(0.4);
        EXPECT_LT(Distance(camera.Position(), MapAlgorithms::GetTilePositionByTileIndex(hall)), 2);
    }
}

TEST(Issues, NoPanelKeepsTheAlarmFromThePlayer) {
    TestTownScene town{{.seed = 1, .lesson = {.enemiesCome = false}}};
    BuildingDao& hall = *town.buildings.GetHeadquarter(Everybody);
    hall.health = hall.MaxHealth() / 2;
    const auto strike = [&] {
        town.Scene().Need<EventBus>().Ask<ON_BUILDING_HURT>({.index = hall.index});
        town.Seconds(2);
    };
    const Object& sign = town.Named("hall_alarm");
    const auto isInList = [&] { return town.Named<RectTransform>("issues/issue_node").State().opacity > 0; };
    strike();
    EXPECT_FALSE(sign.IsActive()) << "the list says it";
    EXPECT_TRUE(isInList());

    town.match.Need<SoldierGroups>().AddSoldierGroup(0, 0, LocalPlayer);
    ShowBattleGroupDetailView(town.Scene(), *town.match.Need<SoldierModel>().GetPlayerSoldierGroupList()[0]);
    strike();
    EXPECT_TRUE(sign.IsActive());
    EXPECT_FALSE(isInList()) << "half of it would show";
    EXPECT_THAT(town.Named<Label>("hall_alarm/text").ParsedText(), testing::HasSubstr("50"));
    for (const char* part : {"battle_group_detail_view/window", "window/close", "enemy_prompt", "TimeLinePanel"})
        EXPECT_TRUE(Intersection(town.RectOf("hall_alarm"), town.RectOf(part)).IsEmpty()) << part;
    town.Tap("battle_group_detail_view/window/close");
    strike();
    EXPECT_FALSE(sign.IsActive());
    EXPECT_TRUE(isInList());

    auto& panels = town.Scene().Need<PanelSystem>();
    panels.Show<BuildingInfoPanel>("building_info_panel")->InitByBuildingDao(hall.index);  // Hides the issue list.
    strike();
    EXPECT_TRUE(sign.IsActive());
    panels.PopPanel();
    hall.health = hall.MaxHealth();
    town.Seconds(1);
    EXPECT_FALSE(sign.IsActive());
}

TEST(Issues, NoTipKeepsTheAlarmFromThePlayer) {
    TestRoomScene game(GameMode::Cooperation);
    BuildingDao& hall = *game.GetMatch().Need<BuildingModel>().GetHeadquarter(1);
    hall.health = hall.MaxHealth() / 2;
    game.Play(1);
    game.Tap("TimeLinePanel/day");
    game.Scene().Need<EventBus>().Ask<ON_BUILDING_HURT>({.index = hall.index});
    game.Play(2);
    ASSERT_TRUE(game.IsShown("tool_tips_view"));
    ASSERT_TRUE(game.IsShown("hall_alarm"));
    EXPECT_TRUE(Intersection(game.RectOf("hall_alarm"), game.RectOf("tool_tips_view/Content/Text")).IsEmpty());
}

TEST(Issues, TheAlarmDoesNotLieOverTheResult) {
    TestTownScene town{{.seed = 1, .lesson = {.enemiesCome = false}}};
    BuildingDao& hall = *town.buildings.GetHeadquarter(Everybody);
    hall.health = hall.MaxHealth() / 2;
    town.match.Need<SoldierGroups>().AddSoldierGroup(0, 0, LocalPlayer);
    ShowBattleGroupDetailView(town.Scene(), *town.match.Need<SoldierModel>().GetPlayerSoldierGroupList()[0]);
    const auto isRung = [&] {
        town.Scene().Need<EventBus>().Ask<ON_BUILDING_HURT>({.index = hall.index});
        town.Seconds(1);
        const Ref<Object> sign = town.app.Need<Scenes>().Find("hall_alarm");
        return sign && sign->IsActive();
    };
    EXPECT_TRUE(isRung());
    town.match.Need<EventBus>().Ask<SET_GAME_OVER>({.win = true});
    EXPECT_FALSE(isRung());
}

TEST(Issues, TheAlarmCoversNeitherTheTitleNorTheCardsOfAChoice) {
    TestTownScene town{{.seed = 1, .lesson = {.enemiesCome = false}}};
    BuildingDao& hall = *town.buildings.GetHeadquarter(Everybody);
    hall.health = hall.MaxHealth() - 1;
    town.match.Need<LevelUpModel>().AddExp(100);
    for (const char* language : {"english", "chinese"}) {
        town.app.Need<LanguageSetting>().Choose(language);
        ASSERT_TRUE(town.Scene().Need<MatchView>().LevelUps().OpenLabLevelUpPanel());
        for (const auto& [width, height] :
             {std::pair(1280, 720), {2400, 1080}, {1280, 800}, {1024, 720}, {1024, 768}}) {
            town.screen.Resize(width, height);
            town.Scene().Need<EventBus>().Ask<ON_BUILDING_HURT>({.index = hall.index});
            town.Seconds(2);
            ASSERT_TRUE(town.Named("hall_alarm").IsActive());
            const Rect sign = town.RectOf("hall_alarm");
            for (const char* part : {"lab_level_up_panel/ribbon", "lab_level_up_panel/hand"})
                EXPECT_TRUE(Intersection(sign, town.RectOf(part)).IsEmpty())
                    << part << " at " << width << "x" << height;
        }
        town.Scene().Need<PanelSystem>().PopPanel();
        town.Seconds(8);  // The alarm has to end first.
    }
}

TEST(Issues, NameTheSoldiersWhoStandIdleWhileTheHallFalls) {
    TestTownScene town{{.seed = 1, .lesson = {.enemiesCome = false}}};
    BuildingDao& hall = *town.buildings.GetHeadquarter(Everybody);
    hall.health -= 1;
    town.match.Need<SoldierGroups>().AddSoldierGroup(0, 0, LocalPlayer);
    const auto strike = [&](int seconds) {
        for (int second = 0; second < seconds; ++second) {
            town.Scene().Need<EventBus>().Ask<ON_BUILDING_HURT>({.index = hall.index});
            town.Seconds(1);
        }
    };
    const SoldierGroupDao& group = *town.match.Need<SoldierModel>().GetPlayerSoldierGroupList()[0];
    const auto& texts = town.app.Need<Localization>();
    const std::string line =
        texts.GetLocalizedStr("game_issue_idle_group", {texts.GetLocalizedStr("soldier_name_" + group.Key())});
    const auto isTold = [&] {
        return std::ranges::any_of(town.app.Need<Scenes>().Root().GetAllWithin<IssueNode>(), [&](const auto& node) {
            return node->GetObject().IsActive() && node->text->ParsedText() == line;
        });
    };
    town.Seconds(3);
    strike(3);
    EXPECT_FALSE(isTold()) << "they may be between two enemies";
    strike(4);
    EXPECT_TRUE(isTold());
    for (int enemy = 0; enemy < 3; ++enemy) {
        town.match.Need<EnemySpawnerSystem>().SpawnEnemyById(
            {.Position = Standing(group.soldiers[0]->position), .Idle = true, .Direct = true});
    }
    strike(1);
    EXPECT_FALSE(isTold());
}

TEST(IssueAnimation, WarnsOfATemplateWithoutItsCover) {
    TestMatchScene game;
    Object& root = game.app.Need<Scenes>().Root();
    const ExpectedLog warning("动画脚本存在空引用");
    root.Add<SeriousPromoptionItemAnimation>()->PlayShowAnimation();
}

}  // namespace issue_node_test

#include "meta/meta_start.h"

#include "engine/object/scenes.h"
#include "engine/template/component_types.h"
#include "engine/template/handlers.h"
#include "meta/lessons/guide_finish_panel.h"
#include "meta/lessons/guide_intro_finish_panel.h"
#include "meta/lessons/lesson_roads.h"
#include "meta/menu/menu_page.h"
#include "meta/roads/game_scene_born_anim.h"
#include "meta/roads/loading_scene.h"
#include "meta/roads/loading_scene_matched.h"
#include "meta/roads/match_roads.h"
#include "meta/roads/menu_scene_anim.h"
#include "meta/screens/progress/function_unlock_panel.h"
#include "meta/screens/rooms/rooms_page.h"
#include "meta/screens/story/endless_page.h"
#include "meta/screens/story/lessons_page.h"
#include "meta/start/start_page.h"
#include "online/multiplayer/kcp_web_services.h"
#include "online/player/calls/user_remote_data_utils.h"

namespace {

void RegisterMetaComponents(ComponentTypes& components, Handlers& handlers) {
    components.Register<EndlessPage>("EndlessPage");
    components.Register<FunctionUnlockPanel>("FunctionUnlockPanel");
    handlers.Register("OnCloseBtnClicked", &FunctionUnlockPanel::OnCloseBtnClicked);
    components.Register<GameSceneBornAnim>("GameSceneBornAnim");
    components.Register<GuideFinishPanel>("GuideFinishPanel");
    handlers.Register("OnClickFinish", &GuideFinishPanel::OnClick);
    components.Register<GuideIntroFinishPanel>("GuideIntroFinishPanel");
    components.Register<LessonsPage>("LessonsPage");
    components.Register<LoadingScene>("LoadingScene");
    components.Register<LoadingSceneAnim>("LoadingSceneAnim");
    components.Register<LoadingSceneMatched>("LoadingSceneMatched");
    components.Register<MenuPage>("MenuPage");
    components.Register<MenuSceneAnim>("MenuSceneAnim");
    components.Register<PlayerCard>("PlayerCard");
    components.Register<RoomsButton>("RoomsButton");
    components.Register<RoomsPage>("RoomsPage");
    components.Register<StartPage>("StartPage");
    handlers.Register("OnClickAbandon", &EndlessPage::OnClickAbandon);
    handlers.Register("OnClickContinue", &MenuPage::OnClickContinue);
    handlers.Register("OnClickEndless", &MenuPage::OnClickEndless);
    handlers.Register("OnClickJoinRoom", &RoomsPage::OnClickJoinRoom);
    handlers.Register("OnClickLanguage", &MenuPage::OnClickLanguage);
    handlers.Register("OnClickLeave", &EndlessPage::OnClickLeave);
    handlers.Register("OnClickLeaveRoom", &RoomsPage::OnClickLeaveRoom);
    handlers.Register("OnClickMatch", &RoomsPage::OnClickMatch);
    handlers.Register("OnClickLessons", &MenuPage::OnClickLessons);
    handlers.Register("OnClickNext", &EndlessPage::OnClickNext);
    handlers.Register("OnClickOpenRoom", &RoomsPage::OnClickOpenRoom);
    handlers.Register("OnClickQuit", &MenuPage::OnClickQuit);
    handlers.Register("OnClickRooms", &RoomsButton::OnClickRooms);
    handlers.Register("OnClickStartRoom", &RoomsPage::OnClickStartRoom);
    handlers.Register("OnClickSkipSignIn", &StartPage::OnClickSkipSignIn);
    handlers.Register("OnContinueBtnClicked", &LoadingScene::OnContinueBtnClicked);
    handlers.Register("RefreshTips", &LoadingScene::RefreshTips);
}

}  // namespace

void StartMeta(Scope& app) {
    RegisterMetaComponents(app.Need<ComponentTypes>(), app.Need<Handlers>());
    DescribeStartScene(app.Need<Scenes>());
    DescribeMenuScene(app.Need<Scenes>());
    DescribeLoadingScene(app.Need<Scenes>());
    DescribeLoadingSceneMatched(app.Need<Scenes>());
    app.Make<KcpWebServices>(app);
    app.Make<MatchRoads>(app);
    app.Make<LessonRoads>(app);
    app.Make<UserRemoteDataUtils>(app);
}

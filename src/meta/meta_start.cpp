#include "meta/meta_start.h"

#include "engine/object/scenes.h"
#include "engine/template/component_types.h"
#include "engine/template/handlers.h"
#include "meta/lessons/guide_finish_panel.h"
#include "meta/lessons/guide_intro_finish_panel.h"
#include "meta/lessons/lesson_roads.h"
#include "meta/menu/endless_page.h"
#include "meta/menu/menu_page.h"
#include "meta/roads/game_scene_born_anim.h"
#include "meta/roads/loading_scene.h"
#include "meta/roads/match_roads.h"
#include "meta/roads/menu_scene_anim.h"
#include "online/player/user_remote_data_utils.h"

namespace {

void RegisterMetaComponents(ComponentTypes& components, Handlers& handlers) {
    components.Register<EndlessPage>("EndlessPage");
    components.Register<GameSceneBornAnim>("GameSceneBornAnim");
    components.Register<GuideFinishPanel>("GuideFinishPanel");
    handlers.Register("OnClickFinish", &GuideFinishPanel::OnClick);
    components.Register<GuideIntroFinishPanel>("GuideIntroFinishPanel");
    components.Register<LoadingScene>("LoadingScene");
    components.Register<LoadingSceneAnim>("LoadingSceneAnim");
    components.Register<MenuPage>("MenuPage");
    components.Register<MenuSceneAnim>("MenuSceneAnim");
    handlers.Register("OnClickAbandon", &EndlessPage::OnClickAbandon);
    handlers.Register("OnClickContinue", &MenuPage::OnClickContinue);
    handlers.Register("OnClickEndless", &MenuPage::OnClickEndless);
    handlers.Register("OnClickLanguage", &MenuPage::OnClickLanguage);
    handlers.Register("OnClickLeave", &EndlessPage::OnClickLeave);
    handlers.Register("OnClickNext", &EndlessPage::OnClickNext);
    handlers.Register("OnClickQuit", &MenuPage::OnClickQuit);
    handlers.Register("OnContinueBtnClicked", &LoadingScene::OnContinueBtnClicked);
    handlers.Register("RefreshTips", &LoadingScene::RefreshTips);
}

}  // namespace

void StartMeta(Scope& app) {
    RegisterMetaComponents(app.Need<ComponentTypes>(), app.Need<Handlers>());
    DescribeMenuScene(app.Need<Scenes>());
    DescribeLoadingScene(app.Need<Scenes>());
    app.Make<MatchRoads>(app);
    app.Make<LessonRoads>(app);
    app.Make<UserRemoteDataUtils>(app);
}

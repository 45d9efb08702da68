#include "meta/meta_start.h"

#include "engine/object/scenes.h"
#include "engine/template/register_all.h"
#include "meta/lessons/guide_finish_panel.h"
#include "meta/lessons/guide_intro_finish_panel.h"
#include "meta/lessons/lesson_roads.h"
#include "meta/menu/menu_scene.h"
#include "meta/meta_components.h"
#include "meta/roads/game_scene_born_anim.h"
#include "meta/roads/loading_scene.h"
#include "meta/roads/loading_scene_matched.h"
#include "meta/roads/match_roads.h"
#include "meta/roads/menu_scene_anim.h"
#include "meta/roads/player_card.h"
#include "meta/start/sign_in_road.h"
#include "meta/start/splash_scene.h"
#include "meta/start/start_game_scene.h"
#include "meta/windows/accounts/account_sdk_ui_facade.h"
#include "meta/windows/kit/vantor_common_ui_agent.h"
#include "meta/windows/pages/page_reader.h"
#include "meta/windows/payments/payment_panels.h"
#include "online/multiplayer/kcp_web_services.h"
#include "online/player/calls/user_remote_data_utils.h"

namespace {

void RegisterMetaComponents(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<GameSceneBornAnim, GuideFinishPanel, GuideIntroFinishPanel, LoadingScene, LoadingSceneAnim,
                LoadingSceneMatched, MenuSceneAnim, PlayerCard>(components, handlers);
    RegisterAccountWindows(components, handlers);
    RegisterCardsScreens(components, handlers);
    RegisterEndlessScreens(components, handlers);
    RegisterHeroesScreens(components, handlers);
    RegisterLettersScreens(components, handlers);
    RegisterLevelsScreens(components, handlers);
    RegisterMallScreens(components, handlers);
    RegisterMenu(components, handlers);
    RegisterPageWindows(components, handlers);
    RegisterPaymentWindows(components, handlers);
    RegisterPlayersScreens(components, handlers);
    RegisterPrivacyWindows(components, handlers);
    RegisterProgressScreens(components, handlers);
    RegisterRealNameWindows(components, handlers);
    RegisterRewardScreens(components, handlers);
    RegisterRoomsScreens(components, handlers);
    RegisterStartScreens(components, handlers);
    RegisterStoryScreens(components, handlers);
    RegisterWindows(components, handlers);
}

}  // namespace

void StartMeta(Scope& app) {
    RegisterMetaComponents(app.Need<ComponentTypes>(), app.Need<Handlers>());
    DescribeSplashScene(app.Need<Scenes>());
    DescribeStartScene(app.Need<Scenes>());
    DescribeMenuScene(app.Need<Scenes>());
    DescribeLoadingScene(app.Need<Scenes>());
    DescribeLoadingSceneMatched(app.Need<Scenes>());
    app.Make<VantorCommonUiAgent>(app);
    app.Lend<AccountScreens>(app.Make<AccountSdkUIFacade>(app));
    app.Make<PageReaderHost>(app);
    app.Make<PaymentPanels>(app);
    app.Make<KcpWebServices>(app);
    app.Make<MatchRoads>(app);
    app.Make<LessonRoads>(app);
    app.Make<SignInRoad>(app);
    app.Make<UserRemoteDataUtils>(app);
    OpenCardsScreens(app);
    OpenHeroesScreens(app);
    OpenLevelsScreens(app);
    OpenMallScreens(app);
    OpenPlayersScreens(app);
    OpenStoryScreens(app);
}

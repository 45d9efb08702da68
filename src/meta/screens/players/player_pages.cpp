#include "meta/meta_components.h"
#include "meta/screens/players/division_info_changed_panel.h"
#include "meta/screens/players/user_info_view.h"
#include "online/player/match_player.h"
#include "online/player/players/player_profile.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/framework/screens/ui_loading_scope.h"
#include "view/ui/widgets/menu_news.h"

namespace {

// Fetches a player's profile and shows it, unless the scene has changed meanwhile.
Task<> ShowProfile(PlayerProfile& own, Scope& app, int64_t playerId) {
    constexpr float LongestWait = 30;  // Seconds. The player's own profile may have to wait for earlier calls.
    auto& views = app.Need<EUIViewManager>();
    const Ref<Object> place = views.PanelHolder();
    const bool isSelf = own.User() && own.User()->PlayerId == playerId;
    CallOutcome<UserInfoOverall> found;
    {
        const UILoadingScope loading(app, LongestWait);
        found = co_await own.GetUserInfoOverallById(playerId);
    }
    if (found.Succeeded() && place) views.ShowUIView<UserInfoView>("user_info_view")->Show(found.reply, isSelf);
}

}  // namespace

void OpenPlayersScreens(Scope& app) {
    EventBus& bus = MenuBus(app);
    bus.Listen<SHOW_PLAYER>(app, [&app](PlayerIdArg& asked) {
        auto* own = PlayerScope(app).Find<PlayerProfile>();
        asked.isShown = own;
        if (own && !app.Need<EUIViewManager>().IsWaiting()) ShowProfile(*own, app, asked.playerId);
    });
    bus.Listen<SHOW_DIVISION_CHANGE>(app, [&app](DivisionChangeArg& change) {
        change.isShown = true;
        app.Need<EUIViewManager>().Show<DivisionInfoChangedPanel>("division_info_changed_panel", change.gainedScore,
                                                                  change.news);
    });
}

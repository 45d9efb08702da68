#include "meta/menu/menu_visit.h"

#include <charconv>
#include <utility>

#include "engine/screen/renderer.h"
#include "engine/task/main_thread.h"
#include "meta/menu/menu_guide_course.h"
#include "meta/menu/menu_pages.h"
#include "meta/screens/rooms/own_lobby.h"
#include "online/backend/game_client_event.h"
#include "online/backend/pandrel_service.h"
#include "online/backend/server_time_manager.h"
#include "online/loading/loading_manager.h"
#include "online/multiplayer/last_match.h"
#include "online/multiplayer/room_lobby.h"
#include "online/platform/kit/log/analytics.h"
#include "online/player/calls/user_remote_data_utils.h"
#include "online/player/letters/mail_manager.h"
#include "online/player/match_player.h"
#include "online/player/player_account.h"
#include "online/player/players/user_division.h"
#include "online/player/rewards/user_attendance_manager.h"
#include "sim/core/consts.h"
#include "sim/data/localization.h"
#include "sim/data/lookups/account_rules.h"
#include "sim/data/tables/configurator.h"
#include "view/ui/framework/screens/ui_loading_scope.h"
#include "view/ui/framework/screens/unasked_screens.h"

namespace {

using Key = UserRemoteDataUtils::Key;

UnaskedScreens& Unasked(Scope& scope) { return scope.Need<App>().Get<UnaskedScreens>(); }

// True if the player can take a daily gift and has not opened the gifts today. False until the menu's guide has come to
// the gifts.
bool IsAttendanceDue(Scope& player) {
    const auto& attendance = player.Need<UserAttendanceManager>();
    const auto& remote = player.Need<UserRemoteDataUtils>();
    return attendance.CanTakeAny() && remote.GetDicInt(Key::MENU_GUIDE_DIC, int(MenuGuideKey::TakeAttendance)) > 0 &&
           !attendance.WasLookedAtToday();
}

// Shows the rewards of mails and gift codes when they arrive.
class LateRewards : public Owner {
public:
    explicit LateRewards(Scope& player) {
        auto& mails = player.Need<MailManager>();
        for (PendingClaim* claim : {&mails.MailRewards, &mails.GiftCodeRewards}) {
            claim->OnClaimed.Listen(*this, [&views = player.Need<EUIViewManager>()](const GeneralReward& reward) {
                views.ShowGeneralReward(reward.ItemList, reward.CountList);
            });
        }
    }
};

struct QuestionToPlayers {
    bool wasAsked = false;  // True once this run of the app has shown the questionnaire.
};

}  // namespace

void MenuVisit::Started() {
    auto& globals = GetScope().Need<Renderer>().globals;
    for (const char* weather : {"UseWet", "SnowOpacity"}) globals.Set(weather, 0.0f);
    GetScope().Need<FrameClock>().SetScale(1);
    if (auto* analytics = GetScope().Find<Analytics>()) analytics->Track("enter_menu");
    FollowRedirect();
}

// Begins the visit once the player has signed in.
void MenuVisit::Updated() {
    Scope& player = PlayerScope(GetScope());
    if (_hasBegun || !player.Find<PlayerAccount>()) return;
    _hasBegun = true;
    player.Get<LateRewards>();
    player.Need<LastMatch>().OnMissed.Listen(*this, [this](const std::optional<UserBattleInfo>& battle) {
        Unasked(GetScope()).Add([&scene = GetScope(), self = Ref(*this), battle] {
            return self ? TellOfMissedMatch(scene, battle) : Ref<EUIBaseView>();
        });
    });
    player.Need<GameClientEvent>().OnAttendanceDataChanged.Listen(*this, [this, &player] { OfferAttendance(player); });
    Refresh(player);
}

void MenuVisit::Destroyed() {
    if (auto* mails = PlayerScope(GetScope()).Find<MailManager>()) mails->OnMenuLeft();
}

// Opens the page that MenuRedirect names, such as "StoryMapPanel/7/" or "StoryMapPanel/7/PlayRewards".
void MenuVisit::FollowRedirect() {
    constexpr std::string_view Panel = "StoryMapPanel/";
    const std::string redirect = std::exchange(GetScope().Need<LoadingManager>().MenuRedirect, {});
    if (redirect == "ExternalSettingsPanel/") MenuBus(GetScope()).Ask<OPEN_MENU_PAGE>({DockerBtnActionType::Setting});
    if (!redirect.starts_with(Panel)) return;
    StoryMapArg story = {.hasPassed = redirect.ends_with("/PlayRewards")};
    std::from_chars(redirect.data() + Panel.size(), redirect.data() + redirect.size(), story.storyMap);
    MenuBus(GetScope()).Ask<SHOW_STORY_MAP>(story);
}

Task<> MenuVisit::Refresh(Scope& player) {
    const Ref<MenuVisit> self = *this;
    co_await player.Need<PlayerAccount>().Refresh();
    if (!self) co_return;
    _isAccountFresh = true;
    CheckUserDivision(player);
    CheckMatchingGaming(player, Hints::Shown);
    CheckShowQuestionnaire(player);
    RepeatLostCalls();
}

// Sends late match results, and looks again for the player's match, until the server has answered.
Task<> MenuVisit::RepeatLostCalls() {
    constexpr double SecondsBetween = 30;
    for (;;) {
        co_await GetScope().Need<MainThread>().Delay(SecondsBetween);
        Scope& player = PlayerScope(GetScope());
        if (!player.Find<PlayerAccount>()) continue;
        co_await player.Need<PlayerAccount>().SendLateResults();
        if (player.Need<RoomLobby>().AwaitsAnswer()) co_await CheckMatchingGaming(player, Hints::Hidden);
    }
}

// Shows how the player's division has changed, and notes that he has seen it.
Task<> MenuVisit::CheckUserDivision(Scope& player) {
    auto& division = player.Need<UserDivision>();
    const int64_t periodEnd = GetNextDivisionSettlement(player.Need<ServerTimeManager>().GetCurrentTimeStamp());
    const auto news = co_await division.CheckDivisionReward();
    if (!news.Succeeded() || !news.reply.NotifyDivisionChange || !division.DivisionInfo()) co_return;
    auto& remote = player.Need<UserRemoteDataUtils>();
    const int score = division.DivisionInfo()->DivisionScore;
    const DivisionChangeArg change = {score - remote.GetInt(Key::USER_LAST_DIVISION_SCORE), news.reply};
    remote.SetInt(Key::USER_LAST_DIVISION_SCORE, score);
    remote.SetInt(Key::LAST_SEEN_SETTLEMENT, int(periodEnd / Consts::SecondOneDay));
    division.OnDivisionRewardSeen();
    Unasked(GetScope()).Add([&bus = MenuBus(GetScope()), &views = GetScope().Need<EUIViewManager>(), change] {
        bus.Ask<SHOW_DIVISION_CHANGE>(change);
        return views.GetTopPanel();
    });
}

void MenuVisit::OfferAttendance(Scope& player) {
    if (!IsAttendanceDue(player)) return;
    Unasked(GetScope()).Add([this, self = Ref(*this), &player] {
        return self && IsAttendanceDue(player)
                   ? GetScope().Need<EUIViewManager>().ShowUIPanel<EUIBaseView>("attendance_panel")
                   : Ref<EUIBaseView>();
    });
}

// Asks the player whether he wants to go back to his running match. Without one, shows the room that he is in.
Task<> MenuVisit::CheckMatchingGaming(Scope& player, Hints hints) {
    auto& lobby = player.Need<RoomLobby>();
    const bool isRunning = (co_await lobby.CheckMatchingGaming(hints)).has_value();
    if (!isRunning && !lobby.Room()) co_return;
    Unasked(GetScope()).Add([&scene = GetScope(), self = Ref(*this)]() -> Ref<EUIBaseView> {
        if (!self) return {};
        if (const RoomInfo* running = FindRunningMatch(scene)) return AskToGoBack(scene, *running);
        ShowPlace(scene);
        return scene.Need<EUIViewManager>().GetTopPanel();
    });
}

Task<> MenuVisit::CheckShowQuestionnaire(Scope& player) {
    constexpr int FirstMatches = 3;
    auto& asking = GetScope().Need<App>().Get<QuestionToPlayers>();
    if (asking.wasAsked) co_return;
    if (player.Need<UserRemoteDataUtils>().GetInt(Key::GAME_FINISH_COUNT) < FirstMatches) co_return;
    const std::string& url = player.Need<Configurator>().GetParameters().QUESTIONNAIRE_URL_0;
    auto& services = player.Need<PandrelService>().Core;
    if (co_await services.IsAnswered(url)) co_return;
    const auto found =
        co_await GetScope().Need<ServerUtils>().ToCommonObservable(services.GetQuestionnaireAsync(url), Hints::Shown);
    if (!found.Succeeded() || found.reply.Url.value_or("").empty()) co_return;
    Unasked(GetScope())
        .Add([self = Ref(*this), &asking, &bus = MenuBus(GetScope()), &views = GetScope().Need<EUIViewManager>(),
              question = QuestionnaireArg{*found.reply.Url}] {
            if (self && !std::exchange(asking.wasAsked, true)) bus.Ask<SHOW_QUESTIONNAIRE>(question);
            return views.GetTopPanel();
        });
}

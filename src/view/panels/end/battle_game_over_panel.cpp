/*
 * Reports that the player is out of the battle, then reads his rank from the backend and shows it.
 * _currentStep records how far this got: Reporting, then Reading, then Done. A failed request
 * leaves the step unchanged and offers a retry, which resumes there. A timer also lets the player
 * leave if the answer takes too long. Only Finish stops the match and marks the work as done.
 */
#include "view/panels/end/battle_game_over_panel.h"

#include "engine/motion/tweens.h"
#include "engine/text/rich_text.h"
#include "online/backend/game_match_client.h"
#include "online/backend/server_utils.h"
#include "online/loading/loading_manager.h"
#include "online/multiplayer/lost_player_reports.h"
#include "sim/data/localization.h"
#include "sim/match/match_end.h"
#include "sim/match/match_view.h"
#include "view/panels/end/game_over_opening.h"
#include "view/panels/end/game_over_pages.h"
#include "view/panels/end/score_texts.h"
#include "view/panels/settings/internal_settings_panel.h"

namespace {

constexpr char Waiting[] = "等待网络连接中…";

// Whether the player is no longer in the battle's room, or the room is gone.
bool HasLeft(ErrorKind error) {
    return error == ErrorKind::SUCCESS || error == ErrorKind::NO_ROOM || error == ErrorKind::NO_USER_BATTLE_RECORDS;
}

std::string SmallText(const std::string& text) { return Miscs::SetSizePercent(text, 75); }

}  // namespace

void BattleGameOverPanel::OnAwake() {
    ConfirmBtn->onClick.Listen(*this, [this] { Confirm(); });
    RetryBtn->onClick.Listen(*this, [this] { Retry(); });
    BeginWait();
    // A first guess from the local match. ShowRank corrects it when the backend's answer shows
    // that a fallen player was not beaten.
    ShowLeader(HasFallen());
}

Task<> BattleGameOverPanel::Init() {
    GameOverOpeningView::ShowBefore(*this, "game_over_opening_win", "结束！");
    return StartReport();
}

void BattleGameOverPanel::BeginWait() {
    RankText->SetKey(Waiting);
    // Comes before the new timer is stored, because ShowButtons kills the one in _wait.
    ShowButtons(false, false);
    const auto offerToLeave = [this] { ShowButtons(false, true); };
    _wait = GetScope().Need<Tweens>().After(*this, SecondsUntilLeave, offerToLeave).Unscaled();
}

Task<> BattleGameOverPanel::StartReport() {
    const auto report = co_await GetScope().Need<ServerUtils>().ToCommonObservable(
        GetScope().Need<GameMatchClient>().ReportPlayerLostBattleConnectionAsync(OwnId()), Hints::Shown);
    // An error that says the room or the battle record is gone counts as having left, so asking
    // again would gain nothing.
    if (!HasLeft(report.error)) co_return OfferRetry();
    _currentStep = Step::Reading;
    co_await CheckRank();
}

Task<> BattleGameOverPanel::CheckRank() {
    const auto battle = co_await GetScope().Need<ServerUtils>().ToCommonObservable(
        GetScope().Need<GameMatchClient>().GetUserBattleInfoAsync(), Hints::Shown);
    if (!battle.Succeeded()) co_return OfferRetry();
    const auto& room = GetScope().Need<LoadingManager>().RoomInfo;
    // If the last battle on record has another room id than the current one, its rank belongs to
    // an earlier battle and must not be shown. Without a known room, the record is accepted as it
    // is.
    const bool isOfEarlierBattle = room && battle.reply.LastPlayedRoomId != room->RoomId;
    isOfEarlierBattle ? ShowLostBattle() : ShowRank(battle.reply);
}

// Tells the player that there is no rank, because the server has no record of the battle.
void BattleGameOverPanel::ShowLostBattle() {
    RankText->SetKey("match_lost");
    Finish();
}

void BattleGameOverPanel::ShowRank(const UserBattleInfo& info) {
    const auto& texts = GetScope().Need<Localization>();
    // A fallen player without a positive rank is not treated as beaten: he gets an explanation and
    // the portrait of an unbeaten leader.
    const bool isBeaten = HasFallen() && info.LastRank > 0;
    std::string result = DescribeBattleResult(texts, info);
    const auto explain = [&](const char* key) { result += "\n" + SmallText(texts.GetLocalizedStr(key)); };
    if (HasFallen() && !isBeaten) explain("battle_end_held_longest");
    // Without a rank or a change of score, the bare result would leave the player puzzled, so a
    // line explains it.
    if (!HasFallen() && info.LastRank == 0 && info.LastScoreChange == 0) explain("battle_end_too_short");
    RankText->SetText(result);
    ShowLeader(isBeaten);
    Finish();
}

bool BattleGameOverPanel::HasFallen() const {
    const auto& end = GetScope().Need<MatchView>().Read<MatchEnd>();
    // A match that is still running does not count as fallen.
    return end.IsGameOver() && !end.IsGameWin();
}

void BattleGameOverPanel::ShowLeader(bool isBeaten) const {
    ShowHeroPortrait(*HeroImg, isBeaten);
    rays->SetActive(!isBeaten);
}

void BattleGameOverPanel::Finish() {
    ShowButtons(false, true);
    GetScope().Need<MatchView>().Stop();
    _currentStep = Step::Done;
}

void BattleGameOverPanel::ShowButtons(bool retry, bool leave) const {
    // Any change of the buttons ends the wait. Otherwise, a late timer would hide the retry button
    // that OfferRetry has just shown.
    _wait.Kill();
    RetryBtn->GetObject().SetActive(retry);
    ConfirmBtn->GetObject().SetActive(leave);
}

void BattleGameOverPanel::OfferRetry() const {
    const auto& texts = GetScope().Need<Localization>();
    RankText->SetText(SmallText(texts.Translate("网络连接失败，请检查网络后重试！") + "\n" +
                                texts.Translate("也可以先离开，结果会自动上报")));
    ShowButtons(true, true);
}

// Goes back to the step that failed. In Reading, the report has already been accepted, so the rank
// alone is requested again.
void BattleGameOverPanel::Retry() {
    if (_currentStep != Step::Done) BeginWait();
    if (_currentStep == Step::Reporting) StartReport();
    if (_currentStep == Step::Reading) CheckRank();
}

void BattleGameOverPanel::Confirm() {
    // The player may leave before his report has succeeded. LostPlayerReports then takes it over,
    // as the text of OfferRetry promises.
    if (_currentStep == Step::Reporting) GetScope().Need<LostPlayerReports>().ReportPlayerLostBattleConnection(OwnId());
    InternalSettingsPanel::ExecuteExitGameProcess(GetScope());
}

int64_t BattleGameOverPanel::OwnId() const { return GetScope().Need<MatchView>().Read<MatchSetup>().localPlayerId; }

/*
 * Shows how long the player has waited for opponents, how many wait and what happens next. Each
 * change of the lobby leads to Refresh, which reads the lobby's state anew and either redraws the
 * texts or closes the view.
 */
#include "meta/screens/rooms/match_wait_view.h"

#include <fmt/format.h>

#include "meta/screens/rooms/own_lobby.h"
#include "online/loading/match_transit.h"
#include "online/multiplayer/room_lobby.h"

void MatchWaitView::OnAwake() {
    RoomLobby* lobby = FindLobby(GetScope());
    if (!lobby) return;
    lobby->OnChanged.Listen(*this, [this] { Refresh(); });
    Refresh();
}

// Shows the wait. Closes the view if the wait has ended without a match.
void MatchWaitView::Refresh() {
    const RoomLobby* lobby = FindLobby(GetScope());
    if (lobby && lobby->IsMatching()) {
        Show(lobby->SecondsWaited(), lobby->WaitingCount(), lobby->SecondsToBattle());
        // The advice set last wins: cancelling replaces a lost connection, which replaces the hint
        // about other versions, which replaces what Show has set.
        if (lobby->WaitingCount() < 2 && lobby->DoOtherVersionsWait()) adviceText->SetKey("rooms_advice_other_version");
        if (lobby->IsCutOff()) adviceText->SetKey("连接已断开，正在重新连接…");
        if (lobby->IsCancelling()) adviceText->SetKey("rooms_advice_cancelling");
        return;
    }
    // While the player is being taken to a match, the view stays open although the lobby is no
    // longer matching.
    if (!GetScope().Need<MatchTransit>().isUnderWay) Close();
}

void MatchWaitView::Show(int secondsWaited, int waitingCount, int secondsToBattle) {
    TimeText->SetKey("已经过时间：{0}秒（{1}人等待）",
                     {fmt::format("{}", secondsWaited), fmt::format("{}", waitingCount)});
    // A countdown to the battle is shown just from two waiting players on.
    if (waitingCount < 2) return adviceText->SetKey("rooms_advice_matching");
    adviceText->SetKey("rooms_advice_beginning", {fmt::format("{}", secondsToBattle)});
}

void MatchWaitView::CancelMatch() {
    if (RoomLobby* lobby = AskLobby(GetScope())) lobby->Leave();
}

void MatchWaitView::CloseAndLeave() {
    CancelMatch();
    Close();
}

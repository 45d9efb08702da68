/*
 * Connects the HUD's pause and speed buttons to the running match. Presses go to MatchView, and
 * the display is then read back from GameTimer. Pause changes arrive as an event that leads to
 * ShowPause, while the speed is compared in Updated.
 */
#include "view/hud/time/game_control_panel.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "sim/core/game_timer.h"
#include "sim/core/match_setup.h"
#include "sim/match/match_view.h"
#include "view/guide/guide_system.h"

void PlayBtn::SetPlayingState(bool playing) {
    btnImage->SetThemeColor(playing ? playingColor : pauseColor);
    icon->SetSprite(playing ? "slow" : "play");
    slowText->GetObject().SetActive(!playing);
}

void GameControlPanel::Created() {
    GetScope().Need<EventBus>().Listen<ON_GAMING_PAUSE_STATE_CHANGED>(
        *this, [this](const OnGamingPauseStateChangedArg&) { ShowPause(); });
}

void GameControlPanel::Started() {
    if (GetScope().Get<GuideSystem>().IsInGuideScene()) return;
    const bool isAlone = !GetScope().Need<MatchView>().Read<MatchSetup>().IsPlayedInRoom();
    for (Button* button : {playBtn->GetObject().Get<Button>().TryGet(), ScaleBtn.TryGet()})
        button->SetInteractable(isAlone, "联机游戏中不能暂停或改变速度");
}

// Takes the next speed. This also ends a pause.
void GameControlPanel::OnModifyTimeScale() {
    auto& match = GetScope().Need<MatchView>();
    // Finds the first speed above the current one, which is why the list must be ascending. With
    // 1, 2, 3, a speed of 2 gives 3, and 3 gives the end, which wraps to 1. The list must not be
    // empty.
    const auto next = std::ranges::upper_bound(timeScale, Speed());
    match.SetTimeScale(next == timeScale.end() ? timeScale.front() : *next);
    // OnPauseGame is a toggle, so without this check a running match would be paused.
    if (match.Read<GameTimer>().IsPausedByPlayer()) OnPauseGame();
}

// Shows the match's speed, which other code can change, too.
void GameControlPanel::Updated() {
    if (std::exchange(_shownSpeed, Speed()) == Speed()) return;
    // Icon and speed share an index, so timeScale needs at least as many entries as there are
    // icons.
    for (size_t place = 0; place < btnTimeScaleIcons.size(); ++place)
        btnTimeScaleIcons[place]->SetActive(timeScale[place] == Speed());
    scaleText->SetText(fmt::format("x{}", Speed()));
}

int GameControlPanel::Speed() const { return GetScope().Need<MatchView>().Read<GameTimer>().TimeScale(); }

void GameControlPanel::OnPauseGame() {
    auto& match = GetScope().Need<MatchView>();
    match.Read<GameTimer>().IsPausedByPlayer() ? match.Resume() : match.Pause();
    ShowPause();
}

// Only shows the player's own pause, not the locks of panels and placements.
void GameControlPanel::ShowPause() const {
    playBtn->SetPlayingState(!GetScope().Need<MatchView>().Read<GameTimer>().IsPausedByPlayer());
}

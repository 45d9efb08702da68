#pragma once

#include <string>
#include <vector>

#include "engine/ui/controls/button.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"

// The pause button. A paused match still runs at a tenth of the normal speed.
class PlayBtn : public Component {
public:
    Ref<Image> btnImage, icon;
    Ref<Label> slowText;                                      // Shown in a pause.
    std::string playingColor = "white", pauseColor = "gold";  // Names of colours in the theme.

    void SetPlayingState(bool playing);

    RECORD(PlayBtn, btnImage, icon, slowText, playingColor, pauseColor)
};

// The buttons for the match's pause and speed. They are disabled in a match with other players.
class GameControlPanel : public Component {
public:
    std::vector<int> timeScale = {1, 2, 3};      // Ascending.
    std::vector<Ref<Object>> btnTimeScaleIcons;  // One for each speed.
    Ref<Label> scaleText;
    Ref<PlayBtn> playBtn;
    Ref<Button> ScaleBtn;

    void OnModifyTimeScale();
    void OnPauseGame();

    RECORD(GameControlPanel, timeScale, btnTimeScaleIcons, scaleText, playBtn, ScaleBtn)
    HANDLERS(GameControlPanel, OnModifyTimeScale, OnPauseGame)

private:
    void Created() override;
    void Started() override;
    void Updated() override;
    void ShowPause() const;
    int Speed() const;

    int _shownSpeed = 0;
};

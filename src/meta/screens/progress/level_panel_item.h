#pragma once

#include "engine/task/task.h"
#include "sim/data/rows/account_rows.h"
#include "view/ui/widgets/lists/reward_track_cell.h"

// One level of the player's account, with its reward.
class LevelPanelItem : public Component {
public:
    Ref<RewardTrackCell> cell;
    Ref<Label> _titleText, _newDifficultyText;
    Ref<Object> _newDiffHolder;
    Ref<Image> _newDifficultyImage, _backgroundImg;
    std::string _oddBackgroundColor, _evenBackgroundColor;  // Names of colours of the theme.

    void Init(const UserLevelConfig& levelConfig);
    int GetLevel() const { return _levelConfig->level; }

    // Covers the reward. Can also be tapped while the reward is locked, and after it was claimed.
    Button& ClaimBtn() const { return *cell->slots.front().claim; }
    void OnClaimBtnClicked();

    RECORD(LevelPanelItem, cell, _titleText, _newDifficultyText, _newDiffHolder, _newDifficultyImage, _backgroundImg,
           _oddBackgroundColor, _evenBackgroundColor)

private:
    void Created() override;

    RewardTrackCell::State State() const;
    float Progress() const;
    void ShowNewDifficulty() const;
    Task<> Claim();

    const UserLevelConfig* _levelConfig = nullptr;
};

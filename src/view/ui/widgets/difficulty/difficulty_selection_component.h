#pragma once

#include <functional>
#include <vector>

#include "sim/core/match_setup.h"
#include "view/ui/widgets/canvas_particles.h"
#include "view/ui/widgets/difficulty/difficulty_level_selection_node.h"
#include "view/ui/widgets/layout/scale_select_view.h"
#include "view/ui/widgets/preview/ui_camera_controllers.h"

struct DifficultyConfig;

// Lets the player choose a difficulty and a level in it: the enemy that waits there, what is known of it, and a rope
// with the levels that are open. A page puts in the template "difficulty_selection", which fills the place it is given,
// and says what to show:
//
//     chooser->RegisterCallBack([this](int difficulty, int level) { ... });
//     chooser->SetDifficulty(room.Difficulty, room.DifficultyLevel);
class DifficultySelectionComponent : public Component {
public:
    Ref<Button> ClickBlocker, ButtonLeft, ButtonRight;
    Ref<Object> UiCameraHolder, ParticleHolder;
    Ref<Label> DifficultyTitleText, DifficultyDescText, DifficultyDetailText, DifficultyHelpText;
    Ref<Object> DifficultySelectionTitle, DifficultySelectionHolder;
    Ref<ScaleSelectView> LevelSelectView;
    Ref<Object> LevelContent;

    // Hears of each step of the player, once. Nothing else is reported, or remembered as the player's choice.
    void RegisterCallBack(std::function<void(int difficulty, int level)> callback) { _onChanged = std::move(callback); }

    // How the match will be played, for not every special rule holds in each mode. Call it before SetDifficulty.
    void SetGameMode(GameMode mode) { _mode = mode; }

    // In place of a level that the difficulty does not have, its last one; an unknown difficulty changes nothing.
    void SetDifficulty(int difficulty, int level);

    // Below zero until something has been shown.
    int CurrentDifficulty() const { return _difficulty; }
    int CurrentDifficultyLevel() const { return _level; }

    // The player may change it in a new match of his own. EnableOutsideControl forbids that for good, for newcomers.
    void SetIsOwner(bool isOwner);
    void SetIsNewGame(bool isNewGame);
    void EnableOutsideControl();
    bool CanChangeDifficulty() const { return _isOwner && _isNewGame && !_outsideControl; }

    // What a finger does.
    void OnScrollLeft();
    void OnScrollRight();
    void OnClickLevelNode(int index);
    void OnClickBlocker();

    RECORD(DifficultySelectionComponent, ClickBlocker, ButtonLeft, ButtonRight, UiCameraHolder, ParticleHolder,
           DifficultyTitleText, DifficultyDescText, DifficultyDetailText, DifficultyHelpText, DifficultySelectionTitle,
           DifficultySelectionHolder, LevelSelectView, LevelContent)
    HANDLERS(DifficultySelectionComponent, OnClickBlocker, OnScrollLeft, OnScrollRight)

private:
    void Created() override;

    const DifficultyConfig& Row() const;
    int HighestDifficulty() const;
    const char* WhyNotHarder() const;
    int LastLevelFor(int level) const;

    void ChangeDifficulty(int difficulty);
    void OnDifficultyLevelChanged(int level);
    void TellStep();

    void UpdateModel();
    void UpdateButtonState();
    void RefreshDifficultyControl();
    void SetDifficultyLevel(int level);
    void InitSetDifficultyLevel(int level);
    void ShowLevel();
    void ShowDifficultyDesc();
    void ShowDifficultyMarks();
    void ShowDifficultyParticle(int difficulty);

    GameMode _mode = GameMode::Alone;
    int _difficulty = -1, _level = -1;
    bool _isOwner = true, _isNewGame = true, _outsideControl = false;
    std::function<void(int, int)> _onChanged;
    Ref<UICamearControllerEnemySelection> _preview;
    std::vector<Ref<DifficultyLevelSelectionNode>> _levels;
    Ref<CanvasParticles> _particles;
};

#pragma once

#include <functional>
#include <vector>

#include "sim/core/match_setup.h"
#include "view/ui/widgets/canvas_particles.h"
#include "view/ui/widgets/difficulty/difficulty_level_selection_node.h"
#include "view/ui/widgets/layout/scale_select_view.h"
#include "view/ui/widgets/preview/ui_camera_controllers.h"

struct DifficultyConfig;

// Lets the player choose a difficulty and a level. Use the template "difficulty_selection".
class DifficultySelectionComponent : public Component {
public:
    Ref<Button> ClickBlocker, ButtonLeft, ButtonRight;
    Ref<Object> UiCameraHolder, ParticleHolder;
    Ref<Label> DifficultyTitleText, DifficultyDescText, DifficultyDetailText, DifficultyHelpText;
    Ref<Object> DifficultySelectionTitle, DifficultySelectionHolder;
    Ref<ScaleSelectView> LevelSelectView;
    Ref<Object> LevelContent;

    // `callback` is called once for each choice of the player, but not by SetDifficulty.
    void RegisterCallBack(std::function<void(int difficulty, int level)> callback) { _onChanged = std::move(callback); }

    // Sets the mode for which SetDifficulty lists the special rules.
    void SetGameMode(GameMode mode) { _mode = mode; }

    // A level that is too high becomes the difficulty's last one. An unknown difficulty changes nothing.
    void SetDifficulty(int difficulty, int level);

    // Negative before the first SetDifficulty.
    int CurrentDifficulty() const { return _difficulty; }
    int CurrentDifficultyLevel() const { return _level; }

    // The player may change the difficulty only in a new match of his own.
    void SetIsOwner(bool isOwner);
    void SetIsNewGame(bool isNewGame);
    void EnableOutsideControl();  // From now on, the player cannot change the difficulty at all.
    bool CanChangeDifficulty() const { return _isOwner && _isNewGame && !_outsideControl; }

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

#pragma once

#include <optional>

#include "meta/roads/kept_run.h"
#include "meta/screens/levels/difficulty_info_component.h"
#include "view/ui/framework/screens/new_confirm_view.h"
#include "view/ui/widgets/difficulty/difficulty_selection_component.h"

// Begins a town of the selected difficulty and level, or continues the saved one.
class LevelSelectionPanel : public Component {
public:
    Ref<DifficultySelectionComponent> difficultySelection;
    Ref<DifficultyInfoComponent> difficultyInfo;
    Ref<Object> contents;   // The parent of difficultySelection and difficultyInfo.
    Ref<Label> noticeText;  // Shown instead of `contents`.
    Ref<Button> StartGameBtn, AbandonGameBtn;
    Ref<Label> StartGameText, TitleText;
    Ref<Image> tide;      // Rises with the difficulty.
    Ref<Object> tickets;  // Only for a new town: there is no room beside a saved town's buttons.

    // Call it when the search for a saved run has ended.
    void ShowRun(KeptRun run);

    void OnClickContinueGame();
    void OnClickAbandonGame();

    RECORD(LevelSelectionPanel, difficultySelection, difficultyInfo, contents, noticeText, StartGameBtn, AbandonGameBtn,
           StartGameText, TitleText, tide, tickets)
    HANDLERS(LevelSelectionPanel, OnClickAbandonGame, OnClickContinueGame)

private:
    void Created() override;
    void Started() override { _search = OnRefreshPanel(); }

    Task<> OnRefreshPanel();
    void ShowNewGame();
    void ShowKeptGame();
    void ShowNotice(std::string_view key);
    void ShowButtons(std::string_view title, std::string_view start, bool canAbandon);
    void OnDifficultyChanged(int difficulty, int level);

    void Confirm(std::string_view question, void (LevelSelectionPanel::*then)());
    void StartOrContinue();
    void StartNewGame();
    Task<> RealStartNewGame();
    Task<> TryToOpen();
    void Abandon() { _search = DeleteSave(); }
    Task<> DeleteSave();
    Task<bool> ClearKeptGame();

    KeptRun _run;
    std::optional<Task<>> _search, _newGame;
    Ref<NewConfirmView> _question;
};

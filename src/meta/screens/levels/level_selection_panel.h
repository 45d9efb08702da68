#pragma once

#include <optional>

#include "meta/roads/kept_run.h"
#include "meta/screens/levels/difficulty_info_component.h"
#include "view/ui/framework/screens/new_confirm_view.h"
#include "view/ui/widgets/difficulty/difficulty_selection_component.h"

// Begins a town of the difficulty and level that the player chooses, or goes on with the kept one. A kept town goes
// only when the player has confirmed that, also while it cannot be opened.
class LevelSelectionPanel : public Component {
public:
    Ref<DifficultySelectionComponent> difficultySelection;
    Ref<DifficultyInfoComponent> difficultyInfo;
    Ref<Object> contents;   // Both of them.
    Ref<Label> noticeText;  // In their place.
    Ref<Button> StartGameBtn, AbandonGameBtn;
    Ref<Label> StartGameText, TitleText;
    Ref<Image> tide;      // The higher, the harder.
    Ref<Object> tickets;  // For a new town. With their countdown they would leave no room beside a kept one's buttons.

    // What the device keeps, as soon as it is known.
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
    std::optional<Task<>> _search, _newGame;  // For the kept run; into a new one.
    Ref<NewConfirmView> _question;
};

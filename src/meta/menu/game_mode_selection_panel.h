#pragma once

#include <optional>

#include "engine/ui/controls/button.h"
#include "engine/ui/text/label.h"
#include "meta/roads/kept_run.h"
#include "view/ui/framework/screens/eui_base_view.h"

class DifficultyManager;
struct DifficultyConfig;

// What the start button leads to: goes on with the kept town, or begins a new one.
class GameModeSelectionPanel : public EUIBasePanel {
public:
    Ref<Object> continueButton, difficulties;
    Ref<Label> runText;

    void OnClickContinue();

    RECORD_OF_BASE(GameModeSelectionPanel, EUIBasePanel, continueButton, difficulties, runText)
    HANDLERS(GameModeSelectionPanel, OnClickContinue)

private:
    void OnAwake() override;

    Task<> FindRun();
    void ShowRun();
    void ShowDifficulties();
    void ShowProgress(Object& row, const DifficultyConfig& difficulty, const DifficultyManager& progress) const;
    std::string WhatOpens(int difficulty) const;
    Task<> AskForNewRun(int difficulty);
    Task<> StartNewRun(int difficulty);

    KeptRun _run;
    std::optional<Task<>> _search, _newRun;  // For the kept run; for the way into a new one.
};

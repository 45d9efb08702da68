#pragma once

#include <array>
#include <optional>

#include "engine/ui/controls/button.h"
#include "engine/ui/text/label.h"
#include "meta/roads/kept_run.h"

class DifficultyManager;
class Scenes;

// The plain menu: goes on with the kept run, begins a new one or an endless one, changes the language, or quits.
class MenuPage : public Component {
public:
    Ref<Object> continueButton, difficulties;
    Ref<Label> runText, ownedText;

    void OnClickAchievements();
    void OnClickContinue();
    void OnClickEndless();
    void OnClickLessons();
    void OnClickLanguage();
    void OnClickQuit();

    RECORD(MenuPage, continueButton, difficulties, runText, ownedText)
    HANDLERS(MenuPage, OnClickAchievements, OnClickContinue, OnClickEndless, OnClickLanguage, OnClickLessons,
             OnClickQuit)

private:
    void Started() override;
    void Updated() override;

    Task<> FindRun();
    void ShowRun();
    void ShowDifficulties();
    void ShowProgress(const DifficultyManager& progress) const;
    std::string WhatOpens(int difficulty) const;
    Task<> AskForNewRun(int difficulty);
    Task<> StartNewRun(int difficulty);

    KeptRun _run;
    std::optional<Task<>> _search, _newRun;  // For the kept run; for the way into a new one.
    std::array<int, 4> _owned = {-1};        // Level, coins, diamonds and the last open difficulty, as they are shown.
};

void DescribeMenuScene(Scenes& scenes);

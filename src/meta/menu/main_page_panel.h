#pragma once

#include "engine/task/task.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "meta/menu/account_display.h"
#include "view/ui/widgets/basic/progress_bar.h"

class LevelPlate : public AccountDisplay {
public:
    Ref<Label> nameText, levelText, expText;
    Ref<ProgressBar> levelBar;

    RECORD(LevelPlate, nameText, levelText, expText, levelBar)

private:
    void Show(Scope& player) override;
};

// The main page of the menu. Newly gained battle pass experience flies to the battle pass button.
class MainPagePanel : public AccountDisplay {
public:
    Ref<Label> UserDivisionScoreText, UserDivisionNameText;
    Ref<Image> DivisionIconImage;
    Ref<RectTransform> BattlePassTrans;

    RECORD(MainPagePanel, UserDivisionScoreText, UserDivisionNameText, DivisionIconImage, BattlePassTrans)

private:
    void Show(Scope& player) override;
    void ShowPassExp(Scope& player);
};

class BattlePassPlate : public AccountDisplay {
public:
    Ref<Label> BattlePassExpText;
    Ref<ProgressBar> BattlePassProgressBar;

    RECORD(BattlePassPlate, BattlePassExpText, BattlePassProgressBar)

private:
    void Show(Scope& player) override;
};

// Tells what a button of the main page leads to. Refreshed each time the page appears.
class WaitingSign : public Component {
public:
    Ref<Label> label;

    RECORD(WaitingSign, label)

private:
    void Updated() override;
    virtual Task<> Refresh() = 0;

    bool _isMainPageShown = false;
};

// The text of the start button: a new town, or the saved one with its day.
class StartSign : public WaitingSign {
public:
    RECORD_OF_BASE(StartSign, WaitingSign)

private:
    Task<> Refresh() override;
};

class EndlessSign : public WaitingSign {
public:
    Ref<Object> plate;

    RECORD_OF_BASE(EndlessSign, WaitingSign, plate)

private:
    Task<> Refresh() override;
};

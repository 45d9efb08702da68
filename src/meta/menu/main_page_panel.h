#pragma once

#include "engine/task/task.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "meta/menu/account_display.h"
#include "view/ui/widgets/basic/progress_bar.h"

// Who the player is: his name and the level of his account.
class LevelPlate : public AccountDisplay {
public:
    Ref<Label> nameText, levelText, expText;
    Ref<ProgressBar> levelBar;

    RECORD(LevelPlate, nameText, levelText, expText, levelBar)

private:
    void Show(Scope& player) override;
};

// Where the player stands among all. New experience of his pass flies to its button.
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

// How far the player's pass is from its next level.
class BattlePassPlate : public AccountDisplay {
public:
    Ref<Label> BattlePassExpText;
    Ref<ProgressBar> BattlePassProgressBar;

    RECORD(BattlePassPlate, BattlePassExpText, BattlePassProgressBar)

private:
    void Show(Scope& player) override;
};

// Says where the start button leads: to a new town, or to the one that waits and its day.
class StartSign : public Component {
public:
    Ref<Label> label;

    RECORD(StartSign, label)

private:
    void Updated() override;
    Task<> Refresh();

    bool _isMainPageShown = false;
};

/*
 * Declares the view of the match's difficulty and buffs, and the button component that opens it.
 * The view creates its content in OnAwake and sets the scroll position in OnStart.
 */
#pragma once

#include "engine/ui/controls/scroll_rect.h"
#include "engine/ui/text/label.h"
#include "view/ui/framework/screens/ui_view_base.h"

// Used only by reference here, so a declaration is enough.
struct MatchSetup;

// Shows the match's difficulty and buffs.
class GameInfoView : public UIViewBase {
public:
    Ref<Label> DifficultyText, DifficultySelectionText;
    Ref<Object> LeaderBuffText, LeaderBuffHolder;
    Ref<Object> EndlessBuffText, EndlessBuffHolder;
    Ref<ScrollRect> ItemScrollRect;

    RECORD_OF_BASE(GameInfoView, UIViewBase, DifficultyText, DifficultySelectionText, LeaderBuffText, LeaderBuffHolder,
                   EndlessBuffText, EndlessBuffHolder, ItemScrollRect)

private:
    void OnAwake() override;
    void OnStart() override { ItemScrollRect->SetNormalizedPosition({0, 1}); }

    void ShowDifficulty(const MatchSetup& setup) const;
    void ShowDifficultyMarks() const;
};

// Opens the GameInfoView: "Button": {"onClick": "ShowGameInfoView"}.
class GameInfoBtn : public Component {
public:
    void ShowGameInfoView();

    // Templates name the method as a string, so renaming it means changing them too.
    HANDLERS(GameInfoBtn, ShowGameInfoView)
};

#pragma once

#include "engine/ui/controls/button.h"
#include "engine/ui/text/label.h"
#include "view/ui/framework/screens/ui_view_base.h"

// Lets the player start a new town. May offer another map.
class GameStartView : public UIViewBase {
public:
    Ref<Button> ReRollButton, StartGameButton;
    Ref<Label> ReRollText;
    Ref<Object> RandomBuffHolder;

    RECORD_OF_BASE(GameStartView, UIViewBase, ReRollButton, StartGameButton, ReRollText, RandomBuffHolder)

private:
    void OnAwake() override;
    void OnStart() override;
    void Updated() override;

    bool CanReRoll() const;
    int ReRollCost() const;  // In coins.
    void ShowReRoll() const;
    void ReRoll();
    Task<> PayForReRoll();
    void StartAnew(bool withClouds);
    void StartGame();
};

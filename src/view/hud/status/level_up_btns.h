#pragma once

#include <optional>

#include "engine/time/beat.h"
#include "engine/ui/controls/button.h"
#include "sim/units/progress/progress_events.h"
#include "view/ui/framework/animation/ui_animator.h"
#include "view/ui/widgets/basic/progress_bar.h"

class MatchView;

// What the buttons share that lead to the next level of the army and of the town. A bar fills as the player gathers
// what the level costs. When he has it, the button beckons until he has looked; before that it shows what is lacking.
// Cards that he has put off stay marked until he takes one.
class LevelUpBtn : public Component {
public:
    Ref<ProgressBar> bar;

    RECORD(LevelUpBtn, bar)

protected:
    struct State {
        bool isAllowed = false;     // By the lesson.
        bool isChoiceLeft = false;  // He has the cards, and can take one.
        bool isEnough = false;
        std::optional<float> progress = {};  // Empty leaves the bar as it is.
    };

    // A new level has to be gathered for from the start.
    void Restart();

    MatchView& GetMatch() const;
    template <typename View>
    void ToggleView(const char* key) const;

private:
    virtual State Look() const = 0;
    virtual void OnChange(bool isEnough) = 0;
    virtual void Open() = 0;  // The choices.
    virtual void ShowCost() = 0;

    void Created() override;
    void Updated() override;
    void UpdateButtonState(bool forceUpdate);
    void SetFlags(bool hasEnough, bool hasNewInfo) const;
    void Click();

    Beat _updates;
    bool _active = false;
    bool _newInfoChecked = false;  // The player has looked since the last level.
};

class MilitaryBtn : public LevelUpBtn {
    void Started() override;
    State Look() const override;
    void OnChange(bool isEnough) override;
    void Open() override;
    void ShowCost() override;

    ResourceCost _cost;  // Of this level.
};

class ResearchBtn : public LevelUpBtn {
    void Started() override;
    State Look() const override;
    void OnChange(bool isEnough) override;
    void Open() override;
    void ShowCost() override;
};

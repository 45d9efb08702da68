#pragma once

#include <optional>

#include "engine/time/beat.h"
#include "engine/ui/controls/button.h"
#include "sim/units/progress/progress_events.h"
#include "view/ui/framework/animation/ui_animator.h"
#include "view/ui/widgets/basic/progress_bar.h"

class MatchView;

// The common part of the buttons for the next level of the army and of the town.
class LevelUpBtn : public Component {
public:
    Ref<ProgressBar> bar;

    RECORD(LevelUpBtn, bar)

protected:
    struct State {
        bool isAllowed = false;     // False in a replay, or if a lesson forbids the button.
        bool isChoiceLeft = false;  // The player can take one of the offered cards now.
        bool isEnough = false;
        std::optional<float> progress = {};  // Null keeps the bar as it is.
    };

    // Updates the button after a level-up.
    void Restart();

    MatchView& GetMatch() const;
    template <typename View>
    void ToggleView(const char* key) const;

private:
    virtual State Look() const = 0;
    virtual void OnChange(bool isEnough) = 0;
    virtual void Open() = 0;  // Shows the choices.
    virtual void ShowCost() = 0;

    void Created() override;
    void Updated() override;
    void UpdateButtonState(bool forceUpdate);
    void SetFlags(bool hasEnough, bool hasNewInfo) const;
    void Click();

    Beat _updates;
    bool _active = false;
    bool _newInfoChecked = false;  // The player has opened the choices since the last level-up.
};

class MilitaryBtn : public LevelUpBtn {
    void Started() override;
    State Look() const override;
    void OnChange(bool isEnough) override;
    void Open() override;
    void ShowCost() override;

    ResourceCost _cost;  // What the army's next level costs.
};

class ResearchBtn : public LevelUpBtn {
    void Started() override;
    State Look() const override;
    void OnChange(bool isEnough) override;
    void Open() override;
    void ShowCost() override;
};

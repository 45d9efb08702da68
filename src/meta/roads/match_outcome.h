#pragma once

#include <string>

#include "engine/base/scope.h"
#include "engine/task/task.h"

// Shows the end of a match: after a defeat the fallen hall and, if possible, the offer to try again; otherwise the
// panel with the result. Also ends matches that their server has lost. The match scene has one MatchOutcome.
class MatchOutcome : public Owner {
public:
    explicit MatchOutcome(Scope& scene);

private:
    Task<> KeepUnfinished();
    Task<> OnGameOver();
    Task<> ShowFallenHall();
    void OfferAnotherTry(const std::string& advice);
    std::string ChooseAdvice() const;
    Task<> TryAgain();
    Task<> ShowEnd();
    Task<> OpenPanel();
    void ShowLostMatch(bool wasElsewhere);

    Scope& _scene;
    bool _hasEnded = false;
};

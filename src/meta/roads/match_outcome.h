#pragma once

#include <string>

#include "engine/base/scope.h"
#include "engine/task/task.h"

// Shows the end of a match: the result, or the offer to try again.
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

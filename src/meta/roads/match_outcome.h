#pragma once

#include <string>

#include "engine/base/scope.h"
#include "engine/task/task.h"

// What follows the end of a match on the screen: a lost one shows the fallen hall and may be tried again, any other has
// its panel. A match with others that its server no longer knows ends as a defeat, which still pays. The match scene
// has one.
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

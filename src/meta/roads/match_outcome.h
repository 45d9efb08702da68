#pragma once

#include <string>

#include "engine/base/scope.h"
#include "engine/task/task.h"

// Shows the end of a match: after a defeat, first the fallen hall; then the offer to try again, if possible, or the
// result. Also ends a match if its server no longer has the player in it.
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

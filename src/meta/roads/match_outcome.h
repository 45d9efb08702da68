#pragma once

#include "engine/base/scope.h"
#include "engine/task/task.h"

// What follows the end of a match on the screen: a lost one shows the fallen hall and may be tried again, any other has
// its panel. The match scene has one.
class MatchOutcome : public Owner {
public:
    explicit MatchOutcome(Scope& scene);

private:
    Task<> OnGameOver();
    Task<> ShowFallenHall();
    void OfferAnotherTry();
    Task<> TryAgain();
    Task<> ShowEnd();
    Task<> OpenPanel();

    Scope& _scene;
    bool _hasEnded = false;
};

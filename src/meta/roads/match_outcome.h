#pragma once

#include <string>

#include "engine/base/scope.h"
#include "engine/task/task.h"

class MatchResults;
struct GameEndResult;

// What follows the end of a match that somebody has played. A lost one may be tried again; any other is told to the
// backend, and leads to the menu. The match scene has one.
class MatchOutcome : public Owner {
public:
    explicit MatchOutcome(Scope& scene);

private:
    Task<> OnGameOver();
    Task<> TryAgain();
    Task<> Finish();
    Task<> Send(GameEndResult result);
    std::string Headline() const;
    void LeadToMenu(std::string text);

    Scope& _scene;
};

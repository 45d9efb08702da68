#pragma once

#include <optional>

#include "engine/base/scope.h"
#include "engine/object/ref.h"
#include "engine/task/task.h"

class MatchView;
class NewConfirmView;

// The way out of a match that is not over, whatever leads there: the run is saved first, and if that fails, the player
// is asked whether to leave it all the same. The scene has one.
class MatchExit : public Owner {
public:
    enum Choice { MayStay, MustLeave };

    explicit MatchExit(Scope& scene) : _scene(scene) {}

    // Whether the player leaves: at once in other scenes. Someone who must, because the account or a minor's hour has
    // ended, can only try to save again.
    Task<bool> Leave(Choice choice);

    // Whether the question waits for its answer.
    bool IsAsking() const;
    void LeaveAnyway();  // Answers it.

private:
    Task<bool> SaveOrAsk(Choice choice);
    Task<bool> Save(const MatchView& match);
    Task<bool> Ask(Choice choice);

    Scope& _scene;
    std::optional<Task<bool>> _leaving;
    Ref<NewConfirmView> _question;
};

#pragma once

#include <optional>

#include "engine/base/scope.h"
#include "engine/object/ref.h"
#include "engine/task/task.h"

class MatchView;
class NewConfirmView;

// Saves the run before the player leaves a match. If that fails, asks whether to leave.
class MatchExit : public Owner {
public:
    enum Choice { MayStay, MustLeave };

    explicit MatchExit(Scope& scene) : _scene(scene) {}

    // Returns whether the player leaves. Without a match, returns true at once. Never returns false for MustLeave.
    Task<bool> Leave(Choice choice);

    bool IsAsking() const;
    void LeaveAnyway();  // Answers "leave anyway" for the player.

private:
    Task<bool> SaveOrAsk(Choice choice);
    Task<bool> Save(const MatchView& match);
    Task<bool> Ask(Choice choice);

    Scope& _scene;
    std::optional<Task<bool>> _leaving;
    Ref<NewConfirmView> _question;
};

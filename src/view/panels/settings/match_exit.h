#pragma once

#include <optional>

#include "engine/base/scope.h"
#include "engine/object/ref.h"
#include "engine/task/task.h"

class MatchView;
class NewConfirmView;

// Saves the run before the player leaves a running match. If that fails, asks him whether to leave anyway.
class MatchExit : public Owner {
public:
    enum Choice { MayStay, MustLeave };

    explicit MatchExit(Scope& scene) : _scene(scene) {}

    // Returns whether the player leaves. Without a match, returns true at once. If he must leave, he can only try again
    // to save, or leave without saving.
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

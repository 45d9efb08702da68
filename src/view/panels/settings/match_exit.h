#pragma once

#include <optional>

#include "engine/base/scope.h"
#include "engine/object/ref.h"
#include "engine/task/task.h"

class MatchView;
class NewConfirmView;

// Saves the run before the player leaves a running match. If that fails, asks him whether to leave anyway. The scene
// has one.
class MatchExit : public Owner {
public:
    enum Choice { MayStay, MustLeave };

    explicit MatchExit(Scope& scene) : _scene(scene) {}

    // Saves the run and returns whether the player leaves. Without a match, returns true at once. If he must leave,
    // because he was signed out or a minor's playing time is over, he can only try again to save or leave anyway.
    Task<bool> Leave(Choice choice);

    // Whether the player is being asked.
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

#pragma once

#include <string>

#include "engine/base/owner.h"
#include "engine/task/event.h"
#include "engine/task/task.h"
#include "online/realname/engine/real_name_messages.h"
#include "online/realname/records/play_rules.h"

class KitLog;
class PlayLimits;
class PlayerBirthNameDatas;
class RealNameHost;
class RealNameSettings;
class RealNameUiUtil;
class Scope;

// Tells the player his limits. Until he answers, his playing time is not counted.
class LimitDialogs : public Owner {
public:
    explicit LimitDialogs(Scope& app);

    // Shows the time left, or that the player may not play. Does nothing for players without limits.
    Task<> ShowLimits(bool isJustVerified);

    // Whether a dialog is open. The event is raised when that changes.
    bool IsAsking() const { return _isAsking; }
    Event<> AskingEvent;

    // Lets the player change his identity, if he may. `calledFrom` names the caller.
    void ChangeRealName(const std::string& calledFrom);

    // For a player who may not continue: opens the scene that the settings name, or quits the game.
    void AdditionGotoSceneOrQuit();

private:
    using Answer = RealNameMessages::Answer;

    DialogRequest TimeLeftDialog(const PlayPermission& answer) const;
    DialogRequest NoPlayDialog(const std::string& reason, bool isJustVerified, bool mustLeave) const;
    Task<> SolveMaxPendingEvent();
    Task<Answer> AskPaused(DialogRequest dialog);

    CommonUiUtil& _ui;
    KitLog& _log;
    RealNameSettings& _settings;
    RealNameHost& _host;
    RealNameMessages& _messages;
    RealNameUiUtil& _windows;
    PlayerBirthNameDatas& _identities;
    PlayLimits& _limits;
    bool _isAsking = false;
    int currectPendingCount = 0;
};

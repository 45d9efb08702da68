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

// Tells the player which limits bind him, and acts on his answer. Until then nothing is judged or counted.
class LimitDialogs : public Owner {
public:
    explicit LimitDialogs(Scope& app);

    // The time that is left, or that he may not play. Nothing for a player whom no limit binds.
    Task<> ShowLimits(bool isJustVerified);

    // Whether a dialog waits for its answer. The event tells that one has begun or ended.
    bool IsAsking() const { return _isAsking; }
    Event<> AskingEvent;

    // Lets the player enter his identity anew, where he may. `calledFrom` tells who asked.
    void ChangeRealName(const std::string& calledFrom);

    // Sends a player who may not go on to the scene that the settings name, or else out of the game.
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

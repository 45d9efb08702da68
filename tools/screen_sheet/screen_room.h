#pragma once

#include <vector>

#include "sim/match/local_server.h"
#include "sim/script/script.h"

class Match;

// A simulated room for screenshots. A script plays the local player, and this class plays three others.
class SampleRoom : public LocalServer {
public:
    static MatchSetup SetupFor(GameMode mode);

    void Play(const Script& script, Match& match);

    void SendCommand(const SyncCommand& command) override;
    void SendRoomMessage(int64_t playerId, const SyncCommand& message) override;
    void DeliverMessages(Commands& commands) override;

private:
    template <typename Command>
    void Do(int64_t playerId, Command command);
    template <typename Message>
    void Say(int64_t playerId, Message message);
    void LetOthersAct(int frame, const Match& match);

    Script _script;
    std::vector<SyncCommand> _messages;
};

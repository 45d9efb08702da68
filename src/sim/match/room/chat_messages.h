#pragma once

#include <deque>
#include <string>

#include "sim/core/controller_basic.h"

class Commands;

struct ChatMessage {
    int Id = 0;
    int64_t PlayerId = 0;
    std::string Message;
    bool isTextKey = false;  // The game speaks for him: each device says it in its own language.
    RECORD(ChatMessage, Id, PlayerId, Message, isTextKey)
};

// What the players of a room have said to each other, and what they have answered for all, the newest lines of it. It
// is no state of the match.
class ChatMessages : public ControllerBasic {
public:
    static constexpr size_t LongestMessage = 100;  // In UTF-16 units, as the players' keyboards count.

    explicit ChatMessages(Scope& match);

    void InputSendChatMessage(std::string text) const;  // To all, also to himself.

    void AddChatMessageToQueue(int64_t playerId, std::string message);
    void AddTextToQueue(int64_t playerId, std::string textKey);

    const std::deque<ChatMessage>& ChatMessageQueue() const { return _queue; }  // The oldest first.

private:
    void Add(ChatMessage message);

    Commands& _commands;
    std::deque<ChatMessage> _queue;
};

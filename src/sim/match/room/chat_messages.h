#pragma once

#include <deque>
#include <string>

#include "sim/core/controller_basic.h"

class Commands;

struct ChatMessage {
    int Id = 0;
    int64_t PlayerId = 0;
    std::string Message;
    bool isTextKey = false;  // Message is a text key, which each device shows in its own language.
    RECORD(ChatMessage, Id, PlayerId, Message, isTextKey)
};

// The latest chat messages in a room, and notices about its players. Not a part of the match's state.
class ChatMessages : public ControllerBasic {
public:
    static constexpr size_t LongestMessage = 100;  // In UTF-16 code units.

    explicit ChatMessages(Scope& match);

    void InputSendChatMessage(std::string text) const;  // To all players, including the sender.

    void AddChatMessageToQueue(int64_t playerId, std::string message);
    void AddTextToQueue(int64_t playerId, std::string textKey);

    const std::deque<ChatMessage>& ChatMessageQueue() const { return _queue; }  // The oldest message comes first.

private:
    void Add(ChatMessage message);

    Commands& _commands;
    std::deque<ChatMessage> _queue;
};

#pragma once

#include <deque>

#include "engine/ui/controls/button.h"
#include "engine/ui/controls/scroll_rect.h"
#include "engine/ui/text/input_field.h"
#include "sim/match/room/chat_messages.h"

class ChatMessageHolder : public Component {
public:
    Ref<Label> MessageText;

    void Init(const ChatMessage& message);
    const ChatMessage& CurrentMessage() const { return _message; }

    RECORD(ChatMessageHolder, MessageText)

private:
    ChatMessage _message;
};

// The chat of a room. It is closed if its scale is 0.
class ChatView : public Component {
public:
    Ref<Object> MessageHolder;
    Ref<Button> SendMessageButton, VoiceButton;
    Ref<InputField> MessageInputField;
    Ref<Object> RedPoint;  // May be null.
    Ref<ScrollRect> ChatScrollRect;

    RECORD(ChatView, MessageHolder, SendMessageButton, VoiceButton, MessageInputField, RedPoint, ChatScrollRect)

private:
    void Created() override;
    void Started() override;
    void Updated() override { CheckNewMessage(); }

    bool IsOpen() const;
    void SendText();
    Task<> SendUnsent();
    void SendLine();  // Called by the Enter key.
    void CheckNewMessage();
    void AddBubble(const ChatMessage& message);
    void ShowRedPoint(bool shown) const;

    const ChatMessages* _messages = nullptr;  // Null in a single-player match.
    std::deque<Ref<ChatMessageHolder>> _chatBubbleQueue;
    std::deque<std::string> _unsent;  // The server is checking the first one for forbidden words.
};

#include "sim/match/room/chat_messages.h"

#include "engine/text/unicode.h"
#include "sim/commands/commands.h"
#include "sim/units/enemies/wave_choices.h"

namespace {

constexpr size_t MostKept = 30;

bool IsChatMessage(const std::string& text) {
    return !text.empty() && ToUtf16(text).size() <= ChatMessages::LongestMessage;
}

}  // namespace

ChatMessages::ChatMessages(Scope& match) : ControllerBasic(match), _commands(match.Need<Commands>()) {
    _commands.Handle<SendChatMessage>([this](const SendChatMessage& chat) {
        if (IsChatMessage(chat.message)) AddChatMessageToQueue(chat.playerId, chat.message);
    });
    if (_setup.IsBattleMode()) return;
    _events.Listen<ON_BOSS_ANSWERED>(*this, [this](const BossAnsweredArg& answer) {
        AddTextToQueue(answer.playerId, "boss_event_told_" + std::to_string(answer.offer));
    });
}

void ChatMessages::InputSendChatMessage(std::string text) const {
    if (IsChatMessage(text)) _commands.Tell(SendChatMessage{.message = std::move(text)});
}

void ChatMessages::AddChatMessageToQueue(int64_t playerId, std::string message) {
    Add({.PlayerId = playerId, .Message = std::move(message)});
}

void ChatMessages::AddTextToQueue(int64_t playerId, std::string textKey) {
    Add({.PlayerId = playerId, .Message = std::move(textKey), .isTextKey = true});
}

void ChatMessages::Add(ChatMessage message) {
    message.Id = _queue.empty() ? 0 : _queue.back().Id + 1;
    _queue.push_back(std::move(message));
    if (_queue.size() > MostKept) _queue.pop_front();
}

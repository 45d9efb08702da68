#include "view/hud/room/chat_view.h"

#include <fmt/ranges.h>

#include <utility>

#include "engine/template/templates.h"
#include "engine/text/rich_text.h"
#include "engine/text/strings.h"
#include "engine/text/unicode.h"
#include "engine/ui/core/pointers.h"
#include "online/backend/game_client.h"
#include "online/backend/server_utils.h"
#include "sim/core/player_names.h"
#include "sim/data/localization.h"
#include "sim/match/match_view.h"
#include "view/ui/widgets/hints/hint_view.h"

void ChatMessageHolder::Init(const ChatMessage& message) {
    _message = message;
    const std::string name = ColoredNameOfPlayer(GetScope().Need<MatchView>().Read<MatchSetup>(), message.PlayerId);
    const std::string words = message.isTextKey ? GetScope().Need<Localization>().GetLocalizedStr(message.Message)
                                                : Miscs::EscapeMarkup(message.Message);
    MessageText->SetText(Miscs::SetBold(name + ": ") + words);
}

void ChatView::Created() {
    SendMessageButton->onClick.Listen(
        *this, [this] { MessageInputField->Text().empty() ? MessageInputField->Focus() : SendText(); });
    MessageInputField->onSubmit.Listen(*this, [this](const std::string&) { SendLine(); });
    ShowRedPoint(false);
}

void ChatView::Started() {
    const auto& match = GetScope().Need<MatchView>();
    const auto& setup = match.Read<MatchSetup>();
    if (setup.IsRemoteServer()) _messages = &match.Read<ChatMessages>();
    if (!setup.IsBattleMode()) return;
    constexpr char WhyNot[] = "对战模式不可发送消息";
    if (RedPoint) RedPoint->SetActive(false);
    MessageInputField->interactable = false;
    for (const auto& button : {SendMessageButton, VoiceButton}) button->SetInteractable(false, WhyNot);
    MessageInputField->SetText(GetScope().Need<Localization>().Translate(WhyNot));
}

void ChatView::SendText() {
    const std::string text = MessageInputField->Text();
    if (!_messages || Miscs::IsNullOrEmpty(text) || !MessageInputField->interactable) return;
    if (ToUtf16(text).size() > ChatMessages::LongestMessage)
        return HintView::ShowHint(GetScope(), "最大字符数不可超过100");
    MessageInputField->SetText("");
    _unsent.push_back(text);
    if (_unsent.size() == 1) SendUnsent();
}

// Filters and sends the waiting lines. If that fails, returns them to the input field.
Task<> ChatView::SendUnsent() {
    while (!_unsent.empty()) {
        const auto checked = co_await GetScope().Need<ServerUtils>().ToCommonObservable(
            GetScope().Need<GameClient>().ReplaceSensitiveWordsAsync(_unsent.front()), Hints::Shown);
        if (!checked.Succeeded()) {
            _unsent.push_back(MessageInputField->Text());
            std::erase(_unsent, "");
            co_return MessageInputField->SetText(fmt::format("{}", fmt::join(std::exchange(_unsent, {}), " ")));
        }
        _messages->InputSendChatMessage(checked.reply.NeedReplace ? checked.reply.Text : _unsent.front());
        _unsent.pop_front();
    }
}

void ChatView::SendLine() {
    SendText();
    // Lets the player type the next line. Not on a phone, where the keyboard covers the town.
    if (GetScope().Need<Pointers>().UsesMouse()) MessageInputField->Focus();
}

void ChatView::ShowRedPoint(bool shown) const {
    if (RedPoint) RedPoint->SetLocalScale(Vector3{1, 1, 1} * shown);
}

bool ChatView::IsOpen() const {
    constexpr float Closed = 0.001f;
    return GetObject().LocalScale().x > Closed;
}

void ChatView::CheckNewMessage() {
    if (IsOpen()) ShowRedPoint(false);
    if (!_messages || _messages->ChatMessageQueue().empty()) return;

    const auto& queue = _messages->ChatMessageQueue();
    const int shownId = _chatBubbleQueue.empty() ? -1 : _chatBubbleQueue.back()->CurrentMessage().Id;
    if (queue.back().Id <= shownId) return;
    for (const ChatMessage& message : queue) {
        if (message.Id > shownId) AddBubble(message);
    }
    while (_chatBubbleQueue.size() > queue.size()) {
        _chatBubbleQueue.front()->GetObject().Destroy();
        _chatBubbleQueue.pop_front();
    }
    ChatScrollRect->ToEnd(0);
    if (!IsOpen()) ShowRedPoint(true);
}

void ChatView::AddBubble(const ChatMessage& message) {
    auto& bubble = *GetScope().Need<Templates>().Instantiate("chat_message_holder", *MessageHolder);
    _chatBubbleQueue.push_back(bubble.Get<ChatMessageHolder>());
    _chatBubbleQueue.back()->Init(message);
    HintView::ShowBullet(GetScope(), _chatBubbleQueue.back()->MessageText->Text());
}

#include "meta/screens/rooms/room_input_view.h"

#include <fmt/format.h>
#include <unicode/uchar.h>

#include "engine/text/numbers.h"
#include "engine/text/strings.h"
#include "engine/text/utf8.h"
#include "engine/time/frame_clock.h"
#include "meta/screens/rooms/own_lobby.h"
#include "online/multiplayer/room_lobby.h"
#include "view/ui/framework/screens/ui_loading_scope.h"
#include "view/ui/widgets/hints/hint_view.h"

namespace {

// Turns the digits of all scripts into ASCII. Persian keyboards have their own, and Japanese input methods often type
// wide ones.
std::string WithPlainDigits(std::string_view text) {
    std::u32string characters = DecodeUtf8(text);
    for (char32_t& character : characters) {
        if (const int digit = u_charDigitValue(UChar32(character)); digit >= 0) character = U'0' + char32_t(digit);
    }
    return EncodeUtf8(characters);
}

}  // namespace

void RoomInputView::OnAwake() {
    ConfirmBtn->onClick.Listen(*this, [this] { JoinByNumber(); });
    RoomNoInputField->onSubmit.Listen(*this, [this](const std::string&) { JoinByNumber(); });
    RandomJoinRoom->onClick.Listen(*this, [this] { Join(&RoomLobby::JoinAnyRoom); });
}

void RoomInputView::Updated() {
    constexpr double SecondsBetweenCounts = 5;
    if (_fetching && !_fetching->Done()) return;
    if (_counts.IsDue(GetScope().Need<FrameClock>().RealTime(), SecondsBetweenCounts)) _fetching = CountRooms();
}

Task<> RoomInputView::CountRooms() {
    const RoomLobby* lobby = FindLobby(GetScope());
    if (!lobby) co_return;
    const auto count = co_await lobby->CountOpenRooms();
    if (count.Succeeded()) ShowCount(count.reply);
}

void RoomInputView::ShowCount(int openRooms) {
    ButtonText->SetKey("快速加入（在线房间数量：{0}）", {fmt::format("{}", openRooms)});
}

void RoomInputView::JoinByNumber() {
    const std::string typed = WithPlainDigits(RoomNoInputField->Text());
    std::string_view digits = Miscs::Trim(typed);
    if (digits.starts_with('+')) digits.remove_prefix(1);
    int64_t roomId = 0;
    if (!TypeParse::TryParse(digits, roomId)) {
        RoomNoInputField->Focus();
        return HintView::ShowHint(GetScope(), "请输入正确的房间号");
    }
    // Also asks about a running match with this number, because the owner's next room has the same one.
    Join([roomId](RoomLobby& own) { return own.JoinRoomById(roomId); });
}

void RoomInputView::Join(const Request& request) {
    LeaveRunningMatchFor(GetScope(), [self = Ref(*this), request] {
        if (self) self->JoinNow(request);
    });
}

void RoomInputView::JoinNow(const Request& request) {
    RoomLobby* lobby = AskLobby(GetScope());
    if (lobby && !MustWaitFor(GetScope(), _joining)) _joining = ShowRoomAfter(request(*lobby));
}

Task<> RoomInputView::ShowRoomAfter(Task<ErrorKind> joined) {
    constexpr float LongestWait = 10;
    const UILoadingScope loading(GetScope(), LongestWait);
    const ErrorKind error = co_await joined;
    ShowPlaceAfter(GetScope(), error);
    if (error == ErrorKind::SUCCESS) Close();
    // Lets the player correct the number.
    if (error == ErrorKind::NO_ROOM && !RoomNoInputField->Text().empty()) RoomNoInputField->Focus();
}

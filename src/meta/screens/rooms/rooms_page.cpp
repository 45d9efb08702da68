#include "meta/screens/rooms/rooms_page.h"

#include <fmt/format.h>

#include <charconv>
#include <cmath>

#include "engine/template/templates.h"
#include "engine/time/frame_clock.h"
#include "online/backend/server_utils.h"
#include "online/multiplayer/room_lobby.h"
#include "online/player/match_player.h"
#include "sim/data/localization.h"
#include "view/ui/widgets/hints/hint_view.h"

namespace {

// Null when the player has signed out meanwhile.
RoomLobby* FindLobby(Scope& scene) { return PlayerScope(scene).Find<RoomLobby>(); }

void Hint(Scope& scene, std::string_view text) { HintView::ShowHint(scene, text); }

// What the player can do, or what he waits for.
std::string_view AdviceKey(const RoomLobby& lobby) {
    if (lobby.IsMatching()) return "rooms_advice_matching";
    if (!lobby.IsOwner()) return "rooms_advice_guest";
    return lobby.Room()->PlayerList.size() > 1 ? "rooms_advice_owner" : "rooms_advice_alone";
}

// Spaces around it do not count.
std::optional<int64_t> ReadRoomNumber(std::string text) {
    std::erase(text, ' ');
    int64_t number = 0;
    const auto read = std::from_chars(text.data(), text.data() + text.size(), number);
    const bool isWhole = read.ec == std::errc() && read.ptr == text.data() + text.size();
    return isWhole ? std::optional(number) : std::nullopt;
}

}  // namespace

void RoomsPage::OnAwake() {
    if (RoomLobby* lobby = FindLobby(GetScope())) lobby->OnChanged.Listen(*this, [this] { Refresh(); });
    Refresh();
}

void RoomsPage::Refresh() {
    const RoomLobby* lobby = FindLobby(GetScope());
    const bool isInRoom = lobby && lobby->Room();
    const bool isMatching = lobby && lobby->IsMatching();
    ways->SetActive(!isInRoom && !isMatching);
    place->SetActive(isInRoom || isMatching);
    startButton->GetObject().SetActive(isInRoom && lobby->IsOwner());

    const auto& texts = GetScope().Need<Localization>();
    const double now = GetScope().Need<FrameClock>().RealTime();
    if (!isMatching) _matchingSince = now;
    if (isMatching)
        stateText->SetKey("已经过时间：{0}秒（{1}人等待）", {fmt::format("{}", std::ceil(now - _matchingSince)),
                                                             fmt::format("{}", lobby->WaitingCount())});
    if (isInRoom) {
        stateText->SetText(texts.Translate("房间号：") + fmt::format("{}", lobby->Room()->RoomId));
        startButton->SetInteractable(lobby->Room()->PlayerList.size() > 1, "rooms_start_alone");
    }
    if (isInRoom || isMatching) adviceText->SetKey(AdviceKey(*lobby));
    ShowMembers(isInRoom ? lobby->Room()->PlayerList : std::vector<PlayerInfo>());
}

void RoomsPage::ShowMembers(const std::vector<PlayerInfo>& members) {
    std::map<int64_t, Ref<PlayerCard>> cards;
    for (const PlayerInfo& member : members) {
        Ref<PlayerCard> card = _playerCards[member.PlayerId];
        if (!card) card = GetScope().Need<Templates>().Instantiate("user_info_cell", *membersHolder)->Get<PlayerCard>();
        card->SetPlayerInfo(member);
        cards[member.PlayerId] = card;
    }
    for (const auto& [playerId, card] : _playerCards) {
        if (card && !cards.contains(playerId)) card->GetObject().Destroy();
    }
    _playerCards = std::move(cards);
}

void RoomsPage::OnClickOpenRoom() {
    if (RoomLobby* lobby = FindLobby(GetScope())) lobby->CreateRoom(true);
}

void RoomsPage::OnClickJoinRoom() {
    const std::optional<int64_t> number = ReadRoomNumber(roomNumber->Text());
    if (!number) return Hint(GetScope(), "请输入正确的房间号");
    if (RoomLobby* lobby = FindLobby(GetScope())) lobby->JoinRoomById(*number);
}

void RoomsPage::OnClickMatch() {
    if (RoomLobby* lobby = FindLobby(GetScope())) lobby->Match();
}

void RoomsPage::OnClickStartRoom() {
    if (RoomLobby* lobby = FindLobby(GetScope())) lobby->StartRoomGame();
}

void RoomsPage::OnClickLeaveRoom() {
    if (RoomLobby* lobby = FindLobby(GetScope())) lobby->Leave();
}

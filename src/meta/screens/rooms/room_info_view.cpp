#include "meta/screens/rooms/room_info_view.h"

#include <fmt/format.h>

#include "engine/template/templates.h"
#include "meta/screens/rooms/own_lobby.h"
#include "online/loading/match_transit.h"
#include "online/multiplayer/room_lobby.h"
#include "sim/data/localization.h"
#include "view/ui/widgets/hints/hint_view.h"
#include "view/ui/widgets/menu_events.h"

void RoomInfoView::OnAwake() {
    RoomLobby* lobby = FindLobby(GetScope());
    if (!lobby) return;
    StartGameBtn->onClick.Listen(*this, [this] {
        RoomLobby* own = FindLobby(GetScope());
        if (!own) return;
        if (!own->IsCutOff()) adviceText->SetKey("rooms_advice_starting");
        own->StartRoomGame();
    });
    ExitRoomBtn->onClick.Listen(*lobby, [lobby] { lobby->Leave(); });
    ChangeHeroBtn->onClick.Listen(*this, [this] { MenuBus(GetScope()).Ask<CHOOSE_HERO>({}); });
    DifficultySelectionComponent->RegisterCallBack([this](int difficulty, int level) {
        if (RoomLobby* own = FindLobby(GetScope())) own->ChangeGameDifficulty(difficulty, level);
    });
    lobby->OnChanged.Listen(*this, [this] { Refresh(); });
}

// The first refresh waits for OnStart, because the difficulty cannot be shown earlier.
void RoomInfoView::OnStart() {
    if (FindLobby(GetScope())) Refresh();
}

// Shows the room, and closes the view when the player has left the room.
void RoomInfoView::Refresh() {
    const RoomLobby* lobby = FindLobby(GetScope());
    if (lobby && lobby->Room()) {
        Show(*lobby->Room());
        if (lobby->IsCutOff()) adviceText->SetKey("连接已断开，正在重新连接…");
        if (lobby->IsCancelling()) adviceText->SetKey("rooms_advice_leaving");
        return;
    }
    if (!GetScope().Need<MatchTransit>().isUnderWay) Close();
}

void RoomInfoView::CloseAndStay() {
    if (const RoomInfo* room = FindRoom(GetScope()))
        HintView::ShowHint(GetScope(), "rooms_stay", {fmt::format("{}", room->RoomId)});
    Close();
}

void RoomInfoView::Show(const RoomInfo& room) {
    const bool isOwner = IsOwnRoom(GetScope(), room), isAlone = room.PlayerList.size() < 2;
    RoomIdText->SetText(GetScope().Need<Localization>().Translate("房间号：") + fmt::format("{}", room.RoomId));
    const char* advice = !isOwner  ? "rooms_advice_guest"
                         : isAlone ? AdviceAlone(GetScope(), "rooms_advice_alone")
                                   : "rooms_advice_owner";
    adviceText->SetKey(advice);
    StartGameBtn->SetInteractable(isOwner && !isAlone,
                                  isOwner ? AdviceAlone(GetScope(), "rooms_start_alone") : "rooms_advice_guest");
    ShowMembers(room.PlayerList);
    DifficultySelectionComponent->SetIsOwner(isOwner);
    DifficultySelectionComponent->SetGameMode(room.GamingMode);
    DifficultySelectionComponent->SetDifficulty(room.Difficulty, room.DifficultyLevel);
}

void RoomInfoView::ShowMembers(const std::vector<PlayerInfo>& members) {
    std::map<int64_t, Ref<PlayerCard>> cards;
    for (const PlayerInfo& member : members) {
        Ref<PlayerCard>& card = cards[member.PlayerId] = _playerCardsByPlayerId[member.PlayerId];
        if (!card) card = GetScope().Need<Templates>().Instantiate("user_info_cell", *Holder)->Get<PlayerCard>();
        card->SetPlayerInfo(member);
    }
    for (const auto& [playerId, card] : _playerCardsByPlayerId) {
        if (card && !cards.contains(playerId)) card->GetObject().Destroy();
    }
    _playerCardsByPlayerId = std::move(cards);
    for (int seat = 0; seat < freeSeats->ChildCount(); ++seat)
        freeSeats->Child(seat)->SetActive(seat >= int(members.size()));
}

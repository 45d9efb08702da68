#include "meta/screens/rooms/own_lobby.h"

#include "meta/screens/rooms/match_wait_view.h"
#include "meta/screens/rooms/room_info_view.h"
#include "online/multiplayer/room_lobby.h"
#include "online/player/match_player.h"
#include "online/player/player_account.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/widgets/hints/hint_view.h"

RoomLobby* FindLobby(Scope& scene) {
    Scope& player = PlayerScope(scene);
    return player.Find<PlayerAccount>() ? player.Find<RoomLobby>() : nullptr;
}

RoomLobby* AskLobby(Scope& scene) {
    RoomLobby* lobby = FindLobby(scene);
    if (!lobby) HintView::ShowHint(scene, "rooms_no_account");
    return lobby;
}

void ShowPlace(Scope& scene) {
    const RoomLobby* lobby = FindLobby(scene);
    auto& views = scene.Need<EUIViewManager>();
    if (lobby && lobby->Room()) views.ShowUIView<RoomInfoView>("room_info_view");
    if (lobby && lobby->IsMatching()) views.ShowUIView<MatchWaitView>("match_view");
}

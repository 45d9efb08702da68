#include "engine/template/register_all.h"
#include "meta/meta_components.h"
#include "meta/screens/rooms/match_wait_view.h"
#include "meta/screens/rooms/multi_player_game_view.h"
#include "meta/screens/rooms/playback_view.h"
#include "meta/screens/rooms/room_info_view.h"
#include "meta/screens/rooms/room_input_view.h"

void RegisterRoomsScreens(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<MultiPlayerGameView, PlaybackView, RoomInfoView, RoomInputView>(components, handlers);
    components.Register<MatchWaitView>("MatchView");
    handlers.Register<MatchWaitView>();
}

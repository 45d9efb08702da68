/*
 * Makes the components of the room's HUD known to the two registries that the caller passes in,
 * with one call for all of them.
 */
#include "engine/template/register_all.h"
#include "view/hud/room/chat_view.h"
#include "view/hud/room/microphone_btn.h"
#include "view/hud/room/mini_map_signals.h"
#include "view/hud/room/online_users_panel.h"
#include "view/hud/room/opponent_info_view.h"
#include "view/hud/room/resource_exchange_panel.h"
#include "view/hud/room/resource_exchange_requests.h"
#include "view/hud/room/room_signal_views.h"
#include "view/hud/room/rtt_text.h"
#include "view/hud/room/signal_buttons.h"
#include "view/view_components.h"

// The types are template arguments, so the set is fixed at compile time. The list is alphabetical,
// and a new room component goes in here together with its header above.
void RegisterRoomHud(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<ChatMessageHolder, ChatView, ConnectionNotice, MicrophoneBtn, MiniMapSignals, OnlineUserInfoCard,
                OnlineUsersPanel, OpponentInfoView, ResourceExchangePanel, ResourceExchangePlayerNode,
                ResourceExchangeRequestNode, ResourceExchangeResNode, ResourceExchangeRquestList, RttText, SignalButton,
                SignalButtonGroup, SignalHint, SignalIcon, TalkIconView>(components, handlers);
}

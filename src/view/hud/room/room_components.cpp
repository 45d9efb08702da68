#include "view/hud/room/room_components.h"

#include "engine/template/component_types.h"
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

void RegisterRoomHud(ComponentTypes& components, Handlers& handlers) {
    components.Register<ChatMessageHolder>("ChatMessageHolder");
    components.Register<ChatView>("ChatView");
    components.Register<MicrophoneBtn>("MicrophoneBtn");
    components.Register<MiniMapSignals>("MiniMapSignals");
    components.Register<OnlineUserInfoCard>("OnlineUserInfoCard");
    components.Register<OnlineUsersPanel>("OnlineUsersPanel");
    components.Register<OpponentInfoView>("OpponentInfoView");
    components.Register<ResourceExchangePanel>("ResourceExchangePanel");
    components.Register<ResourceExchangePlayerNode>("ResourceExchangePlayerNode");
    components.Register<ResourceExchangeRequestNode>("ResourceExchangeRequestNode");
    components.Register<ResourceExchangeResNode>("ResourceExchangeResNode");
    components.Register<ResourceExchangeRquestList>("ResourceExchangeRquestList");
    components.Register<RttText>("RttText");
    components.Register<SignalButton>("SignalButton");
    components.Register<SignalButtonGroup>("SignalButtonGroup");
    components.Register<SignalHint>("SignalHint");
    components.Register<SignalIcon>("SignalIcon");
    components.Register<TalkIconView>("TalkIconView");
    handlers.Register("OnClickAccept", &ResourceExchangeRequestNode::OnClickAccept);
    handlers.Register("OnClickGiveResource", &ResourceExchangePlayerNode::OnClickGiveResource);
    handlers.Register("OnClickRefuse", &ResourceExchangeRequestNode::OnClickRefuse);
}

#include "view/hud/room/rtt_text.h"

#include "engine/ui/text/label.h"
#include "online/multiplayer/kcp_web_services.h"

void RttText::Updated() {
    const auto* connection = GetScope().Find<KcpWebServices>();
    GetObject().Get<Label>()->SetText(std::to_string(connection ? connection->GetRtt() : -1) + "ms");
}

/*
 * Shows the round trip time to the room server, and a notice while it is unknown. Both components
 * poll the connection on each update and treat a negative time as unknown. A lost match sets a
 * flag that is not cleared here, so the notice stays hidden from then on.
 */
#include "view/hud/room/rtt_text.h"

#include <algorithm>

#include "online/multiplayer/kcp_web_services.h"
#include "online/multiplayer/remote_server.h"
#include "sim/core/match_setup.h"
#include "sim/match/match_end.h"
#include "sim/match/match_view.h"

Color RttText::ColorOf(int milliseconds) {
    constexpr Color EachHundred[] = {{0.5f, 0.7f, 0.01f}, {0.8f, 0.8f, 0.01f}, {1, 0.4f, 0.01f}, {1, 0.1f, 0.01f}};
    constexpr int Slowest = int(std::size(EachHundred)) - 1;
    // Each full 100 ms moves one color on: 99 gives the first, 250 the third, and 300 or more the
    // last. Negative times must be caught before they become an index.
    return EachHundred[milliseconds < 0 ? Slowest : std::min(milliseconds / 100, Slowest)];
}

void RttText::Updated() {
    const auto* connection = GetScope().Find<KcpWebServices>();
    const int milliseconds = connection ? connection->GetRtt() : -1;
    _text->SetText(std::to_string(milliseconds) + "ms");
    _text->SetColor(ColorOf(milliseconds));
}

void ConnectionNotice::Created() {
    notice->SetActive(false);
    auto& app = GetScope().Parent()->Need<EventBus>();
    app.Listen<ON_MATCH_LOST>(*this, [this](const MatchLostArg&) { _isLost = true; });
    // Changes only the text; whether the notice is visible is still decided in Updated.
    app.Listen<ON_MATCH_MOVED>(*this, [this] { notice->GetWithin<Label>()->SetKey("rooms_plays_elsewhere"); });
}

void ConnectionNotice::Updated() {
    const auto* match = GetScope().Find<MatchView>();
    const auto* connection = GetScope().Find<KcpWebServices>();
    if (!match || !connection || _isLost) return notice->SetActive(false);
    const bool isPlaying = match->Read<MatchSetup>().IsPlayedInRoom() && !match->Read<MatchEnd>().IsGameOver();
    notice->SetActive(isPlaying && connection->GetRtt() < 0);
}

/*
 * Shows how many tickets the player has out of the maximum and, below the maximum, a countdown to
 * the next one. The label is given a function instead of a fixed text, because the countdown
 * depends on the server's time. A tap explains the tickets.
 */
#include "meta/screens/rewards/treasure_box_ticket.h"

#include <fmt/format.h>

#include "online/backend/server_time_manager.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/match_player.h"
#include "sim/data/localization.h"
#include "view/texts/time_texts.h"
#include "view/ui/widgets/basic/tool_tips_view.h"

void TreasureBoxTicket::Created() {
    CountText->Follow([this] { return TicketText(); });
}

void TreasureBoxTicket::OnClick() {
    ShowTip(RectTransform::Of(GetObject()), GetScope().Need<Localization>().GetLocalizedStr("ticket_desc"));
}

std::string TreasureBoxTicket::TicketText() const {
    Scope& player = PlayerScope(GetScope());
    const auto* assets = player.Find<GamePaymentManager>();
    const Parameters& parameters = player.Need<Configurator>().GetParameters();
    // Before the player's assets are known, a default value stands in for the count, and no
    // countdown is shown.
    const Tickets tickets = assets ? assets->TicketCount() : Tickets();
    const std::string count = fmt::format("{}/{}", tickets.count, parameters.MAX_TICKET_COUNT);
    if (!assets || tickets.count >= parameters.MAX_TICKET_COUNT) return count;
    // With a timestamp of 1000, an interval of 600 and a current time of 1200, 400 seconds are
    // left.
    const int64_t left =
        tickets.timestamp + parameters.TICKET_UPDATE_INTERVAL - player.Need<ServerTimeManager>().GetCurrentTimeStamp();
    const auto& texts = player.Need<Localization>();
    return count + " " +
           texts.Translate("刷新倒计时：{0}", {Miscs::FromSecondToTimeStringFormatSimple(texts, int(left))});
}

#include "meta/screens/rewards/treasure_box_ticket.h"

#include <fmt/format.h>

#include "online/backend/server_time_manager.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/match_player.h"
#include "sim/data/localization.h"
#include "view/texts/time_texts.h"

void TreasureBoxTicket::Created() {
    CountText->Follow([this] { return TicketText(); });
}

std::string TreasureBoxTicket::TicketText() const {
    Scope& player = PlayerScope(GetScope());
    const auto* assets = player.Find<GamePaymentManager>();
    if (!assets) return "";
    const Parameters& parameters = player.Need<Configurator>().GetParameters();
    const Tickets tickets = assets->TicketCount();
    const std::string count = fmt::format("{}/{}", tickets.count, parameters.MAX_TICKET_COUNT);
    if (tickets.count >= parameters.MAX_TICKET_COUNT) return count;
    const int64_t left =
        tickets.timestamp + parameters.TICKET_UPDATE_INTERVAL - player.Need<ServerTimeManager>().GetCurrentTimeStamp();
    const auto& texts = player.Need<Localization>();
    return count + " " +
           texts.Translate("刷新倒计时：{0}", {Miscs::FromSecondToTimeStringFormatSimple(texts, int(left))});
}

#pragma once

#include "view/ui/widgets/basic/clock_label.h"

// Shows the number of tickets, and the time until the next one. A treasure box for a win costs a ticket.
class TreasureBoxTicket : public Component {
public:
    Ref<ClockLabel> CountText;

    void OnClick();

    RECORD(TreasureBoxTicket, CountText)
    HANDLERS(TreasureBoxTicket, OnClick)

private:
    void Created() override;
    std::string TicketText() const;
};

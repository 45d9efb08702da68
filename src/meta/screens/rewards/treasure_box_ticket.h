#pragma once

#include "view/ui/widgets/basic/clock_label.h"

// The number of further wins that bring a box, and the time until there is one more.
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

#pragma once

#include "view/ui/widgets/basic/clock_label.h"

// How many more wins bring a box for now, and when there is one more again.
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

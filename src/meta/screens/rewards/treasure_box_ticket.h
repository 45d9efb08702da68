#pragma once

#include "view/ui/widgets/basic/clock_label.h"

// How many more wins bring a box today, and when there is one more again.
class TreasureBoxTicket : public Component {
public:
    Ref<ClockLabel> CountText;

    RECORD(TreasureBoxTicket, CountText)

private:
    void Created() override;
    std::string TicketText() const;
};

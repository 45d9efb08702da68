#include "view/ui/widgets/basic/count_badge.h"

void CountBadge::SetCount(int number) {
    count->SetText(number > 99 ? "99+" : std::to_string(number));
    Show(number > 0, true);
}

void CountBadge::SetDot(bool isOn) { Show(isOn, false); }

void CountBadge::Show(bool isOn, bool isCounted) {
    GetObject().SetActive(isOn);
    dot->SetActive(!isCounted);
    count->GetObject().Parent()->SetActive(isCounted);
}

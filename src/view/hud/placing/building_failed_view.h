#pragma once

#include <vector>

#include "engine/ui/text/label.h"
#include "view/hud/placing/placing_events.h"

// The reasons why a building cannot be placed.
class BuildingFailedView : public Component {
public:
    void SetFailedReason(const OnDisableConfirmBtnArg& refusal);
    void ClearReasons() { ShowLines({}); }

private:
    void ShowLines(const std::vector<std::string>& texts);

    std::vector<Ref<Object>> _lines;  // Reused. The first is the lowest.
};

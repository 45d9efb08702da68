#pragma once

#include <vector>

#include "engine/ui/text/label.h"
#include "view/hud/placing/placing_events.h"

// Why a building cannot stand where the player wants it: a column of lines that grows upwards, with what he lacks on
// top. Its element is a column itself.
class BuildingFailedView : public Component {
public:
    void SetFailedReason(const OnDisableConfirmBtnArg& refusal);
    void ClearReasons() { ShowLines({}); }

private:
    void ShowLines(const std::vector<std::string>& texts);

    std::vector<Ref<Object>> _lines;  // They stay. The first is the lowest.
};

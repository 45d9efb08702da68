#pragma once

#include "engine/ui/text/label.h"

class MatchView;

// Tells the player that the town lacks something, and what its enemies make of that. Hidden while they don't.
class EconomySystemHint : public Component {
public:
    Ref<Object> panel;
    Ref<Label> text;

    RECORD(EconomySystemHint, panel, text)

private:
    void Created() override;
    void Updated() override;

    const MatchView* _match = nullptr;
    int _shownBuff = -1;
};

#pragma once

#include "engine/ui/text/label.h"

class MatchView;

// Warns the player that the town's shortage helps its enemies, and how. Hidden otherwise.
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

#pragma once

#include "engine/ui/text/label.h"

class MatchView;

// Warns the player that a shortage in the town helps the enemies.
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

#pragma once

#include "engine/object/component.h"

// Opens the panels that the match asks for: hands of cards and a boss's offers. Not while a script plays.
class MatchPanels : public Component {
private:
    void Started() override;

    template <typename Event, typename Show>
    void OpenOn(Show show);
};

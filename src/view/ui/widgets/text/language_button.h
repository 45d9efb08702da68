#pragma once

#include "engine/object/component.h"

// Its button changes to the game's other language, for players who have not reached the settings yet.
class LanguageButton : public Component {
public:
    RECORD(LanguageButton)

private:
    void Created() override;
};

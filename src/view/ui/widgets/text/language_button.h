#pragma once

#include "engine/object/component.h"

// Its button changes to the game's other language.
class LanguageButton : public Component {
public:
    RECORD(LanguageButton)

private:
    void Created() override;
};

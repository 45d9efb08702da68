#pragma once

#include "engine/object/component.h"

// Its button changes to the game's other language. For those who have not come to the settings yet.
class LanguageButton : public Component {
public:
    RECORD(LanguageButton)

private:
    void Created() override;
};

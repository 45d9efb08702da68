#pragma once

#include "engine/object/component.h"

// Makes the button on its object switch the game to the other language.
class LanguageButton : public Component {
public:
    RECORD(LanguageButton)

private:
    void Created() override;
};

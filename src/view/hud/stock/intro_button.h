#pragma once

#include <string>

#include "engine/object/component.h"
#include "engine/record/record.h"

// A tap on its button says what a part of the HUD shows, in the same words and the same frame as a counter of the
// stock.
class IntroButton : public Component {
public:
    std::string about;   // Of the texts "resource_name_" and "resource_intro_".
    Ref<Object> holder;  // Where the words unfold.

    RECORD(IntroButton, about, holder)

private:
    void Created() override;
};

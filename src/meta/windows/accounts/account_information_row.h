#pragma once

#include <string>

#include "engine/ui/text/label.h"
#include "meta/windows/kit/long_touch.h"

// A line of what an account is made of. Its button explains the value while it is held.
class AccountInformationRow : public Component {
public:
    Ref<Label> value;
    Ref<LongTouch> InfoBtn;
    Ref<Object> picture;  // Of the button. Hidden meanwhile.
    std::string explanation;

    // As it stands, without markup. Without a text the line is not there.
    void Show(std::string_view text);

    RECORD(AccountInformationRow, value, InfoBtn, picture, explanation)
};

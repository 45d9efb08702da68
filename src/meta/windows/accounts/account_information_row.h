#pragma once

#include <string>

#include "engine/ui/text/label.h"
#include "meta/windows/kit/long_touch.h"

// A value of the account, with a button that explains the value.
class AccountInformationRow : public Component {
public:
    Ref<Label> value;
    Ref<LongTouch> InfoBtn;
    Ref<Object> picture;  // The button's picture, hidden during the explanation.
    std::string explanation;

    // Markup in the text is not interpreted. An empty text hides the row.
    void Show(std::string_view text);

    RECORD(AccountInformationRow, value, InfoBtn, picture, explanation)
};

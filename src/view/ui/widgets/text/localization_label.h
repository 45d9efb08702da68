#pragma once

#include <string>
#include <string_view>

#include "engine/ui/text/label.h"

// Not used by the game yet. Sets the key of the Label on the same object.
class LocalizationLabel : public Component {
public:
    static constexpr std::string_view KeyNotSet = "key_not_set";

    std::string key{KeyNotSet};
    Ref<Label> text;

    RECORD(LocalizationLabel, key)

private:
    void Created() override {
        text = GetObject().Get<Label>();
        if (text && key != KeyNotSet) text->SetKey(key);
    }
};

// Not used by the game yet.
// A label that ignores the key "key_not_set" in its template.
class LocalizationText : public Label {
private:
    void Created() override {
        if (Key() == LocalizationLabel::KeyNotSet) SetKey({});
    }
};

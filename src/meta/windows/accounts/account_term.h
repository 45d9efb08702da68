#pragma once

#include <string>

#include "engine/object/component.h"
#include "engine/record/json_reader.h"
#include "engine/record/record.h"

// Shows a translated text in its object's label. A template can set the text's key:
//
//     "AccountTerm": "cloudsave/email"
class AccountTerm : public Component {
public:
    void SetTerm(std::string term, std::string argument = "");  // Escapes markup in the argument.

    void ReadShort(JsonReader& json) { _term = json.Text(); }

private:
    void Created() override;
    void Show() const;

    std::string _term, _argument;

public:
    RECORD(AccountTerm, _term)
};

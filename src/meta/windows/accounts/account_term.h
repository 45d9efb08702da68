#pragma once

#include <string>

#include "engine/object/component.h"
#include "engine/record/json_reader.h"
#include "engine/record/record.h"

// Gives the label on its object a text of the accounts, again when the language changes. In a template:
// "AccountTerm": "cloudsave/email".
class AccountTerm : public Component {
public:
    void SetTerm(std::string term, std::string argument = "");  // The argument is no markup.

    void ReadShort(JsonReader& json) { _term = json.Text(); }

private:
    void Created() override;
    void Show() const;

    std::string _term, _argument;

public:
    RECORD(AccountTerm, _term)
};

#pragma once

#include <string>

#include "engine/object/component.h"
#include "engine/record/json_reader.h"
#include "engine/record/record.h"

// Gives the label on its object a text of the accounts, in whatever language they speak: "AccountTerm":
// "cloudsave/email".
class AccountTerm : public Component {
public:
    void SetTerm(std::string term);

    void ReadShort(JsonReader& json) { _term = json.Text(); }

private:
    void Created() override;
    void Show() const;

    std::string _term;

public:
    RECORD(AccountTerm, _term)
};

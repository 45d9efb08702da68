#pragma once

#include "engine/ui/controls/dropdown.h"
#include "engine/ui/text/input_field.h"

// The accounts that have been used on this device, the latest first. It stands behind the field for the account, which
// begins with the latest, and takes the one that the player picks.
class AccountDropdown : public Component {
public:
    Ref<Dropdown> accountsDropdown;
    Ref<InputField> TargetInputField;

    void ViewLoadAccounts();
    void InvokeFirstValue();  // Nothing, as long as no account has been used.

    RECORD(AccountDropdown, accountsDropdown, TargetInputField)

private:
    void Created() override;
    void OnDropdownValueChanged(int index);
};

// On a button of a row: takes that row from its list until the window is opened again. No row shows it yet.
class DropDownItemRemove : public Component {
public:
    void RemoveDropDownItem();

    HANDLERS(DropDownItemRemove, RemoveDropDownItem)
};

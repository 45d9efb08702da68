#pragma once

#include "engine/ui/controls/dropdown.h"
#include "engine/ui/text/input_field.h"

// Lists the accounts used on this device, the latest first.
class AccountDropdown : public Component {
public:
    Ref<Dropdown> accountsDropdown;
    Ref<InputField> TargetInputField;  // Filled with the account that the player picks.

    void ViewLoadAccounts();
    void InvokeFirstValue();  // Does nothing while the list is empty.

    RECORD(AccountDropdown, accountsDropdown, TargetInputField)

private:
    void Created() override;
    void OnDropdownValueChanged(int index);
};

// The button that removes an account from the list. The account is back when the window is opened again.
class DropDownItemRemove : public Component {
public:
    void RemoveDropDownItem();

    HANDLERS(DropDownItemRemove, RemoveDropDownItem)
};

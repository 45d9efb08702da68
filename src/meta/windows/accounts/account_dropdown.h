#pragma once

#include "engine/ui/controls/dropdown.h"
#include "engine/ui/text/input_field.h"

// Lists the accounts used on this device, the latest first. TargetInputField gets the account that the player picks. If
// the field is empty at first, it gets the latest account.
class AccountDropdown : public Component {
public:
    Ref<Dropdown> accountsDropdown;
    Ref<InputField> TargetInputField;

    void ViewLoadAccounts();
    void InvokeFirstValue();  // Does nothing while the list is empty.

    RECORD(AccountDropdown, accountsDropdown, TargetInputField)

private:
    void Created() override;
    void OnDropdownValueChanged(int index);
};

// The button that removes a row from its list until the window is opened again. The rows' template hides it.
class DropDownItemRemove : public Component {
public:
    void RemoveDropDownItem();

    HANDLERS(DropDownItemRemove, RemoveDropDownItem)
};

#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/task/task.h"
#include "engine/ui/text/input_field.h"
#include "online/backend/error_kind.h"
#include "view/ui/framework/screens/eui_base_view.h"

// A window in which the player edits his profile. It closes when the server has accepted the change.
class ProfileEditView : public EUIBaseView {
protected:
    // Sends the change. Does nothing while the loading window is shown.
    Task<> Send(std::function<Task<ErrorKind>()> change);

    // Limits the field's text to the width of `length` Chinese characters. Shows the hint `refusal` when it cuts
    // something off, but not again for each further key.
    static void LimitWidth(InputField& field, int length, std::string_view refusal);

    // Limits a name's length, and trims it when it has been typed.
    static void LimitName(InputField& field);

    // Sends the name in the field, or asks for one if it is empty.
    void SendName(InputField& field, std::function<Task<ErrorKind>(const std::string& name)> change);
};

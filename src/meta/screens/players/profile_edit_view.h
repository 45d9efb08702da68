#pragma once

#include <functional>
#include <string>

#include "engine/task/task.h"
#include "engine/ui/text/input_field.h"
#include "online/backend/error_kind.h"
#include "view/ui/framework/screens/eui_base_view.h"

// A window in which the player edits his profile. It closes when the server has accepted the change.
class ProfileEditView : public EUIBaseView {
protected:
    // Sends the change. Does nothing while the loading window is shown.
    Task<> Send(std::function<Task<ErrorKind>()> change);

    // Limits the field's text to the width of `length` Chinese characters.
    static void LimitWidth(InputField& field, int length);

    // Limits a name's length, and trims it when it has been typed.
    static void LimitName(InputField& field);

    // Sends the name in the field. Returns false if it is empty.
    bool SendName(InputField& field, std::function<Task<ErrorKind>(const std::string& name)> change);
};

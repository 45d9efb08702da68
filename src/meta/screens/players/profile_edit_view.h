#pragma once

#include <functional>
#include <string>

#include "engine/task/task.h"
#include "engine/ui/text/input_field.h"
#include "online/backend/error_kind.h"
#include "view/ui/framework/screens/eui_base_view.h"

// A window in which the player says how others see him. It closes once the server has taken that.
class ProfileEditView : public EUIBaseView {
protected:
    // Nothing while an earlier change is under way. After a refusal the player can go on typing.
    Task<> Send(std::function<Task<ErrorKind>()> change);

    // Keeps the field's text no wider than so many Chinese characters.
    static void LimitWidth(InputField& field, int length);

    // Keeps a name as short as it may be, and takes the blanks from its ends once it is typed.
    static void LimitName(InputField& field);

    // Sends the name in the field, or asks for one where there is none.
    void SendName(InputField& field, std::function<Task<ErrorKind>(const std::string& name)> change);
};

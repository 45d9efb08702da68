#pragma once

#include <functional>
#include <optional>

#include "engine/task/task.h"
#include "engine/time/beat.h"
#include "engine/ui/text/input_field.h"
#include "online/backend/error_kind.h"
#include "view/ui/framework/screens/eui_base_view.h"

class RoomLobby;

// Joins a room by its number, or any room that is open to strangers.
class RoomInputView : public EUIBaseView {
public:
    Ref<InputField> RoomNoInputField;
    Ref<Button> ConfirmBtn, RandomJoinRoom;
    Ref<Label> ButtonText;

    void ShowCount(int openRooms);

    RECORD_OF_BASE(RoomInputView, EUIBaseView, RoomNoInputField, ConfirmBtn, RandomJoinRoom, ButtonText)

private:
    using Request = std::function<Task<ErrorKind>(RoomLobby&)>;

    void OnAwake() override;
    void OnStart() override { RoomNoInputField->Focus(); }
    void Updated() override;

    Task<> CountRooms();
    void JoinByNumber();
    void Join(const Request& request);
    void JoinNow(const Request& request);  // Does not ask first whether to give up a running match.
    Task<> ShowRoomAfter(Task<ErrorKind> joined);

    Beat _counts;
    std::optional<Task<>> _fetching, _joining;
};

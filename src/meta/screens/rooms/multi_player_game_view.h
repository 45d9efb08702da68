#pragma once

#include <optional>
#include <string>

#include "engine/task/task.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "online/backend/error_kind.h"
#include "online/backend/room_messages.h"
#include "view/ui/framework/screens/new_confirm_view.h"

// On this page, the player opens or joins a room, or lets the backend find opponents.
class MultiPlayerGameView : public Component {
public:
    Ref<Button> CreateRoomBtn, JoinRoomBtn, MatchBtn, openAnother;
    Ref<Label> MatchScoreText, MatchTimeRange;
    Ref<Label> openTitle, openText, openLabel;
    Ref<Image> divisionIcon;

    void ShowDivision(const std::optional<UserBattleInfo>& info);  // Nullopt if it is unknown.

    RECORD(MultiPlayerGameView, CreateRoomBtn, JoinRoomBtn, MatchBtn, openAnother, MatchScoreText, MatchTimeRange,
           openTitle, openText, openLabel, divisionIcon)

private:
    void Created() override;
    void Started() override;

    Task<> FetchBattleInfo();
    void ShowWayBack() const;
    std::string OpeningHours() const;
    bool IsMatchOpening() const;

    void OnClickCreateRoom();
    void OpenAnotherRoom();
    void AskForStrangers();
    void OnClickMatch();
    void CreateRoom(bool findable);
    Task<> ShowPlaceAfter(Task<ErrorKind> request);

    Ref<NewConfirmView> _question;
    std::optional<Task<>> _request;  // The last request to open a room, to find opponents or to rejoin a match.
};

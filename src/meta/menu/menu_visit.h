#pragma once

#include <optional>

#include "engine/object/component.h"
#include "engine/task/task.h"

class Scope;

// A visit to the menu. Fetches the account, and queues the screens that open by themselves on the bare menu.
class MenuVisit : public Component {
public:
    // True once the account has been refreshed, even if the server has not answered every request.
    bool IsAccountFresh() const { return _isAccountFresh; }

    RECORD(MenuVisit)

private:
    void Started() override;
    void Updated() override;
    void Destroyed() override;

    void FollowRedirect();

    Task<> Refresh(Scope& player);
    Task<> SendLateResults();
    Task<> CheckUserDivision(Scope& player);
    Task<> CheckMatchingGaming(Scope& player);
    Task<> CheckShowQuestionnaire(Scope& player);
    void OfferAttendance(Scope& player);

    bool _hasBegun = false, _isAccountFresh = false;
};

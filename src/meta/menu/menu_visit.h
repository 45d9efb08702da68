#pragma once

#include <optional>

#include "engine/object/component.h"
#include "engine/task/task.h"

class Scope;

// A visit to the menu: the account is fetched anew, and what wants to be shown by itself is lined up for the bare page.
// What the player has earned elsewhere is told meanwhile.
class MenuVisit : public Component {
public:
    bool IsAccountFresh() const { return _isAccountFresh; }  // As far as the server has answered.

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

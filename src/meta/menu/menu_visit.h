#pragma once

#include <optional>

#include "engine/object/component.h"
#include "engine/task/task.h"

class Scope;
enum class Hints;

// When the menu opens, fetches the account and queues the screens that appear unasked, such as the daily gifts.
class MenuVisit : public Component {
public:
    // True once the refresh of the account has ended, even if some of its requests failed.
    bool IsAccountFresh() const { return _isAccountFresh; }

    RECORD(MenuVisit)

private:
    void Started() override;
    void Updated() override;
    void Destroyed() override;

    void FollowRedirect();

    Task<> Refresh(Scope& player);
    Task<> RepeatLostCalls();
    Task<> CheckUserDivision(Scope& player);
    Task<> CheckMatchingGaming(Scope& player, Hints hints);
    Task<> CheckShowQuestionnaire(Scope& player);
    void OfferAttendance(Scope& player);

    bool _hasBegun = false, _isAccountFresh = false;
};

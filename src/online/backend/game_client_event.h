#pragma once

#include "engine/task/event.h"

// Events about the signed-in player outside matches. This object is in the account's scope.
struct GameClientEvent {
    Event<> OnLoginSucceed;
    Event<> OnUserInfoChanged, OnUserDivisionInfoChanged, OnUserRankInfoChanged, OnUserLevelInfoChanged;
    Event<> OnCardUpgraded, OnCardUpgradViewClosed;
    Event<> OnItemChanged, OnCardChanged, OnTreasureBoxChanged;
    Event<> OnSelectedHeroChanged, OnHeroUnlocked;
    Event<> OnAttendanceDataChanged, OnUserBattlePassInfoChanged, OnAchievementChanged, OnBeginnerTaskChanged;
    Event<> OnReadMail, OnDeleteMail, OnAcceptMailAttachment, OnGetMails;
    Event<int> OnUnlockNewDifficulty;
};

#pragma once

#include "engine/task/event.h"

// What changes about the signed-in player outside a match. The account's scope has it.
struct GameClientEvent {
    Event<> OnLoginSucceed;
    Event<> OnUserInfoChanged, OnUserDivisionInfoChanged, OnUserRankInfoChanged, OnUserLevelInfoChanged;
    Event<> OnCardUpgraded, OnCardUpgradViewClosed;
    Event<> OnItemChanged, OnCardChanged, OnTreasureBoxChanged;
    Event<> OnSelectedHeroChanged, OnHeroUnlocked;
    Event<> OnAttendanceDataChanged, OnUserBattlePassInfoChanged, OnAchievementChanged, OnBeginnerTaskChanged;
    Event<> OnReadMail, OnDeleteMail, OnAcceptMailAttachment, OnGetMails;
    Event<int> OnUnlockNewDifficulty;  // The difficulty.
};

#include "meta/menu/red_point.h"

#include <algorithm>

#include "engine/ui/controls/button.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/calls/user_remote_data_utils.h"
#include "online/player/cards/user_card_manager.h"
#include "online/player/letters/mail_manager.h"
#include "online/player/mall/store.h"
#include "online/player/match_player.h"
#include "online/player/progress/achievement_manager.h"
#include "online/player/progress/task_manager.h"
#include "online/player/rewards/level_rewards.h"
#include "online/player/rewards/user_attendance_manager.h"
#include "online/player/rewards/user_battle_pass_manager.h"

namespace {

using Key = UserRemoteDataUtils::Key;

// What a RedPoint can ask of the account. `count` returns 0 if nothing waits for the player.
struct Question {
    std::string_view of;
    int (*count)(Scope& player);
    bool isCounted = false;  // Shows the count instead of a dot.
};

// Asks one of the player's managers. Returns 0 if he has no such manager.
template <typename Manager, typename Answer>
int AskFor(Scope& player, Answer answer) {
    const auto* manager = player.Find<Manager>();
    return manager ? int(answer(*manager)) : 0;
}

int CountPassRewards(Scope& player) {
    return AskFor<UserBattlePassManager>(player, [](const auto& pass) {
        return std::max(pass.GetFirstFirstPassNotClaimedLevel(), pass.GetFirstBattlePassNotClaimedLevel()) >= 0;
    });
}

int CountUpgradableCards(Scope& player) {
    const auto* assets = player.Find<GamePaymentManager>();
    if (!assets) return 0;
    return AskFor<UserCardManager>(player, [&](const auto& cards) {
        return std::ranges::any_of(assets->CardList(), [&](const auto& card) { return cards.CanUpgrade(card); });
    });
}

// The state of the story map's red point, which appears after the player's first defeat.
enum StoryMapMark { NotRaised, Raised, Seen };

int CountStoryMap(Scope& player) {
    auto* remote = player.Find<UserRemoteDataUtils>();
    if (!remote) return 0;
    const bool hasLost = remote->GetInt(Key::GAME_FINISH_COUNT) == remote->GetInt(Key::GAME_WIN_COUNT) + 1;
    if (remote->GetInt(Key::STORY_MAP_RED_POINT_STATE) == NotRaised && hasLost)
        remote->SetInt(Key::STORY_MAP_RED_POINT_STATE, Raised);
    return remote->GetInt(Key::STORY_MAP_RED_POINT_STATE) == Raised;
}

void LookAtStoryMap(Scope& player) {
    auto* remote = player.Find<UserRemoteDataUtils>();
    if (remote && remote->GetInt(Key::STORY_MAP_RED_POINT_STATE) == Raised)
        remote->SetInt(Key::STORY_MAP_RED_POINT_STATE, Seen);
}

constexpr Question Questions[] = {
    {"attendance",
     [](Scope& player) {
         return AskFor<UserAttendanceManager>(player, [](const auto& gifts) { return gifts.CanTakeAny(); });
     }},
    {"battle_pass", CountPassRewards},
    {"achievement",
     [](Scope& player) {
         return AskFor<AchievementManager>(player, [](const auto& all) { return all.GetCanReceiveRewardCount(); });
     },
     true},
    {"level",
     [](Scope& player) {
         return AskFor<LevelRewards>(player, [](const auto& rewards) { return rewards.HasUserLevelReward(); });
     }},
    {"task",
     [](Scope& player) {
         return AskFor<TaskManager>(player, [](const auto& tasks) { return tasks.CanReceivedReward(); });
     }},
    {"mall",
     [](Scope& player) {
         return AskFor<Store>(player, [](const auto& store) { return store.HasFreeDailyStoreItem(); });
     }},
    {"mail",
     [](Scope& player) {
         return AskFor<MailManager>(player, [](const auto& mails) { return mails.HasUnReceivedMail(); });
     }},
    {"story_map", CountStoryMap},
    {"preset", CountUpgradableCards},
};

}  // namespace

void RedPoint::Created() {
    const Ref<Button> button = GetObject().Get<Button>();
    if (of != "story_map" || !button) return;
    button->onClick.Listen(*this, [this] {
        LookAtStoryMap(PlayerScope(GetScope()));
        Show(PlayerScope(GetScope()));
    });
}

void RedPoint::Show(Scope& player) {
    const auto question = std::ranges::find(Questions, of, &Question::of);
    if (question == std::end(Questions)) throw AbsentError("a red point of " + of);
    const int count = question->count(player);
    question->isCounted ? badge->SetCount(count) : badge->SetDot(count > 0);
    if (animator) animator->SetFlag("Emphasize", count > 0);
}

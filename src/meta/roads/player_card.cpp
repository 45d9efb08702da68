/*
 * Fills a player's card from one of two sources: a profile fetched from the server, or the data
 * that came with the room's match. Both ways end in Show and ShowHero. The loading progress is
 * independent of them and stays hidden until it is first set.
 */
#include "meta/roads/player_card.h"

#include <fmt/format.h>

#include <utility>

#include "engine/text/rich_text.h"
#include "online/backend/server_utils.h"
#include "online/backend/user_info_client.h"
#include "sim/data/localization.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/tables/configurator.h"
#include "view/resources/prefab_manager.h"
#include "view/texts/value_texts.h"

void PlayerCard::Created() {
    ProgressHolder->SetActive(false);
    ProgressItem->SetProgress(0);
}

// Shows the member. Keeps his profile for later calls.
Task<> PlayerCard::SetPlayerInfo(PlayerInfo member) {
    if (!_currentUserInfo || _currentUserInfo->UserInfo->PlayerId != member.PlayerId) {
        const auto* profiles = GetScope().Find<UserInfoClient>();
        // Only one request runs at a time; a call made meanwhile ends here. Without a client the
        // flag is not touched.
        if (!profiles || std::exchange(_isFetching, true)) co_return;
        const GetUserInfoArg who = {.Id = member.PlayerId};
        const auto profile = co_await GetScope().Need<ServerUtils>().ToCommonObservable(
            profiles->GetUserInfoOverallByIdAsync(who), Hints::Hidden);
        // Reset before the reply is checked, so that a later call can try again after a failure.
        _isFetching = false;
        if (!profile.Succeeded() || !profile.reply.UserInfo) co_return;
        _currentUserInfo = profile.reply;
    }
    const UserInfoOverall& known = *_currentUserInfo;
    // A negative rank means that the division is unknown, which Show expects as a negative
    // division.
    Show(known.DivisionRank < 0 ? -1 : known.CurrentDivision, known.Level, *known.UserInfo);
    ShowHero(member.HeroId);
}

void PlayerCard::SetPlayerInfo(const LoadingManager::RoomPlayerInfo& player) {
    const UserInfo user = {.PlayerId = player.PlayerId, .Name = player.Name, .IconIndex = player.HeadIconIndex};
    Show(player.DivisionRank, player.Level, user);
    ShowHero(player.HeroId);
}

void PlayerCard::Show(int division, int level, const UserInfo& user) {
    const auto& texts = GetScope().Need<Localization>();
    auto& icons = GetScope().Need<PrefabManager>();
    PlayerDivisionText->SetText(division < 0 ? texts.Translate("未知") : texts.GetDivisionNameByDivision(division));
    // The icon's index is one below the division: division 3 takes icon 2. An unknown division is
    // asked for as -1.
    PlayerDivisionIcon->SetSprite(icons.GetDivisionIconSprite(division < 0 ? -1 : division - 1));
    // Shortened before it is escaped, because a cut through escaped text could split an escape
    // sequence.
    PlayerNameText->SetText(Miscs::EscapeMarkup(Miscs::LimitUserNameLength(user.Name).text));
    // Levels count from 0, so level 0 is shown as "Lv.1".
    PlayerLevelText->SetText(fmt::format("Lv.{}", level + 1));
    UserHead->Init(user);
}

void PlayerCard::ShowHero(int heroId) {
    const HeroConfig* hero = GetScope().Need<Configurator>().Get<HeroConfig>().At(heroId);
    HeroIcon->SetSprite(GetScope().Need<PrefabManager>().GetHeroIconSprite(hero ? hero->key : ""));
}

void PlayerCard::SetLoadingProgress(int percent) {
    constexpr float Seconds = 0.5f;
    ProgressHolder->SetActive(true);
    // The bar glides to its new value, 45 percent being 0.45, while the text changes at once.
    ProgressItem->DoFillAmount(float(percent) / 100, Seconds);
    ProgressText->SetText(fmt::format("{}%", percent));
}

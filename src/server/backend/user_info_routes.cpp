#include <fmt/format.h>
#include <fmt/ranges.h>
#include <unicode/uscript.h>

#include <algorithm>
#include <array>

#include "engine/text/strings.h"
#include "engine/text/unicode.h"
#include "engine/text/utf8.h"
#include "server/accounts/grants.h"
#include "server/backend/backend_routes.h"
#include "server/backend/ranks.h"
#include "server/backend/sensitive_words.h"
#include "server/backend/shown_text.h"
#include "sim/core/consts.h"
#include "sim/data/lookups/account_rules.h"

namespace {

constexpr size_t MostCustomData = 64 * 1024;  // In bytes, as JSON.

bool IsWithin(std::string_view text, int wideCharacters) {
    if (text.size() > 4 * size_t(wideCharacters)) return false;  // Too long in any case. Saves the slow count below.
    int width = 0;
    for (const char16_t unit : ToUtf16(text)) width += unit > 254 ? 2 : 1;
    return width <= 2 * wideCharacters;
}

void CheckIcon(int icon) {
    if (icon < 0 || icon >= HeadIconCount)
        throw Refusal(ErrorKind::INVALID_PLAYER_ICON_INDEX, "there is no such picture");
}

// True if a word mixes Latin with a similar alphabet, such as Greek, or contains a letter like 𝐀.
bool HasLookalikes(std::string_view name) {
    constexpr std::array Similar = {USCRIPT_CYRILLIC, USCRIPT_GREEK,  USCRIPT_ARMENIAN,
                                    USCRIPT_CHEROKEE, USCRIPT_COPTIC, USCRIPT_LISU};
    bool hasLatin = false, hasSimilar = false;
    for (const char32_t letter : DecodeUtf8(name)) {
        UErrorCode failure = U_ZERO_ERROR;
        const UScriptCode script = uscript_getScript(UChar32(letter), &failure);
        if (letter == U' ') hasLatin = hasSimilar = false;
        hasLatin |= script == USCRIPT_LATIN;
        hasSimilar |= std::ranges::find(Similar, script) != Similar.end();
        const bool isPhoneticOrMathematical =
            (letter >= 0x1D00 && letter <= 0x1DBF) || (letter >= 0x1D400 && letter <= 0x1D7FF);
        if ((hasLatin && hasSimilar) || isPhoneticOrMathematical) return true;
    }
    return false;
}

// Returns the name to store, or refuses it.
std::string CheckedName(PlayerCall& call, std::string_view sent) {
    // Measures the typed name, as the game does. The stored name can be longer, because NFC splits some Indian letters.
    const std::string_view typed = Miscs::Trim(sent);
    if (!IsWithin(typed, Consts::MaxUserNameLength))
        throw Refusal(ErrorKind::USER_NAME_LENGTH_LIMIT, "the name is too long");
    const std::string name = ShownText(typed, TextKind::Name);
    if (name.empty() || HasLookalikes(name) || ReplaceSensitiveWords(call.site.content, name) != name)
        throw Refusal(ErrorKind::INVALID_USER_NAME, "this name cannot be had");
    // Earlier versions of the server stored names as they were typed.
    if (call.db.Any("SELECT 1 FROM players WHERE name COLLATE NOCASE IN (?, ?) AND player <> ?", name, typed,
                    call.player))
        throw Refusal(ErrorKind::USER_NAME_ALREADY_EXIST, "the name is taken");
    return name;
}

UserInfo AddUserInfo(PlayerCall& call, const Configurator& tables, AddUserInfoArg profile) {
    if (Player::Exists(call)) throw Refusal(ErrorKind::DUPLICATE_RECORDS, "there is a profile already");
    profile.Name = CheckedName(call, profile.Name);
    CheckIcon(profile.IconIndex);
    if (!IsWithin(profile.Signature, Consts::MaxUserSignatureLength))
        throw Refusal(ErrorKind::USER_SIGNATURE_LENGTH_LIMIT, "the signature is too long");
    profile.Signature = ReplaceSensitiveWords(call.site.content, ShownText(profile.Signature, TextKind::Paragraph));
    Player::Create(call, tables, profile);
    return Player(call, tables).state.info;
}

PlayerState StateOf(const Player& asking, int64_t player) {
    if (player == asking.call.player) return asking.state;
    std::optional<PlayerState> state = Player::Find(asking.call.db, player);
    if (!state) throw Refusal(ErrorKind::NO_USER_RECORDS, "there is no such player");
    return std::move(*state);
}

UserInfoOverall DescribeOverall(Player& asking, const GetUserInfoArg& which) {
    const PlayerState state = StateOf(asking, which.Id);
    const DivisionPlace division = GetDivisionByScore(asking.tables, state.divisionScore);
    const RankPlaces places = FindPlaces(asking.call.db, CurrentRankPeriod(asking.now), which.Id);
    return {state.info,     state.assets.Level, state.assets.LevelScore, division.division,
            places.inGroup, places.inWorld,     places.endless};
}

ChangeSignatureReply ChangeSignature(Player& player, const ChangeSignatureArg& change) {
    ChangeSignatureReply reply;
    reply.LengthLimit = !IsWithin(change.Signature, Consts::MaxUserSignatureLength);
    if (!reply.LengthLimit) {
        const std::string shown = ShownText(change.Signature, TextKind::Paragraph);
        player.state.info.Signature = ReplaceSensitiveWords(player.call.site.content, shown);
        reply.Senstive = player.state.info.Signature != shown;
    }
    reply.Signature = player.state.info.Signature.value_or("");
    return reply;
}

// Returns the player's stored texts, and adds an entry with his one-time purchases.
std::string TextsWithPurchases(const PlayerState& state) {
    const std::string key = std::to_string(int(UserRemoteDataUtils::Key::BOUGHT_ONCE));
    const std::vector<std::string_view> words = Miscs::Split(state.custom.StrData, '|');
    std::vector<std::string> entries;
    for (size_t place = 0; place + 1 < words.size(); place += 2) {
        if (words[place] != key) entries.push_back(fmt::format("{}|{}", words[place], words[place + 1]));
    }
    if (!state.purchases.empty()) entries.push_back(fmt::format("{}|{}", key, fmt::join(state.purchases, ";")));
    return fmt::format("{}", fmt::join(entries, "|"));
}

// Returns the player's stored numbers. Adds a mark if items from accepted mails or gift codes are not claimed yet.
std::string IntsWithGrants(const Player& player) {
    using Key = UserRemoteDataUtils::Key;
    std::string ints = player.state.custom.IntData;
    for (const auto& [source, key] :
         {std::pair(GrantSource::Mail, Key::MAIL_REWARD), std::pair(GrantSource::GiftCode, Key::GIFTCODE_REWARD)}) {
        if (HasGrants(player.call.db, player.call.player, source))
            ints += fmt::format("{}{}|1", ints.empty() ? "" : "|", int(key));
    }
    return ints;
}

// Replaces one of the two tables that the game can store for its player.
int SetCustomData(std::string& table, const SetUserDataQuery& change) {
    if (!change.userData || WriteJson(*change.userData).size() > MostCustomData) throw Refusal::Invalid("userData");
    table = *change.userData;
    return 0;
}

}  // namespace

void AddUserInfoRoutes(BackendRoutes& backend) {
    backend.routes.SignedIn(UserInfoApi::AddUserInfo,
                            [&tables = backend.tables](PlayerCall& call, const auto& profile) {
                                return AddUserInfo(call, tables, profile);
                            });
    backend.Add(UserInfoApi::FetchUserInfo, [](Player& player) { return player.state.info; });
    backend.Add(UserInfoApi::GetUserInfoDetailedById,
                [](Player& player, const GetUserInfoArg& which) { return StateOf(player, which.Id).info; });
    backend.Add(UserInfoApi::GetUserInfoOverallById, DescribeOverall);
    backend.Add(UserInfoApi::ChangeSignature, ChangeSignature);
    backend.Add(UserInfoApi::ChangeUserName, [](Player& player, const ChangeUserNameArg& change) {
        player.state.info.Name = CheckedName(player.call, change.Name);
        return player.state.info;
    });
    backend.Add(UserInfoApi::ChangeUserIcon, [](Player& player, const ChangeUserIconArg& change) {
        CheckIcon(change.IconIndex);
        player.state.info.IconIndex = change.IconIndex;
        return player.state.info;
    });

    backend.Add(UserCustomDataApi::FetchUserData, [](Player& player) {
        return UserCustomData{player.state.custom.PlayerId, IntsWithGrants(player), TextsWithPurchases(player.state)};
    });
    backend.Add(UserCustomDataApi::SetUserIntData, [](Player& player, const SetUserDataQuery& change) {
        return SetCustomData(player.state.custom.IntData, change);
    });
    backend.Add(UserCustomDataApi::SetUserStringData, [](Player& player, const SetUserDataQuery& change) {
        return SetCustomData(player.state.custom.StrData, change);
    });

    backend.Add(GameApi::ReplaceSensitiveWords, [](Player& player, const ReplaceSensitiveWordsQuery& asked) {
        const std::string text = asked.text.value_or("");
        const std::string replaced = ReplaceSensitiveWords(player.call.site.content, text);
        return SensitiveWordResult{replaced != text, replaced};
    });
}

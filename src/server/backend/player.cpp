/*
 * Loads a player's state from its JSON text, brings it up to date with the clock and the tables,
 * and writes it back if it has changed. The constructor does the updating, so the other methods
 * can rely on times that are not in the future and on a pass that belongs to the current season.
 * Save compares the new text with the loaded one to decide whether to write. Create and Find work
 * on a bare PlayerState without this updating, so a new player gets his season pass only when he
 * is first loaded.
 */
#include "server/backend/player.h"

#include <algorithm>
#include <utility>

#include "engine/text/numbers.h"
#include "engine/text/strings.h"
#include "server/accounts/mail_routes.h"
#include "server/store/stored_json.h"
#include "sim/data/lookups/account_rules.h"
#include "sim/data/lookups/row_lookups.h"
#include "sim/math/bits_utils.h"

namespace {

// In seconds. No time zone is more than 14 hours from UTC, so Today limits the offset to this
// range on both sides.
constexpr int FarthestZone = 14 * 3600;

// Throws if the player has no row, so the public constructor fails before any member is built.
std::string StoredState(PlayerCall& call) {
    std::optional<std::string> stored =
        call.db.One<std::string>("SELECT state FROM players WHERE player = ?", call.player);
    if (!stored) throw Refusal(ErrorKind::NO_USER_RECORDS, "there is no profile yet");
    return std::move(*stored);
}

// Gives a new player his cards, heroes and tickets.
void OwnFromTheStart(PlayerState& state, const Configurator& tables, int64_t now) {
    UserAssets& assets = state.assets;
    for (const ItemConfig& item : tables.Get<ItemConfig>()) {
        // The card gets no timestamp, so that the game does not treat it as new.
        if (item.default_item && item.IsCard()) assets.UserCards.push_back({assets.PlayerId, item.id});
    }
    for (const HeroConfig& hero : tables.Get<HeroConfig>()) {
        if (hero.default_hero) assets.Heroes.push_back(hero.id);
    }
    assets.DifficultyLevels = assets.DifficultyStars = {0};
    // A new player starts with full tickets, and UpdateTicketCount later works from this
    // timestamp.
    assets.TicketCount = tables.GetParameters().MAX_TICKET_COUNT;
    assets.TicketTimestamp = now;
}

void BeginTasks(PlayerState& state, const Configurator& tables, int64_t now) {
    state.task = {.PlayerId = state.info.PlayerId, .StartTime = now};
    for (const BeginnerTaskConfig* task : GetBeginnerTasksOfDay(tables, 0)) state.task.TaskList.push_back({task->id});
}

}  // namespace

Player::Player(PlayerCall& call, const Configurator& tables) : Player(call, tables, StoredState(call)) {}

// Members are built in the order of their declaration: `state` must come before `assets`, which
// takes state.assets, and `_stored` after `state`, because it moves away the text that `state` is
// parsed from.
Player::Player(PlayerCall& call, const Configurator& tables, std::string stored)
    : call(call),
      tables(tables),
      now(call.now),
      state(FromStoredJson<PlayerState>(stored)),
      assets(tables, state.assets, call.now),
      _stored(std::move(stored)) {
    // The callback holds `this`, so the Player must stay at its address while `assets` can call
    // it.
    assets.onBattlePassExp = [this](int gained) { GainPassExperience(gained); };
    // Must run before the ticket update, which would otherwise start from a timestamp that may lie
    // after `now`.
    ForgetTheFuture();
    FinishLostTasks();
    const Tickets tickets =
        UpdateTicketCount(tables.GetParameters(), {state.assets.TicketCount, state.assets.TicketTimestamp}, now);
    state.assets.TicketCount = tickets.count;
    state.assets.TicketTimestamp = tickets.timestamp;
    BeginSeason();
}

void Player::Create(PlayerCall& call, const Configurator& tables, const AddUserInfoArg& profile) {
    PlayerState state;
    state.info = {call.player, profile.Name, profile.Signature, profile.IconIndex, std::vector<UserHistory>()};
    // The ids must be set before the two calls below: OwnFromTheStart copies assets.PlayerId into
    // the cards, and BeginTasks copies info.PlayerId into the task.
    state.assets.PlayerId = state.custom.PlayerId = state.attendance.PlayerId = call.player;
    state.attendance.CreateTime = call.now;
    state.firstPass = {.PlayerId = call.player, .PassId = -1, .ClaimStatus = {0, 0}};
    OwnFromTheStart(state, tables, call.now);
    BeginTasks(state, tables, call.now);
    // Name, signature and icon are stored twice, in their own columns and inside the JSON. Save
    // updates both together.
    call.db.Run("INSERT INTO players (player, name, signature, icon, state) VALUES (?, ?, ?, ?, ?)", call.player,
                profile.Name, profile.Signature, profile.IconIndex, WriteJson(state));
}

bool Player::Exists(PlayerCall& call) { return call.db.Any("SELECT 1 FROM players WHERE player = ?", call.player); }

std::optional<PlayerState> Player::Find(Transaction& db, int64_t player) {
    const auto stored = db.One<std::string>("SELECT state FROM players WHERE player = ?", player);
    return stored ? std::optional(FromStoredJson<PlayerState>(*stored)) : std::nullopt;
}

// Stores the changed state, and mails the rewards left in ended passes.
void Player::Save() {
    // Must come before WriteJson, because mailing marks the rewards as claimed in `state`. If
    // those marks were not stored, the next call would mail the same rewards again.
    for (PassOfSeason& other : state.otherPasses) SendUnclaimedRewards(other.pass);
    std::string changed = WriteJson(state);
    if (changed == _stored) return;
    call.db.Run("UPDATE players SET name = ?, signature = ?, icon = ?, state = ? WHERE player = ?", state.info.Name,
                state.info.Signature, state.info.IconIndex, changed, call.player);
    // A second Save in the same call then compares with what was last written.
    _stored = std::move(changed);
}

int64_t Player::Today(std::optional<int> zoneOffset) {
    if (zoneOffset) state.zoneOffset = std::clamp(*zoneOffset, -FarthestZone, FarthestZone);
    // If the last day was 100 and a move to the west makes it day 99 there, the result is still
    // 100.
    state.lastDay = std::max(state.lastDay, DayNumber(now, state.zoneOffset));
    return state.lastDay;
}

// The game stores pairs: in 13|2|25|5, key 13 has the value 2, and key 25 the value 5.
int Player::RemoteInt(UserRemoteDataUtils::Key key) const {
    const std::vector<std::string_view> words = Miscs::Split(state.custom.IntData, '|');
    int value = 0;
    // Ignores a last key without a value. The loop does not stop at a match, so a later pair wins:
    // 13|2|13|7 gives 7 for key 13.
    for (size_t place = 0; place + 1 < words.size(); place += 2) {
        int number = 0;
        if (TypeParse::TryParse(words[place], number) && number == int(key))
            TypeParse::TryParse(words[place + 1], value);
    }
    return value;
}

const SharedMatch* Player::FindSharedMatch(int64_t start) const {
    // A start of 0 marks an empty slot. Without this check, a player who never entered a match
    // would get the empty lastSharedMatch. The returned pointer leads into `state`, so don't use
    // it after EnterSharedMatch.
    if (start == 0) return nullptr;
    if (state.lastSharedMatch.start == start) return &state.lastSharedMatch;
    const auto earlier = std::ranges::find(state.earlierSharedMatches, start, &SharedMatch::start);
    return earlier == state.earlierSharedMatches.end() ? nullptr : &*earlier;
}

void Player::EnterSharedMatch(SharedMatch match) {
    constexpr size_t MostEarlier = 5;
    const SharedMatch last = std::exchange(state.lastSharedMatch, std::move(match));
    // Entering the same match again, perhaps from another device, only replaces the last entry. An
    // empty slot is not worth keeping either.
    if (last.start == 0 || last.start == state.lastSharedMatch.start) return;
    std::vector<SharedMatch>& earlier = state.earlierSharedMatches;
    earlier.insert(earlier.begin(), last);
    // Drops the oldest, so that FindSharedMatch knows the last match and up to five before it.
    if (earlier.size() > MostEarlier) earlier.pop_back();
}

// Moves times in the future back to now. They were stored while the server's clock was ahead.
void Player::ForgetTheFuture() {
    constexpr int64_t MostDaysBetweenZones = 2;
    const auto atMost = [](int64_t& value, int64_t most) { value = std::min(value, most); };
    atMost(state.assets.TicketTimestamp, now);
    atMost(state.task.StartTime, now);
    atMost(state.lastSharedMatch.enteredAt, now);
    for (SharedMatch& match : state.earlierSharedMatches) atMost(match.enteredAt, now);
    for (UserTreasureBox& box : state.assets.UserTreasureBoxes) atMost(box.OpenTime, now);
    for (UserCard& card : state.assets.UserCards) atMost(card.Timestamp, now);

    const int64_t today = DayNumber(now, state.zoneOffset);
    // A last day slightly ahead can be right, because Today keeps it when the player moves to a
    // zone where it is still earlier. With today at 100, a last day of 102 stays, while 103 is
    // moved back to 100.
    if (state.lastDay <= today + MostDaysBetweenZones) return;
    for (int64_t* day : {&state.lastDay, &state.attendedDay, &state.storeDay}) atMost(*day, today);
}

// Counts tasks as finished if the game's table no longer has them.
void Player::FinishLostTasks() {
    // erase_if returns how many tasks it removed, so each lost task is counted once, even though
    // this runs at every load.
    state.task.FinishedCount += int(std::erase_if(state.task.TaskList, [this](const BeginnerTaskData& task) {
        return !tables.Get<BeginnerTaskConfig>().At(task.Id);
    }));
}

// Begins a new pass when the season changes. Keeps the old one, because the clock may be wrong.
void Player::BeginSeason() {
    // Moves the pass of an old stored state over once, since the exchange leaves -1 behind. It
    // happens before the season check so that the search below can find this pass too.
    if (const int64_t former = std::exchange(state.formerSeason, -1); former != -1)
        state.otherPasses.push_back({former, std::exchange(state.formerPass, {})});
    const BattlePassSeason season = GetBattlePassSeason(tables, now);
    if (season.period == state.season) return;
    if (state.season != -1) state.otherPasses.push_back({state.season, state.seasonPass});
    state.season = season.period;
    state.seasonPass = {.PlayerId = call.player, .PassId = season.passId, .ClaimStatus = {0, 0}};
    // Takes up a pass that was set aside for this same season. If the clock goes from season 5 to
    // 6 and back to 5, the player gets his old pass of season 5 back with its experience and
    // claims, and the pass of season 6 is set aside.
    const auto kept = std::ranges::find(state.otherPasses, season.period, &PassOfSeason::season);
    if (kept != state.otherPasses.end()) {
        state.seasonPass = kept->pass;
        state.otherPasses.erase(kept);
    }
}

void Player::SendUnclaimedRewards(UserBattlePassInfo& pass) {
    std::vector<GrantedItem> items;
    for (const BattlePassReward& reward : GetClaimableRewards(GetBattlePassConfig(tables, pass.PassId), pass.Exp,
                                                              pass.ClaimStatus, pass.SuperPassLevel)) {
        // Marks the level as claimed on its track. Save calls this for the set-aside passes each
        // time, and the mark keeps a reward from being mailed twice.
        pass.ClaimStatus[size_t(reward.track)] |= BitsUtils::Bit<int64_t>(reward.level);
        const auto known = std::ranges::find(items, reward.item, &GrantedItem::item);
        // Joins rewards of the same item: counts of 10 and 5 become one entry of 15.
        known == items.end() ? items.push_back({reward.item, reward.count}) : void(known->count += reward.count);
    }
    if (items.empty()) return;
    auto letter = call.site.content.Read<MailLetter>("season_mail.json");
    letter.items = std::move(items);
    SendMail(call, call.player, letter);
}

// Adds the experience to the first pass until it is full, and the rest to the season's pass.
void Player::GainPassExperience(int gained) {
    const std::vector<const BattlePassConfig*> first = GetFirstPassConfig(tables);
    // The last row's experience is taken as the size of the first pass, so the rows must be in
    // rising order. With 1000 there, 900 reached and 250 gained, the first pass gets 100 and the
    // season's pass 150. Without rows, everything goes to the season's pass.
    const int room = first.empty() ? 0 : std::max(0, first.back()->exp - state.firstPass.Exp);
    state.firstPass.Exp += std::min(room, gained);
    state.seasonPass.Exp += std::max(0, gained - room);
}

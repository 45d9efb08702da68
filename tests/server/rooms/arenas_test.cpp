/*
 * Plays the arena calls of three players against the server: arenas are created, searched, found
 * by id and changed, then rounds are run and reported. Create and Match reduce the calls to room
 * ids, so an expectation lists arenas in the order in which the search returns them. Who calls
 * matters, because other players are expected to be refused when they change an arena or start its
 * round.
 */
#include "online/backend/arena_messages.h"
#include "server/backend/backend_fixture.h"

namespace arenas_test {

using namespace ArdentideMatch;
using testing::ElementsAre;
using testing::IsEmpty;

struct ArenasOfPlayers : BackendFixture {
    std::string Create(const RawClient& owner, std::string payload, float latitude, bool isPublic = true) {
        // The first coordinate is 0 here and in Match's search point {0, 50}, so nearness depends
        // on latitude alone: 49 comes before 10.
        const ArenaCreateArgs arena{{std::move(payload)}, isPublic, Location{0, latitude}};
        return Call(owner, ArenaApi::Create, {}, arena).Value().RoomId.text.value();
    }
    std::vector<std::string> Match(const ArenaFilter& filter) {
        std::vector<std::string> ids;
        for (const JoinableArena& arena : Call(ArenaApi::Match, {}, {{0, 50}, filter}).Value())
            ids.push_back(*arena.RoomId.text);
        return ids;
    }

    RawClient Bob = NewPlayer("Bob"), Eve = NewPlayer("Eve");
};

TEST_F(ArenasOfPlayers, AreFoundByWhatTheySay) {
    const std::string anns = Create(client, R"({"difficulty":3,"ranked":true})", 10), bobs = Create(Bob, "{}", 49),
                      eves = Create(Eve, "[7]", 50);
    // Eve's arena lies exactly at the search point but is not listed, as its payload is an array
    // and not an object. Find still returns it below.
    EXPECT_THAT(Match({}), ElementsAre(bobs, anns));
    EXPECT_THAT(Match({.Ranked = true}), ElementsAre(anns));
    // All conditions of a filter must hold: 3 is in the list and less than 4.
    EXPECT_THAT(Match({.Difficulty = IntFilter{.Has = {{3, 4}}, .Lt = 4}}), ElementsAre(anns));
    // An arena without a difficulty passes NotIn, whereas the GameMode filter below finds none
    // that lacks the field.
    EXPECT_THAT(Match({.Difficulty = IntFilter{.NotIn = {{3}}}}), ElementsAre(bobs));
    EXPECT_THAT(Match({.GameMode = 1}), IsEmpty());
    // Parentheses make a list of 101 zeros, which is refused as too long.
    const ArenaFilter endless{.Difficulty = IntFilter{.Has = std::vector<int>(101)}};
    EXPECT_EQ(Call(ArenaApi::Match, {}, {{0, 50}, endless}).Error(), int(ArenaErrorCode::INVALID_INPUT));
    EXPECT_EQ(Call(ArenaApi::Find, {}, {eves}).Value().Payload->json, "[7]");
    EXPECT_EQ(Call(ArenaApi::Find, {}, {"'1'"}).Error(), int(ArenaErrorCode::ROOM_NOT_FOUND));

    EXPECT_EQ(Call(Bob, ArenaApi::Update, {}, {{anns}, {}}).Error(), int(ArenaErrorCode::INVALID_ARENA));
    EXPECT_FALSE(Call(ArenaApi::Update, {}, {{anns}, {.Ispublic = false}}).Value().Payload);
    EXPECT_THAT(Match({}), ElementsAre(bobs));
    // With its quotes this is valid JSON of 5002 bytes, so only the size can be the reason for the
    // refusal.
    const RawJson large{'"' + std::string(5000, 'x') + '"'};
    EXPECT_EQ(Call(ArenaApi::Create, {}, {large}).Error(), int(ArenaErrorCode::INVALID_ARENA));
}

// Only the running round can be ended, so 2 fails while 1 is open. Bob may report round 1 once,
// and not round 2, which never began.
TEST_F(ArenasOfPlayers, HaveRoundsInWhichAPlayerReportsOnce) {
    const std::string arena = Create(client, "{}", 0);
    const auto submit = [&](const RawClient& player, SubmitEventType event, int round) {
        return Call(player, ArenaApi::Submit, {}, {event, arena, round}).Error();
    };
    const auto report = [&](int round) {
        return Call(Bob, ArenaApi::Report, {}, {.RoomId = arena, .Round = round}).Error();
    };
    EXPECT_EQ(submit(Bob, SubmitEventType::RoundStart, 1), int(ArenaErrorCode::INVALID_ARENA));
    EXPECT_EQ(submit(client, SubmitEventType::RoundStart, 1), Accepted);
    EXPECT_EQ(submit(client, SubmitEventType::RoundEnd, 2), int(ArenaErrorCode::INVALID_ROUND));
    EXPECT_EQ(submit(client, SubmitEventType::RoundEnd, 1), Accepted);
    EXPECT_EQ(report(1), Accepted);
    EXPECT_EQ(report(1), int(ArenaErrorCode::DUPLICATED_REPORT));
    EXPECT_EQ(report(2), int(ArenaErrorCode::INVALID_ROUND));
}

}  // namespace arenas_test

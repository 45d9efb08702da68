#include "server/calls/routes.h"

#include <gmock/gmock.h>

#include "engine/files/temporary_folder.h"
#include "server/store/database.h"
#include "support/expected_log.h"
#include "support/source_folder.h"

namespace routes_test {

using testing::HasSubstr;
using testing::Not;

struct RaiseQuery {
    int64_t by = 0;
    std::optional<bool> jams;
    RECORD(RaiseQuery, by, jams)
};

struct Height {
    int64_t Bricks = 0;
    RECORD(Height, Bricks)
};

constexpr Operation<Height, Height, RaiseQuery> Raise{HttpMethod::Post, "/Wall/Raise"};
constexpr const char* Schema[] = {"CREATE TABLE wall (height); INSERT INTO wall VALUES (0)"};

Height RaiseWall(PlayerCall& call, const RaiseQuery& query, const Height& limit) {
    const auto height = call.db.One<int64_t>("UPDATE wall SET height = height + ? RETURNING height", query.by).value();
    if (query.jams.value_or(false)) throw std::runtime_error("the crane jams");
    if (height > limit.Bricks) throw Refusal(7, "too high", {{"player", std::to_string(call.player)}});
    return {height};
}

TEST(Routes, ACallIsTypedAndHappensWhollyOrNotAtAll) {
    const TemporaryFolder folder;
    Database database(folder / "a.db", Schema);
    const ManualWallClock clock;
    const ServerContent content(SourceFolder() / "content/server");
    const ServerSite site{database, clock, content};
    int transactions = 0;
    Router router(site, [&](PlayerCall& call, std::string_view token) {
        ++transactions;
        call.player = int64_t(token.size());
    });
    Routes routes(router, BackendJson);
    routes.SignedIn(Raise, RaiseWall);
    EXPECT_THROW(routes.SignedIn(Raise, RaiseWall), std::logic_error);

    const auto raise = [&](std::string_view query) {
        IncomingRequest request{"POST", "/Wall/Raise", NamedValues::OfForm(query), {}, {}, R"({"bricks":"10"})"};
        request.headers.Add("authorization", "Bearer abc");
        const HttpAnswer answer = router.Answer(request);
        return std::to_string(answer.status) + answer.body;
    };
    EXPECT_EQ(raise("by=4&jams=false"), R"(200{"bricks":"4"})");
    EXPECT_EQ(raise("by=7"), R"(400{"error":7,"msg":"too high","errordetails":{"player":"3"}})");
    for (const char* query : {"by=1.5", "by=", "by=99999999999999999999", "jams=perhaps"})
        EXPECT_THAT(raise(query), HasSubstr(R"(400{"error":10000)")) << query;
    EXPECT_EQ(transactions, 2) << "what cannot be read holds up nobody";
    const ExpectedLog failure("the crane jams");
    EXPECT_THAT(raise("by=1&jams=true"), AllOf(HasSubstr(R"(500{"error":100)"), Not(HasSubstr("crane"))));
    EXPECT_EQ(raise(""), R"(200{"bricks":"4"})");
}

}  // namespace routes_test

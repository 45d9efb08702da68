#include <cstdlib>
#include <map>
#include <random>

#include "engine/text/bytes.h"
#include "engine/text/uri.h"
#include "server/server_fixture.h"

namespace malformed_requests_test {

using namespace std::string_literals;

// A template for requests. The test replaces each @ in `target` and `body` by a random value.
struct Shape {
    std::string method, target, body;
};

// The test fails if one of these requests changes anything.
const Shape Shapes[] = {
    {"POST", "/UserAuth/Login", R"({"loginType":"Phone","account":@,"password":@})"},
    {"POST", "/UserAuth/Login", R"({"loginType":@,"credential":@})"},
    {"POST", "/UserAuth/Login", R"({"loginType":"Apple","credential":@})"},
    {"POST", "/UserAuth/Password", R"({"loginType":@,"account":@,"password":@})"},
    {"POST", "/UserAuth/GooglePlay", R"({"uid":@,"email":@})"},
    {"POST", "/UserAuth/RegisterByPhone", R"({"phone":@,"password":"fit4password","verification_code":@})"},
    {"POST", "/UserAuth/RegisterByPhone", R"({"phone":"13700000000","password":@,"verification_code":@})"},
    {"POST", "/UserAuth/RegisterByEmail", R"({"email":@,"password":@})"},
    {"POST", "/UserAuth/SendVerificationCode", R"({"type":1,"account":@})"},
    {"POST", "/UserAuth/SendVerificationCode", R"({"type":@,"account":@})"},
    {"POST", "/UserAuth/ValidateVerificationCode", R"({"account":@,"code":@})"},
    {"POST", "/UserAuth/ResetPasswordByEmail", R"({"email":@,"password":@})"},
    {"POST", "/UserAuth/ResetPasswordByPhone", R"({"phone":"13800000000","password":@,"code":@})"},
    {"POST", "/UserAuth/CancelDeactivationRequest", R"({"deactivationToken":@})"},
    {"POST", "/UserProfile/GetUserProfile", R"({"grantTypes":[@,@]})"},
    {"POST", "/UserProfile/UpdatePasswordAuthInfo",
     R"({"updateInput":{"password":@},"doubleCheck":{"password":@,"verificationBy":@,"verificationCode":@}})"},
    {"POST", "/UserProfile/UpdatePasswordAuthInfo", R"({"updateInput":{"phone":@,"email":@},"doubleCheck":@})"},
    {"POST", "/UserProfile/Inspect", R"({"inspectType":@,"credential":@})"},
    {"POST", "/UserProfile/InspectWithAppleId", R"({"identityToken":@})"},
    {"POST", "/UserProfile/Bind", R"({"bindType":@,"credential":@})"},
    {"POST", "/Mail/GetMails", R"({"customArgs":{@:@}})"},
    {"POST", "/Mail/AcceptAttachments", R"({"mailBoxIds":[@,@]})"},
    {"POST", "/Mail/DeleteMails", R"({"mailBoxIds":@})"},
    {"POST", "/Idcheck/Validate", R"({"idcard":@,"name":@,"waitms":@})"},
    {"POST", "/v1/GiftCode/Exchange", R"({"code":@})"},
    {"POST", "/v1/Pay/Purchase", R"({"sku_id":@,"qty":@,"extra":@})"},
    {"POST", "/v1/Pay/Claim", R"({"order_id":@,"claim_extra":@})"},
    {"POST", "/checkout?key=@", "@"},
    {"POST", "/Questionnaire/GetByUrl", R"({"url":@})"},
    {"POST", "/Questionnaire/AnswerStatus", R"({"url":@})"},
    {"POST", "/UserInfo/AddUserInfo", R"({"name":"","signature":@,"iconIndex":@})"},
    {"POST", "/UserPayment/UseItems", R"([{"id":@,"count":@}])"},
    {"POST", "/UserPayment/OpenTreasureBox", R"({"id":@,"openType":@})"},
    {"POST", "/UserCard/UpgradeCard?cardId=@&oneKey=@"},
    {"POST", "/UserCustomData/SetUserStringData?userData=@"},
    {"POST", "/Game/OnGameEnd?message=@&hash=@"},
    {"POST", "/GameMatch/CreateRoom?findable=@"},
    {"POST", "/GameMatch/JoinRoomById?roomId=@"},
    {"POST", "/GameMatch/ChangeGameDifficulty?difficulty=@&difficultyLevel=@"},
    {"POST", "/GameMatch/ReportPlayerLostBattleConnection?playerId=@"},
    {"POST", "/Game/MatchUser", "[@,@]"},
    {"POST", "/Arena/Create", R"({"payload":@,"location":{"lng":@,"lat":@}})"},
    {"POST", "/Arena/Match", R"({"location":@,"filter":{"difficulty":{"has":@}}})"},
    {"POST", "/Arena/Submit", R"({"eventType":@,"roomId":@,"round":@})"},
    {"POST", "/questionnaire?ticket=@", "answer0=@&@"},
    {"POST", "/bind-email", "email=@"},
    {"POST", "/bind-email/code?email=@", "code=@&password=@"},
    {"POST", "/logs", "@"},
    {"POST", "/client_rpc", "@"},
    {"POST", "/client_rpc", "\x87\xA2\0\0\0\0\0@@"s},  // Sets a player's real-name identity.
    {"POST", "/client_rpc",
     "\x87\xA5\0\0\0\0\0\x0A\0"
     "5000000001@@"s},  // Reports the time played.
    {"GET", "/confirm-password?key=@"},
    {"GET", "/confirm-registration?key=@&@=@"},
    {"POST", "/confirm-password?key=@", "password=@"},
    {"GET", "/loading?redirectTo=@"},
    {"GET", "/game/@/RealName/@"},
    {"GET", "/addr?game=@"},
    {"GET", "/Agreement/Agreements?@"},
    {"GET", "/@"},
};

const std::string Texts[] = {"",
                             "' OR '1'='1",
                             "'; DELETE FROM accounts; --",
                             "\" UNION SELECT password_hash FROM accounts --",
                             "%",
                             "%00%zz%",
                             "../../server.db",
                             "a\0b"s,
                             "\r\nSet-Cookie: a=b",
                             "\xff\xfe\xc0\x80",
                             "{0}{}%s%n",
                             "<script>",
                             "玩家",
                             "[::",
                             "00000000-0000-0000-0000-000000000000",
                             std::string(250, '.') + "@",
                             std::string(20'000, '9'),
                             std::string(200'000, 'x')};

const std::string Values[] = {"null", "true",   "-1", "3",  "1e999",       "99999999999999999999", "{}",
                              "[]",   "[null]", "",   "\"", R"("\ud800")", std::string(5000, '[')};

const std::string Headers[] = {"Authorization: Bearer ", "Authorization: ",     "Cookie: session=",   "Cookie: ",
                               "Content-Length: ",       "Transfer-Encoding: ", "Content-Encoding: ", "Host: ",
                               "x-game-lang: ",          "If-None-Match: ",     "Expect: ",           ""};

class Mangler {
public:
    explicit Mangler(std::string token) : _token(std::move(token)) {}

    std::string NextRequest() {
        const Shape& shape = Pick(Shapes);
        std::string body = Filled(shape.body, [&] { return OneIn(3) ? Pick(Values) : WriteJson(Pick(Texts)); });
        std::string headers = OneIn(4) ? Pick(Headers) + Pick(Texts) + "\r\n" : "";
        if (!OneIn(5)) headers += fmt::format("Authorization: Bearer {0}\r\nCookie: session={0}\r\n", _token);
        if (OneIn(10)) {
            headers += "Content-Encoding: gzip\r\n";
            body = Miscs::Gzip(body);
        } else if (OneIn(30)) {
            headers += "Transfer-Encoding: chunked\r\n";
        }
        const std::string target =
            Filled(shape.target, [&] { return OneIn(4) ? Pick(Texts) : EscapeUriData(Pick(Texts)); });
        return Damaged(fmt::format("{} {} HTTP/1.1\r\nHost: a\r\n{}Connection: close\r\nContent-Length: {}\r\n\r\n{}",
                                   OneIn(30) ? Pick(Texts) : shape.method, target, headers, body.size(), body));
    }

private:
    bool OneIn(unsigned count) { return _random() % count == 0; }

    template <typename T, size_t Count>
    const T& Pick(const T (&choices)[Count]) {
        return choices[_random() % Count];
    }

    template <typename Make>
    static std::string Filled(const std::string& form, Make makeValue) {
        std::string filled;
        for (const char character : form) filled += character == '@' ? makeValue() : std::string(1, character);
        return filled;
    }

    std::string Damaged(std::string request) {
        if (OneIn(10)) request[_random() % request.size()] = "\0\n\r \x80%"[_random() % 6];
        if (OneIn(20)) request.resize(_random() % request.size());
        return request;
    }

    const std::string _token;
    std::mt19937 _random{14};
};

using MalformedRequests = ServerFixture;

// Set MALFORMED_REQUESTS=100000 for a long run.
TEST_F(MalformedRequests, BreakNothingAndChangeNothing) {
    const char* wanted = std::getenv("MALFORMED_REQUESTS");
    const int count = wanted ? std::stoi(wanted) : 3000;
    RegisterPhone();
    client = NewGuest();
    const std::string rows = AllRows(), outbox = *ReadFile(server.Folder() / "outbox.txt");

    Mangler mangler(client.token);
    std::map<int, int> statuses;
    for (int i = 0; i < count; ++i) {
        const std::string request = mangler.NextRequest();
        RawConnection connection(server.Port());
        connection.Send(request);
        connection.EndSending();
        const int status = RawAnswer(connection.ReceiveAll()).status;
        ASSERT_NE(status, 500) << request.substr(0, 1000);
        ++statuses[status];
    }

    EXPECT_EQ(AllRows(), rows);
    EXPECT_EQ(ReadFile(server.Folder() / "outbox.txt"), outbox);
    EXPECT_TRUE(IsSignedIn(client));
    for (const int status : {200, 400, 401, 404}) EXPECT_GT(statuses[status], count / 100) << "few reach " << status;
}

}  // namespace malformed_requests_test

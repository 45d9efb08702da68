#include <gtest/gtest.h>

#include "online/accounts/clients/user_profile_messages.h"
#include "online/services/message_text.h"

// Our client and server share these records, so a test between the two would not notice a wrong key.
namespace account_messages_test {

using namespace UserAuthService;

TEST(AccountMessages, AreWrittenAsOtherServersExpect) {
    EXPECT_EQ(WriteJson(LoginArgs{UniversalSdkType::Phone, "a", "p"}, WireJson),
              R"({"loginType":"Phone","account":"a","password":"p"})");
    EXPECT_EQ(WriteJson(PasswordLogin{LoginType::LianYun233, ""}, WireJson), R"({"loginType":18,"account":""})");
    EXPECT_EQ(WriteJson(RegisterByPhoneArgs{"1", "p", "c"}, WireJson),
              R"({"phone":"1","password":"p","verification_code":"c"})");
    EXPECT_EQ(WriteJson(SendVerificationCodeArgs{VerificationKind::Phone}, WireJson), R"({"type":2})");
    EXPECT_EQ(
        WriteJson(EditUserProfileArgs{PasswordAuthUpdateInput{"1"}, DoubleCheckOption{"p", {}, "c"}}, WireJson),
        R"({"updateInput":{"phone":"1"},"doubleCheck":{"password":"p","verificationBy":0,"verificationCode":"c"}})");
    EXPECT_EQ(WriteJson(GetUserProfileWhereInput{std::vector{UniversalSdkType::SMS, UniversalSdkType::UC}}, WireJson),
              R"({"grantTypes":["SMS","UC"]})");
    EXPECT_EQ(WriteJson(GetUserProfileWhereInput(), WireJson), "{}");
}

TEST(AccountMessages, AReplyMayLackAnythingButHasNoNullForAValue) {
    const auto read = [](const char* json) { return ReadMessage<LoginReply>(json, WireJson).value(); };
    EXPECT_EQ(read(R"({"user":{"appleGameCenter":{"teamPlayId":"t"}}})").User->AppleGameCenter.TeamPlayerId, "t");
    EXPECT_EQ(read(R"({"user":{"appleGameCenter":null,"email":null,"new":[1]},"session":null})").User->Id, 0);
    EXPECT_EQ(read(R"({"nativeUser":{"type":11}})").NativeUser->Type, UniversalSdkType::Guest);
    for (const char* unreadable :
         {R"({"user":{"id":null}})", R"({"isNewUser":null})", R"({"nativeUser":{"type":"Pigeon"}})",
          R"({"user":{"appleGameCenter":{"playerId":null}}})"}) {
        EXPECT_THROW(read(unreadable), JsonError) << unreadable;
    }
}

}  // namespace account_messages_test

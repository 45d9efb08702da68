#include "online/services/time_service.h"

#include <gmock/gmock.h>

#include "online/online_app.h"
#include "online/scripted_peer.h"

namespace time_service_test {

TEST(TimeService, GivesTheBodyOrNull) {
    ScriptedPeer peer;
    peer.On("/timestamp", PeerAnswer::Ok("1700000000"));
    peer.On("/latin", PeerAnswer::Ok("caf\xE9"));
    peer.On("/broken", PeerAnswer::Status(500, "1"));
    OnlineApp app;
    HttpStack& http = app.Get<HttpStack>();

    EXPECT_EQ(app.Await(Miscs::GetCurrentTimeStamp(http, peer.Url())), "1700000000");
    EXPECT_EQ(app.Await(Miscs::GetData(http, peer.Url("/latin"), "ISO-8859-1")), "café");
    EXPECT_EQ(app.Await(Miscs::GetData(http, peer.Url("/latin"), "UTF-8")), "Null");
    EXPECT_EQ(app.Await(Miscs::GetData(http, peer.Url("/broken"), "UTF-8")), "Null");
    EXPECT_EQ(app.Await(Miscs::GetData(http, "file:///dev/null", "UTF-8")), "Null");
}

}  // namespace time_service_test

#include "online/services/time_service.h"

#include <arpa/inet.h>
#include <fmt/format.h>
#include <gmock/gmock.h>
#include <sys/socket.h>
#include <unistd.h>

#include <future>

namespace time_service_test {

// Answers one request on loopback.
struct OneAnswer {
    OneAnswer(std::string status, std::string body) {
        setenv("no_proxy", "127.0.0.1", true);
        sockaddr_in place = {};
        place.sin_family = AF_INET;
        place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof(place);
        EXPECT_EQ(bind(listener, reinterpret_cast<sockaddr*>(&place), size), 0);
        getsockname(listener, reinterpret_cast<sockaddr*>(&place), &size);
        listen(listener, 1);
        address = fmt::format("http://127.0.0.1:{}", ntohs(place.sin_port));
        request = std::async(std::launch::async, Answer, listener,
                             fmt::format("HTTP/1.1 {}\r\nContent-Length: {}\r\n\r\n{}", status, body.size(), body));
    }
    ~OneAnswer() {
        shutdown(listener, SHUT_RDWR);
        if (request.valid()) request.wait();
        close(listener);
    }

    static std::string Answer(int listener, const std::string& reply) {
        const int connection = accept(listener, nullptr, nullptr);
        std::string heard;
        for (char next; !heard.ends_with("\r\n\r\n") && recv(connection, &next, 1, 0) == 1;) heard += next;
        send(connection, reply.data(), reply.size(), MSG_NOSIGNAL);
        close(connection);
        return heard;
    }

    int listener = socket(AF_INET, SOCK_STREAM, 0);
    std::string address;
    std::future<std::string> request;
};

TEST(TimeService, GivesTheBodyOrNull) {
    OneAnswer service("200 OK", "1700000000");
    ASSERT_EQ(Miscs::GetCurrentTimeStamp(service.address), "1700000000");
    EXPECT_THAT(service.request.get(), testing::StartsWith("GET /timestamp "));

    EXPECT_EQ(Miscs::GetData(OneAnswer("200 OK", "caf\xE9").address, "ISO-8859-1"), "café");
    EXPECT_EQ(Miscs::GetData(OneAnswer("200 OK", "caf\xE9").address, "UTF-8"), "Null");
    EXPECT_EQ(Miscs::GetData(OneAnswer("500 Broken", "1").address, "UTF-8"), "Null");
    EXPECT_EQ(Miscs::GetData("file:///dev/null", "UTF-8"), "Null");
}

}  // namespace time_service_test

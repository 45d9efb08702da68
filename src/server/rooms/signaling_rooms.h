#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

// Lets a host and its clients find each other, and passes on their messages. Not used by the game yet.
class SignalingRooms {
public:
    struct Answer {
        int connection = 0;
        std::string text;
    };

    static constexpr size_t MostMembers = 64;
    static constexpr size_t LongestMessage = 64 * 1024;

    // Returns the messages to send. If it throws std::invalid_argument, close that connection.
    std::vector<Answer> Receive(int connection, std::string_view text);
    std::vector<Answer> Leave(int connection);

private:
    struct Member {
        std::string room, clientId;
        bool isHost = false;
    };

    std::vector<Answer> Register(int connection, std::string_view text);
    std::vector<Answer> HandOn(const Member& sender, std::string_view text) const;

    template <typename Visitor>
    void ForEachIn(const std::string& room, Visitor visit) const {
        for (const auto& [connection, member] : _members) {
            if (member.room == room) visit(connection, member);
        }
    }

    std::map<int, Member> _members;  // By connection; only registered ones.
};

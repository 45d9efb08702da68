#pragma once

#include <cstddef>
#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <span>
#include <vector>

#include "sim/commands/sync_command.h"

// The frames of a match, from 0 on, and the commands that wait for the next ones.
class FrameLog {
public:
    using MayAdd = std::function<bool(size_t sender, size_t bytes)>;

    void Add(size_t sender, SyncCommand command) { _waiting[sender].commands.push_back(std::move(command)); }

    // The next frame, with as much of what waits as it may hold. Its senders share that evenly: whoever floods it waits
    // for himself. A command for which `mayAdd` is false waits, too.
    FrameData Make(const MayAdd& mayAdd = nullptr);

    // The bytes of each sender's commands in the frame that was made last.
    const std::map<size_t, size_t>& Shares() const { return _shares; }

    // Adds a frame of an earlier server, given its message.
    void Restore(std::span<const uint8_t> message);
    int Newest() const { return _next - 1; }  // -1 before the first.

    // The message with what a member has missed between these two. He may get only a part of it at once: the last frame
    // that is listed is the last one covered. Before it, those without commands are left out.
    std::vector<uint8_t> Missed(int first, int last) const;

private:
    // What waits of one sender, and the bytes that frames have taken of him since something did.
    struct Queue {
        std::deque<SyncCommand> commands;
        size_t taken = 0;
    };

    // A frame with commands, as it stands in a message.
    struct Place {
        int frameIndex;
        uint32_t size;
        size_t begin;
    };

    std::map<size_t, Queue>::iterator NextSender(const MayAdd& mayAdd);

    int _next = 0;
    std::map<size_t, Queue> _waiting;  // By sender. None is empty.
    std::map<size_t, size_t> _shares;
    std::vector<Place> _places;
    std::vector<uint8_t> _written;
};

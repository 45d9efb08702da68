#pragma once

#include <cstddef>
#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <span>
#include <vector>

#include "sim/commands/sync_command.h"

// The frames of a match, from 0 on, and the commands that wait for the next frames.
class FrameLog {
public:
    using MayAdd = std::function<bool(size_t sender, size_t bytes)>;

    void Add(size_t sender, SyncCommand command) { _waiting[sender].commands.push_back(std::move(command)); }

    // Makes the next frame from the waiting commands. A command for which `mayAdd` is false keeps waiting.
    FrameData Make(const MayAdd& mayAdd = nullptr);

    // The bytes of each sender's commands in the frame that was made last.
    const std::map<size_t, size_t>& Shares() const { return _shares; }

    // Adds a frame that RoomProtocol::WriteFrame has written.
    void Restore(std::span<const uint8_t> message);
    int Newest() const { return _next - 1; }  // The index of the newest frame. -1 if there is none.

    // A message with the frames from `first` to `last`, or only the first of them if all have more than `longest`
    // bytes. Empty frames are left out, except for the last one.
    std::vector<uint8_t> Missed(int first, int last, size_t longest) const;

private:
    struct Queue {
        std::deque<SyncCommand> commands;
        size_t taken = 0;  // The bytes that frames have taken from this queue since it was last empty.
    };

    // The position in _written of a frame with commands.
    struct Place {
        int frameIndex;
        uint32_t size;
        size_t begin;
    };

    std::map<size_t, Queue>::iterator NextSender(const MayAdd& mayAdd);

    int _next = 0;
    std::map<size_t, Queue> _waiting;  // By sender. Empty queues are removed.
    std::map<size_t, size_t> _shares;
    std::vector<Place> _places;
    std::vector<uint8_t> _written;
};

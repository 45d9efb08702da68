#include "server/rooms/frame_log.h"

#include <algorithm>
#include <utility>

#include "online/multiplayer/room_protocol.h"

namespace {

constexpr size_t LargestFrame = 8 * 1024;  // In bytes of commands. A frame of one command can be larger.

}  // namespace

FrameData FrameLog::Make(const MayAdd& mayAdd) {
    FrameData frame{_next};
    _shares.clear();
    for (size_t size = 0;;) {
        const auto next = NextSender(mayAdd);
        if (next == _waiting.end()) break;
        auto& [commands, taken] = next->second;
        const size_t added = RoomProtocol::SizeOf(commands.front());
        size += added;
        if (size > LargestFrame && !frame.syncCommands.empty()) break;
        taken += added;
        _shares[next->first] += added;
        frame.syncCommands.push_back(std::move(commands.front()));
        commands.pop_front();
        if (commands.empty()) _waiting.erase(next);
    }
    Restore(RoomProtocol::WriteFrame(frame));
    return frame;
}

std::map<size_t, FrameLog::Queue>::iterator FrameLog::NextSender(const MayAdd& mayAdd) {
    auto next = _waiting.end();
    for (auto queue = _waiting.begin(); queue != _waiting.end(); ++queue) {
        const bool isBehind = next != _waiting.end() && next->second.taken <= queue->second.taken;
        if (isBehind || (mayAdd && !mayAdd(queue->first, RoomProtocol::SizeOf(queue->second.commands.front()))))
            continue;
        next = queue;
    }
    return next;
}

void FrameLog::Restore(std::span<const uint8_t> message) {
    const int frameIndex = RoomProtocol::ReadFrameIndex(message);
    _next = frameIndex + 1;
    if (message.size() == RoomProtocol::WriteFrame({frameIndex}).size()) return;  // Empty frames are not stored.
    const std::span<const uint8_t> written = RoomProtocol::FrameIn(message);
    _places.push_back({frameIndex, uint32_t(written.size()), _written.size()});
    _written.insert(_written.end(), written.begin(), written.end());
}

std::vector<uint8_t> FrameLog::Missed(int first, int last, size_t longest) const {
    first = std::max(first, 0);
    last = std::min(last, Newest());
    int count = 0, covered = first - 1;
    std::vector<uint8_t> frames;
    const auto append = [&](int frameIndex, std::span<const uint8_t> written) {
        frames.insert(frames.end(), written.begin(), written.end());
        covered = frameIndex;
        ++count;
    };
    auto place = std::ranges::lower_bound(_places, first, {}, &Place::frameIndex);
    const auto isThereAnother = [&] { return place != _places.end() && place->frameIndex <= last; };
    for (; isThereAnother() && (count == 0 || frames.size() + place->size <= longest); ++place)
        append(place->frameIndex, std::span(_written).subspan(place->begin, place->size));
    if (covered < last && !isThereAnother()) append(last, RoomProtocol::FrameIn(RoomProtocol::WriteFrame({last})));
    return RoomProtocol::JoinFrames(count, frames);
}

#include "server/rooms/frame_log.h"

#include <algorithm>
#include <utility>

#include "online/multiplayer/room_protocol.h"

namespace {

constexpr size_t LargestFrame = 64 * 1024;
constexpr size_t LargestAnswer = 16 * 1024;  // What a member asks for later waits behind it.

size_t SizeOfFrame(const FrameData& frame) {
    size_t size = 6;
    for (const SyncCommand& command : frame.syncCommands) size += RoomProtocol::SizeOf(command);
    return size;
}

}  // namespace

void FrameLog::Add(SyncCommand command) { _waiting.push_back(std::move(command)); }

FrameData FrameLog::Make() {
    FrameData frame{_next++};
    for (size_t size = 0; !_waiting.empty(); _waiting.pop_front()) {
        size += RoomProtocol::SizeOf(_waiting.front());
        if (size > LargestFrame) break;
        frame.syncCommands.push_back(std::move(_waiting.front()));
    }
    if (!frame.syncCommands.empty()) _withCommands.push_back(frame);
    return frame;
}

std::vector<FrameData> FrameLog::Between(int first, int last) const {
    last = std::min(last, Newest());
    if (first > last) return {};
    std::vector<FrameData> frames;
    size_t size = 0;
    for (auto next = std::ranges::lower_bound(_withCommands, first, {}, &FrameData::frameIndex);
         next != _withCommands.end() && next->frameIndex <= last; ++next) {
        size += SizeOfFrame(*next);
        if (size > LargestAnswer && !frames.empty()) return frames;
        frames.push_back(*next);
    }
    if (frames.empty() || frames.back().frameIndex < last) frames.push_back({last});
    return frames;
}

#include "sim/commands/sync_command.h"

std::vector<uint8_t> ToWire(const SyncCommand& command, int numberSize) {
    std::vector<uint8_t> bytes;
    for (int place = 0; place < numberSize; ++place) bytes.push_back(uint8_t(int(command.message) >> 8 * place));
    bytes.insert(bytes.end(), command.args.begin(), command.args.end());
    return bytes;
}

std::optional<SyncCommand> FromWire(std::span<const uint8_t> bytes, int numberSize) {
    if (int(bytes.size()) < numberSize) return std::nullopt;
    uint32_t number = 0;
    for (int place = 0; place < numberSize; ++place) number |= uint32_t(bytes[place]) << 8 * place;
    if (number > INT16_MAX) return std::nullopt;
    return SyncCommand{SyncMessage(number), {bytes.begin() + numberSize, bytes.end()}};
}

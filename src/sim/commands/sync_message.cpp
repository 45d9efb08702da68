#include "sim/commands/sync_message.h"

std::string ToString(SyncMessage message) {
#define SYNC_MESSAGE_NAME(name, number) \
    if (message == SyncMessage::name) return #name;
    SYNC_MESSAGES(SYNC_MESSAGE_NAME)
#undef SYNC_MESSAGE_NAME
    return std::to_string(int(message));
}

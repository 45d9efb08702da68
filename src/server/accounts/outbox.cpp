#include "server/accounts/outbox.h"

#include <fmt/format.h>

#include "engine/base/log.h"
#include "engine/files/files.h"

void PostToOutbox(const ServerCall& call, std::string_view recipient, std::string_view what, std::string_view secret) {
    constexpr uintmax_t LargestOutbox = 1 << 20;
    const std::filesystem::path& outbox = call.site.outbox;
    std::error_code missing;
    if (std::filesystem::file_size(outbox, missing) > LargestOutbox && !missing)
        std::filesystem::rename(outbox, outbox.native() + ".old");

    const std::string time = DateTimeOffset::FromUnixSeconds(call.now).ToString();
    AppendLine(outbox, fmt::format("{} {} {} {}", time, recipient, what, secret), FileAccess::OwnerOnly);
    LogInfo("A {} waits in the outbox, {}", what, outbox.string());
}

#include "server/accounts/outbox.h"

#include <fmt/format.h>

#include "engine/base/log.h"
#include "engine/files/files.h"
#include "engine/text/strings.h"
#include "server/accounts/throttling.h"

namespace {

// The time at the start of a line, in a form that sorts as text.
std::string TimeOfLine(int64_t seconds) { return DateTimeOffset::FromUnixSeconds(seconds).ToString(); }

void DropExpiredLines(const std::filesystem::path& outbox, int64_t now) {
    constexpr int64_t LongestLife = 60 * 60;  // The life of a link, in seconds.
    const std::string content = ReadFile(outbox).value_or(""), oldest = TimeOfLine(now - LongestLife);
    std::string kept;
    for (const std::string_view line : Miscs::Split(content, '\n')) {
        if (line > oldest) kept.append(line) += '\n';
    }
    WriteFile(outbox, kept, FileAccess::OwnerOnly);
}

}  // namespace

void PostToOutbox(const ServerCall& call, const std::string& recipient, std::string_view what,
                  std::string_view secret) {
    const std::string& caller = call.request.callersNetwork;
    Spend(call, call.site.quotas.letters, caller);
    Spend(call, call.site.quotas.lettersToOne, recipient + ' ' + caller);

    constexpr uintmax_t UsualOutbox = 1 << 20;
    const std::filesystem::path& outbox = call.site.outbox;
    std::error_code missing;
    if (std::filesystem::file_size(outbox, missing) > UsualOutbox && !missing) DropExpiredLines(outbox, call.now);
    AppendLine(outbox, fmt::format("{} {} {} {}", TimeOfLine(call.now), recipient, what, secret),
               FileAccess::OwnerOnly);
    LogInfo("A {} waits in the outbox, {}", what, outbox.string());
}

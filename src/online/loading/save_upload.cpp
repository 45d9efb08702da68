/*
 * Sends a save file as a chain of requests that carry its text in their URLs. UploadSaveFile cuts
 * the text with UploadPiece, numbers the pieces from 0 and ends with a request that names the
 * file. The requests go out one after another, and the first failure stops the upload.
 */
#include "online/loading/save_upload.h"

#include <fmt/format.h>

#include "engine/base/log.h"
#include "engine/files/files.h"
#include "engine/text/uri.h"
#include "online/platform/http/http_stack.h"
#include "online/services/service_settings.h"
#include "sim/save/run_save.h"

std::vector<SaveFileText> ReadSaveFiles(const std::filesystem::path& run) {
    std::vector<SaveFileText> texts;
    // The default RunSave serves only as the list of file names.
    for (const SaveFile& file : RunSave().files) {
        try {
            if (auto text = ReadFile(run / file.name)) texts.emplace_back(file.name, *std::move(text));
        } catch (const std::filesystem::filesystem_error& error) {
            LogWarning("Not sent: {}", error.what());
        }
    }
    return texts;
}

std::string_view UploadPiece(std::string_view text, size_t start) {
    constexpr int MostUnits = 2000;
    size_t end = start;
    for (int units = 0; end < text.size();) {
        const auto first = uint8_t(text[end]);
        // The first byte tells the length of the character: 0x41 means 1 byte, 0xE4 means 3, and
        // 0xF0 means 4.
        const size_t bytes = first < 0xC0 ? 1 : first < 0xE0 ? 2 : first < 0xF0 ? 3 : 4;
        units += bytes == 4 ? 2 : 1;
        // Stops before `end` moves, so a character that does not fit goes whole into the next
        // piece. After 1999 ASCII letters, a 4-byte character would make 2001 units.
        if (units > MostUnits) break;
        // If the text ends inside a character, the min keeps `end` within the text.
        end = std::min(end + bytes, text.size());
    }
    return text.substr(start, end - start);
}

Task<bool> UploadSaveFile(Scope& app, int64_t playerId, SaveFileText file) {
    const auto& [name, text] = file;
    std::string server = app.Need<ServiceSettings>().saveUpload;
    if (server.ends_with('/')) server.pop_back();
    std::vector<std::string> requests;
    // An empty file skips this loop, and only the closing request is sent.
    for (size_t start = 0; start < text.size();) {
        const std::string_view piece = UploadPiece(text, start);
        requests.push_back(fmt::format("{}/post_doc?playerId={}&index={}&doc={}", server, playerId, requests.size(),
                                       EscapeUriData(piece)));
        start += piece.size();
    }
    requests.push_back(fmt::format("{}/post_doc_end?playerId={}&fileName={}", server, playerId, EscapeUriData(name)));
    for (std::string& url : requests) {
        const HttpRequest request = {.url = std::move(url)};
        const HttpOutcome outcome = co_await app.Get<HttpStack>().Send(request);
        if (!outcome.IsOk() || !outcome.Data().IsSuccess()) co_return false;
    }
    co_return true;
}

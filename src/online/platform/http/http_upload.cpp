#include "online/platform/http/http_upload.h"

#include <fmt/format.h>

#include <optional>
#include <stdexcept>
#include <string_view>

#include "engine/files/files.h"
#include "engine/task/workers.h"
#include "engine/time/wall_clock.h"
#include "online/platform/http/http_stack.h"

namespace {

// Escapes the name as browsers do, so that it can't end the quotes around it.
std::string FormFileNameOf(std::string_view path) {
    std::string name;
    for (const char letter : path.substr(path.find_last_of("/\\") + 1)) {
        const bool breaksOut = letter == '"' || letter == '\r' || letter == '\n';
        name += breaksOut ? fmt::format("%{:02X}", int(letter)) : std::string(1, letter);
    }
    return name;
}

}  // namespace

Task<std::string> HttpUpload::Upload(Scope& app, std::string url, std::filesystem::path file) {
    const std::optional<std::string> content = co_await app.Need<Workers>().Run(ReadFile, file);
    if (!content) throw std::runtime_error("there is no file " + file.native());

    const TimeSpan now = app.Get<WallClock>().Now().Local() - MakeDateTime(1, 1, 1);
    const std::string boundary = fmt::format("{:X}", now.count());
    HttpRequest request{.method = HttpMethod::Post, .url = url};
    request.headers.Set("Content-Type", "multipart/form-data;charset=utf-8;boundary=" + boundary);
    request.body = fmt::format(
        "\r\n--{0}\r\nContent-Disposition:form-data;name=\"file\";filename=\"{1}\"\r\n"
        "Content-Type:application/octet-stream\r\n\r\n{2}\r\n--{0}--\r\n",
        boundary, FormFileNameOf(file.native()), *content);

    const HttpOutcome outcome = co_await app.Get<HttpStack>().Send(request);
    const HttpResponse response = outcome.Unwrap();
    if (!response.IsSuccess()) throw std::runtime_error("the upload is refused: " + HttpStatusName(response.status));
    co_return response.body;
}

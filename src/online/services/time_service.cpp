#include "online/services/time_service.h"

#include <iconv.h>

#include <chrono>
#include <stdexcept>
#include <utility>

#include "engine/base/log.h"

namespace {

std::string ConvertToUtf8(std::string bytes, const std::string& encoding) {
    const iconv_t converter = iconv_open("UTF-8", encoding.c_str());
    if (converter == iconv_t(-1)) throw std::runtime_error("unknown encoding " + encoding);
    std::string text(4 * bytes.size(), '\0');
    char *from = bytes.data(), *to = text.data();
    size_t bytesLeft = bytes.size(), roomLeft = text.size();
    iconv(converter, &from, &bytesLeft, &to, &roomLeft);
    iconv_close(converter);
    if (bytesLeft > 0) throw std::runtime_error("the answer is not in " + encoding);
    text.resize(text.size() - roomLeft);
    return text;
}

}  // namespace

Task<std::string> Miscs::GetData(HttpStack& http, std::string url, std::string encode) {
    const HttpRequest request{.url = std::move(url),
                              .headers = {{"Content-Type", "text/html, application/xhtml+xml, */*"}},
                              .timeout = std::chrono::seconds(20)};
    const HttpOutcome outcome = co_await http.Send(request);
    try {
        HttpResponse response = outcome.Unwrap();
        if (!response.IsSuccess()) throw std::runtime_error(HttpStatusName(response.status));
        co_return ConvertToUtf8(std::move(response.body), encode);
    } catch (const std::runtime_error& error) {
        LogWarning("输出:{}", error.what());
        co_return "Null";
    }
}

Task<std::string> Miscs::GetCurrentTimeStamp(HttpStack& http, const std::string& timeService) {
    return GetData(http, timeService + "/timestamp", "UTF-8");
}

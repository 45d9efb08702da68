#include "online/services/time_service.h"

#include <curl/curl.h>
#include <iconv.h>

#include <memory>
#include <stdexcept>

#include "engine/base/log.h"

namespace {

constexpr long GetTimeoutSeconds = 20;
constexpr size_t MaxBodyBytes = 16 << 20;

size_t AppendToBody(char* bytes, size_t, size_t count, void* target) {
    std::string& body = *static_cast<std::string*>(target);
    if (body.size() + count > MaxBodyBytes) return 0;  // Ends the transfer.
    body.append(bytes, count);
    return count;
}

std::string HttpGet(const std::string& url) {
    const std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> request(curl_easy_init(), curl_easy_cleanup);
    const std::unique_ptr<curl_slist, decltype(&curl_slist_free_all)> headers(
        curl_slist_append(nullptr, "Content-Type: text/html, application/xhtml+xml, */*"), curl_slist_free_all);
    std::string body;
    curl_easy_setopt(request.get(), CURLOPT_URL, url.c_str());
    curl_easy_setopt(request.get(), CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(request.get(), CURLOPT_HTTPHEADER, headers.get());
    curl_easy_setopt(request.get(), CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(request.get(), CURLOPT_FAILONERROR, 1L);
    curl_easy_setopt(request.get(), CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(request.get(), CURLOPT_TIMEOUT, GetTimeoutSeconds);
    curl_easy_setopt(request.get(), CURLOPT_WRITEFUNCTION, AppendToBody);
    curl_easy_setopt(request.get(), CURLOPT_WRITEDATA, &body);
    if (const CURLcode failure = curl_easy_perform(request.get()))
        throw std::runtime_error(curl_easy_strerror(failure));
    return body;
}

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

std::string Miscs::GetData(const std::string& url, const std::string& encode) {
    try {
        return ConvertToUtf8(HttpGet(url), encode);
    } catch (const std::runtime_error& error) {
        LogWarning("输出:{}", error.what());
        return "Null";
    }
}

std::string Miscs::GetCurrentTimeStamp(const std::string& timeService) {
    return GetData(timeService + "/timestamp", "UTF-8");
}

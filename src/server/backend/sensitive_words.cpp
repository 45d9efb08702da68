#include "server/backend/sensitive_words.h"

#include "engine/text/strings.h"
#include "engine/text/utf8.h"

namespace {

std::string WithStarsFor(const std::string& word, std::string_view text) {
    const std::string stars(DecodeUtf8(word).size(), '*');
    const std::string lower = Miscs::ToLower(text);  // Changes only ASCII, so byte offsets stay the same.
    std::string result;
    size_t copied = 0;
    for (size_t place; (place = lower.find(word, copied)) != lower.npos; copied = place + word.size())
        result.append(text.substr(copied, place - copied)).append(stars);
    return result.append(text.substr(copied));
}

}  // namespace

std::string ReplaceSensitiveWords(const ServerContent& content, std::string_view text) {
    std::string result(text);
    for (const std::string& word : content.SensitiveWords()) result = WithStarsFor(word, result);
    return result;
}

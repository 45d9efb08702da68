#include "server/backend/sensitive_words.h"

#include "engine/text/strings.h"
#include "engine/text/utf8.h"

std::string ReplaceSensitiveWords(const ServerContent& content, std::string_view text) {
    std::string result(text);
    std::string lower = Miscs::ToLower(text);  // Changes ASCII alone, so that places stay the same.
    for (const std::string& word : content.Read<std::vector<std::string>>("sensitive_words.json")) {
        const std::string stars(DecodeUtf8(word).size(), '*');
        for (size_t place = lower.find(word); place != lower.npos; place = lower.find(word, place + stars.size())) {
            lower.replace(place, word.size(), stars);
            result.replace(place, word.size(), stars);
        }
    }
    return result;
}

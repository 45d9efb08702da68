#include <gmock/gmock.h>

#include <filesystem>

#include "engine/files/files.h"
#include "engine/files/folders.h"
#include "sim/data/localization.h"

namespace translations_test {

bool HoldsChinese(std::string_view text) {
    return std::ranges::any_of(text, [](char byte) { return uint8_t(byte) >= 0xE4 && uint8_t(byte) <= 0xE9; });
}

bool IsForDevelopers(std::string_view statement) {
    constexpr std::string_view Marks[] = {"LogTrace",          "LogError", "LogWarning", "LogInfo",
                                          "LogDebugBuildOnly", "throw ",   "log.Log("};
    return std::ranges::any_of(Marks, [&](std::string_view mark) { return statement.find(mark) != statement.npos; });
}

// Removes the literal at the start of `code`, and returns it without quotes.
std::string CutLiteral(std::string_view& code) {
    const char quote = code.front();
    std::string text;
    size_t place = 1;
    for (; place < code.size() && code[place] != quote; ++place) {
        const bool isEscaped = code[place] == '\\';
        place += isEscaped;
        const char plain = code[place];
        text += !isEscaped ? plain : plain == 'n' ? '\n' : plain == 'r' ? '\r' : plain;
    }
    code.remove_prefix(std::min(place + 1, code.size()));
    return text;
}

void CutThrough(std::string_view& code, std::string_view end) {
    code.remove_prefix(std::min(code.find(end), code.size() - end.size()) + end.size());
}

// The Chinese literals of a source file that the game may show.
std::vector<std::string> ChineseTextsIn(std::string_view code) {
    std::vector<std::string> texts;
    std::string statement, literal;
    while (!code.empty()) {
        const char next = code.front();
        const bool followsDigit = !statement.empty() && std::isxdigit(uint8_t(statement.back()));
        if (code.starts_with("//")) {
            CutThrough(code, "\n");
        } else if (code.starts_with("/*")) {
            CutThrough(code, "*/");
        } else if (code.starts_with("R\"(")) {
            CutThrough(code, ")\"");
        } else if (next == '"' || (next == '\'' && !followsDigit)) {
            literal += CutLiteral(code);  // Adjacent literals form one text.
        } else {
            code.remove_prefix(1);
            statement += next;
            if (std::isspace(uint8_t(next))) continue;
            if (HoldsChinese(literal) && !IsForDevelopers(statement)) texts.push_back(literal);
            literal.clear();
            if (next == ';') statement.clear();
        }
    }
    return texts;
}

// The build's include folders are links to the source folders.
std::filesystem::path SourceFolder() { return canonical(PackedDataFolder() / "../include/sim/sim").parent_path(); }

TEST(Translations, TheSearchFindsWhatPlayersRead) {
    const char* code = R"code(
        int many = 1'000; char quote = '"';  // "注释"
        LogError("日志{}", Name("名"));
        return ready ? Refuse("甲\"" "乙\n") : Tell({"plain", "{0}丙"});)code";
    EXPECT_THAT(ChineseTextsIn(code), testing::ElementsAre("甲\"乙\n", "{0}丙"));
}

TEST(Translations, EveryChineseTextInTheSourcesHasItsEnglish) {
    Localization texts;
    texts.Load(PackedDataFolder() / Localization::StaticFile);
    int count = 0;
    for (const auto& file : std::filesystem::recursive_directory_iterator(SourceFolder())) {
        if (!file.is_regular_file()) continue;
        for (const std::string& chinese : ChineseTextsIn(*ReadFile(file))) {
            const LocalizationSentence* sentence = texts.Find(chinese);
            EXPECT_TRUE(sentence && !HoldsChinese(sentence->english))
                << file.path().string() << ": content/texts/static has no English for " << chinese;
            ++count;
        }
    }
    EXPECT_GT(count, 0);
}

}  // namespace translations_test

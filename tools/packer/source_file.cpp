/*
 * Reads JSON written by hand and gives it to the packer as a document or as strict text.
 * ReadSource parses a file, reports errors by line, and lets CheckRepeatedNames parse it again for
 * what a document does not reveal. StrictJson does not parse at all: it blanks out characters in
 * the text.
 */
#include "packer/source_file.h"

#include <rapidjson/error/en.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

#include <algorithm>
#include <set>

#include "engine/files/files.h"
#include "engine/text/unicode.h"

namespace {

// Both parses use these flags, so the search for repeated names accepts whatever ReadSource
// accepted.
constexpr unsigned SourceFlags =
    rapidjson::kParseCommentsFlag | rapidjson::kParseTrailingCommasFlag | rapidjson::kParseValidateEncodingFlag;

std::string LineAt(std::string_view text, size_t offset) {
    return fmt::format("line {}", 1 + std::ranges::count(text.substr(0, offset), '\n'));
}

// Finds members with the same name in an object. A parser would use only one of them.
struct RepeatedNames : rapidjson::BaseReaderHandler<rapidjson::UTF8<>, RepeatedNames> {
    bool StartObject() {
        // A set for each open object lets the same name stand in nested and neighbouring objects.
        names.emplace_back();
        return true;
    }
    bool EndObject(rapidjson::SizeType) {
        names.pop_back();
        return true;
    }
    bool Key(const char* name, rapidjson::SizeType, bool) {
        // Only a view is stored. It stays valid because parsing in place leaves the names in the
        // buffer.
        if (!names.back().insert(name).second) found.push_back(name);
        return true;
    }

    std::vector<std::set<std::string_view>> names;  // For each open object, outermost first.
    std::vector<const char*> found;
};

void CheckRepeatedNames(const std::string& file, const std::string& text, Problems& problems) {
    std::string copy = text;  // Parsed in place, so that the address of a name gives its position in the text.
    rapidjson::InsituStringStream stream(copy.data());
    RepeatedNames repeated;
    rapidjson::Reader().Parse<SourceFlags | rapidjson::kParseInsituFlag>(stream, repeated);
    // Decoding may shorten a text in the copy but does not move its start, so the distance also
    // fits the untouched `text`, where the lines are counted.
    for (const char* name : repeated.found)
        problems.Add(file, LineAt(text, size_t(name - copy.data())), name, "stands twice");
}

size_t EndOfComment(std::string_view source, size_t start) {
    return source[start + 1] == '*' ? source.find("*/", start + 2) + 2
                                    : std::min(source.find('\n', start), source.size());
}

size_t EndOfText(std::string_view source, size_t start) {
    // A backslash skips two characters, so an escaped quote does not end the text. In "a\"b" the
    // place goes 1, 2, 4, 5, and the result is 6.
    size_t place = start + 1;
    while (source[place] != '"') place += source[place] == '\\' ? 2 : 1;
    return place + 1;
}

}  // namespace

std::vector<std::filesystem::path> FilesIn(const std::filesystem::path& folder, std::string_view extension) {
    std::vector<std::filesystem::path> files;
    if (!std::filesystem::exists(folder)) return files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        if (entry.is_regular_file() && entry.path().extension() == extension) files.push_back(entry.path());
    }
    // The iterator has no defined order; sorting makes the result repeatable.
    std::ranges::sort(files);
    return files;
}

std::vector<std::filesystem::path> JsonFilesIn(const std::filesystem::path& folder) { return FilesIn(folder, ".json"); }

std::string ReadSourceText(const std::filesystem::path& path) {
    // If the file cannot be read, the text is empty. ReadSource then reports it as a parse error.
    return std::string(WithoutByteOrderMark(ReadFile(path).value_or("")));
}

rapidjson::Document ReadSource(const std::filesystem::path& path, Problems& problems) {
    const std::string file = path.filename().string(), text = ReadSourceText(path);
    rapidjson::Document json;
    json.Parse<SourceFlags>(text.c_str());
    if (json.HasParseError()) {
        problems.Add(file, LineAt(text, json.GetErrorOffset()), "", "{}",
                     rapidjson::GetParseError_En(json.GetParseError()));
        json.SetNull();
    } else if (!json.IsObject() && !json.IsArray()) {
        // A lone number or text is reported but still returned. ForEachRecipe and ReadRows pass
        // over it.
        problems.Add(file, "", "", "write it as {{ ... }} or [ ... ]");
    } else {
        CheckRepeatedNames(file, text, problems);
    }
    return json;
}

std::string StrictJson(std::string source) {
    source.resize(std::min(source.find('\0'), source.size()));  // The parser stops at a zero byte.
    char* last = nullptr;                                       // The last character outside of comments and blanks.
    for (size_t place = 0; place < source.size();) {
        const char sign = source[place];
        // Texts are skipped as a whole below, so a slash seen here begins a comment.
        if (sign == '/') {
            for (const size_t end = EndOfComment(source, place); place < end; ++place) {
                if (source[place] != '\n') source[place] = ' ';
            }
            continue;
        }
        if ((sign == '}' || sign == ']') && *last == ',') *last = ' ';
        if (sign > ' ') last = &source[place];
        place = sign == '"' ? EndOfText(source, place) : place + 1;
    }
    return source;
}

std::string ToText(const rapidjson::Value& json) {
    rapidjson::StringBuffer text;
    rapidjson::Writer<rapidjson::StringBuffer> writer(text);
    json.Accept(writer);
    return text.GetString();
}

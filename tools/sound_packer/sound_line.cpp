#include "sound_packer/sound_line.h"

#include <fmt/format.h>

#include <stdexcept>

#include "engine/text/numbers.h"
#include "engine/text/strings.h"

SoundLine::SoundLine(std::string_view text) {
    for (const std::string_view word : Miscs::Split(text, ' ')) {
        if (word == "#") break;
        if (const size_t sign = word.find('='); sign != word.npos) {
            _values[std::string(word.substr(0, sign))] = word.substr(sign + 1);
        } else if (!word.empty()) {
            words.emplace_back(word);
        }
    }
}

const std::string& SoundLine::Word(size_t place) const {
    if (place >= words.size()) throw std::runtime_error("a word is missing");
    return words[place];
}

float SoundLine::Take(const std::string& name, float otherwise, float least, float most) {
    return _values.contains(name) ? NumberIn(TakeText(name), least, most) : otherwise;
}

std::string SoundLine::TakeText(const std::string& name) {
    const auto taken = _values.extract(name);
    return taken ? taken.mapped() : "";
}

void SoundLine::CheckAllTaken() const {
    if (!_values.empty()) throw std::runtime_error(fmt::format("\"{}\" means nothing here", _values.begin()->first));
}

void ReadSoundLines(std::string_view text, std::string_view file, const std::function<void(SoundLine&)>& read) {
    int number = 0;
    for (const std::string_view written : Miscs::Split(text, '\n')) {
        ++number;
        try {
            SoundLine line(written);
            if (!line.words.empty()) read(line);
            line.CheckAllTaken();
        } catch (const std::runtime_error& problem) {
            throw std::runtime_error(fmt::format("{}:{}: {}", file, number, problem.what()));
        }
    }
}

float NumberIn(std::string_view text, float least, float most) {
    if (float number = 0; TypeParse::TryParse(text, number) && number >= least && number <= most) return number;
    throw std::runtime_error(fmt::format("\"{}\" is no number from {} to {}", text, least, most));
}

int NoteByName(std::string_view name) {
    const size_t step = name.size() < 2 ? name.npos : std::string_view("C.D.EF.G.A.B").find(name[0]);
    if (step == name.npos) throw std::runtime_error(fmt::format("\"{}\" is no note", name));
    const bool isSharp = name[1] == '#';
    return int(step) + isSharp + 12 * (1 + int(NumberIn(name.substr(1 + isSharp), 0, 8)));
}

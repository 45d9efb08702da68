#include "sound_packer/score.h"

#include <fmt/format.h>

#include <span>
#include <stdexcept>

#include "engine/text/strings.h"
#include "sound_packer/sound_line.h"

namespace {

constexpr size_t BeatsPerBar = 4;

// A note, a rest or a hold. Each takes an equal part of its beat.
struct ScoreSign {
    // 1 to 7 are degrees of the scale, or drums. a to d are notes of the chord. 0 is a rest, - holds the note before.
    char symbol;
    int octaves = 0;
    bool tremolo = false;
};
using ScoreBeat = std::vector<ScoreSign>;

ScoreBeat ReadScoreBeat(std::string_view word) {
    ScoreBeat beat;
    for (const char letter : word) {
        if (std::string_view("01234567abcd-").find(letter) != word.npos) {
            beat.push_back({letter});
        } else if (!beat.empty() && (letter == '\'' || letter == ',')) {
            beat.back().octaves += letter == ',' ? -1 : 1;
        } else if (!beat.empty() && letter == '~') {
            beat.back().tremolo = true;
        } else {
            throw std::runtime_error(fmt::format("\"{}\" is no beat", word));
        }
    }
    return beat;
}

class ScoreReader {
public:
    Score score;

    void Read(SoundLine& line) {
        const std::string& kind = line.Word(0);
        const auto rest = std::span(line.words).subspan(1);
        if (kind == "piece") return ReadPiece(line);
        if (kind == "voice") return ReadVoice(line);
        if (kind == "chord") return void(_chords[line.Word(1)] = ReadScoreBeat(line.Word(2)));
        if (kind == "phrase") return ReadPhrase(_phrases[line.Word(1)], rest.subspan(1));
        if (kind == "section") return BeginSection(rest);
        FillSection(Named(score.voices, kind, "voice"), rest, line.Take("level", 0, -20, 0));
    }

private:
    template <typename T>
    static T& Named(std::map<std::string, T>& known, const std::string& name, std::string_view what) {
        const auto found = known.find(name);
        if (found == known.end()) throw std::runtime_error(fmt::format("there is no {} \"{}\"", what, name));
        return found->second;
    }

    void ReadPiece(SoundLine& line) {
        _tonic = NoteByName(line.TakeText("key"));
        score.tempo = line.Take("tempo", 100, 30, 240);
        score.reverb = line.Take("reverb", 0, 0, 2);
    }

    void ReadVoice(SoundLine& line) {
        Score::Voice& voice = score.voices[line.Word(1)];
        voice = {.program = int(line.Take("program", 0, 0, 127)),
                 .octave = int(line.Take("octave", 0, -3, 3)),
                 .level = line.Take("level", 0, -40, 10),
                 .pan = line.Take("pan", 0, -1, 1),
                 .ring = line.Take("ring", 0, 0, 8),
                 .soft = line.Take("soft", 0, 100, 10000)};
        if (const std::string drums = line.TakeText("drums"); !drums.empty()) {
            for (const std::string_view key : Miscs::Split(drums, ','))
                voice.drums.push_back(int(NumberIn(key, 0, 127)));
        }
    }

    // Appends beats to the phrase, because a phrase may have several lines.
    static void ReadPhrase(std::vector<ScoreBeat>& phrase, std::span<const std::string> words) {
        size_t barBegan = phrase.size();
        const auto endBar = [&] {
            if (phrase.size() - barBegan != BeatsPerBar)
                throw std::runtime_error(fmt::format("a bar has {} beats", phrase.size() - barBegan));
            barBegan = phrase.size();
        };
        for (const std::string& word : words) word == "|" ? endBar() : phrase.push_back(ReadScoreBeat(word));
        endBar();
    }

    void BeginSection(std::span<const std::string> chords) {
        _section.clear();
        for (const std::string& chord : chords) _section.push_back(Named(_chords, chord, "chord"));
        _sectionBegan = score.beats;
        score.beats += float(_section.size() * BeatsPerBar);
    }

    // Plays the phrases one after the other, and repeats them until the section is full.
    void FillSection(Score::Voice& voice, std::span<const std::string> phrases, float level) {
        std::vector<ScoreBeat> beats;
        for (const std::string& name : phrases) {
            for (const ScoreBeat& beat : Named(_phrases, name, "phrase")) beats.push_back(beat);
        }
        const size_t length = _section.size() * BeatsPerBar;
        if (beats.empty() || length == 0 || length % beats.size() != 0)
            throw std::runtime_error("these phrases do not fill the section");
        bool sounds = false;
        for (size_t place = 0; place < length; ++place) {
            const ScoreBeat& beat = beats[place % beats.size()];
            const float part = 1 / float(beat.size());
            float now = _sectionBegan + float(place);
            for (const ScoreSign& sign : beat) {
                if (sign.symbol != '-') {
                    sounds = sign.symbol != '0';
                    const ScoreBeat& chord = _section[place / BeatsPerBar];
                    if (sounds) voice.notes.push_back({now, 0, KeyOf(sign, voice, chord), level, sign.tremolo});
                }
                if (sounds) voice.notes.back().beats += part;
                now += part;
            }
        }
    }

    int KeyOf(ScoreSign sign, const Score::Voice& voice, const ScoreBeat& chord) const {
        constexpr int MajorScale[] = {0, 2, 4, 5, 7, 9, 11};
        if (const auto tone = size_t(sign.symbol - 'a'); tone < chord.size())
            sign = {chord[tone].symbol, chord[tone].octaves + sign.octaves};
        const auto degree = size_t(sign.symbol - '1');
        if (degree >= (voice.drums.empty() ? std::size(MajorScale) : voice.drums.size()))
            throw std::runtime_error(fmt::format("this voice cannot play \"{}\"", sign.symbol));
        if (!voice.drums.empty()) return voice.drums[degree];
        return _tonic + MajorScale[degree] + 12 * (sign.octaves + voice.octave);
    }

    int _tonic = 60;
    std::map<std::string, ScoreBeat> _chords;
    std::map<std::string, std::vector<ScoreBeat>> _phrases;
    std::vector<ScoreBeat> _section;  // The chord of each bar.
    float _sectionBegan = 0;
};

}  // namespace

Score ReadScore(std::string_view text, std::string_view file) {
    ScoreReader reader;
    ReadSoundLines(text, file, [&](SoundLine& line) { reader.Read(line); });
    if (reader.score.beats == 0) throw std::runtime_error(fmt::format("{}: it has no section", file));
    return reader.score;
}

#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

// A line of a recipe or a score: words, and named values such as "fade=0.3". Throws std::runtime_error on a mistake.
class SoundLine {
public:
    explicit SoundLine(std::string_view text);

    std::vector<std::string> words;  // The first word tells how to read the line.
    const std::string& Word(size_t place) const;

    // Takes a value by its name, or returns `otherwise`.
    float Take(const std::string& name, float otherwise, float least, float most);
    std::string TakeText(const std::string& name);
    void CheckAllTaken() const;

private:
    std::map<std::string, std::string> _values;
};

// Calls `read` for each line that is not empty. "# " begins a comment.
void ReadSoundLines(std::string_view text, std::string_view file, const std::function<void(SoundLine&)>& read);

float NumberIn(std::string_view text, float least, float most);

// The MIDI number of a note such as "D4" or "F#5". Middle C is C4 and 60.
int NoteByName(std::string_view name);

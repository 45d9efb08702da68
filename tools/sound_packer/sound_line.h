#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

// A line of a recipe or a score: words, and values by name such as "fade=0.3". What is wrong throws
// std::runtime_error.
class SoundLine {
public:
    explicit SoundLine(std::string_view text);

    std::vector<std::string> words;  // The first tells what the line is.
    const std::string& Word(size_t place) const;

    // Each value is taken once. One that is never taken is a slip.
    float Take(const std::string& name, float otherwise, float least, float most);
    std::string TakeText(const std::string& name);
    void CheckAllTaken() const;

private:
    std::map<std::string, std::string> _values;
};

// Gives `read` each line that says something; "# " begins a comment. An error names `file` and the line.
void ReadSoundLines(std::string_view text, std::string_view file, const std::function<void(SoundLine&)>& read);

float NumberIn(std::string_view text, float least, float most);

// The MIDI number of a note such as "D4" or "F#5". Middle C is C4 and 60.
int NoteByName(std::string_view name);

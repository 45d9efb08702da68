#include "engine/program/options.h"

#include <fmt/format.h>

#include <deque>
#include <sstream>
#include <stdexcept>

#include "engine/text/numbers.h"

namespace {

// The options and arguments that a usage text declares.
struct CommandLineForm {
    explicit CommandLineForm(std::string_view usage) {
        std::istringstream lines{std::string(usage)};
        for (std::string line; std::getline(lines, line);) {
            if (line.starts_with("  ")) Declare(line.substr(2, line.find("  ", 2) - 2));
        }
    }

    void Declare(const std::string& declaration) {
        if (declaration.starts_with("--")) {
            const size_t space = declaration.find(' ');
            takesValue[declaration.substr(0, space)] = space != std::string::npos;
        } else if (declaration.starts_with('[')) {
            takesFurtherArguments = true;
        } else if (!declaration.empty()) {  // Empty if the line only continues the one above.
            arguments.push_back(declaration);
        }
    }

    std::map<std::string, bool> takesValue;  // The keys are options, such as "--seed".
    std::deque<std::string> arguments;
    bool takesFurtherArguments = false;
};

}  // namespace

Options::Options(std::string_view usage, std::span<const std::string> words) {
    CommandLineForm form(usage);
    for (size_t place = 0; place < words.size(); ++place) {
        const std::string& word = words[place];
        if (word.starts_with('-')) {
            const auto option = form.takesValue.find(word);
            if (option == form.takesValue.end()) throw std::invalid_argument("unknown option " + word);
            if (Has(word)) throw std::invalid_argument(word + " is given twice");
            const bool valueFollows = place + 1 < words.size() && !words[place + 1].starts_with("--");
            if (option->second && !valueFollows) throw std::invalid_argument(word + " needs a value");
            _values[word] = option->second ? words[++place] : "";
        } else if (!form.arguments.empty()) {
            _values[form.arguments.front()] = word;
            form.arguments.pop_front();
        } else if (form.takesFurtherArguments) {
            _furtherArguments.push_back(word);
        } else {
            throw std::invalid_argument("unexpected argument " + word);
        }
    }
    if (!form.arguments.empty()) throw std::invalid_argument(form.arguments.front() + " is missing");
}

std::string Options::Text(const std::string& name, const std::string& otherwise) const {
    return Has(name) ? _values.at(name) : otherwise;
}

int Options::Number(const std::string& name, int otherwise, int least, int most) const {
    if (!Has(name)) return otherwise;
    const std::string& text = _values.at(name);
    int number;
    if (TypeParse::TryParse(text, number) && number >= least && number <= most) return number;
    throw std::invalid_argument(fmt::format("{} needs a whole number from {} to {}, not {}", name, least, most, text));
}

#include "sim/math/math_util.h"

#include <charconv>

namespace {

class Condition {
public:
    Condition(std::string_view text, const std::function<bool(int)>& holds) : _text(text), _holds(holds) {}

    bool Any() {
        bool result = All();
        while (Take('|')) result |= All();
        return result;
    }

private:
    bool All() {
        bool result = One();
        while (Take('&')) result &= One();
        return result;
    }

    bool One() {
        if (Take('(')) {
            const bool result = Any();
            Take(')');
            return result;
        }
        int number = 0;
        const auto [end, error] = std::from_chars(_text.data(), _text.data() + _text.size(), number);
        _text.remove_prefix(end - _text.data());
        return error == std::errc() && _holds(number);
    }

    bool Take(char expected) {
        if (!_text.starts_with(expected)) return false;
        _text.remove_prefix(1);
        return true;
    }

    std::string_view _text;
    const std::function<bool(int)>& _holds;
};

}  // namespace

bool MathUtil::ParseLogicalExpression(std::string_view condition, const std::function<bool(int)>& holds) {
    return Condition(condition, holds).Any();
}

#include "engine/random/seeded_random.h"

#include <algorithm>
#include <cstdlib>

namespace {

constexpr int32_t Modulus = 2147483647;
constexpr int32_t SeedConstant = 161803398;
constexpr size_t Lag = 21;

int32_t Difference(int32_t a, int32_t b) {
    const int32_t difference = a - b;
    return difference < 0 ? difference + Modulus : difference;
}

}  // namespace

SeededRandom::SeededRandom(int32_t seed) {
    int32_t last = SeedConstant - std::abs(std::max(seed, -Modulus));
    int32_t next = 1;
    _numbers.back() = last;
    for (size_t i = 1; i < _numbers.size(); ++i) {
        int32_t& number = _numbers[i * Lag % _numbers.size() - 1];
        number = next;
        next = Difference(last, next);
        last = number;
    }
    for (int round = 0; round < 4; ++round) {
        for (size_t i = 0; i < _numbers.size(); ++i) {
            _numbers[i] = Difference(_numbers[i], _numbers[(i + 31) % _numbers.size()]);
        }
    }
}

int32_t SeededRandom::Next() {
    int32_t& number = _numbers[_place];
    number = Difference(number, _numbers[(_place + Lag) % _numbers.size()]);
    if (number == Modulus) --number;
    _place = (_place + 1) % _numbers.size();
    return number;
}

int32_t SeededRandom::Next(int32_t lower, int32_t upper) {
    const double sample = double(Next()) / Modulus;
    return int32_t(lower + int64_t(sample * (double(upper) - lower)));
}

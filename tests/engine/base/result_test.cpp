/*
 * Checks how a Result carries a value or an error through Map and Unwrap, and which exceptions of
 * a task become errors.
 */
#include "engine/base/result.h"

#include <gmock/gmock.h>

#include <stdexcept>
#include <string>

#include "engine/task/waiting.h"

namespace result_test {

using Price = Result<int, std::string>;

TEST(Result, AnErrorPassesThroughMapAndIsThrownByUnwrap) {
    EXPECT_EQ(Price(2).Map([](int price) { return price * 1.5; }).Unwrap(), 3.0);
    // The function throws if it is called, so this also shows that Map skips it for an error.
    const Price failed = Price::Err("sold out").Map([](int) -> int { throw std::logic_error("called"); });
    EXPECT_EQ(failed.UnwrapOr(7), 7);
    EXPECT_THAT([&] { failed.Unwrap(); }, testing::ThrowsMessage<Price::ResultException>(testing::StrEq("sold out")));
    // An error of 0 is still an error, even where both types are int.
    EXPECT_FALSE((Result<int, int>::Err(0).IsOk()));
}

Task<int> Parse(std::string text) { co_return std::stoi(text); }

TEST(Result, OnlyTheNamedExceptionBecomesAnError) {
    EXPECT_EQ(FromHttpRequest<std::invalid_argument>(Parse("5")).Answer().Data(), 5);
    EXPECT_FALSE(FromHttpRequest<std::invalid_argument>(Parse("five")).Answer().IsOk());
    // Too large for a 32-bit int, so stoi throws out_of_range, which is not the named type and
    // passes through.
    EXPECT_THROW(FromHttpRequest<std::invalid_argument>(Parse("55555555555")).Answer(), std::out_of_range);
}

}  // namespace result_test

/*
 * Pins down integer arithmetic where plain C++ leaves the result undefined, and the checked access
 * to lists.
 */
#include "engine/base/numbers.h"

#include <gtest/gtest.h>

#include <vector>

#include "engine/base/errors.h"

namespace engine {
namespace {

TEST(Numbers, ConversionCutsOffAndNeverTraps) {
    EXPECT_EQ(ToInt(2.9), 2);
    EXPECT_EQ(ToInt(-2.9), -2);
    // The fraction goes first, so this still fits.
    EXPECT_EQ(ToInt(2147483647.5), 2147483647);
    EXPECT_EQ(ToInt(-2147483648.5), INT32_MIN);
    // What does not fit, like what is not a number, answers the smallest integer.
    EXPECT_EQ(ToInt(1e20), INT32_MIN);
    EXPECT_EQ(ToInt(std::nan("")), INT32_MIN);
}

TEST(Numbers, WholeNumbersWrap) {
    EXPECT_EQ(WrapAdd(INT32_MAX, 1), INT32_MIN);
    EXPECT_EQ(WrapMultiply(65536, 65536), 0);
    EXPECT_EQ(WrapDivide(INT32_MIN, -1), INT32_MIN);
    EXPECT_EQ(WrapRemainder(INT32_MIN, -1), 0);
    // The count is taken modulo 32: 33 shifts by 1.
    EXPECT_EQ(ShiftLeft(1, 33), 2);
    EXPECT_EQ(ShiftRight(-8, 1), -4);
}

TEST(Errors, AtRefusesWhatIsNotThere) {
    std::vector<int> list{1, 2};
    EXPECT_EQ(At(list, 1), 2);
    EXPECT_THROW(At(list, 2), IndexError);
    EXPECT_THROW(At(list, -1), IndexError);
}

}  // namespace
}  // namespace engine

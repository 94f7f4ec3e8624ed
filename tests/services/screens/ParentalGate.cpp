/*
 * Checks two number helpers: Randomizer, which hands out the numbers of a range without repeats
 * until it is reset, and NumberRange, which tests numbers against its bounds and lists them.
 */
#include "services/screens/Randomizer.h"
#include "tests/Game.h"

class ParentalGate : public Game {};

TEST_F(ParentalGate, DrawsEachNumberOnce) {
    // The bounds may be swapped or negative: -2 to 2 makes |2 - -2| + 1 = 5 numbers. The second
    // round shows that Reset makes all of them available again.
    for (auto [from, to] : {std::pair(1, 8), std::pair(8, 1), std::pair(-2, 2)}) {
        Randomizer randomizer(from, to);
        for (int round = 0; round < 2; ++round) {
            std::set<int> drawn;
            const int count = std::abs(to - from) + 1;
            for (int i = 0; i < count; ++i) drawn.insert(randomizer.GetRandom());
            EXPECT_EQ(drawn.size(), static_cast<std::size_t>(count));
            EXPECT_EQ(*drawn.begin(), std::min(from, to));
            EXPECT_EQ(*drawn.rbegin(), std::max(from, to));
            // The range is used up, and one draw more throws instead of repeating a number.
            EXPECT_THROW(randomizer.GetRandom(), std::out_of_range);
            randomizer.Reset();
        }
    }
}

TEST_F(ParentalGate, KnowsRanges) {
    using Method = NumberRange::ComparisonMethod;
    const NumberRange range(2, 5);
    // Each text lists the digits from 0 to 8 that pass: EqMinOnly lets in 2 but not 5.
    const std::map<Method, std::string> inside{
        {Method::EqMinOnly, "234"}, {Method::EqMaxOnly, "345"}, {Method::EqNone, "34"}, {Method::Eq, "2345"}};
    for (const auto& [method, expected] : inside) {
        std::string found;
        for (int number = 0; number < 9; ++number)
            if (range.Verify(number, method)) found += std::to_string(number);
        EXPECT_EQ(found, expected);
    }
    EXPECT_EQ(range.ToString(), "[2-5]");
    // Swapped bounds are put in order, but equal ones are refused.
    EXPECT_EQ(NumberRange(5, 2).GetArray(), (std::vector{2, 3, 4, 5}));
    EXPECT_THROW(NumberRange(5, 5), std::invalid_argument);
}

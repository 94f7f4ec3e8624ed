/*
 * Pins down how the dictionaries, hash sets and lists behave at their edges: the order of entries,
 * reuse of freed slots, table sizes, growth and error texts. A random run compares a dictionary
 * with the standard map, while the other tests use small hand-made cases. ErrorOf turns an
 * exception into its text so that messages can be compared, down to their capital letters.
 */
#include <gtest/gtest.h>

#include <random>
#include <unordered_map>

#include "engine/types/None.h"
#include "serializer/containers/Dictionaries.h"
#include "serializer/containers/HashSets.h"
#include "serializer/containers/SimpleList.h"

namespace {

// Gives "none" when the call returns normally. Something thrown that is not a std::exception
// passes through and fails the test.
template <class Call>
std::string ErrorOf(Call call) {
    try {
        call();
    } catch (const std::exception& error) {
        return error.what();
    }
    return "none";
}

// The buffer is larger than the list, so it is cut at the count.
template <class T>
std::vector<T> Items(const SimpleList<T>& list) {
    return {list.GetBuffer().begin(), list.GetBuffer().begin() + list.GetCount()};
}

}  // namespace

TEST(Dictionary, ListsEntriesInSlotOrder) {
    UIntDictionary<char> dictionary;
    auto keys = [&] { return dictionary.GetKeys(); };
    for (char c = 'a'; c < 'z'; ++c) dictionary.Insert(1000 - c, c);
    // Inserting a known key replaces the value in its slot, so B stands where b stood and not at
    // the end.
    dictionary.Insert(1000 - 'b', 'B');
    std::vector<char> values = dictionary.GetValues();
    EXPECT_EQ(std::string(values.begin(), values.end()), "aBcdefghijklmnopqrstuvwxy");

    dictionary.Clear();
    for (std::uint32_t key : {1, 2, 3}) dictionary.Insert(key, 'x');
    dictionary.Remove(1);
    dictionary.Remove(2);
    EXPECT_EQ(dictionary.Count(), 1);
    EXPECT_EQ(keys(), (std::vector<std::uint32_t>{3}));
    // Freed slots are filled again, the last freed first: 4 takes the slot of 2, 5 that of 1, and
    // 6 opens a new one behind 3. Growing the table must not change this order.
    for (std::uint32_t key : {4, 5, 6}) dictionary.Insert(key, 'x');
    EXPECT_EQ(keys(), (std::vector<std::uint32_t>{5, 4, 3, 6}));
    dictionary.ReserveMore(1000);
    EXPECT_EQ(keys(), (std::vector<std::uint32_t>{5, 4, 3, 6}));
}

TEST(Dictionary, FindsWhatAnyOtherMapFinds) {
    // A fixed seed gives the same run each time, so a failure can be repeated.
    std::mt19937 random(7);
    LongDictionary<int> dictionary;
    std::unordered_map<std::int64_t, int> expected;
    for (int i = 0; i < 20000; ++i) {
        // Few keys, and many that share a hash.
        std::int64_t key = (std::int64_t{1} << random() % 3 * 31) * (random() % 200) - 100;
        if (random() % 3 == 0) {
            EXPECT_EQ(dictionary.Remove(key), expected.erase(key) > 0);
        } else {
            dictionary.Insert(key, i);
            expected[key] = i;
        }
    }
    // With equal counts, finding each entry in the expected map is enough to show that both hold
    // the same.
    EXPECT_EQ(dictionary.Count(), static_cast<int>(expected.size()));
    for (auto [key, value] : dictionary.GetData()) {
        EXPECT_EQ(expected.at(key), value);
        int found = 0;
        EXPECT_TRUE(dictionary.TryGetValue(key, found));
        EXPECT_EQ(found, value);
    }
}

TEST(Dictionary, TellsKeysOfOneHashApart) {
    UIntDictionary<int> dictionary(1);
    dictionary.Insert(5, 1);
    // This is 5 with the highest bit set, so the two keys collide once a hash drops that bit.
    // Removing one must leave the other in its chain.
    dictionary.Insert(2147483653, 2);
    EXPECT_TRUE(dictionary.Remove(5));
    EXPECT_FALSE(dictionary.Remove(5));
    int value = 7;
    EXPECT_FALSE(dictionary.TryGetValue(5, value));
    // A failed search sets the value to 0 and does not leave the 7.
    EXPECT_EQ(value, 0);
    EXPECT_TRUE(dictionary.TryGetValue(2147483653, value));
    EXPECT_EQ(value, 2);
    EXPECT_TRUE(dictionary.ContainsValue(2));
    // The 1 belonged to the removed key, so a freed slot must not be searched.
    EXPECT_FALSE(dictionary.ContainsValue(1));
}

TEST(Dictionary, OfTextRefusesMissingAndDoubleKeys) {
    StrippedDictionary<Text, int> dictionary;
    // Unlike the standard map, reading a missing key gives the default and adds nothing.
    EXPECT_EQ(dictionary["path"], 0);
    EXPECT_EQ(dictionary.Count(), 0);
    dictionary.Add("path", 1);
    dictionary.Add("Path", 2);
    // Add refuses a known key and keeps its value, while Insert replaces it. Keys differ by case,
    // so "Path" was no double.
    EXPECT_EQ(ErrorOf([&] { dictionary.Add("path", 3); }), "Argument_AddingDuplicate");
    EXPECT_EQ(dictionary["path"], 1);
    dictionary.Insert("path", 3);
    EXPECT_EQ(dictionary["path"], 3);
    EXPECT_EQ(ErrorOf([&] { dictionary.ContainsKey(None); }), "Null key");
    // The text differs in its first letter from that of a search, and the tests keep the two
    // apart.
    EXPECT_EQ(ErrorOf([&] { dictionary.Add(None, 1); }), "null key");
    EXPECT_EQ(ErrorOf([] { IntDictionary<int>(-1); }), "Negative capacity for dictionary!");
}

TEST(HashSet, TellsWhetherSomethingIsNew) {
    UIntHashSet set(0);
    // The number does not fit a signed 32-bit integer, so it has to be kept as unsigned
    // throughout.
    EXPECT_TRUE(set.TryToInsert(3000000000));
    EXPECT_FALSE(set.TryToInsert(3000000000));
    EXPECT_TRUE(set.Remove(3000000000));
    EXPECT_FALSE(set.Contains(3000000000));

    IntHashSet numbers(64);
    for (int number : {-1, 2147483647, 2, 2}) numbers.Insert(number);
    numbers.Remove(2147483647);
    EXPECT_EQ(numbers.GetData(), (std::vector{-1, 2}));

    StrippedHashSet<Text> texts;
    EXPECT_TRUE(texts.TryToInsert("a"));
    EXPECT_FALSE(texts.TryToInsert("a"));
    EXPECT_EQ(ErrorOf([&] { texts.TryToInsert(None); }), "null key");
    EXPECT_EQ(ErrorOf([&] { texts.Contains(None); }), "Null key");
    // For this set a capacity of 0 is refused too, although UIntHashSet above accepts it.
    EXPECT_EQ(ErrorOf([] { IntHashSet(0); }), "Negative capacity for dictionary!");
}

TEST(PrimeHelpers, ChooseTableSizes) {
    // Sizes come from a table of chosen primes, so 4 gives 7 and not 5. Past that table the next
    // prime is searched for, as with 7199370.
    for (auto [min, prime] : {std::pair{-5, 3}, {3, 3}, {4, 7}, {64, 71}, {1024, 1103}, {7199370, 7199371}})
        EXPECT_EQ(PrimeHelpers::GetPrime(min), prime);
    // The size is doubled and then raised to a prime: 3 gives 6 and so 7. The last case doubles to
    // 2146435070 and is held at the limit.
    EXPECT_EQ(PrimeHelpers::ExpandPrime(3), 7);
    EXPECT_EQ(PrimeHelpers::ExpandPrime(7199369), 14398753);
    EXPECT_EQ(PrimeHelpers::ExpandPrime(1073217535), PrimeHelpers::MaxPrimeArrayLength);
}

TEST(SimpleList, GrowsAheadOfWhatIsAdded) {
    SimpleList<int> list;
    EXPECT_EQ(list.GetBuffer().size(), 64u);
    for (int i = 0; i < 65; ++i) list.Add(i);
    EXPECT_EQ(list.GetBuffer().size(), 128u);
    EXPECT_EQ(list.GetAtIndex(64), 64);

    // Starting from 60 items in 64 places, 3 more still fit. With 4 the buffer is exactly full and
    // already doubles; 200 need more than the double, so the buffer becomes just as large as
    // needed, 60 + 200 = 260.
    for (auto [added, capacity] : {std::pair{3, 64u}, {4, 128u}, {10, 128u}, {200, 260u}}) {
        SimpleList<int> sixty(64);
        sixty.AddArray(std::vector(60, 1));
        sixty.AddArray(std::vector(added, 2));
        EXPECT_EQ(sixty.GetBuffer().size(), capacity) << added;
        EXPECT_EQ(sixty.GetCount(), 60u + added);
    }
    SimpleList<int> full(1);
    full.Add(1);
    full.AddArray({});
    EXPECT_EQ(full.GetBuffer().size(), 2u);
}

TEST(SimpleList, AddsAndRemoves) {
    SimpleList<int> list(2);
    std::vector items{1, 2, 3};
    list.AddArray(items, 2);
    // The list is added to itself while its buffer has to grow, so the source must stay readable
    // during the move.
    list.AddList(list);
    EXPECT_EQ(Items(list), (std::vector{1, 2, 1, 2}));
    list.RemoveAt(0);
    EXPECT_EQ(Items(list), (std::vector{2, 1, 2}));
    // Index 3 lies behind the three items that are left and gives 0, not the 2 that stood there.
    EXPECT_EQ(list.GetAtIndex(3), 0);
    // A count has to lie between 1 and the size of the array, here 3.
    EXPECT_EQ(ErrorOf([&] { list.AddArray(items, 0); }), "length");
    EXPECT_EQ(ErrorOf([&] { list.AddArray(items, 4); }), "length");
    list.Clear();
    EXPECT_THROW(list.RemoveAt(0), std::out_of_range);

    SimpleList<int, Text> pairs(2);
    // Items added without a partner get an empty text. Removing the first moves both columns
    // together, so "four" stays with 4 at index 2.
    pairs.AddArray(items);
    pairs.Add(4, "four");
    pairs.RemoveAt(0);
    EXPECT_EQ(pairs.GetCount(), 3u);
    EXPECT_EQ(pairs.GetFirstAtIndex(0), 2);
    EXPECT_EQ(pairs.GetSecondAtIndex(0), "");
    EXPECT_EQ(pairs.GetSecondAtIndex(2), "four");
    EXPECT_THROW(pairs.GetSecondAtIndex(6), std::out_of_range);
}

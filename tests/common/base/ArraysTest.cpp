#include <gtest/gtest.h>

#include "common/base/Arrays.h"
#include "platform/core/Archive.h"

namespace {

struct Item {
  static inline int alive = 0;
  int value = 0;
  Item(int v = 0) : value(v) { ++alive; }
  Item(const Item& other) : value(other.value) { ++alive; }
  ~Item() { --alive; }
  bool operator==(const Item& other) const { return value == other.value; }
  bool Matches(int key) const { return value == key; }
  void Serialize(CArchive& archive) { archive& value; }
};
using Items = MPtrArray<Item, int>;

Items Make(std::initializer_list<int> values) {
  Items items;
  for (int value : values) items.AddCopy(Item(value));
  return items;
}

}  // namespace

TEST(MPtrArray, OwnsEachObjectOnce) {
  {
    Items items = Make({1, 2, 3, 2});
    Items found;
    EXPECT_EQ(items.FindAllMatches(2, found), 2);
    EXPECT_EQ(found[1], items[3]);
    EXPECT_FALSE(found.Owns(0));
    found.RemoveAll();
    EXPECT_EQ(Item::alive, 4);

    Items copy = items;
    EXPECT_TRUE(copy == items);
    EXPECT_EQ(Item::alive, 8);

    std::unique_ptr<Item> taken = items.RemoveObject(items[0]);
    EXPECT_EQ(taken->value, 1);
    EXPECT_EQ(items.GetSize(), 3);
    EXPECT_FALSE(copy == items);
    EXPECT_TRUE(items.Delete(items[0]));
    EXPECT_FALSE(items.Delete(taken.get()));
    EXPECT_EQ(Item::alive, 7);
  }
  EXPECT_EQ(Item::alive, 0);
}

TEST(MPtrArray, HandlesSearchesAndIndexesOutsideTheList) {
  Items items = Make({5, 6, 5});
  EXPECT_EQ(items.FindMatch(5, 2), items[2]);
  EXPECT_EQ(items.FindMatch(6, 2), nullptr);
  EXPECT_EQ(items.FindMatch([](const Item& item) { return item.value > 5; }), items[1]);
  EXPECT_EQ(items.MatchIndices(5), (std::vector<int>{0, 2}));
  EXPECT_EQ(items[-1], nullptr);
  EXPECT_EQ(items[3], nullptr);
  EXPECT_THROW(items.GetAt(3), std::out_of_range);
  EXPECT_EQ(items.FindOrAdd(items[1]), 1);
  EXPECT_EQ(items.GetSize(), 3);
}

TEST(MPtrArray, StoresItsObjectsByValue) {
  std::vector<uint8_t> bytes;
  Items items = Make({7, 8});
  MFloatArray numbers{1.5f, 2.5f};
  CArchive store(bytes);
  items.Serialize(store);
  numbers.Serialize(store);
  EXPECT_EQ(bytes.size(), 2u + 8 + 2 + 8);

  Items loaded = Make({1, 2, 3});
  MFloatArray loadedNumbers;
  CArchive load{std::span<const uint8_t>(bytes)};
  loaded.Serialize(load);
  loadedNumbers.Serialize(load);
  EXPECT_TRUE(loaded == items);
  EXPECT_EQ(loadedNumbers, numbers);
}

TEST(MFloatArray, ComparesWithinTheRelativeTolerance) {
  EXPECT_EQ((MFloatArray{1.0f, 2.0f}), (MFloatArray{1.0f, 2.000001f}));
  EXPECT_NE((MArray<float>{1.0f, 2.0f}), (MArray<float>{1.0f, 2.000001f}));
  EXPECT_THROW((MIntArray{1, 2}[2]), std::out_of_range);
}

#pragma once
// A list whose records keep their index, the slot, until they are removed. Store slots, not pointers, since the
// records move in memory when others are added.
//   for (int slot : plan.beams.Slots()) Draw(plan.beams[slot]);
#include <algorithm>
#include <optional>
#include <vector>

#include "common/loads/LoadRecord.h"

template <class Record>
class RecordList {
 public:
  bool Has(int slot) const { return slot >= 0 && slot < GetSlotCount() && records_[slot].has_value(); }
  // Returns the record in this slot. Throws if the slot is free.
  Record& operator[](int slot) { return records_.at(slot).value(); }
  const Record& operator[](int slot) const { return records_.at(slot).value(); }

  int Add(Record record) {  // uses the lowest free slot
    const int slot = static_cast<int>(std::ranges::find(records_, false, IsTaken) - records_.begin());
    PutAt(slot, std::move(record));
    return slot;
  }
  void PutAt(int slot, Record record) {
    if (slot >= GetSlotCount()) records_.resize(slot + 1);
    records_[slot] = std::move(record);
  }
  void Remove(int slot) { records_.at(slot).reset(); }

  int GetCount() const { return static_cast<int>(std::ranges::count_if(records_, IsTaken)); }
  bool IsEmpty() const { return std::ranges::none_of(records_, IsTaken); }

  // Returns the used slots in ascending order. This is a copy, so the list may change during a loop.
  template <class Test>
  std::vector<int> Slots(Test test) const {
    std::vector<int> slots;
    for (int slot = 0; slot < GetSlotCount(); ++slot)
      if (records_[slot] && test(*records_[slot])) slots.push_back(slot);
    return slots;
  }
  std::vector<int> Slots() const {
    return Slots([](const Record&) { return true; });
  }
  // Returns the lowest slot whose record passes the test, or NoSlot.
  template <class Test>
  int Find(Test test) const {
    for (int slot = 0; slot < GetSlotCount(); ++slot)
      if (records_[slot] && test(*records_[slot])) return slot;
    return NoSlot;
  }

 private:
  static bool IsTaken(const std::optional<Record>& record) { return record.has_value(); }
  int GetSlotCount() const { return static_cast<int>(records_.size()); }

  std::vector<std::optional<Record>> records_;
};

#pragma once
#include <algorithm>
#include <concepts>
#include <iterator>
#include <memory>
#include <stdexcept>
#include <vector>

#include "common/units/Tolerances.h"

// The deleter for the objects of a list: deletes an object only if the list owns it.
template <class T>
struct OwnerOrNot {
  bool owns = true;
  void operator()(T* object) const {
    if (owns) delete object;
  }
};

// Returns a copy of the object. Classes with a Clone function copy themselves, so that derived classes are preserved.
template <class T>
std::unique_ptr<T> MakeCopy(const T& object) {
  if constexpr (requires {
                  { object.Clone() } -> std::same_as<std::unique_ptr<T>>;
                })
    return object.Clone();
  else
    return std::make_unique<T>(object);
}

// A list of model objects. Each entry either owns its object (Add, AddNew, AddCopy) or refers to one that somebody else
// owns (AddReference, and all search results). Copying the list copies the objects.
// Searches take a predicate, or a key for the object's function Matches(key).
template <class T, class Key = T>
class MPtrArray {
 public:
  MPtrArray() = default;
  MPtrArray(const MPtrArray& other) { CopyFrom(other); }
  MPtrArray(MPtrArray&&) noexcept = default;
  MPtrArray& operator=(const MPtrArray& other) { return CopyFrom(other); }
  MPtrArray& operator=(MPtrArray&&) noexcept = default;

  int GetSize() const { return static_cast<int>(entries_.size()); }
  bool IsEmpty() const { return entries_.empty(); }
  T* operator[](int index) const { return IsIndex(index) ? entries_[index].get() : nullptr; }  // null outside the list
  T* GetAt(int index) const { return entries_.at(index).get(); }  // throws outside the list
  bool Owns(int index) const { return IsIndex(index) && entries_[index] && entries_[index].get_deleter().owns; }

  T* Add(std::unique_ptr<T> object) { return InsertAt(GetSize(), std::move(object)); }
  T* InsertAt(int index, std::unique_ptr<T> object) {
    if (index < 0 || index > GetSize()) throw std::out_of_range("MPtrArray::InsertAt");
    return entries_.insert(entries_.begin() + index, Entry(object.release(), {true}))->get();
  }
  T* AddNew() { return Add(std::make_unique<T>()); }
  T* AddCopy(const T& object) { return Add(MakeCopy(object)); }
  T* AddReference(T* object) { return entries_.emplace_back(object, OwnerOrNot<T>{false}).get(); }

  // Returns the index of the object. If the list lacks it, adds a reference.
  int FindOrAdd(T* object) {
    if (int index = IndexOf(object); index >= 0) return index;
    AddReference(object);
    return GetSize() - 1;
  }
  void AppendAll(const MPtrArray& other) {
    for (T* object : other) FindOrAdd(object);
  }
  MPtrArray& CopyFrom(const MPtrArray& other) {
    std::vector<Entry> copies;
    copies.reserve(other.entries_.size());
    for (T* object : other) copies.emplace_back(object ? MakeCopy(*object).release() : nullptr, OwnerOrNot<T>{true});
    entries_ = std::move(copies);
    return *this;
  }
  // Replaces the entries by references to the objects of the other list.
  MPtrArray& CopyPointers(const MPtrArray& other) {
    std::vector<Entry> references;
    for (T* object : other) references.emplace_back(object, OwnerOrNot<T>{false});
    entries_ = std::move(references);
    return *this;
  }

  // Removes the object from the list, and returns it if the list owned it.
  std::unique_ptr<T> RemoveObject(const T* object) {
    std::unique_ptr<T> taken;
    std::erase_if(entries_, [&](Entry& entry) {
      if (entry.get() != object) return false;
      const bool owned = entry.get_deleter().owns;
      T* pointer = entry.release();
      if (owned) taken.reset(pointer);
      return true;
    });
    return taken;
  }
  // Removes the object from the list, and deletes it if the list owned it. Returns false if the list lacks it.
  bool Delete(const T* object) {
    const int before = GetSize();
    RemoveObject(object);
    return GetSize() < before;
  }
  bool DeleteAt(int index) {
    if (!IsIndex(index)) return false;
    entries_.erase(entries_.begin() + index);
    return true;
  }
  void RemoveAll() { entries_.clear(); }

  int IndexOf(const T* object) const {
    auto found =
        std::find_if(entries_.begin(), entries_.end(), [&](const Entry& entry) { return entry.get() == object; });
    return found == entries_.end() ? -1 : static_cast<int>(found - entries_.begin());
  }
  template <class Search = Key>
  std::vector<int> MatchIndices(const Search& key) const {
    std::vector<int> indices;
    for (int i = 0; i < GetSize(); ++i)
      if (entries_[i] && IsMatch(*entries_[i], key)) indices.push_back(i);
    return indices;
  }
  // Returns the n-th match, counted from 1, or null if there are fewer.
  template <class Search = Key>
  T* FindMatch(const Search& key, int n = 1) const {
    for (const Entry& entry : entries_)
      if (entry && IsMatch(*entry, key) && --n == 0) return entry.get();
    return nullptr;
  }
  // Replaces the entries of `found` by references to all matches.
  template <class Search = Key>
  int FindAllMatches(const Search& key, MPtrArray& found) const {
    std::vector<Entry> references;
    for (int index : MatchIndices(key)) references.emplace_back(entries_[index].get(), OwnerOrNot<T>{false});
    found.entries_ = std::move(references);
    return found.GetSize();
  }

  template <class Less>
  void Sort(Less less) {
    std::stable_sort(entries_.begin(), entries_.end(), [&](const Entry& a, const Entry& b) { return less(*a, *b); });
  }

  // Moves entry order[i] to index i.
  void Arrange(const std::vector<int>& order) {
    std::vector<Entry> arranged;
    arranged.reserve(order.size());
    for (int index : order) arranged.push_back(std::move(entries_.at(index)));
    entries_ = std::move(arranged);
  }

  bool operator==(const MPtrArray& other) const {
    return std::equal(begin(), end(), other.begin(), other.end(),
                      [](const T* a, const T* b) { return a == b || (a && b && *b == *a); });
  }

  // Stores the number of objects, then each object without a class tag. If loading fails, the list is unchanged.
  template <class Archive>
  void Serialize(Archive& archive) {
    if (archive.IsStoring() && std::count(begin(), end(), nullptr) != 0)
      throw std::logic_error("a list with an empty entry cannot be stored");
    const size_t count = archive.Count(entries_.size());
    if (archive.IsLoading()) {
      MPtrArray loaded;
      for (size_t i = 0; i < count; ++i) loaded.AddNew()->Serialize(archive);
      entries_.swap(loaded.entries_);
    } else {
      for (T* object : *this) object->Serialize(archive);
    }
  }

 private:
  using Entry = std::unique_ptr<T, OwnerOrNot<T>>;
  std::vector<Entry> entries_;

  bool IsIndex(int index) const { return index >= 0 && index < GetSize(); }
  template <class Search>
  static bool IsMatch(const T& object, const Search& key) {
    if constexpr (std::predicate<const Search&, const T&>)
      return key(object);
    else
      return object.Matches(key);
  }

 public:
  class Iterator {
   public:
    using iterator_category = std::forward_iterator_tag;
    using value_type = T*;
    using difference_type = std::ptrdiff_t;
    using pointer = T* const*;
    using reference = T*;
    Iterator() = default;
    explicit Iterator(const Entry* at) : at_(at) {}
    T* operator*() const { return at_->get(); }
    Iterator& operator++() { return ++at_, *this; }
    Iterator operator++(int) { return Iterator(at_++); }
    bool operator==(const Iterator&) const = default;

   private:
    const Entry* at_ = nullptr;
  };
  Iterator begin() const { return Iterator(entries_.data()); }
  Iterator end() const { return Iterator(entries_.data() + entries_.size()); }
};

// A list of values: a vector that checks each index, and that archives can store.
template <class T>
class MArray : public std::vector<T> {
 public:
  using std::vector<T>::vector;
  int GetSize() const { return static_cast<int>(this->size()); }
  T& operator[](size_t index) { return this->at(index); }
  const T& operator[](size_t index) const { return this->at(index); }

  template <class Archive>
  void Serialize(Archive& archive) {
    this->resize(archive.Count(this->size(), std::is_arithmetic_v<T> ? sizeof(T) : 1));
    for (T& value : *this) {
      if constexpr (requires { archive& value; })
        archive& value;
      else
        value.Serialize(archive);
    }
  }
};
using MIntArray = MArray<int>;

// A list of numbers. Two lists are equal if AreEqual is true for each pair of their numbers.
class MFloatArray : public MArray<float> {
 public:
  using MArray<float>::MArray;
  bool operator==(const MFloatArray& other) const {
    return std::equal(begin(), end(), other.begin(), other.end(), [](float a, float b) { return AreEqual(a, b); });
  }
};

#pragma once
#include <cmath>
#include <cstdint>
#include <limits>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <type_traits>
#include <typeindex>
#include <unordered_map>
#include <utility>
#include <vector>

#include "platform/core/Errors.h"
#include "platform/core/Object.h"

// What a document's head says about all that follows it.
struct ArchiveContext {
  std::map<std::string, int> schemas;  // by class name, from the class records at the head
  int region = -1;                     // country of the writing program, -1 not known
  int program = -1;                    // its id, -1 not known
  bool libraryForm = false;            // the shorter form of the standard-members and standard-walls libraries
  int libraryVersion = 0;              // of the library being read

  // What the document lends to the objects that it reads, one of a type: the points that they share, for example.
  template <class T>
  void Lend(T& object) {
    lent_[typeid(T)] = &object;
  }
  template <class T>
  T* Borrow() const {
    const auto found = lent_.find(typeid(T));
    return found == lent_.end() ? nullptr : static_cast<T*>(found->second);
  }

 private:
  std::map<std::type_index, void*> lent_;
};

// Binary object store, little-endian. One object either stores or loads; a class writes one Serialize for both:
//   archive & width & name;      // reads or writes
// A short, damaged or foreign source ends in an ArchiveError.
class CArchive {
 public:
  explicit CArchive(std::vector<uint8_t>& target);     // stores, appending
  explicit CArchive(std::span<const uint8_t> source);  // loads; the source must outlive the archive
  CArchive(const CArchive&) = delete;
  CArchive& operator=(const CArchive&) = delete;

  bool IsLoading() const { return target_ == nullptr; }
  bool IsStoring() const { return target_ != nullptr; }
  // Bytes that this archive has read or written. Another archive in the same file begins there.
  size_t GetPosition() const { return position_; }
  size_t GetRemaining() const { return IsLoading() ? source_.size() - position_ : 0; }  // bytes left to read
  ArchiveContext context;

  // Plain values of their own width; bool is a 32-bit integer.
  template <class T>
  requires std::is_arithmetic_v<T> || std::is_enum_v<T> CArchive& operator&(T& value) {
    if constexpr (std::is_enum_v<T>) {
      auto number = static_cast<std::underlying_type_t<T>>(value);
      *this& number;
      value = static_cast<T>(number);
    } else if constexpr (std::is_same_v<T, bool>) {
      int32_t number = value;
      Bytes(&number, sizeof number);
      value = number != 0;
    } else {
      Bytes(&value, sizeof value);
    }
    return *this;
  }
  CArchive& operator&(std::string& text);  // length of 1, 3 or 7 bytes, then Windows-1252 characters
  // Count, then each element: plain values, texts, or records with a Serialize of their own.
  template <class T>
  CArchive& operator&(std::vector<T>& list) {
    size_t count = Count(list.size(), std::is_arithmetic_v<T> || std::is_enum_v<T> ? sizeof(T) : 1);
    if (IsLoading()) list.clear();
    for (size_t i = 0; i < count; ++i) {
      if (IsLoading()) list.emplace_back();
      if constexpr (requires { *this& list[i]; })
        *this& list[i];
      else
        list[i].Serialize(*this);
    }
    return *this;
  }

  // A value of another width in the archive than in memory. One that does not fit is an error, both ways.
  template <class Stored, class T>
  void As(T& value) {
    Stored stored = Convert<Stored>(value);
    *this& stored;
    if (IsLoading()) value = Convert<T>(stored);
  }

  void Bytes(void* data, size_t size);
  // 16 bits, or 0xFFFF and 32 bits. Loading refuses a count whose elements of at least `elementSize` bytes cannot
  // stand in what is left.
  size_t Count(size_t count, size_t elementSize = 1);

  // Objects by tag: none, of a new class, of a class seen before, an object seen before.
  void WriteObject(CObject* object);
  // A new object is handed to `owner`; a reference to one read before leaves `owner` empty. `kind` is required.
  CObject* ReadObject(const CRuntimeClass& kind, std::unique_ptr<CObject>& owner);
  // An embedded object takes a number, so that later pointers find it. It must live as long as the archive.
  void MapObject(CObject* object);

  // Class records alone at the head of a document. Loading remembers the schema in `context`.
  void WriteClass(const CRuntimeClass& type);
  void ReadClass(const CRuntimeClass& type);
  // The same for a document whose later objects refer to these records, by name: old ones name classes that are no
  // more.
  struct ClassRecord {
    std::string name;
    int schema = 0;
  };
  void WriteClassRecord(const std::string& name, int schema);
  ClassRecord ReadClassRecord();  // the caller judges it
  // The schema in force while loading: of the tagged object being read, else of the head, else the current one.
  int GetSchema(const CRuntimeClass& type) const;

 private:
  std::vector<uint8_t>* target_ = nullptr;
  std::span<const uint8_t> source_;
  size_t position_ = 0;

  // Classes and objects are numbered together from 1 in the order in which they are met.
  std::unordered_map<const CObject*, uint32_t> storedObjects_;
  std::map<std::string, uint32_t> storedClasses_;
  uint32_t lastNumber_ = 0;
  struct Loaded {
    const CRuntimeClass* type = nullptr;  // of a class record
    int schema = 0;
    CObject* object = nullptr;
    std::string name = {};  // of a class record
  };
  std::vector<Loaded> loaded_;
  std::vector<std::pair<const CRuntimeClass*, int>> reading_;  // tagged objects being read, innermost last

  template <class To, class From>
  static To Convert(From value) {
    if constexpr (std::is_same_v<To, From>) {
      return value;
    } else if constexpr (std::is_enum_v<From>) {
      return Convert<To>(static_cast<std::underlying_type_t<From>>(value));
    } else if constexpr (std::is_enum_v<To>) {
      return static_cast<To>(Convert<std::underlying_type_t<To>>(value));
    } else if constexpr (std::is_same_v<To, bool>) {
      return value != 0;
    } else {
      if (!Fits<To>(value)) throw ArchiveError(ArchiveError::Cause::BadValue, "A number is too large for its field.");
      return static_cast<To>(value);
    }
  }
  template <class To, class From>
  static bool Fits(From value) {
    if constexpr (std::is_same_v<From, bool>)
      return true;
    else if constexpr (std::is_integral_v<To> && std::is_integral_v<From>)
      return std::in_range<To>(value);
    else if constexpr (std::is_integral_v<To>) {
      return value >= static_cast<double>(std::numeric_limits<To>::min()) &&
             value < static_cast<double>(std::numeric_limits<To>::max()) + 1;
    } else if constexpr (std::is_floating_point_v<From>) {
      return !std::isfinite(value) || std::abs(value) <= std::numeric_limits<To>::max();
    } else {
      return true;
    }
  }

  size_t TextLength(size_t length, bool& wide);
  void WriteTag(uint32_t number, bool isClass);
  const Loaded& FindLoaded(uint32_t number) const;
  Loaded ReadClassTag(uint32_t tag, const CRuntimeClass& kind);
  Loaded ReadNewClass();
  Loaded ReadNewClassRecord();
  uint32_t ReadTag();
};

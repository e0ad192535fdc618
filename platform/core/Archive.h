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

// What the beginning of a document says about the data that follows.
struct ArchiveContext {
  std::map<std::string, int> schemas;  // by class name, from the class records at the beginning
  int region = -1;                     // country of the program that wrote the file; -1: unknown
  int program = -1;                    // id of that program; -1: unknown
  bool libraryForm = false;            // true: the shorter form in the libraries of standard members and standard walls
  int libraryVersion = 0;              // version of the library being read

  // A document lends objects to those that it reads, such as the points that they
  // share. It can lend one object of each type.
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

// A binary file format, little-endian. An archive either stores or loads, and each
// class has one Serialize function for both:
//   archive & width & name;      // reads or writes
// Incomplete, damaged and foreign data cause an ArchiveError.
class CArchive {
 public:
  explicit CArchive(std::vector<uint8_t>& target);     // stores, by appending to `target`
  explicit CArchive(std::span<const uint8_t> source);  // loads; the source must outlive the archive
  CArchive(const CArchive&) = delete;
  CArchive& operator=(const CArchive&) = delete;

  bool IsLoading() const { return target_ == nullptr; }
  bool IsStoring() const { return target_ != nullptr; }
  // Returns the number of bytes read or written so far. Another archive in the same file can begin there.
  size_t GetPosition() const { return position_; }
  size_t GetRemaining() const { return IsLoading() ? source_.size() - position_ : 0; }  // bytes left to read
  ArchiveContext context;

  // Plain values keep their size. bool is stored as a 32-bit integer.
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
  CArchive& operator&(std::string& text);  // the length in 1, 3 or 7 bytes, then Windows-1252 characters
  // Stores the number of elements, then each element: a plain value, a text, or a record with its own Serialize.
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

  // Stores a value with the size of another type. A value that doesn't fit is an
  // error, both when storing and when loading.
  template <class Stored, class T>
  void As(T& value) {
    Stored stored = Convert<Stored>(value);
    *this& stored;
    if (IsLoading()) value = Convert<T>(stored);
  }

  void Bytes(void* data, size_t size);
  // Stores a number of elements in 16 bits, or as 0xFFFF and 32 bits. When loading, throws an error if that many
  // elements of at least `elementSize` bytes exceed the rest of the file.
  size_t Count(size_t count, size_t elementSize = 1);

  // Objects begin with a tag: no object, an object of a new class, one of a known class, or a
  // reference to an object that was stored before.
  void WriteObject(CObject* object);
  // Returns the object. `owner` gets a new object, and stays empty for a reference to an earlier one. An
  // object that isn't of class `kind` is an error.
  CObject* ReadObject(const CRuntimeClass& kind, std::unique_ptr<CObject>& owner);
  // Numbers an embedded object, so that later references can find it. The object must live as long as the archive.
  void MapObject(CObject* object);

  // Stores a class without an object, at the beginning of a document. When loading, `context` keeps its schema.
  void WriteClass(const CRuntimeClass& type);
  void ReadClass(const CRuntimeClass& type);
  // A class without an object, as in WriteClass, but given by its name: old documents contain classes that no longer
  // exist. Objects that follow in the document can refer to this record.
  struct ClassRecord {
    std::string name;
    int schema = 0;
  };
  void WriteClassRecord(const std::string& name, int schema);
  ClassRecord ReadClassRecord();  // doesn't check the name
  // Returns the schema to use when loading: that of the object being read, else that from the
  // beginning of the document, else the current one.
  int GetSchema(const CRuntimeClass& type) const;

 private:
  std::vector<uint8_t>* target_ = nullptr;
  std::span<const uint8_t> source_;
  size_t position_ = 0;

  // Classes and objects are numbered together from 1, in the order in which they occur.
  std::unordered_map<const CObject*, uint32_t> storedObjects_;
  std::map<std::string, uint32_t> storedClasses_;
  uint32_t lastNumber_ = 0;
  struct Loaded {
    const CRuntimeClass* type = nullptr;  // for a class record
    int schema = 0;
    CObject* object = nullptr;
    std::string name = {};  // for a class record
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

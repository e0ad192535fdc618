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
  // Schema number of each class, by its name; read from the beginning of the document.
  std::map<std::string, int> schemas;
  int region = -1;   // country of the program that wrote the file; -1: unknown
  int program = -1;  // id of the program that wrote the file; -1: unknown
  // True if the data belongs to a library of standard members or walls, which stores fewer fields.
  bool libraryForm = false;
  int libraryVersion = 0;  // version of the library being read

  // Lend makes an object available to those that are read after it: they get it with Borrow, for example the list of
  // points that they share. Only one object of each type can be lent.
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

  // Reads or writes a number or an enum value in the size of its type, but a bool as a 32-bit integer.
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
  // Reads or writes a text: the length in 1, 3 or 7 bytes, then the characters in Windows-1252.
  CArchive& operator&(std::string& text);
  // Reads or writes the number of elements, then each element: a plain value, a
  // text, or a record with its own Serialize.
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

  // Reads or writes `value` in the size of another type, `Stored`. Throws an error if the value doesn't fit.
  template <class Stored, class T>
  void As(T& value) {
    Stored stored = Convert<Stored>(value);
    *this& stored;
    if (IsLoading()) value = Convert<T>(stored);
  }

  void Bytes(void* data, size_t size);
  // Reads or writes the number of elements of a list, and returns it. The number takes 16 bits, or 0xFFFF and 32 bits.
  // When loading, throws an error if that many elements of at least `elementSize` bytes exceed the rest of the file.
  size_t Count(size_t count, size_t elementSize = 1);

  // Stores an object behind a tag. The tag says whether the pointer is null, whether the class of the object is new, or
  // whether the object itself was stored before: then only its number follows.
  void WriteObject(CObject* object);
  // Returns the object. `owner` gets a new object, and stays empty for a reference to an earlier one. An
  // object that isn't of class `kind` is an error.
  CObject* ReadObject(const CRuntimeClass& kind, std::unique_ptr<CObject>& owner);
  // Numbers an embedded object, so that later references can find it. The object must live as long as the archive.
  void MapObject(CObject* object);

  // Stores the name and the schema number of a class at the beginning of a document.
  // ReadClass keeps the number in `context`.
  void WriteClass(const CRuntimeClass& type);
  void ReadClass(const CRuntimeClass& type);
  // The name and the schema number of a class, as WriteClass stores them. Old documents name classes that no longer
  // exist in the program, so this needs no CRuntimeClass.
  struct ClassRecord {
    std::string name;
    int schema = 0;
  };
  void WriteClassRecord(const std::string& name, int schema);
  ClassRecord ReadClassRecord();  // accepts any name, even that of an unknown class
  // Returns the schema number by which an object of this class is read: that in front of the object, else that from the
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
    const CRuntimeClass* type = nullptr;  // null if the entry is an object, or if the program doesn't know the class
    int schema = 0;
    CObject* object = nullptr;
    std::string name = {};  // name of the class; empty if the entry is an object
  };
  std::vector<Loaded> loaded_;
  // Class and schema number of the objects being read, innermost last.
  std::vector<std::pair<const CRuntimeClass*, int>> reading_;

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

#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <unordered_map>
#include <vector>

#include "platform/core/Errors.h"
#include "platform/core/Object.h"

// What a document's head says about all that follows it.
struct ArchiveContext {
  std::map<std::string, int> schemas;  // by class name, from the class records at the head
  int region = -1;                     // country of the writing program, -1 not known
  bool libraryForm = false;            // the shorter form of the standard-members and standard-walls libraries
};

// Binary object store, little-endian. One object either stores or loads; a class writes one Serialize for both:
//   archive & width & name;      // reads or writes
class CArchive {
 public:
  explicit CArchive(std::vector<uint8_t>& target);       // stores, appending
  explicit CArchive(std::span<const uint8_t> source);    // loads
  CArchive(const CArchive&) = delete;
  CArchive& operator=(const CArchive&) = delete;

  bool IsLoading() const { return target_ == nullptr; }
  bool IsStoring() const { return target_ != nullptr; }
  size_t GetPosition() const;
  size_t GetRemaining() const;  // bytes left to read
  ArchiveContext context;

  // Plain values of their own width; bool is a 32-bit integer.
  template <class T>
    requires std::is_arithmetic_v<T> || std::is_enum_v<T>
  CArchive& operator&(T& value) {
    if constexpr (std::is_enum_v<T>) {
      auto number = static_cast<std::underlying_type_t<T>>(value);
      *this & number;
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

  // A value of another width in the archive than in memory. Storing a number that does not fit is an error.
  template <class Stored, class T>
  void As(T& value) {
    Stored stored = static_cast<Stored>(value);
    *this & stored;
    value = static_cast<T>(stored);
  }

  void Bytes(void* data, size_t size);
  // 16 bits, or 0xFFFF and 32 bits. Loading refuses a count whose elements of at least `elementSize` bytes cannot
  // stand in what is left.
  size_t Count(size_t count, size_t elementSize = 1);

  // Objects by tag: none, of a new class, of a class seen before, an object seen before.
  void WriteObject(const CObject* object);
  // A new object is handed to `owner`; a reference to one read before leaves `owner` empty. `kind` is required.
  CObject* ReadObject(const CRuntimeClass& kind, std::unique_ptr<CObject>& owner);
  // An embedded object takes a number, so that later pointers find it.
  void MapObject(const CObject* object);

  // Class records alone at the head of a document. Loading remembers the schema in `context`.
  void WriteClass(const CRuntimeClass& type);
  void ReadClass(const CRuntimeClass& type);
  // The schema in force while loading: of the tagged object being read, else of the head, else the current one.
  int GetSchema(const CRuntimeClass& type) const;

 private:
  std::vector<uint8_t>* target_ = nullptr;
  std::span<const uint8_t> source_;
  size_t position_ = 0;
  std::unordered_map<const void*, uint32_t> storedNumbers_;
  struct Loaded {
    const CRuntimeClass* type = nullptr;
    int schema = 0;
    CObject* object = nullptr;
  };
  std::vector<Loaded> loaded_;
  std::vector<std::pair<const CRuntimeClass*, int>> reading_;  // tagged objects being read, innermost last

  uint32_t NextNumber() const;
  void WriteClassTag(const CRuntimeClass& type);
  std::pair<const CRuntimeClass*, int> ReadClassTag(uint16_t tag, const CRuntimeClass& kind);
};

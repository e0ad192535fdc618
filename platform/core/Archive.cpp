#include "platform/core/Archive.h"

#include <bit>
#include <cstring>

#include "platform/core/OneLine.h"
#include "platform/core/Text.h"

static_assert(std::endian::native == std::endian::little, "archives are little-endian");

namespace {

using Cause = ArchiveError::Cause;

constexpr uint16_t kNewClass = 0xFFFF;
constexpr uint16_t kClassBit = 0x8000;
constexpr uint16_t kLongTag = 0x7FFF;  // the tag itself follows in 32 bits, since its number is too large for 16
constexpr uint32_t kLongClassBit = 0x80000000;
constexpr size_t kDeepestNesting = 500;  // greatest depth of objects within objects; a file with more is damaged

[[noreturn]] void Fail(Cause cause, const std::string& text) {
  throw ArchiveError(cause, text);
}

}  // namespace

CArchive::CArchive(std::vector<uint8_t>& target) : target_(&target) {}
CArchive::CArchive(std::span<const uint8_t> source) : source_(source), loaded_(1) {}

void CArchive::Bytes(void* data, size_t size) {
  if (size == 0) return;
  if (IsStoring()) {
    const auto* bytes = static_cast<const uint8_t*>(data);
    target_->insert(target_->end(), bytes, bytes + size);
  } else {
    if (size > GetRemaining()) Fail(Cause::EndOfFile, "The file is damaged: its end is missing.");
    memcpy(data, source_.data() + position_, size);
  }
  position_ += size;
}

size_t CArchive::Count(size_t count, size_t elementSize) {
  if (IsStoring() && count > UINT32_MAX) Fail(Cause::BadCount, "A list is too long to be stored.");
  auto number = static_cast<uint16_t>(count < 0xFFFF ? count : 0xFFFF);
  *this& number;
  auto longNumber = static_cast<uint32_t>(count);
  if (number == 0xFFFF) *this& longNumber;
  if (IsStoring()) return count;
  const size_t loaded = number == 0xFFFF ? longNumber : number;
  if (elementSize > 0 && loaded > GetRemaining() / elementSize) {
    Fail(Cause::BadCount, "The file is damaged: a list is longer than the file.");
  }
  return loaded;
}

// Reads or writes the length of a text, and returns it. A length below 255 takes one byte. If the bytes of the text are
// 16-bit characters, 0xFF 0xFFFE stands before the length, and `wide` becomes true. Such texts are never written.
size_t CArchive::TextLength(size_t length, bool& wide) {
  auto shortest = static_cast<uint8_t>(length < 0xFF ? length : 0xFF);
  *this& shortest;
  if (shortest != 0xFF) return shortest;
  auto middle = static_cast<uint16_t>(length < 0xFFFE ? length : 0xFFFF);
  *this& middle;
  if (middle == 0xFFFE && IsLoading() && !wide) {
    wide = true;
    return TextLength(0, wide);
  }
  if (middle != 0xFFFF) return middle;
  auto longest = static_cast<uint32_t>(length);
  *this& longest;
  return longest;
}

CArchive& CArchive::operator&(std::string& text) {
  bool wide = false;
  if (IsStoring()) {
    std::string bytes = ToStoredText(text);
    if (bytes.size() > UINT32_MAX) Fail(Cause::BadCount, "A text is too long to be stored.");
    TextLength(bytes.size(), wide);
    Bytes(bytes.data(), bytes.size());
    return *this;
  }
  const size_t length = TextLength(0, wide);
  if (length > GetRemaining() / (wide ? 2 : 1))
    Fail(Cause::BadCount,
         "The file is damaged: a text is longer than "
         "the file.");
  if (wide) {
    std::u16string units(length, u'\0');
    Bytes(units.data(), length * 2);
    text = ToOneLine(FromUtf16(units));
  } else {
    std::string bytes(length, '\0');
    Bytes(bytes.data(), length);
    text = ToOneLine(FromWindows1252(bytes));
  }
  return *this;
}

void CArchive::WriteTag(uint32_t number, bool isClass) {
  if (number < kLongTag) {
    auto tag = static_cast<uint16_t>(isClass ? number | kClassBit : number);
    *this& tag;
    return;
  }
  uint16_t escape = kLongTag;
  uint32_t tag = isClass ? number | kLongClassBit : number;
  *this& escape& tag;
}

// Reads the tag in front of an object or a class, and returns it in 32 bits, even if the file
// holds only 16. The highest bit is set if the tag refers to a class that occurred before. The tag
// of a new class is returned as kNewClass.
uint32_t CArchive::ReadTag() {
  uint16_t tag = 0;
  *this& tag;
  if (tag == kNewClass) return tag;
  if (tag == kLongTag) {
    uint32_t longTag = 0;
    *this& longTag;
    if ((longTag & ~kLongClassBit) < kLongTag)
      Fail(Cause::BadIndex, "The file is damaged: its parts do not match one another.");
    return longTag;
  }
  return tag & kClassBit ? kLongClassBit | (tag & ~kClassBit) : tag;
}

void CArchive::WriteClassRecord(const std::string& name, int schema) {
  const auto [known, isNew] = storedClasses_.try_emplace(name, lastNumber_ + 1);
  if (!isNew) {
    WriteTag(known->second, true);
    return;
  }
  ++lastNumber_;
  uint16_t tag = kNewClass;
  auto stored = static_cast<uint16_t>(schema);
  auto length = static_cast<uint16_t>(name.size());
  *this& tag& stored& length;
  Bytes(const_cast<char*>(name.data()), length);
}

CArchive::Loaded CArchive::ReadNewClassRecord() {
  uint16_t schema = 0, length = 0;
  *this& schema& length;
  if (length > GetRemaining()) Fail(Cause::EndOfFile, "The file is damaged: its end is missing.");
  std::string name(length, '\0');
  Bytes(name.data(), length);
  loaded_.push_back({CRuntimeClass::Find(name), schema, nullptr, name});
  return loaded_.back();
}

CArchive::Loaded CArchive::ReadNewClass() {
  const Loaded entry = ReadNewClassRecord();
  if (!entry.type)
    Fail(Cause::BadClass, "The file is damaged or was made by another program: a part of it is unknown.");
  if (entry.schema > entry.type->schema)
    Fail(Cause::BadSchema, "The file was written by a newer version of the program.");
  return entry;
}

const CArchive::Loaded& CArchive::FindLoaded(uint32_t number) const {
  if (number == 0 || number >= loaded_.size()) Fail(Cause::BadIndex, "The file is damaged: a part of it is missing.");
  return loaded_[number];
}

CArchive::Loaded CArchive::ReadClassTag(uint32_t tag, const CRuntimeClass& kind) {
  const Loaded entry = tag == kNewClass ? ReadNewClass() : FindLoaded(tag & ~kLongClassBit);
  if (!entry.type) Fail(Cause::BadIndex, "The file is damaged: its parts do not match one another.");
  if (!entry.type->IsDerivedFrom(kind))
    Fail(Cause::BadClass, "The file is damaged: its parts do not match one another.");
  return entry;
}

void CArchive::WriteObject(CObject* object) {
  if (!object) {
    WriteTag(0, false);
    return;
  }
  if (const auto known = storedObjects_.find(object); known != storedObjects_.end()) {
    WriteTag(known->second, false);
    return;
  }
  WriteClass(object->GetRuntimeClass());
  MapObject(object);
  object->Serialize(*this);
}

CObject* CArchive::ReadObject(const CRuntimeClass& kind, std::unique_ptr<CObject>& owner) {
  owner.reset();
  const uint32_t tag = ReadTag();
  if (tag == 0) return nullptr;
  if (tag != kNewClass && !(tag & kLongClassBit)) {
    CObject* object = FindLoaded(tag).object;
    if (!object) Fail(Cause::BadIndex, "The file is damaged: its parts do not match one another.");
    if (!object->IsKindOf(kind)) Fail(Cause::BadClass, "The file is damaged: its parts do not match one another.");
    return object;
  }
  const Loaded entry = ReadClassTag(tag, kind);
  if (!entry.type->create) Fail(Cause::BadClass, "The file is damaged: its parts do not match one another.");
  if (reading_.size() >= kDeepestNesting)
    Fail(Cause::BadValue, "The file is damaged: too many of its parts lie inside one another.");
  std::unique_ptr<CObject> object = entry.type->create();
  MapObject(object.get());
  reading_.emplace_back(entry.type, entry.schema);
  object->Serialize(*this);
  reading_.pop_back();
  owner = std::move(object);
  return owner.get();
}

void CArchive::MapObject(CObject* object) {
  if (IsStoring())
    storedObjects_[object] = ++lastNumber_;
  else
    loaded_.push_back({nullptr, 0, object});
}

void CArchive::WriteClass(const CRuntimeClass& type) {
  WriteClassRecord(type.name, type.schema);
}

CArchive::ClassRecord CArchive::ReadClassRecord() {
  const uint32_t tag = ReadTag();
  if (tag != kNewClass && !(tag & kLongClassBit))
    Fail(Cause::BadClass, "The file is damaged: the description of its content is missing.");
  const Loaded entry = tag == kNewClass ? ReadNewClassRecord() : FindLoaded(tag & ~kLongClassBit);
  if (entry.name.empty()) Fail(Cause::BadClass, "The file is damaged: the description of its content is missing.");
  return {entry.name, entry.schema};
}

void CArchive::ReadClass(const CRuntimeClass& type) {
  const uint32_t tag = ReadTag();
  if (tag != kNewClass && !(tag & kLongClassBit))
    Fail(Cause::BadClass, "The file is damaged: the description of its content is missing.");
  const Loaded entry = ReadClassTag(tag, type);
  context.schemas[type.name] = entry.schema;
}

int CArchive::GetSchema(const CRuntimeClass& type) const {
  if (IsStoring()) return type.schema;
  if (!reading_.empty() && reading_.back().first == &type) return reading_.back().second;
  const auto known = context.schemas.find(type.name);
  return known == context.schemas.end() ? type.schema : known->second;
}

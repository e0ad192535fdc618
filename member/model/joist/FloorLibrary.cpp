#include "member/model/joist/FloorLibrary.h"

#include <algorithm>
#include <filesystem>

#include "common/edition/CustomerOptions.h"
#include "platform/core/Archive.h"
#include "platform/core/File.h"
#include "platform/core/Text.h"

namespace {

constexpr uint8_t marker = 255;  // first byte of a library; older ones begin with the number of floors

WFloorArray ReadFloors(std::span<const uint8_t> content, bool strongbacks) {
  CArchive archive(content);
  int32_t schema = 0;
  if (!content.empty() && content[0] == marker) {
    uint8_t first = 0;
    archive& first& schema;
  }
  if (schema < 0 || schema > WFloor::Class().schema)
    throw ArchiveError(ArchiveError::Cause::BadSchema,
                       Format("The floor library has the unknown file format %d.", schema));
  archive.context.schemas[WFloor::Class().name] = schema;
  FloorLayout layout{strongbacks};
  archive.context.Lend(layout);
  WFloorArray floors;
  archive& static_cast<std::vector<WFloor>&>(floors);
  if (archive.GetRemaining() != 0)
    throw ArchiveError(ArchiveError::Cause::BadCount, "The floor library is damaged: data follow the last floor.");
  return floors;
}

// Reads the floors of a library. The edition that wrote the file decides whether
// strongbacks are stored, so both forms are tried.
WFloorArray ReadFloors(std::span<const uint8_t> content) {
  const bool strongbacks = GetEdition().strongbacks;
  try {
    return ReadFloors(content, strongbacks);
  } catch (const ArchiveError&) {
    try {
      return ReadFloors(content, !strongbacks);
    } catch (const ArchiveError&) {
    }
    throw;
  }
}

std::vector<uint8_t> WriteFloors(const WFloorArray& floors) {
  std::vector<uint8_t> content;
  CArchive archive(content);
  uint8_t first = marker;
  int32_t schema = WFloor::Class().schema;
  std::vector<WFloor> written = floors;
  archive& first& schema& written;
  return content;
}

// True if both floors would be stored alike, including the loads and limits of a firm's floors, which IsEqual ignores.
bool AreSame(const WFloor* one, const WFloor* other) {
  return one && other && WriteFloors({*one}) == WriteFloors({*other});
}

// Returns the floors of the file (`saved`) with the changes from `before` to `floors`. Another window may have changed
// the file, too: if both windows changed a floor, the version in `floors` is taken. A new default floor, which is the
// first one in `floors`, also becomes the first one in the result.
WFloorArray TakeChanges(WFloorArray saved, const WFloorArray& before, const WFloorArray& floors) {
  for (const WFloor& floor : before)
    if (!floors.Find(floor.name) && AreSame(saved.Find(floor.name), &floor))
      std::erase_if(saved, [&](const WFloor& each) { return each.name == floor.name; });
  for (const WFloor& floor : floors) {
    if (AreSame(before.Find(floor.name), &floor)) continue;
    const auto known = std::ranges::find(saved, floor.name, &WFloor::name);
    known == saved.end() ? saved.push_back(floor) : void(*known = floor);
  }
  if (floors.empty() || (!before.empty() && before.front().name == floors.front().name)) return saved;
  const auto first = std::ranges::find(saved, floors.front().name, &WFloor::name);
  if (first != saved.end()) std::rotate(saved.begin(), first, first + 1);
  return saved;
}

}  // namespace

void FloorLibrary::Load(WFloorArray& floors) {
  unreadable_ = false;
  if (!std::filesystem::exists(path_)) {
    if (floors.empty()) floors.AddDefaultFloor();
    Save(floors);
    return;
  }
  try {
    floors = ReadFloors(ReadFile(path_));
    kept_ = floors;
  } catch (const SuiteError&) {
    unreadable_ = true;
    if (floors.empty()) floors.AddDefaultFloor();
    throw;
  }
}

void FloorLibrary::Save(const WFloorArray& floors) {
  if (unreadable_) return;
  if (!kept_ || !std::filesystem::exists(path_))
    SaveFile(path_, WriteFloors(floors));
  else if (WriteFloors(*kept_) != WriteFloors(floors))
    SaveFile(path_, WriteFloors(TakeChanges(ReadFloors(ReadFile(path_)), *kept_, floors)));
  kept_ = floors;
}

WFloor& AddFloorAssembly(WFloorArray& library, const WFloor& floor, bool rename, bool byName) {
  const auto known = std::ranges::find_if(
      library, [&](const WFloor& each) { return byName ? each.name == floor.name : each.IsEqual(floor); });
  if (known != library.end()) return *known;
  WFloor added = floor;
  if (!rename) {
    std::erase_if(library, [&](const WFloor& each) { return each.name == added.name; });
  } else if (library.Find(added.name)) {
    added.name = "Unnamed";
    for (int number = 1;; ++number) {
      const auto taken =
          std::ranges::find_if(library, [&](const WFloor& each) { return EqualNoCase(each.name, added.name); });
      if (taken == library.end()) break;
      if (taken->IsEqual(added)) return *taken;  // this floor was added when the document was opened before
      added.name = Format("Unnamed%d", number);
    }
  }
  return library.emplace_back(added);
}

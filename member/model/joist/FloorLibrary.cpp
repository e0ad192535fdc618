#include "member/model/joist/FloorLibrary.h"

#include <algorithm>
#include <filesystem>

#include "common/edition/CustomerOptions.h"
#include "platform/core/Archive.h"
#include "platform/core/File.h"
#include "platform/core/Text.h"

namespace {

constexpr uint8_t marker = 255;  // older libraries begin with the number of floors

WFloorArray ReadFloors(std::span<const uint8_t> content, bool strongbacks) {
  CArchive archive(content);
  int32_t schema = 0;
  if (!content.empty() && content[0] == marker) {
    uint8_t first = 0;
    archive& first& schema;
  }
  if (schema < 0 || schema > WFloor::Class().schema)
    throw ArchiveError(ArchiveError::Cause::BadSchema, Format("floors of the unknown form %d", schema));
  archive.context.schemas[WFloor::Class().name] = schema;
  FloorLayout layout{strongbacks};
  archive.context.Lend(layout);
  WFloorArray floors;
  archive& static_cast<std::vector<WFloor>&>(floors);
  if (archive.GetRemaining() != 0) throw ArchiveError(ArchiveError::Cause::BadCount, "more than the floors counted");
  return floors;
}

// Whether strongbacks are stored depends on the edition that wrote the file: the other form is tried too.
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
    kept_ = WriteFloors(floors);
  } catch (const SuiteError&) {
    unreadable_ = true;
    if (floors.empty()) floors.AddDefaultFloor();
    throw;
  }
}

void FloorLibrary::Save(const WFloorArray& floors) {
  if (unreadable_) return;
  std::vector<uint8_t> content = WriteFloors(floors);
  if (content == kept_ && std::filesystem::exists(path_)) return;
  SaveFile(path_, content);
  kept_ = std::move(content);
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
      if (taken->IsEqual(added)) return *taken;  // the document was opened before
      added.name = Format("Unnamed%d", number);
    }
  }
  return library.emplace_back(added);
}

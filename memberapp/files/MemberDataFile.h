#pragma once
// The file of a concept, and once of beams and columns too: "OXR" and the version, a record of global values, a table
// of unit factors, seven lists of records by slot, and sections in the form of archives.
#include <array>
#include <map>
#include <string>

#include "common/documents/ResultFiles.h"
#include "common/settings/WSSettings.h"
#include "member/records/DesignGroupRecord.h"
#include "memberapp/files/RecordLayouts.h"

namespace GlobalPlace {
enum : size_t {
  ProjectLines = 204,
  Region = 408,
  UnitSystem = 414,
  DesignCode = 556,
  Temperature = 568,
  LoadOptions = 582,
  DeflectionFactor = 584
};
}

struct MemberDataFile {
  static constexpr int CurrentVersion = 39;

  // One document of the file, with all records as they are today. A damaged or foreign file throws a SuiteError with
  // the whole message.
  static MemberDataFile Read(const std::string& path, std::span<const uint8_t> file, DocumentKind kind);
  std::vector<uint8_t> Write() const;  // without the sections

  StoredForm form{CurrentVersion};
  RecordBytes globals;
  std::array<std::map<int, RecordBytes>, StoredListCount> lists;
  std::span<const uint8_t> sections;  // in the file that was read
  bool lostEccentricities = false;

  auto& operator[](StoredRecord list) { return lists.at(static_cast<size_t>(list)); }
  const auto& operator[](StoredRecord list) const { return lists.at(static_cast<size_t>(list)); }

  // What the global record holds of them. Values that cannot be meant leave the settings as they are.
  void ApplyMemberFileSettings(WSSavedSettings& settings) const;
  DesignGroupRecord ReadGroup(const RecordBytes& bytes, const WGravityDesignSettings& gravity) const;
};

[[noreturn]] void RefuseDamagedFile(const std::string& path);

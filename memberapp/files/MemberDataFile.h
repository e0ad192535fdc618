#pragma once
// The file format of concepts, formerly also of beams and columns. It consists of "OXR" and the version, a record of
// global values, a table of unit factors, seven lists of numbered records, and further data in the format of CArchive.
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

  // Reads one document of the file, and converts all records to the current version. Throws a SuiteError with a
  // complete message if the file is damaged or of another kind.
  static MemberDataFile Read(const std::string& path, std::span<const uint8_t> file, DocumentKind kind);
  std::vector<uint8_t> Write() const;  // returns the content of the file up to the data in the format of CArchive

  StoredForm form{CurrentVersion};
  RecordBytes globals;
  std::array<std::map<int, RecordBytes>, StoredListCount> lists;
  // the data after the lists, in the format of CArchive; refers to the file that was read
  std::span<const uint8_t> sections;
  bool lostEccentricities = false;

  auto& operator[](StoredRecord list) { return lists.at(static_cast<size_t>(list)); }
  const auto& operator[](StoredRecord list) const { return lists.at(static_cast<size_t>(list)); }

  // Copies the settings in the global record to `settings`, except invalid values.
  void ApplyMemberFileSettings(WSSavedSettings& settings) const;
  DesignGroupRecord ReadGroup(const RecordBytes& bytes, const WGravityDesignSettings& gravity) const;
};

[[noreturn]] void RefuseDamagedFile(const std::string& path);

#pragma once
// Reads and writes a building's document in archive format, and reads all earlier versions.
#include "building/structure/StructureArchiving.h"
#include "layoutapp/document/LayoutContent.h"

struct LayoutArchive {
  static constexpr uint32_t CurrentVersion = 15;
  uint32_t version = CurrentVersion;  // version of the file that was read
  bool storeysMissing = false;        // true: the file is of the first version, which stores no storeys
  bool sumFollows = false;            // a checksum follows at the end of the file, see LayoutFile.cpp
  int oldWindStandard = 0;            // not 0: wind loads are by the standard before ASCE 7-16
  int loadRules = 0;                  // version of the rules by which the loads were generated, see LoadRules
  bool hasFramingGroups = false;      // false for older files, which don't store the parts that are designed together

  // Reads or writes the whole document. `archiving` has to exist as long as `archive`.
  void Serialize(CArchive& archive, LayoutContent& content, StructureArchiving& archiving);

 private:
  void SerializeClasses(CArchive& archive);
  void SerializeVersionText(CArchive& archive, std::string& savedBy) const;
  void SerializeProgress(CArchive& archive, LayoutContent& content) const;
  void SerializePictures(CArchive& archive, LayoutContent& content) const;
};

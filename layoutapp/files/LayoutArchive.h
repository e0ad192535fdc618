#pragma once
// The stored form of a building's document, in every version.
#include "building/structure/StructureArchiving.h"
#include "layoutapp/document/LayoutContent.h"

struct LayoutArchive {
  static constexpr uint32_t CurrentVersion = 15;
  uint32_t version = CurrentVersion;  // of the file that was read
  bool storeysMissing = false;        // files of the first version have none
  bool sumFollows = false;            // of all that was read: LayoutFile.cpp puts it behind
  int oldWindStandard = 0;            // whether its wind loads are of before ASCE 7-16
  int loadRules = 0;                  // by which its loads were made, see LoadRules
  bool hasFramingGroups = false;      // older files don't tell which parts are designed together

  // `archiving` must outlive the archive.
  void Serialize(CArchive& archive, LayoutContent& content, StructureArchiving& archiving);

 private:
  void SerializeClasses(CArchive& archive);
  void SerializeVersionText(CArchive& archive, std::string& savedBy) const;
  void SerializeProgress(CArchive& archive, LayoutContent& content) const;
  void SerializePictures(CArchive& archive, LayoutContent& content) const;
};

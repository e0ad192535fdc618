#pragma once
#include "common/materials/MaterialDatabase.h"
#include "platform/ui/Document.h"

class CTabwrightView;

// What a database lacks before other programs can use it.
enum class Missing { Nothing = 0, Species = 1, Grades = 2, Sections = 3 };

// The one open database. Its values are metric, whatever the file held and the user reads.
class CTabwrightDoc : public CDocument {
 public:
  MaterialDatabase database;
  std::string fileName, folder;  // empty: not saved yet
  FileStamp fileStamp;

  bool databaseOpen = false;
  bool isNewDatabase = false;    // made by New, and never saved
  bool databaseEditable = true;  // else it can only be looked at
  bool listsChanged = false;     // the lists of active databases differ from the profile
  bool listsWritten = false;     // during this run

  DBMaterial& GetMaterial() { return database.material; }
  MaterialType GetOpenMaterialType() const {
    return databaseOpen ? database.material.materialType : MaterialType::None;
  }

  // Hollow steel columns come with values that no dialog here has.
  bool IsListed() const {
    return GetOpenMaterialType() != MaterialType::Steel || database.material.databaseType != DatabaseType::Column;
  }

  // Reads a file in place of the open database. Throws and changes nothing when that fails.
  void Read(const std::string& path, DatabaseType memberType);
  void Write(const std::string& path) const;  // throws when the file cannot be written
  void Begin(const DBMaterial& material);     // a new database without species
  void CloseDatabase();

  Missing CheckComplete() const;
  void ComputeEditable();

  bool OnNewDocument() override;
  bool SaveModified() override;
};

// The file version that holds the values of a type of material.
int GetFileVersion(MaterialType type);

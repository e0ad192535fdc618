#pragma once
#include "common/materials/MaterialDatabase.h"
#include "platform/ui/Document.h"

class CTabwrightView;

// What a database lacks before other programs can use it.
enum class Missing { Nothing = 0, Species = 1, Grades = 2, Sections = 3 };

// The open database. Its values are metric, whatever the units of the file and of the display.
class CTabwrightDoc : public CDocument {
 public:
  MaterialDatabase database;
  // Name and folder of the file of this database; both are empty until it is saved.
  std::string fileName, folder;
  FileStamp fileStamp;

  bool databaseOpen = false;
  bool isNewDatabase = false;    // created with New, and not saved yet
  bool databaseEditable = true;  // false: read-only
  bool listsChanged = false;     // a list of active databases was changed and not saved
  bool listsWritten = false;     // a list of active databases was saved since the program was started

  DBMaterial& GetMaterial() { return database.material; }
  MaterialType GetOpenMaterialType() const {
    return databaseOpen ? database.material.materialType : MaterialType::None;
  }

  // False for hollow steel columns, whose values no dialog of this program shows.
  bool IsListed() const {
    return GetOpenMaterialType() != MaterialType::Steel || database.material.databaseType != DatabaseType::Column;
  }

  // Reads a file and replaces the open database. If this fails, throws and changes nothing.
  void Read(const std::string& path, DatabaseType memberType);
  void Write(const std::string& path) const;  // throws if the file can't be written
  void Begin(const DBMaterial& material);     // starts a new database that has no species yet
  void CloseDatabase();

  Missing CheckComplete() const;
  void ComputeEditable();

  bool OnNewDocument() override;
  bool SaveModified() override;
};

// Returns the file version that can store the values of this type of material.
int GetFileVersion(MaterialType type);

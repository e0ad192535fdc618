#pragma once
#include <array>
#include <string>
#include <vector>

#include "common/materials/DatabaseList.h"
#include "common/materials/MaterialRecords.h"

// A database file in the data folder, as it is listed for one kind of member.
struct CatalogueNode {
  static constexpr int NotListed = 9999;

  DBMaterial material;  // name, type and country of the material, from the beginning of the file
  std::string fileName;
  bool readOnly = false;
  int listPosition = NotListed;  // place in the saved list of active databases
  // True if the other programs of the suite shall offer this database. They read
  // this from the list when it has been saved.
  bool active = false;
};

// For each kind of member, the databases in the data folder, and which of them the programs of the suite use. The
// programs read these lists from the profile when they start.
class DatabaseLists {
 public:
  DatabaseLists(std::string profilePath, std::string folder);

  const std::string& GetFolder() const { return folder_; }
  std::vector<CatalogueNode>& GetCatalogue(DatabaseType type) { return Slot(type).catalogue; }
  const std::vector<DatabaseListEntry>& GetListed(DatabaseType type) { return Slot(type).listed; }

  void ReadActiveList(DatabaseType type);
  // Finds the database files in the data folder. Databases that were found before keep their value of `active`.
  void ScanDataFolder(DatabaseType type);
  // Finds the database files for all kinds of members. A new file may be for several kinds.
  void ScanDataFolder();
  std::vector<std::string> GetUnreadableFiles() const;  // files in the saved lists that are missing or damaged
  // Writes the list of active databases: first those that were listed before, in their order, then the new ones. Takes
  // over what other windows have changed in the saved list meanwhile.
  // `refresh`: also updates the lists in memory. Throws a SuiteError if the profile can't be written.
  void WriteActiveList(DatabaseType type, bool refresh = true);

  // Adds a new database to the list of active ones, in front of the entry at
  // `position`, or at the end if there is none.
  void InsertEntry(DatabaseType type, const std::string& material, const std::string& file, int position);
  // Removes the entries of the lists that have this file but another material name. They were for a database that the
  // file no longer contains. Returns true if a list has changed.
  bool ForgetOtherNames(const std::string& file, const std::string& material);
  // Changes the material name of the file in each list that contains the file. Returns true
  // if a saved list has to be written again.
  bool RenameMaterial(const std::string& file, const std::string& material);

  // Returns the databases for a kind of member in the order in which they are shown: active ones first. `custom`: true
  // for the databases of users, false for the standard ones.
  std::vector<int> GetRows(DatabaseType type, bool custom);
  // Returns the row in which the database with this file is shown, or -1 if it isn't shown.
  int GetMaterialRow(const std::string& file, DatabaseType type, bool custom);
  // Returns another active database with this material name, or null if there is none.
  const CatalogueNode* CheckMaterialName(DatabaseType type, const std::string& name, const std::string& file);
  // Returns another active database with this material name from any list that
  // contains the file, or null if there is none.
  const CatalogueNode* CheckNewName(DatabaseType type, const std::string& name, const std::string& file);

 private:
  struct ListSlot {
    std::vector<DatabaseListEntry> saved;  // the list in the profile when it was last read or written
    std::vector<DatabaseListEntry> listed;
    std::vector<CatalogueNode> catalogue;
  };
  ListSlot& Slot(DatabaseType type) { return slots_.at(static_cast<size_t>(type)); }
  void FindPositions(DatabaseType type);

  std::string profilePath_;
  std::string folder_;
  std::array<ListSlot, 11> slots_;
};

// IsListOffered returns true if users can choose databases for this kind of member. GetListExtensions returns the
// extensions of the database files for this kind, without the dot.
bool IsListOffered(DatabaseType type);
const std::vector<std::string>& GetListExtensions(DatabaseType type);

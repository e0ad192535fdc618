#pragma once
#include <array>
#include <string>
#include <vector>

#include "common/materials/DatabaseList.h"
#include "common/materials/MaterialRecords.h"

class Profile;

// A database file in the data folder, as it is listed for one kind of member.
struct CatalogueNode {
  static constexpr int NotListed = 9999;

  DBMaterial material;  // the data at the beginning of the file
  std::string fileName;
  bool readOnly = false;
  int listPosition = NotListed;  // in the list that the programs read
  bool active = false;           // true: will be in the list of the programs when that list is next written
};

// For each kind of member, the databases in the data folder, and which of them the programs of the suite use. The
// programs read these lists from the profile when they start.
class DatabaseLists {
 public:
  DatabaseLists(Profile& profile, std::string folder);

  const std::string& GetFolder() const { return folder_; }
  std::vector<CatalogueNode>& GetCatalogue(DatabaseType type) { return Slot(type).catalogue; }
  const std::vector<DatabaseListEntry>& GetListed(DatabaseType type) { return Slot(type).listed; }

  void ReadActiveList(DatabaseType type);
  void ScanDataFolder(DatabaseType type);               // finds the files in the data folder; keeps changes of `active`
  void ScanDataFolder();                                // scans for all kinds of members, since some use the same files
  std::vector<std::string> GetUnreadableFiles() const;  // listed files that are missing or damaged
  // Writes the list of active databases: first those that were listed before, in their order, then the new ones.
  // `refresh`: also updates the lists in memory. Throws a SuiteError if the profile can't be written.
  void WriteActiveList(DatabaseType type, bool refresh = true);

  // Adds a new database to the list, in front of the entry at `position` or at the end.
  void InsertEntry(DatabaseType type, const std::string& material, const std::string& file, int position);
  // Call this after a database has replaced the file: removes entries that list the file under another name, since
  // nobody chose the new database. Returns true if a list has changed.
  bool ForgetOtherNames(const std::string& file, const std::string& material);
  // Changes the name in each list that contains the file. Returns true if one of the lists in the profile has changed.
  bool RenameMaterial(const std::string& file, const std::string& material);

  // Returns the databases in the order in which they are shown, listed ones first. `custom`:
  // those of users instead of the standard ones.
  std::vector<int> GetRows(DatabaseType type, bool custom);
  int GetMaterialRow(const std::string& file, DatabaseType type, bool custom);  // -1: none
  // Returns another active database with this material name, or null if there is none.
  const CatalogueNode* CheckMaterialName(DatabaseType type, const std::string& name, const std::string& file);
  // Returns another active database with this material name from any list that
  // contains the file, or null if there is none.
  const CatalogueNode* CheckNewName(DatabaseType type, const std::string& name, const std::string& file);

 private:
  struct ListSlot {
    std::vector<DatabaseListEntry> listed;
    std::vector<CatalogueNode> catalogue;
  };
  ListSlot& Slot(DatabaseType type) { return slots_.at(static_cast<size_t>(type)); }
  void FindPositions(DatabaseType type);

  Profile& profile_;
  std::string folder_;
  std::array<ListSlot, 11> slots_;
};

// IsListOffered: true if users may choose databases for this kind of member, and its list is written. GetListExtensions
// returns the extensions of its files, without the dot.
bool IsListOffered(DatabaseType type);
const std::vector<std::string>& GetListExtensions(DatabaseType type);

#pragma once
#include <array>
#include <string>
#include <vector>

#include "common/materials/DatabaseList.h"
#include "common/materials/MaterialRecords.h"

class Profile;

// One database file of the data folder, seen from one kind of member.
struct CatalogueNode {
  static constexpr int NotListed = 9999;

  DBMaterial material;  // the head of the file
  std::string fileName;
  bool readOnly = false;
  int listPosition = NotListed;  // in the list that the programs read
  bool active = false;           // belongs into that list when it is written next
};

// For each kind of member the databases found in the data folder, and which of them the suite's programs use. The
// programs read those lists from the profile when they start.
class DatabaseLists {
 public:
  DatabaseLists(Profile& profile, std::string folder);

  const std::string& GetFolder() const { return folder_; }
  std::vector<CatalogueNode>& GetCatalogue(DatabaseType type) { return Slot(type).catalogue; }
  const std::vector<DatabaseListEntry>& GetListed(DatabaseType type) { return Slot(type).listed; }

  void ReadActiveList(DatabaseType type);
  void ScanDataFolder(DatabaseType type);               // keeps what was activated or ignored since
  void ScanDataFolder();                                // for all kinds: some share their files
  std::vector<std::string> GetUnreadableFiles() const;  // listed, but missing or damaged
  // Writes the active databases: those listed before in their order, then the others. With `refresh` the lists in
  // memory follow. Throws a SuiteError when the profile cannot be written.
  void WriteActiveList(DatabaseType type, bool refresh = true);

  // A new database enters the list before the entry at `position`, or at its end.
  void InsertEntry(DatabaseType type, const std::string& material, const std::string& file, int position);
  // A database has taken the place of this file: under another name nobody chose it yet. True when a list changed.
  bool ForgetOtherNames(const std::string& file, const std::string& material);
  // In each list that has the file. True when one of those that are written did.
  bool RenameMaterial(const std::string& file, const std::string& material);

  // The nodes in the order in which a user sees them: listed ones first. Standard databases, or those of users.
  std::vector<int> GetRows(DatabaseType type, bool custom);
  int GetMaterialRow(const std::string& file, DatabaseType type, bool custom);  // -1 none
  // Another active database with this material name; null when there is none.
  const CatalogueNode* CheckMaterialName(DatabaseType type, const std::string& name, const std::string& file);
  // Likewise when the file gets this name in every list that has it.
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

// Whose databases the user may list and whose lists are written; the extensions of a kind's files, without the point.
bool IsListOffered(DatabaseType type);
const std::vector<std::string>& GetListExtensions(DatabaseType type);

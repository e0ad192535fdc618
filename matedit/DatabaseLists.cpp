#include "matedit/DatabaseLists.h"

#include <algorithm>
#include <utility>

#include "common/edition/CustomerOptions.h"
#include "common/materials/MaterialDatabase.h"
#include "platform/core/Errors.h"
#include "platform/core/File.h"
#include "platform/core/Path.h"
#include "platform/core/Profile.h"
#include "platform/core/Text.h"

namespace {

constexpr int typeCount = 11;

std::vector<DatabaseListEntry> ReadOwnList(const Profile& profile, DatabaseType type) {
  // If the shear wall program has no list of its own, it uses the list for wall studs. ReadDatabaseList would return
  // that list here, as if it were the program's own.
  if (profile.GetInt(GetDatabaseCountSection(), GetDatabaseKey(type)) == 0) return {};
  std::vector<DatabaseListEntry> entries = ReadDatabaseList(profile, type);
  std::erase_if(entries, [](const DatabaseListEntry& entry) { return entry.file.empty(); });
  return entries;
}

// Changes `entries` as other windows have changed the saved list, which was `before` and is now `saved`.
void TakeChangesOfOthers(std::vector<DatabaseListEntry>& entries, const std::vector<DatabaseListEntry>& before,
                         const std::vector<DatabaseListEntry>& saved) {
  const auto find = [](auto& list, const std::string& file) {
    return std::ranges::find_if(list, [&](const DatabaseListEntry& entry) { return EqualNoCase(entry.file, file); });
  };
  std::erase_if(entries, [&](const DatabaseListEntry& entry) {
    return find(before, entry.file) != before.end() && find(saved, entry.file) == saved.end();
  });
  for (const DatabaseListEntry& theirs : saved) {
    const auto former = find(before, theirs.file);
    const auto own = find(entries, theirs.file);
    if (former == before.end() && own == entries.end())
      entries.push_back(theirs);
    else if (former != before.end() && own != entries.end() && own->material == former->material)
      own->material = theirs.material;
  }
}

}  // namespace

const std::vector<std::string>& GetListExtensions(DatabaseType type) {
  static const std::array<std::vector<std::string>, typeCount> extensions{{{"oxb"},
                                                                           {"oxj"},
                                                                           {"oxc"},
                                                                           {"oxw"},
                                                                           {"oxj"},
                                                                           {"oxj"},
                                                                           {"oxb", "oxj", "oxc"},
                                                                           {"oxb", "oxj", "oxc"},
                                                                           {"oxc", "oxw"},
                                                                           {"oxs"},
                                                                           {"oxs"}}};
  return extensions.at(static_cast<size_t>(type));
}

bool IsListOffered(DatabaseType type) {
  switch (type) {
    case DatabaseType::Beam:
    case DatabaseType::Joist:
    case DatabaseType::Column:
    case DatabaseType::Wall: return true;
    case DatabaseType::NailMain:
    case DatabaseType::NailWoodSide:
    case DatabaseType::Shearwall: return GetEdition().offersLappedShear;
    case DatabaseType::Slab:
    case DatabaseType::WallSlab: return GetEdition().offersCLT;
    default: return false;
  }
}

DatabaseLists::DatabaseLists(std::string profilePath, std::string folder)
    : profilePath_(std::move(profilePath)), folder_(std::move(folder)) {
  for (int type = 0; type < typeCount; ++type) {
    ReadActiveList(DatabaseType(type));
    ScanDataFolder(DatabaseType(type));
  }
}

void DatabaseLists::ReadActiveList(DatabaseType type) {
  Slot(type).listed = Slot(type).saved = ReadOwnList(Profile(profilePath_), type);
}

void DatabaseLists::FindPositions(DatabaseType type) {
  for (CatalogueNode& node : Slot(type).catalogue) {
    const auto& listed = Slot(type).listed;
    const auto entry =
        std::ranges::find_if(listed, [&](const DatabaseListEntry& e) { return EqualNoCase(e.file, node.fileName); });
    node.listPosition = entry == listed.end() ? CatalogueNode::NotListed : static_cast<int>(entry - listed.begin());
  }
}

void DatabaseLists::ScanDataFolder(DatabaseType type) {
  const std::vector<CatalogueNode> former = std::exchange(Slot(type).catalogue, {});
  std::vector<CatalogueNode>& found = Slot(type).catalogue;
  for (const std::string& extension : GetListExtensions(type))
    for (const std::string& path : ListFiles(folder_, "*." + extension)) try {
        CatalogueNode node{.material = ReadDatabaseHeader(path), .fileName = GetFileName(path)};
        node.material.databaseType = type;
        node.readOnly = IsReadOnly(path);
        found.push_back(std::move(node));
      } catch (const SuiteError&) {
        // Damaged files and files of other programs aren't shown as databases. If the user opens
        // one by name, a message says what is wrong.
      }
  FindPositions(type);
  for (CatalogueNode& node : found) {
    const auto before = std::ranges::find_if(
        former, [&](const CatalogueNode& old) { return EqualNoCase(old.fileName, node.fileName); });
    node.active = before == former.end() ? node.listPosition != CatalogueNode::NotListed : before->active;
  }
}

void DatabaseLists::ScanDataFolder() {
  for (int type = 0; type < typeCount; ++type) ScanDataFolder(DatabaseType(type));
}

std::vector<std::string> DatabaseLists::GetUnreadableFiles() const {
  std::vector<std::string> files;
  for (const ListSlot& slot : slots_)
    for (const DatabaseListEntry& entry : slot.listed) {
      const auto isIt = [&](const CatalogueNode& node) { return EqualNoCase(node.fileName, entry.file); };
      if (std::ranges::none_of(slot.catalogue, isIt) && std::ranges::find(files, entry.file) == files.end())
        files.push_back(entry.file);
    }
  return files;
}

void DatabaseLists::WriteActiveList(DatabaseType type, bool refresh) {
  if (type == DatabaseType::SillPlate) return;
  if ((type == DatabaseType::Slab || type == DatabaseType::WallSlab) && !IsListOffered(type)) return;
  std::vector<DatabaseListEntry> entries;
  for (const DatabaseListEntry& entry : Slot(type).listed) {
    const auto node = std::ranges::find_if(Slot(type).catalogue,
                                           [&](const CatalogueNode& n) { return EqualNoCase(n.fileName, entry.file); });
    // A damaged file stays in the list, since it may be repaired; a deleted one is removed.
    const bool stays = node == Slot(type).catalogue.end() ? !ListFiles(folder_, entry.file).empty() : node->active;
    if (stays) entries.push_back(entry);
  }
  for (const CatalogueNode& node : Slot(type).catalogue)
    if (node.listPosition == CatalogueNode::NotListed && node.active)
      entries.push_back({"", node.material.name, node.fileName});
  Profile profile(profilePath_);
  TakeChangesOfOthers(entries, Slot(type).saved, ReadOwnList(profile, type));
  // If the list was empty and still is, nothing is written. For shear walls, the
  // programs then use the list of wall studs.
  if (!entries.empty() || !Slot(type).listed.empty()) {
    WriteDatabaseList(profile, type, entries);
    profile.Save();
  }
  Slot(type).saved = entries;
  if (!refresh) return;
  Slot(type).listed = std::move(entries);
  Slot(type).catalogue.clear();  // so that exactly the listed databases are active
  ScanDataFolder(type);
}

void DatabaseLists::InsertEntry(DatabaseType type, const std::string& material, const std::string& file, int position) {
  std::vector<DatabaseListEntry>& listed = Slot(type).listed;
  std::erase_if(listed, [&](const DatabaseListEntry& entry) { return EqualNoCase(entry.file, file); });
  const bool inside = position >= 0 && position < static_cast<int>(listed.size());
  listed.insert(inside ? listed.begin() + position : listed.end(), {"", material, file});
  FindPositions(type);
  for (CatalogueNode& node : Slot(type).catalogue)
    if (EqualNoCase(node.fileName, file)) node.active = true;
}

bool DatabaseLists::ForgetOtherNames(const std::string& file, const std::string& material) {
  bool changed = false;
  for (ListSlot& slot : slots_) {
    changed |= std::erase_if(slot.listed, [&](const DatabaseListEntry& entry) {
                 return EqualNoCase(entry.file, file) && entry.material != material;
               }) > 0;
    std::erase_if(slot.catalogue, [&](const CatalogueNode& node) {
      return EqualNoCase(node.fileName, file) && node.material.name != material;
    });
  }
  return changed;
}

bool DatabaseLists::RenameMaterial(const std::string& file, const std::string& material) {
  bool changed = false;
  for (int type = 0; type < typeCount; ++type) {
    if (DatabaseType(type) == DatabaseType::SillPlate) continue;  // the list for sill plates is never written
    for (DatabaseListEntry& entry : Slot(DatabaseType(type)).listed)
      if (EqualNoCase(entry.file, file)) entry.material = material, changed = true;
    for (CatalogueNode& node : Slot(DatabaseType(type)).catalogue)
      if (EqualNoCase(node.fileName, file)) node.material.name = material;
  }
  return changed;
}

std::vector<int> DatabaseLists::GetRows(DatabaseType type, bool custom) {
  const std::vector<CatalogueNode>& nodes = Slot(type).catalogue;
  std::vector<int> rows;
  for (int i = 0; i < static_cast<int>(nodes.size()); ++i)
    if (nodes[i].material.custom == custom) rows.push_back(i);
  std::ranges::stable_sort(rows, {}, [&](int i) { return nodes[i].listPosition; });
  return rows;
}

int DatabaseLists::GetMaterialRow(const std::string& file, DatabaseType type, bool custom) {
  const std::vector<int> rows = GetRows(type, custom);
  const auto row =
      std::ranges::find_if(rows, [&](int i) { return EqualNoCase(Slot(type).catalogue[i].fileName, file); });
  return row == rows.end() ? -1 : static_cast<int>(row - rows.begin());
}

const CatalogueNode* DatabaseLists::CheckMaterialName(DatabaseType type, const std::string& name,
                                                      const std::string& file) {
  for (const CatalogueNode& node : Slot(type).catalogue)
    if (node.active && node.material.name == name && !EqualNoCase(node.fileName, file)) return &node;
  return nullptr;
}

const CatalogueNode* DatabaseLists::CheckNewName(DatabaseType type, const std::string& name, const std::string& file) {
  const CatalogueNode* clash = CheckMaterialName(type, name, file);
  for (int other = 0; other < typeCount && !clash; ++other) {
    const auto isIt = [&](const CatalogueNode& node) { return node.active && EqualNoCase(node.fileName, file); };
    if (std::ranges::any_of(Slot(DatabaseType(other)).catalogue, isIt))
      clash = CheckMaterialName(DatabaseType(other), name, file);
  }
  return clash;
}

#include "cleanup/DataFolderList.h"

#include <algorithm>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <regex>
#include <set>

#include "cleanup/DeleteDirectory.h"
#include "platform/core/Folders.h"
#include "platform/core/Path.h"
#include "platform/core/Text.h"
#include "platform/data/Recordset.h"

namespace fs = std::filesystem;

namespace {

// The data folder of the suite, and the folder in it for the results of documents, which belongs to no program version.
constexpr char kFamily[] = "Fendral", kResults[] = "OutputFiles";
const std::set<std::string> kProgramVariants{"Standard", "Expanded", "Internal"};
// The extensions of documents. The letter of a country may follow them, and after .qz also that of the kind of member.
constexpr const char* kDocuments[] = {".qz", ".qprj", ".qsw", ".con", ".des"};

std::vector<std::string> With(std::vector<std::string> folders, const std::string& name) {
  folders.push_back(name);
  return folders;
}

std::vector<std::string> FromRoot(const std::vector<std::string>& below) {
  std::vector<std::string> folders{kFamily};
  folders.insert(folders.end(), below.begin(), below.end());
  return folders;
}

std::string PathOf(const std::string& root, const std::vector<std::string>& below) {
  if (root.size() < 2) return {};
  std::string path = root;
  for (const std::string& name : FromRoot(below)) path = JoinPath(path, name);
  return path;
}

// True if Tolvane has made the file before or after a run, as a copy of the building: BackupPre.qsw, or from a second
// window BackupPre 2.qsw. `version`: the folder of the version. Tolvane makes its copies only there, or in the folder
// of a variant.
bool IsCopyOfRun(const fs::path& path, const std::string& version) {
  static const std::regex names("Backup(Pre|Post)( [0-9]+)?\\.qsw");
  const fs::path folder = path.parent_path();
  return std::regex_match(path.filename().string(), names) &&
         (folder == version || kProgramVariants.contains(folder.filename().string()));
}

bool IsDocument(const fs::path& path) {
  const std::string extension = ToLower(path.extension().string());
  return std::ranges::any_of(kDocuments, [&](const char* kind) { return extension.starts_with(kind); });
}

// True if the file is a materials database that a user made. The type code in
// its header then has a 1 as its tens digit.
bool IsOwnMaterial(const fs::path& path) {
  constexpr size_t kPlace = 70;
  float code = 0;
  std::ifstream file(path, std::ios::binary);
  if (!file.seekg(kPlace) || !file.read(reinterpret_cast<char*>(&code), sizeof code)) return false;
  return code >= 10 && code < 32768 && static_cast<int>(code) % 100 / 10 == 1;
}

struct ProductColumns {
  const char *table, *name;
  std::vector<const char*> values;
};
const ProductColumns kProducts[] = {
    {"Hold-downs", "strName", {"fFastenerDiameter", "fVerticalBoltDiameter", "fVerticalBoltMaximumLength"}},
    {"Displacements", "strNote", {"fStudWidth", "fStudDepth", "fCapacity", "fCapacitySPF", "fDisplacement"}},
    {"TakeupDevice", "ModelNumber", {"AllowableLoad", "Deflection"}},
    {"Bearing Plates", "ModelNumber", {"AllowableLoadDF", "AllowableLoadSP", "AllowableLoadHF", "AllowableLoadSPF"}},
    {"Rods", "ModelNumber", {"RodDiameter", "TensionCapacity"}},
    {"Tie Down Systems", "Name", {}},
};

class ProductRows : public CRecordset {
 public:
  ProductRows(const fs::path& path, const std::string& prefix, const ProductColumns& columns)
      : CRecordset(path.string(), prefix + columns.table), columns_(columns), values_(columns.values.size()) {
    Open();
  }
  std::set<std::string> ReadAll() {
    std::set<std::string> rows;
    for (; !IsEOF(); MoveNext()) {
      std::string row = name_;
      for (const float value : values_) row += Format("\t%.5g", value);
      rows.insert(row);
    }
    return rows;
  }

 protected:
  void DoFieldExchange(CFieldExchange& field) override {
    field(columns_.name, name_);
    for (size_t i = 0; i < values_.size(); ++i) field(columns_.values[i], values_[i]);
  }

 private:
  const ProductColumns& columns_;
  std::string name_;
  std::vector<float> values_;
};

// True if a user may have changed the hold-downs in the file. Each user has a copy of the installed file, with a second
// set of tables that keep the installed hold-downs for comparison. Without this set the result is true, too.
bool HasOwnHolddowns(const fs::path& path) {
  try {
    return !IsDatabaseUntouched(path.string()) && std::ranges::any_of(kProducts, [&](const ProductColumns& columns) {
      return !std::ranges::includes(ProductRows(path, "Installed ", columns).ReadAll(),
                                    ProductRows(path, "", columns).ReadAll());
    });
  } catch (const SuiteError&) {
    return true;
  }
}

// True if the file has materials, standard walls or hold-downs that a user made.
bool IsOwnLibrary(const fs::path& path) {
  const std::string extension = ToLower(path.extension().string());
  return extension == ".qsl" || (extension.starts_with(".ox") && IsOwnMaterial(path)) ||
         (extension == ".db" && path.filename().string().starts_with("Holddowns") && HasOwnHolddowns(path));
}

// Returns the paths of documents, materials, walls and hold-downs that users made and saved in this folder or below it.
std::vector<std::string> FindOwnWork(const std::string& folder) {
  std::vector<std::string> found;
  std::error_code error;
  if (!fs::is_directory(fs::symlink_status(folder, error))) return found;
  constexpr auto options = fs::directory_options::skip_permission_denied;
  for (fs::recursive_directory_iterator entry(folder, options, error), end; !error && entry != end;
       entry.increment(error)) {
    std::error_code unreadable;
    const fs::path& path = entry->path();
    if (entry->is_regular_file(unreadable) && !IsCopyOfRun(path, folder) && (IsDocument(path) || IsOwnLibrary(path)))
      found.push_back(path.string());
  }
  std::ranges::sort(found);
  return found;
}

std::string WarnOfOwnWork(const std::vector<std::string>& files) {
  constexpr size_t kMost = 10;
  if (files.empty()) return {};
  std::string text = "\n\nThis also deletes these documents, materials, walls and hold-downs of your own:";
  for (size_t i = 0; i < std::min(files.size(), kMost); ++i) text += "\n\t" + files[i];
  return files.size() > kMost ? text + Format("\n\tand %d more", static_cast<int>(files.size() - kMost)) : text;
}

}  // namespace

// Returns the names of the folders inside the folder `below`: those for all users and those of the
// current user, in one list. Links are left out.
std::vector<std::string> DataFolderList::ReadFolders(const std::vector<std::string>& below) const {
  std::set<std::string> names;
  for (const std::string& root : {allUsersRoot_, userRoot_}) {
    std::error_code error;
    const std::string path = PathOf(root, below);
    if (path.empty() || !fs::is_directory(fs::symlink_status(path, error))) continue;
    for (fs::directory_iterator entry(path, error), end; !error && entry != end; entry.increment(error)) {
      std::error_code unreadable;
      if (fs::is_directory(entry->symlink_status(unreadable))) names.insert(entry->path().filename().string());
    }
  }
  return {names.begin(), names.end()};
}

void DataFolderList::FillFolderList() {
  allUsersRoot_ = CommonDataRoot();
  userRoot_ = UserDataRoot();
  entries_.clear();
  for (const std::string& product : ReadFolders({})) {
    if (product == kResults) continue;
    for (const std::string& program : ReadFolders({product})) {
      for (const std::string& version : ReadFolders({product, program})) AddVersion({product, program, version});
    }
  }
}

void DataFolderList::AddVersion(const std::vector<std::string>& below) {
  const std::string program = below[0] == "OXR" ? below[1] : below[0] + " " + below[1];
  const std::string name = program + " Version " + below[2];
  // True if a program stores files directly in the folder of the version. Then a folder inside is a variant of the
  // program only if its name is known; users made the other folders.
  const bool inUse = !ListFiles(PathOf(userRoot_, below)).empty() || !ListFiles(PathOf(allUsersRoot_, below)).empty();
  std::vector<std::string> variants = ReadFolders(below);
  std::erase_if(variants, [&](const std::string& folder) {
    return folder == "Backup" || (inUse && !kProgramVariants.contains(folder));
  });
  if (inUse || variants.empty()) entries_.push_back({name, below});
  for (const std::string& variant : variants) entries_.push_back({name + " " + variant, With(below, variant)});
}

std::string DataFolderList::GetAllUsersFolder(size_t entry) const {
  return PathOf(allUsersRoot_, entries_.at(entry).below);
}
std::string DataFolderList::GetUserFolder(size_t entry) const {
  return PathOf(userRoot_, entries_.at(entry).below);
}

std::string DataFolderList::GetConfirmation(size_t entry, bool currentUserOnly) const {
  std::vector<std::string> folders{GetUserFolder(entry)};
  if (!currentUserOnly) folders.push_back(GetAllUsersFolder(entry));
  if (std::ranges::any_of(folders, FolderExists))
    std::erase_if(folders, [](const std::string& folder) { return !FolderExists(folder); });
  std::erase(folders, "");
  std::string text =
      Format("Are you sure you want to delete all the files in the following folder%s?", folders.size() > 1 ? "s" : "");
  std::vector<std::string> ownWork;
  for (const std::string& folder : folders) {
    text += "\n\t" + folder;
    for (const std::string& file : FindOwnWork(folder)) ownWork.push_back(file);
  }
  return text + WarnOfOwnWork(ownWork);
}

std::optional<DataFolderList::Failure> DataFolderList::RemoveDataFiles(size_t entry, bool currentUserOnly) {
  const std::vector<std::string> below = FromRoot(entries_.at(entry).below);
  std::optional<Failure> failure;
  for (const std::string& root : {userRoot_, currentUserOnly ? std::string() : allUsersRoot_}) {
    if (root.empty() || failure) continue;
    if (const int error = DeleteDirectory(root, below)) {
      failure = {error, Format("Failed to delete folder %s failed with error %d: %s",
                               PathOf(root, entries_.at(entry).below), error, strerror(error))};
    }
  }
  FillFolderList();
  return failure;
}

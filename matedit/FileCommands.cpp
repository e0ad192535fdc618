#include "matedit/CTabwrightApp.h"
#include "matedit/CTabwrightView.h"
#include "matedit/records/DBMaterialDlg.h"
#include "platform/core/AskUser.h"
#include "platform/core/File.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"
#include "platform/ui/FileDialog.h"

namespace {

std::vector<DatabaseType> FilteredTypes() {
  std::vector<DatabaseType> types{DatabaseType::Beam, DatabaseType::Joist, DatabaseType::Column, DatabaseType::Wall};
  if (IsListOffered(DatabaseType::Slab)) types.push_back(DatabaseType::Slab);
  return types;
}

// The file dialog for databases, on the kind of member that the form shows.
FileChoice DatabaseChoice(DatabaseType memberType) {
  FileChoice choice{.folder = CTabwrightApp::Get().GetLists().GetFolder()};
  const std::string extension = GetMemberTypeExtension(memberType);
  for (const DatabaseType type : FilteredTypes()) {
    if (GetMemberTypeExtension(type) == extension) choice.filter = static_cast<int>(choice.filters.size());
    choice.filters.push_back(LoadText(type == DatabaseType::Slab ? 293 : 287 + static_cast<int>(type)));
  }
  return choice;
}

std::string ReadFailure(const FileError& error, const std::string& path) {
  switch (error.cause) {
    case FileError::Cause::NotFound: return FormatNumbered(LoadText(179), path);
    case FileError::Cause::AccessDenied: return FormatNumbered(LoadText(176), path);
    case FileError::Cause::Foreign:
    case FileError::Cause::Truncated: return FormatNumbered(LoadText(177), path) + "\n\n" + error.what();
    default: return FormatNumbered(LoadText(178), path);
  }
}

bool IsDataFolder(const std::string& folder) {
  return EqualNoCase(NormalPath(folder), NormalPath(CTabwrightApp::Get().GetLists().GetFolder()));
}

}  // namespace

DatabaseType TypeFromFileName(const std::string& fileName, DatabaseType current) {
  switch (fileName.empty() ? ' ' : fileName.back()) {
    case 'b':
    case 'B': return DatabaseType::Beam;
    case 'j':
    case 'J': return DatabaseType::Joist;
    case 'c':
    case 'C': return DatabaseType::Column;
    case 'w':
    case 'W': return DatabaseType::Wall;
    case 's':
    case 'S': return GetMemberTypeExtension(current) == "oxs" ? current : DatabaseType::None;
    default: return DatabaseType::None;
  }
}

std::string GetMemberTypeExtension(DatabaseType type) {
  switch (type) {
    case DatabaseType::Beam: return "oxb";
    case DatabaseType::Joist: return "oxj";
    case DatabaseType::Column: return "oxc";
    case DatabaseType::Wall: return "oxw";
    case DatabaseType::Slab:
    case DatabaseType::WallSlab: return "oxs";
    default: return "";
  }
}

// --- opening and closing ---

bool CTabwrightView::ReadDatabase(const std::string& path, bool keepMemberType) {
  CTabwrightDoc& doc = GetDoc();
  const DatabaseType type = TypeFromFileName(path, form_.memberType);
  const bool editableBefore = doc.databaseEditable;
  try {
    doc.Read(path, keepMemberType ? form_.memberType : type);
  } catch (const FileError& error) {
    TellUser(ReadFailure(error, path));
    return false;
  }
  selectedSpecies = selectedGrade = selectedSection = -1;
  doc.ComputeEditable();
  const DBMaterial& material = doc.GetMaterial();
  ShowEditable(editableBefore);
  const bool otherKind = material.custom != form_.showsCustom || (!keepMemberType && type != form_.memberType);
  if (otherKind) {
    form_.ShowDatabaseType(material.custom);
    if (!keepMemberType) form_.ShowMemberType(type);
    form_.FillMaterialList(-1);
  }
  const bool listed = IsDataFolder(doc.folder) && form_.memberType != DatabaseType::None;
  form_.SelectMaterialRow(
      listed ? CTabwrightApp::Get().GetLists().GetMaterialRow(doc.fileName, form_.memberType, form_.showsCustom) : -1);
  form_.UpdateListHeadings(material.materialType);
  form_.FillSpeciesList(-1);
  GetFrame().ShowPrompt(!doc.IsListed() ? 64004 : doc.databaseEditable ? 150 : 151);
  ShowFileTitle();
  if (!keepMemberType) AddRecent();  // not while the user looks through the list
  return true;
}

bool CTabwrightView::OpenDatabase(bool quiet) {
  if (!AskSaveDatabase()) return false;
  const CatalogueNode* chosen = form_.GetSelectedMaterial();
  if (!IsOpen() && chosen && form_.GetList(DBDialog::Materials).GetSelCount() == 1) {
    const std::string path = JoinPath(CTabwrightApp::Get().GetLists().GetFolder(), chosen->fileName);
    if (!quiet && AskUser({FormatNumbered(LoadText(137), path), Severity::Question, Buttons::YesNo}) != Answer::Yes)
      return false;
    return ReadDatabase(path, quiet);
  }
  FileChoice choice = DatabaseChoice(form_.memberType);
  const std::string path = ChooseFileToOpen(choice, this);
  return !path.empty() && ReadDatabase(path, false);
}

void CTabwrightView::OnRecent(int id) {
  const std::vector<std::string>& files = CTabwrightApp::Get().GetRecentFiles();
  const size_t index = id - ID_FILE_RECENT;
  if (index >= files.size()) return;
  OpenFile(std::string(files[index]));  // the list changes while the file is opened
}

void CTabwrightView::OpenFile(const std::string& path) {
  if (AskSaveDatabase()) ReadDatabase(path, false);
}

void CTabwrightView::OnClose() {
  if (AskSaveDatabase()) CloseDatabase();
}

void CTabwrightView::CloseDatabase() {
  const bool editableBefore = GetDoc().databaseEditable;
  GetDoc().CloseDatabase();
  selectedSpecies = selectedGrade = selectedSection = -1;
  form_.FillSpeciesList(-1);
  ShowEditable(editableBefore);
  GetDoc().SetTitle(CTabwrightApp::Get().GetListTitle());
}

void CTabwrightView::ShowEditable(bool before) {
  const bool editable = GetDoc().databaseEditable;
  if (editable == before) {
    GetFrame().ShowDatabaseKind(!editable);
  } else {
    GetFrame().SetEditToolbar(editable);
  }
}

void CTabwrightView::ShowFileTitle() {
  GetDoc().SetTitle(GetDoc().fileName);
}

void CTabwrightView::AddRecent() {
  CTabwrightApp::Get().AddToRecentFileList(JoinPath(GetDoc().folder, GetDoc().fileName));
}

// --- questions before a database is left ---

bool CTabwrightView::AskSaveDatabase() {
  CTabwrightDoc& doc = GetDoc();
  if (!doc.databaseOpen) return true;
  const auto goOn = [&](int firstText) {
    const Missing missing = doc.CheckComplete();
    if (missing == Missing::Nothing) return true;
    const std::string text =
        FormatNumbered(LoadText(139), doc.fileName) + ": " + LoadText(firstText - 1 + static_cast<int>(missing));
    return AskUser({text, Severity::Warning, Buttons::OkCancel}) == Answer::Ok;
  };
  if (!doc.IsModified()) return goOn(58);
  const std::string& name = !doc.fileName.empty()            ? doc.fileName
                            : doc.GetMaterial().name.empty() ? LoadText(141)
                                                             : doc.GetMaterial().name;
  switch (AskUser({FormatNumbered(LoadText(61699), name), Severity::Question, Buttons::YesNoCancel})) {
    case Answer::Yes: return goOn(11) && SaveDatabase();
    case Answer::No: return true;
    default: return false;
  }
}

bool CTabwrightView::AskSaveLists() {
  CTabwrightDoc& doc = GetDoc();
  if (doc.listsChanged) {
    TellUser(LoadText(183), Severity::Information);
    WriteAllLists();
  } else if (doc.listsWritten) {
    TellUser(LoadText(184), Severity::Information);
  }
  return true;
}

void CTabwrightView::WriteAllLists() {
  CTabwrightDoc& doc = GetDoc();
  DatabaseLists& lists = CTabwrightApp::Get().GetLists();
  try {
    for (int type = 0; type <= static_cast<int>(DatabaseType::WallSlab); ++type)
      lists.WriteActiveList(static_cast<DatabaseType>(type));
    doc.listsChanged = false;
    doc.listsWritten = true;
  } catch (const SuiteError& error) {
    TellUser(LoadText(253) + "\n\n" + error.what(), Severity::Error);
  }
  if (form_.memberType != DatabaseType::None)
    form_.FillMaterialList(doc.databaseOpen ? lists.GetMaterialRow(doc.fileName, form_.memberType, form_.showsCustom)
                                            : -1);
  form_.UpdateListHeadings(doc.GetOpenMaterialType());
}

// --- saving ---

bool CTabwrightView::CanSave() const {
  return IsOpen() ? GetDoc().IsModified() : GetDoc().listsChanged;
}

bool CTabwrightView::SaveDatabase() {
  CTabwrightDoc& doc = GetDoc();
  if (!doc.databaseOpen) return AskSaveLists();
  if (doc.fileName.empty()) return SaveDatabaseAs("");
  return WriteTo(JoinPath(doc.folder, doc.fileName));
}

std::string CTabwrightView::ChooseTarget(const std::string& name) {
  FileChoice choice = DatabaseChoice(form_.memberType);
  choice.caption = LoadText(64003);
  choice.name = name;
  return ChooseFileToSave(choice, this);
}

bool CTabwrightView::SaveDatabaseAs(std::string name) {
  CTabwrightDoc& doc = GetDoc();
  DatabaseLists& lists = CTabwrightApp::Get().GetLists();
  const std::string extension = "." + GetListExtensions(form_.memberType).front();
  if (!name.empty()) {
    name = WithExtension(name, extension);
    if (!IsValidFileName(name)) {
      if (AskUser({LoadText(197), Severity::Question, Buttons::YesNo}) != Answer::Yes) return false;
      name.clear();
    }
  }
  // A name that was typed beforehand is taken as it is, but never over another file.
  std::string path = JoinPath(lists.GetFolder(), name);
  if (name.empty() || FileExists(path)) path = ChooseTarget(name);
  if (path.empty()) return false;
  DatabaseType type = TypeFromFileName(path, form_.memberType);
  if (type == DatabaseType::None) {
    path = WithExtension(path, extension);
    type = form_.memberType;
  }
  if (!SettleName(path, type)) return false;

  const DBMaterial before = doc.GetMaterial();
  doc.GetMaterial().databaseType = type;
  if (!doc.isNewDatabase && before.materialType == MaterialType::SCL && before.productCode > ProductCode::None)
    doc.GetMaterial().productCode = ProductCode::CustomSCL;
  if (!WriteTo(path)) {
    doc.GetMaterial() = before;
    return false;
  }
  doc.fileName = GetFileName(path);
  doc.folder = GetFolder(path);
  if (!IsDataFolder(doc.folder)) TellUser(LoadText(185), Severity::Information);
  if (!doc.databaseEditable) {
    doc.databaseEditable = true;
    ShowEditable(false);
  }
  EnterLists(type);
  ShowFileTitle();
  AddRecent();
  return true;
}

// Two databases of one name in the lists of the other programs could not be told apart.
bool CTabwrightView::SettleName(const std::string& path, DatabaseType type) {
  CTabwrightDoc& doc = GetDoc();
  if (!IsDataFolder(GetFolder(path))) return true;
  const CatalogueNode* clash =
      CTabwrightApp::Get().GetLists().CheckMaterialName(type, doc.GetMaterial().name, doc.fileName);
  if (!clash || EqualNoCase(clash->fileName, GetFileName(path))) return true;
  TellUser(FormatNumbered(LoadText(186), doc.GetMaterial().name, clash->fileName));
  DBMaterialDlg dialog(*this, DBMaterialDlg::Rename, type);
  if (dialog.DoModal() != IDOK) return false;
  doc.GetMaterial().name = dialog.record.name;
  return true;
}

// Puts a saved database where the form and the lists of the programs show it.
void CTabwrightView::EnterLists(DatabaseType type) {
  CTabwrightDoc& doc = GetDoc();
  DatabaseLists& lists = CTabwrightApp::Get().GetLists();
  if (type != form_.memberType) {
    form_.ShowMemberType(type);
  } else if (doc.isNewDatabase && IsDataFolder(doc.folder)) {
    lists.InsertEntry(type, doc.GetMaterial().name, doc.fileName, insertPosition_);
    doc.listsChanged = true;
  }
  lists.ScanDataFolder();
  form_.ShowDatabaseType(doc.GetMaterial().custom);
  const bool shown = IsDataFolder(doc.folder);
  form_.FillMaterialList(shown ? lists.GetMaterialRow(doc.fileName, type, form_.showsCustom) : -1);
  form_.UpdateListHeadings(doc.GetOpenMaterialType());
  doc.isNewDatabase = false;
}

// A copy belongs to the user, and may be changed.
void CTabwrightView::OnCopy() {
  CTabwrightDoc& doc = GetDoc();
  const DBMaterial original = doc.GetMaterial();
  const bool editable = doc.databaseEditable, modified = doc.IsModified();
  doc.GetMaterial().custom = true;
  doc.GetMaterial().edition = static_cast<int>(GetCustomer().edition);
  if (SaveDatabaseAs("")) return;
  doc.GetMaterial() = original;
  doc.databaseEditable = editable;
  doc.SetModifiedFlag(modified);
}

// --- a new database ---

void CTabwrightView::OnNew() {
  if (AskSaveDatabase()) CreateDatabase();
  insertPosition_ = -1;
}

void CTabwrightView::CreateDatabase() {
  CTabwrightDoc& doc = GetDoc();
  const bool custom = !CTabwrightApp::Get().IsStandardMaintenance(), otherKind = custom != form_.showsCustom;
  const DatabaseType type = form_.memberType == DatabaseType::None ? DatabaseType::Beam : form_.memberType;
  DBMaterialDlg dialog(*this, DBMaterialDlg::New, type);
  const int result = dialog.DoModal();
  if (result != IDOK && result != AddFirstSpecies) return;
  if (otherKind) {
    form_.ShowDatabaseType(custom);
    form_.FillMaterialList(-1);
  }
  const bool editableBefore = doc.databaseEditable;
  dialog.record.fileVersion = GetFileVersion(dialog.record.materialType);
  doc.Begin(dialog.record);
  selectedSpecies = selectedGrade = selectedSection = -1;
  ShowEditable(editableBefore);
  form_.UpdateListHeadings(dialog.record.materialType);
  form_.FillSpeciesList(-1);
  doc.SetTitle(FormatNumbered(LoadText(140), dialog.record.name));
  if (result == IDOK) CreateDefaultSpecies(0);
  if (const std::string file = dialog.GetGivenFileName(); !file.empty()) SaveDatabaseAs(file);
  if (result == AddFirstSpecies) {
    AddSpecies();
    if (doc.database.species.empty()) CreateDefaultSpecies(0);
  }
}

bool CTabwrightView::WriteTo(const std::string& path) {
  try {
    GetDoc().Write(path);
    GetDoc().SetModifiedFlag(false);
    return true;
  } catch (const SuiteError& error) {
    TellUser(FormatNumbered(LoadText(64002), error.what()), Severity::Error);
    return false;
  }
}

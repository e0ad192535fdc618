// Commands that save, copy and create databases.
#include "matedit/CTabwrightApp.h"
#include "matedit/CTabwrightView.h"
#include "matedit/DatabaseFiles.h"
#include "matedit/records/DBMaterialDlg.h"
#include "platform/core/AskUser.h"
#include "platform/core/Errors.h"
#include "platform/core/File.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

// False if the file is a standard database, which users can't replace.
bool MayReplaceDatabase(const std::string& path) {
  if (CTabwrightApp::Get().IsStandardMaintenance() || !FileExists(path)) return true;
  try {
    if (ReadDatabaseHeader(path).custom) return true;
  } catch (const FileError&) {
    return true;  // the file at `path` isn't a database, and the user has agreed to replace it
  }
  TellUser(FormatNumbered(LoadText(DatabaseText::StandardIsKept), GetFileName(path)));
  return false;
}

// Returns the name of the members that a file is for, like "beams".
std::string GetMembersOf(const std::string& fileName) {
  const DatabaseType type = TypeFromFileName(fileName, DatabaseType::Slab);
  if (type == DatabaseType::None) return "members";
  const std::string& fileType = LoadText(type == DatabaseType::Slab ? 293 : 287 + static_cast<int>(type));
  return ToLower(fileType.substr(0, fileType.find(" (")));
}

// Adds the extension of database files for this kind of member, unless the name already has an extension. In a
// name like "Spruce 2.5" the number isn't one.
std::string WithListExtension(const std::string& name, DatabaseType type) {
  const std::string extension = "." + GetListExtensions(type).front(), given = GetExtension(name);
  const bool isNumber = given.size() > 1 && given[1] >= '0' && given[1] <= '9';
  return isNumber ? name + extension : WithExtension(name, extension);
}

// False if a steel database can't be used for this kind of member: sections of columns have other values than those of
// beams and joists, and there are no steel studs.
bool MayBecome(const DBMaterial& material, DatabaseType type, const std::string& path) {
  const bool wasColumn = material.databaseType == DatabaseType::Column, isColumn = type == DatabaseType::Column;
  if (material.materialType != MaterialType::Steel || (wasColumn == isColumn && type != DatabaseType::Wall))
    return true;
  TellUser(FormatNumbered(LoadText(DatabaseText::OtherSteelValues), GetFileName(path)));
  return false;
}

}  // namespace

// --- saving databases ---

bool CTabwrightView::CanSave() const {
  return IsOpen() ? GetDoc().IsModified() : GetDoc().listsChanged;
}

bool CTabwrightView::SaveDatabase() {
  CTabwrightDoc& doc = GetDoc();
  if (!doc.databaseOpen) return AskSaveLists();
  if (doc.fileName.empty()) return SaveDatabaseAs("");
  const std::string path = JoinPath(doc.folder, doc.fileName);
  if (!MayReplaceFile(path, doc.fileStamp)) return false;
  const KnownPlace place(path, doc.fileStamp);
  return WriteTo(path);
}

// Lets the user choose a file to save to, and returns its path. If its name has no extension
// of a database, that for `type` is added.
std::string CTabwrightView::ChooseTarget(const std::string& name, DatabaseType type) {
  FileChoice choice = DatabaseChoice(form_.memberType);
  choice.caption = LoadText(64003);
  choice.name = name;
  for (;;) {
    const std::string path = ChooseFileToSave(choice, this);
    if (path.empty() || TypeFromFileName(path, type) != DatabaseType::None) return path;
    choice.name = WithListExtension(path, type);
    if (!FileExists(choice.name)) return choice.name;  // if the file exists, the dialog asks whether to replace it
  }
}

bool CTabwrightView::SaveDatabaseAs(std::string name) {
  CTabwrightDoc& doc = GetDoc();
  DatabaseLists& lists = CTabwrightApp::Get().GetLists();
  const DatabaseType shown = form_.memberType == DatabaseType::None ? doc.GetMaterial().databaseType : form_.memberType;
  if (!name.empty()) {
    name = WithListExtension(name, shown);
    if (!IsValidFileName(name)) {
      if (AskUser({LoadText(197), Severity::Question, Buttons::YesNo}) != Answer::Yes) return false;
      name.clear();
    }
  }
  // If the caller gives a file name, it is used without asking the user, unless such a file exists.
  std::string path = JoinPath(lists.GetFolder(), name);
  if (name.empty() || FileExists(path)) path = ChooseTarget(name, shown);
  if (path.empty()) return false;
  const DatabaseType type = TypeFromFileName(path, shown);
  const DBMaterial before = doc.GetMaterial();
  if (!MayBecome(before, type, path) || !MayReplaceDatabase(path) || !SettleName(path, type)) return false;

  doc.GetMaterial().databaseType = type;
  if (!doc.isNewDatabase && before.materialType == MaterialType::SCL && before.productCode > ProductCode::None)
    doc.GetMaterial().productCode = ProductCode::CustomSCL;
  if (!WriteTo(path)) {
    doc.GetMaterial() = before;
    return false;
  }
  const bool replaced = IsDataFolder(GetFolder(path)) && !EqualNoCase(path, JoinPath(doc.folder, doc.fileName));
  doc.fileName = GetFileName(path);
  doc.folder = GetFolder(path);
  // The lists may still contain this file with the material name of the database that was replaced.
  if (replaced && lists.ForgetOtherNames(doc.fileName, doc.GetMaterial().name)) doc.listsChanged = true;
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

// Lets the user rename a database if the lists of the other programs already have one of this
// name. Returns false if the user cancels.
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

// Adds a saved database to the form and to the lists of the other programs.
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

// Saves the database under another name. The copy belongs to the user, so it can be edited even if the original can't.
void CTabwrightView::OnCopy() {
  CTabwrightDoc& doc = GetDoc();
  const DBMaterial original = doc.GetMaterial();
  const bool editable = doc.databaseEditable, modified = doc.IsModified();
  doc.GetMaterial().custom = true;
  doc.GetMaterial().edition = static_cast<int>(GetEdition().edition);
  if (SaveDatabaseAs("")) {
    if (!LiesElsewhere())
      TellUser(FormatNumbered(LoadText(DatabaseText::CopyIsFor), doc.fileName, GetMembersOf(doc.fileName)),
               Severity::Information);
    return;
  }
  doc.GetMaterial() = original;
  doc.databaseEditable = editable;
  doc.SetModifiedFlag(modified);
}

// --- databases in other folders, as received by e-mail ---

bool CTabwrightView::LiesElsewhere() const {
  const CTabwrightDoc& doc = GetDoc();
  return doc.databaseOpen && !doc.folder.empty() && !IsDataFolder(doc.folder);
}

// Copies the open database to the data folder, where the other programs find it. Its name stays,
// since documents refer to databases by name.
void CTabwrightView::UseFromElsewhere() {
  CTabwrightDoc& doc = GetDoc();
  const std::string question =
      FormatNumbered(LoadText(DatabaseText::CopyToUse), doc.fileName, GetMembersOf(doc.fileName));
  if (AskUser({question, Severity::Question, Buttons::YesNo}) != Answer::Yes) return;
  doc.isNewDatabase = true;  // so that SaveDatabaseAs adds the database to the lists of the other programs
  if (!SaveDatabaseAs(doc.fileName) || LiesElsewhere()) {
    doc.isNewDatabase = false;
    return;
  }
  doc.ComputeEditable();
  ShowEditable(true);
  SetMaterialUse(true);
  AskSaveLists();
}

// --- new databases ---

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
  form_.SelectMaterialRow(-1);  // a new database isn't in the list until it is saved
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
    GetDoc().fileStamp = GetFileStamp(path);
    GetDoc().SetModifiedFlag(false);
    return true;
  } catch (const SuiteError& error) {
    TellUser(FormatNumbered(LoadText(64002), error.what()), Severity::Error);
    return false;
  }
}

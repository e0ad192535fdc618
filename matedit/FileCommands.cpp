#include "common/app/ui/OtherCountry.h"
#include "common/errors/OtherCountry.h"
#include "common/materials/DatabaseLimits.h"
#include "matedit/CTabwrightApp.h"
#include "matedit/CTabwrightView.h"
#include "matedit/DatabaseFiles.h"
#include "platform/core/AskUser.h"
#include "platform/core/Errors.h"
#include "platform/core/File.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

std::string ReadFailure(const FileError& error, const std::string& path) {
  switch (error.cause) {
    case FileError::Cause::NotFound: return FormatNumbered(LoadText(179), path);
    case FileError::Cause::AccessDenied: return FormatNumbered(LoadText(176), path);
    case FileError::Cause::Foreign:
    case FileError::Cause::Truncated: return FormatNumbered(LoadText(177), path) + "\n\n" + error.what();
    default: return FormatNumbered(LoadText(178), path) + "\n\n" + error.what();
  }
}

}  // namespace

// --- opening and closing databases ---

bool CTabwrightView::ReadDatabase(const std::string& path, bool keepMemberType) {
  CTabwrightDoc& doc = GetDoc();
  const DatabaseType type = TypeFromFileName(path, form_.memberType);
  const bool editableBefore = doc.databaseEditable;
  try {
    const auto read = [&] {
      doc.Read(path, keepMemberType ? form_.memberType : type);
      return true;
    };
    if (!OpenHereOrThere(path, read)) return false;
  } catch (const OtherCountryError& error) {
    TellUser(error.what());
    return false;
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
  if (!keepMemberType) AddRecent();  // not if the user selected the database in the form
  if (const std::string fault = FindValueFault(doc.database); !fault.empty())
    TellUser(Format("%s contains an impossible value. %s. No design uses this file until the value is corrected.",
                    doc.fileName, fault),
             Severity::Warning);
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
  OpenFile(std::string(files[index]));  // a copy of the name, since opening a file changes `files`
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

// --- questions before a database is closed ---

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
  // If the lists couldn't be written, their changes are lost when the window closes.
  return !doc.listsChanged || AskUser({LoadText(262), Severity::Warning, Buttons::YesNo}) == Answer::Yes;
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

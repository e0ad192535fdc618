#include <algorithm>
#include <tuple>

#include "common/materials/DerivedValues.h"
#include "common/materials/RecordFields.h"
#include "matedit/CTabwrightApp.h"
#include "matedit/CTabwrightView.h"
#include "matedit/records/DBGradeDlg.h"
#include "matedit/records/DBIJoistGradeDlg.h"
#include "matedit/records/DBMaterialDlg.h"
#include "matedit/records/DBSectionDlg.h"
#include "matedit/records/DBSpeciesDlg.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

constexpr int OtherTypeText = 64085;

bool Confirm(const std::string& text) {
  return AskUser({text, Severity::Question, Buttons::OkCancel}) == Answer::Ok;
}

// Returns the values of a grade for this section. Some grades have several sets, by size class.
const DBGrade& ValuesFor(const DatabaseGrade& grade, const DBSection& section) {
  const auto set = std::ranges::find(grade.records, static_cast<int>(section.sizeClass), &DBGrade::gradeKind);
  return set == grade.records.end() ? grade.records.front() : *set;
}

// Updates the values of sections that depend on the strengths of their grade.
void UpdateSections(DatabaseGrade& grade, MaterialType type) {
  for (DBSection& section : grade.sections) ComputeSectionProperties(section, &ValuesFor(grade, section), type);
}

// Lets the user edit a section; returns false if the user cancels. The strengths in tables 5A and 5C are for beams with
// at least four laminations, so thinner ones are refused.
bool EditSection(DBSectionDlg& dialog, const DBMaterial& material) {
  const bool needsFour = IsUSA() && material.materialType == MaterialType::Glulam && material.fileVersion == 22 &&
                         material.glulamTable == GlulamTable::TableAOrC;
  while (dialog.DoModal() == IDOK) {
    if (!needsFour || 4 * dialog.record.laminationThickness <= dialog.record.d + 0.01f) return true;
    TellUser(LoadText(282));
  }
  return false;
}

// Changes the density of a species after the database got another type of material. For I-joists the same field holds
// the modulus of the flanges, so it is cleared. A missing density is taken from the first grade.
void FitToType(DatabaseSpecies& species, MaterialType before, MaterialType type) {
  float& number = species.record.specificGravity;
  if (UsesIJoistProductData(before) || UsesIJoistProductData(type)) number = 0;
  if (number == 0 && !UsesIJoistProductData(type) && !species.grades.empty())
    number = species.grades.front().records.front().SGTop / static_cast<float>(poundsPerCubicFoot);
}

// Clears the values of a grade that a database of this format doesn't have. Size factors become 1. `before`: the former
// type of the database.
void ClearForeignValues(DatabaseGrade& grade, const DatabaseFormat& format, bool metric, MaterialType before) {
  for (DBGrade& set : grade.records) {
    // The species gets its weight from this specific gravity if the type changes once more.
    const auto gravities = std::pair(set.SGTop, set.SGSide);
    ClearInvalidFields(set, format, metric);
    std::tie(set.SGTop, set.SGSide) = gravities;
  }
  for (DBSection& section : grade.sections) {
    ClearInvalidFields(section, format, metric);
    // The fields for the size factors of visually graded lumber have other factors in glulam and composite lumber.
    if (before == MaterialType::Sawn) section.CFb = section.CFbCanada = section.CFt = section.CFc = section.CFv = 1;
  }
}

// Returns false if the user wants to keep values that a database of the new type can't have.
bool MayClearForeignValues(const MaterialDatabase& database, const DatabaseFormat& format) {
  for (const DatabaseSpecies& species : database.species)
    for (const DatabaseGrade& grade : species.grades) {
      DatabaseGrade cleared = grade;
      ClearForeignValues(cleared, format, database.material.unitSystem != 0, database.material.materialType);
      if (cleared.records != grade.records || cleared.sections != grade.sections)
        return AskUser({LoadText(OtherTypeText), Severity::Warning, Buttons::OkCancel}) == Answer::Ok;
    }
  return true;
}

// Removes the empty one of two sets of values from a new grade of lumber: only timbers have a second one.
void KeepOneSet(DatabaseGrade& grade) {
  if (grade.records.size() < 2 || std::ranges::any_of(grade.sections, IsTimber)) return;
  if (const auto empty = std::ranges::find_if(grade.records, HasNoValues); empty != grade.records.end())
    grade.records.erase(empty);
}

template <class Record>
Record& InsertAfter(std::vector<Record>& records, int& selected, Record added) {
  selected = selected < 0 ? 0 : std::min(selected + 1, static_cast<int>(records.size()));
  return *records.insert(records.begin() + selected, std::move(added));
}

// --- placeholders, which stand in a list until the user adds the first record of his own ---

bool IsPlaceholder(const DatabaseSpecies& species) {
  return species.record.name == LoadText(5);
}
bool IsPlaceholder(const DatabaseGrade& grade) {
  return grade.records.front().name == LoadText(7);
}
bool IsPlaceholder(const DBSection& section) {
  return section.b == 0 && section.d == 0;
}

// Removes placeholders from a list to which the user has just added the record `selected`.
template <class Record>
void DropPlaceholders(std::vector<Record>& records, int& selected) {
  for (int i = static_cast<int>(records.size()) - 1; i >= 0; --i) {
    if (i == selected || !IsPlaceholder(records[i])) continue;
    records.erase(records.begin() + i);
    if (i < selected) --selected;
  }
}

}  // namespace

// --- which commands are available ---

DBDialog::List CTabwrightView::GetChosenList() const {
  for (const DBDialog::List list : {DBDialog::Sections, DBDialog::Grades, DBDialog::Species})
    if (CountSelected(list) > 0) return list;
  return DBDialog::Materials;
}

bool CTabwrightView::CanView() const {
  return IsOpen() && CountSelected(DBDialog::Species) <= 1 && CountSelected(DBDialog::Grades) <= 1 &&
         CountSelected(DBDialog::Sections) <= 1;
}

bool CTabwrightView::CanAdd() const {
  if (IsOpen()) return GetDoc().databaseEditable && GetDoc().IsListed() && CanView();
  const int listed = form_.memberType == DatabaseType::None
                         ? -1
                         : static_cast<int>(CTabwrightApp::Get().GetLists().GetListed(form_.memberType).size());
  return CountSelected(DBDialog::Materials) == 1 && form_.GetSelectedMaterialRow() <= listed;
}

bool CTabwrightView::CanDelete() const {
  return IsOpen() && GetDoc().databaseEditable && GetChosenList() != DBDialog::Materials;
}

bool CTabwrightView::CanIgnore() const {
  const int materials = CountSelected(DBDialog::Materials);
  return IsOpen() ? GetChosenList() != DBDialog::Materials || materials == 1 : materials >= 1;
}

// --- adding species, grades and sections ---

void CTabwrightView::OnAdd() {
  if (CountSelected(DBDialog::Sections) == 1) return AddSection(false);
  if (CountSelected(DBDialog::Grades) == 1) return AddGrade(false);
  if (CountSelected(DBDialog::Species) == 1) return AddSpecies();
  if (const CatalogueNode* before = form_.GetSelectedMaterial()) {
    insertPosition_ = before->listPosition;
    OnNew();
  }
}

void CTabwrightView::AddSpecies() {
  DBSpeciesDlg dialog(*this, nullptr);
  const int result = dialog.DoModal();
  if (result == IDCANCEL) return;
  dialog.record.useFlags = CTabwrightApp::Get().GetActiveMask();
  int row = selectedSpecies;
  InsertAfter(GetDoc().database.species, row, DatabaseSpecies{dialog.record, {}});
  DropPlaceholders(GetDoc().database.species, row);
  Changed();
  form_.FillSpeciesList(row);
  result == AddFirstChild ? AddGrade(true) : CreateDefaultGrade(0);
}

void CTabwrightView::AddGrade(bool afterSpecies) {
  DatabaseSpecies* species = GetSelectedSpecies();
  if (!species) return;
  std::vector<DBGrade> added;
  const auto ask = [&](auto&& dialog) {
    const int result = dialog.DoModal();
    added = dialog.GetSets();
    return result;
  };
  const int result = UsesIJoistProductData(GetDoc().GetOpenMaterialType()) ? ask(DBIJoistGradeDlg(*this, nullptr))
                                                                           : ask(DBGradeDlg(*this, nullptr));
  if (result == IDCANCEL) {
    if (afterSpecies) CreateDefaultGrade(0);
    return;
  }
  for (DBGrade& set : added) set.useFlags = CTabwrightApp::Get().GetActiveMask();
  int row = selectedGrade;
  InsertAfter(species->grades, row, DatabaseGrade{std::move(added), {}});
  DropPlaceholders(species->grades, row);
  Changed();
  form_.FillGradeList(row);
  result == AddFirstChild ? AddSection(true) : CreateDefaultSection(0);
}

void CTabwrightView::AddSection(bool afterGrade) {
  DBSectionDlg dialog(*this, nullptr);
  if (!EditSection(dialog, GetDoc().GetMaterial())) {
    if (afterGrade) CreateDefaultSection(0);
    return;
  }
  dialog.record.useFlags = CTabwrightApp::Get().GetActiveMask();
  InsertSection(dialog.record);
}

void CTabwrightView::InsertSection(const DBSection& section) {
  DatabaseGrade* grade = GetSelectedGrade();
  if (!grade) return;
  if (!IsTimber(section)) KeepOneSet(*grade);
  const size_t place = FindSectionPosition(grade->sections, section);
  DBSection& added = *grade->sections.insert(grade->sections.begin() + place, section);
  ComputeSectionProperties(added, &ValuesFor(*grade, added), GetDoc().GetOpenMaterialType());
  int row = static_cast<int>(place);
  DropPlaceholders(grade->sections, row);
  Changed();
  form_.FillSectionList(row);
}

// --- default species, grades and sections, so that no list is empty ---

void CTabwrightView::CreateDefaultSpecies(int row) {
  DatabaseSpecies species;
  species.record.name = LoadText(5);
  species.record.useFlags = CTabwrightApp::Get().GetActiveMask();
  auto& all = GetDoc().database.species;
  all.insert(all.begin(), species);
  selectedSpecies = 0;
  form_.FillSpeciesList(std::max(row, 0));
  CreateDefaultGrade(-1);
}

void CTabwrightView::CreateDefaultGrade(int row) {
  DatabaseSpecies* species = GetSelectedSpecies();
  if (!species) return;
  DBGrade record = NewGrade(GetDoc().GetOpenMaterialType());
  record.name = LoadText(7);
  record.useFlags = CTabwrightApp::Get().GetActiveMask();
  DBSection section;
  section.sizeClass = SizeClass::PostsAndTimbers;
  section.useFlags = record.useFlags;
  species->grades.insert(species->grades.begin(), DatabaseGrade{{record}, {section}});
  form_.FillGradeList(row);
}

void CTabwrightView::CreateDefaultSection(int row) {
  DatabaseGrade* grade = GetSelectedGrade();
  if (!grade) return;
  DBSection section;
  section.sizeClass = SizeClass::PostsAndTimbers;
  section.useFlags = CTabwrightApp::Get().GetActiveMask();
  grade->sections.insert(grade->sections.begin(), section);
  form_.FillSectionList(row);
}

// --- deleting species, grades and sections ---

// Deletes the selected rows of a list, after asking the user. Returns false if the user wants to keep them.
template <class Record>
bool CTabwrightView::DeleteRows(std::vector<Record>& records, DBDialog::List list, int oneText, int severalText) {
  std::vector<int> rows = form_.GetList(list).GetSelItems();
  const int count = static_cast<int>(rows.size());
  if (!Confirm(count == 1 ? LoadText(oneText) : FormatNumbered(LoadText(severalText), count))) return false;
  std::ranges::sort(rows, std::greater());
  for (const int row : rows)
    if (row < static_cast<int>(records.size())) records.erase(records.begin() + row);
  Changed();
  return true;
}

void CTabwrightView::OnDelete() {
  const DBDialog::List list = GetChosenList();
  const std::vector<int> rows = form_.GetList(list).GetSelItems();
  // Returns the row to select after a deletion: the one that follows a single deleted row, otherwise none.
  const auto next = [&](size_t left) {
    return rows.size() > 1 ? -1 : std::min(rows.front(), static_cast<int>(left) - 1);
  };
  if (list == DBDialog::Sections) {
    DatabaseGrade* grade = GetSelectedGrade();
    if (!grade || !DeleteRows(grade->sections, list, 50, 52)) return;
    grade->sections.empty() ? CreateDefaultSection(0) : form_.FillSectionList(next(grade->sections.size()));
  } else if (list == DBDialog::Grades) {
    DatabaseSpecies* species = GetSelectedSpecies();
    if (!species || !DeleteRows(species->grades, list, 55, 54)) return;
    species->grades.empty() ? CreateDefaultGrade(0) : form_.FillGradeList(next(species->grades.size()));
  } else if (list == DBDialog::Species) {
    auto& species = GetDoc().database.species;
    if (!DeleteRows(species, list, 56, 57)) return;
    species.empty() ? CreateDefaultSpecies(0) : form_.FillSpeciesList(next(species.size()));
  }
}

// --- changing and showing records ---

void CTabwrightView::OnModify() {
  switch (GetChosenList()) {
    case DBDialog::Sections: return ModifySection();
    case DBDialog::Grades: return ModifyGrade();
    case DBDialog::Species: return ModifySpecies();
    default: return ModifyMaterial();
  }
}

void CTabwrightView::OnView() {
  switch (GetChosenList()) {
    case DBDialog::Sections:
      if (const DBSection* section = GetSelectedSection()) DBSectionDlg(*this, section).DoModal();
      break;
    case DBDialog::Grades:
      if (const DatabaseGrade* grade = GetSelectedGrade())
        UsesIJoistProductData(GetDoc().GetOpenMaterialType()) ? DBIJoistGradeDlg(*this, grade).DoModal()
                                                              : DBGradeDlg(*this, grade).DoModal();
      break;
    case DBDialog::Species:
      if (const DatabaseSpecies* species = GetSelectedSpecies()) DBSpeciesDlg(*this, species).DoModal();
      break;
    default: DBMaterialDlg(*this, DBMaterialDlg::Modify, GetDoc().GetMaterial().databaseType).DoModal();
  }
}

void CTabwrightView::ModifySpecies() {
  DatabaseSpecies* species = GetSelectedSpecies();
  if (!species) return;
  DBSpeciesDlg dialog(*this, species);
  if (dialog.DoModal() != IDOK || dialog.record == species->record) return;
  species->record = dialog.record;
  Changed();
  form_.FillSpeciesList(selectedSpecies);
}

void CTabwrightView::ModifyGrade() {
  DatabaseGrade* grade = GetSelectedGrade();
  if (!grade) return;
  const MaterialType type = GetDoc().GetOpenMaterialType();
  const std::vector<DBGrade> before = grade->records;
  if (UsesIJoistProductData(type)) {
    if (DBIJoistGradeDlg dialog(*this, grade); dialog.DoModal() == IDOK) grade->records.front() = dialog.record;
    for (DBGrade& set : grade->records) set.name = grade->records.front().name;
  } else if (DBGradeDlg dialog(*this, grade); dialog.DoModal() == IDOK) {
    grade->records = dialog.GetSets();
  }
  if (grade->records == before) return;
  const auto sameResistance = [](const DBGrade& a, const DBGrade& b) {
    return a.Fb == b.Fb && a.Fv == b.Fv && a.E == b.E;
  };
  if (!std::ranges::equal(grade->records, before, sameResistance)) UpdateSections(*grade, type);
  Changed();
  form_.FillGradeList(selectedGrade);
}

void CTabwrightView::ModifySection() {
  DBSection* section = GetSelectedSection();
  DatabaseGrade* grade = GetSelectedGrade();
  if (!section || !grade) return;
  const DBMaterial& material = GetDoc().GetMaterial();
  DBSectionDlg dialog(*this, section);
  if (!EditSection(dialog, material) || dialog.record == *section) return;
  const DBSection changed = dialog.record;
  // If its size has changed, the section moves to its new place in the list, which is sorted by size.
  if (dialog.IsMoved()) {
    grade->sections.erase(grade->sections.begin() + selectedSection);
    return InsertSection(changed);
  }
  *section = changed;
  ComputeSectionProperties(*section, &ValuesFor(*grade, *section), material.materialType);
  Changed();
  form_.FillSectionList(selectedSection);
}

void CTabwrightView::ModifyMaterial() {
  CTabwrightDoc& doc = GetDoc();
  if (!IsOpen()) return OnNew();
  DBMaterialDlg dialog(*this, DBMaterialDlg::Modify, doc.GetMaterial().databaseType);
  if (dialog.DoModal() != IDOK || dialog.record == doc.GetMaterial()) return;
  const bool renamed = dialog.record.name != doc.GetMaterial().name;
  // Another type of material needs another version of the file format, and so may another table of glulam
  // values. Otherwise the file keeps its version.
  const MaterialType type = dialog.record.materialType;
  const bool otherType = type != doc.GetOpenMaterialType();
  if (otherType || dialog.record.glulamTable != doc.GetMaterial().glulamTable)
    dialog.record.fileVersion = GetFileVersion(type);
  if (otherType) {
    const MaterialType before = doc.GetOpenMaterialType();
    const DatabaseFormat format = MaterialDatabase{dialog.record, {}}.GetFormat();
    if (!MayClearForeignValues(doc.database, format)) return;
    for (DatabaseSpecies& species : doc.database.species) {
      FitToType(species, before, type);
      for (DatabaseGrade& grade : species.grades) {
        ClearForeignValues(grade, format, doc.GetMaterial().unitSystem != 0, before);
        UpdateSections(grade, type);
      }
    }
  }
  doc.GetMaterial() = dialog.record;
  Changed();
  form_.UpdateListHeadings(doc.GetOpenMaterialType());
  if (renamed && form_.GetSelectedMaterial()) RenameMaterial();
}

// Saves the database under its new material name, and changes the name in the lists that the other programs read.
void CTabwrightView::RenameMaterial() {
  CTabwrightDoc& doc = GetDoc();
  if (!SaveDatabase()) return;
  const bool listed = CTabwrightApp::Get().GetLists().RenameMaterial(doc.fileName, doc.GetMaterial().name);
  form_.FillMaterialList(form_.GetSelectedMaterialRow());
  if (!listed) return;
  doc.listsChanged = true;
  AskSaveLists();
}

// --- databases and records that the other programs use ---

void CTabwrightView::SetUse(bool use) {
  const DBDialog::List list = GetChosenList();
  if (list == DBDialog::Materials) return SetMaterialUse(use);
  const int mask = CTabwrightApp::Get().GetActiveMask();
  const auto mark = [&](int& flags) { flags = use ? flags | mask : flags & ~mask; };
  DatabaseSpecies* species = GetSelectedSpecies();
  DatabaseGrade* grade = GetSelectedGrade();
  const std::vector<int> rows = form_.GetList(list).GetSelItems();
  for (const int row : rows) {
    if (list == DBDialog::Sections && grade) mark(grade->sections.at(row).useFlags);
    if (list == DBDialog::Species) mark(GetDoc().database.species.at(row).record.useFlags);
    if (list == DBDialog::Grades && species)
      for (DBGrade& set : species->grades.at(row).records) mark(set.useFlags);
    form_.SetUsedMark(list, row, use);
  }
  Changed();
  const int row = rows.size() == 1 ? rows.front() : -1;
  form_.GetList(list).SetCurSel(row);
  if (list == DBDialog::Species) form_.FillGradeList(-1);
  if (list == DBDialog::Grades) form_.FillSectionList(-1);
}

void CTabwrightView::SetMaterialUse(bool use) {
  DatabaseLists& lists = CTabwrightApp::Get().GetLists();
  const std::vector<int> rows = form_.GetList(DBDialog::Materials).GetSelItems();
  for (const int row : rows) {
    CatalogueNode& node = form_.GetMaterialAt(row);
    if (use && !node.active && lists.CheckMaterialName(form_.memberType, node.material.name, node.fileName)) {
      TellUser(FormatNumbered(LoadText(187), node.material.name, node.fileName));
      continue;
    }
    node.active = use;
    form_.SetUsedMark(DBDialog::Materials, row, use);
  }
  GetDoc().listsChanged = true;
}

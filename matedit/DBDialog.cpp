#include "matedit/DBDialog.h"

#include <algorithm>

#include "common/base/SetRevert.h"
#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionTable.h"
#include "common/edition/EditionTraits.h"
#include "common/materials/DatabaseFormat.h"
#include "common/units/QuantityText.h"
#include "matedit/CMainFrame.h"
#include "matedit/CTabwrightApp.h"
#include "matedit/CTabwrightDoc.h"
#include "matedit/CTabwrightView.h"
#include "platform/core/Folders.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

constexpr int databaseTypeCombo = 252, memberTypeCombo = 244;
constexpr int speciesCaption = 282, gradesCaption = 283, memberTypeCaption = 245;

// The kinds of members in the order of the combo box, with their texts.
constexpr std::pair<DatabaseType, int> memberTypes[] = {
    {DatabaseType::Beam, 287}, {DatabaseType::Joist, 288},    {DatabaseType::Column, 289},
    {DatabaseType::Wall, 290}, {DatabaseType::NailMain, 291}, {DatabaseType::NailWoodSide, 292},
    {DatabaseType::Slab, 293}, {DatabaseType::WallSlab, 294}, {DatabaseType::Shearwall, 318}};

// Texts that say what the user can do with the selected rows of a list.
struct SelectionPrompts {
  int one, oneReadOnly, several, severalReadOnly;

  int Choose(bool areSeveral, bool editable) const {
    if (areSeveral) return editable ? several : severalReadOnly;
    return editable ? one : oneReadOnly;
  }
};
constexpr SelectionPrompts SpeciesPrompts{121, 122, 123, 124}, GradePrompts{125, 126, 127, 128},
    SectionPrompts{129, 130, 131, 132};

const SelectionPrompts& FindPrompts(int list) {
  if (list == DBDialog::Species) return SpeciesPrompts;
  return list == DBDialog::Grades ? GradePrompts : SectionPrompts;
}

int ChooseMaterialPrompt(const CTabwrightDoc& document, bool areSeveral) {
  enum { Several = 142, Modify = 143, View = 144, Open = 145, SteelColumns = 64004 };
  if (areSeveral) return Several;
  if (!document.databaseOpen) return Open;
  if (!document.IsListed()) return SteelColumns;
  return document.databaseEditable ? Modify : View;
}

std::string SizeText(const DBSection& section, MaterialType type) {
  if (IsMetric()) {
    const bool steel = type == MaterialType::Steel;
    return Format("%.0f x %.0f", steel ? section.d : section.b, steel ? section.nominalMass : section.d);
  }
  const SetRevert stored(StoredUnitSystem, Imperial);
  const SetRevert formats(Formats, Formats);
  Formats.ShowZeroAsText = true;
  Formats.ZeroTextId = 10;
  const NumberStyle style{.length = 1, .precision = 1, .fractions = FRACTION_FORMAT::Fractions, .denominator = 16};
  return FormatLength(section.nominalB, style) + " x " + FormatLength(section.nominalD, style);
}

}  // namespace

DBDialog::DBDialog(CTabwrightView& view)
    : CDialog(101),
      memberType(static_cast<DatabaseType>(GetEdition().initialMemberType)),
      showsCustom(GetEdition().initialDatabaseType != 0),
      view_(view) {
  On(databaseTypeCombo, Notify::Selected, &DBDialog::OnDatabaseType);
  On(memberTypeCombo, Notify::Selected, &DBDialog::OnMemberType);
  On(memberTypeCombo, Notify::FocusGained, [this] { GetFrame().ShowPrompt(147); });
  On(Materials, Notify::Selected, &DBDialog::OnMaterialSelected);
  On(Species, Notify::Selected, &DBDialog::OnSpeciesSelected);
  On(Grades, Notify::Selected, &DBDialog::OnGradeSelected);
  On(Sections, Notify::Selected, &DBDialog::OnSectionSelected);
  for (const List list : {Materials, Species, Grades, Sections}) {
    // Commands apply to the last of the four lists that has a selection. So a click in one list clears
    // the selections in the lists to its right.
    On(list, Notify::Clicked, [this, list] { LeaveListsBelow(list); });
    On(list, Notify::FocusGained, [this, list] {
      LeaveListsBelow(list);
      ShowSelectionPrompt(list);
    });
    On(list, Notify::DoubleClicked, [this, list] {
      if (GetList(list).GetSelCount() == 1) view_.OnListDoubleClick(list == Materials);
    });
  }
  for (const int control : {memberTypeCombo, int(Materials), int(Species), int(Grades), int(Sections)})
    On(control, Notify::FocusLost, [this] { GetFrame().ShowPrompt(0); });
}

CTabwrightDoc& DBDialog::GetDoc() const {
  return view_.GetDoc();
}
CMainFrame& DBDialog::GetFrame() const {
  return view_.GetFrame();
}

bool DBDialog::OnInitDialog() {
  auto& members = Control<CComboBox>(memberTypeCombo);
  for (const auto& [type, text] : memberTypes)
    if (IsListOffered(type)) members.AddString(LoadText(text), static_cast<int>(type));
  ShowMemberType(memberType);
  ShowDatabaseType(showsCustom);
  FillMaterialList(-1);
  return true;
}

void DBDialog::ShowMemberType(DatabaseType type) {
  memberType = type;
  auto& members = Control<CComboBox>(memberTypeCombo);
  int entry = members.GetCount() - 1;
  while (entry >= 0 && members.GetItemData(entry) != static_cast<int>(type)) --entry;
  members.SetCurSel(entry);
}

std::string DBDialog::GetMemberTypeName(DatabaseType type) {
  const auto found = std::ranges::find(memberTypes, type, &std::pair<DatabaseType, int>::first);
  if (found == std::end(memberTypes)) return {};
  const std::string& text = LoadText(found->second);
  const size_t bracket = text.find(" (");
  return bracket == std::string::npos ? "" : text.substr(0, bracket);
}

void DBDialog::ShowDatabaseType(bool custom) {
  showsCustom = custom;
  Control<CComboBox>(databaseTypeCombo).SetCurSel(custom);
}

// --- the lists of databases, species, grades and sections ---

void DBDialog::SetUsedMark(List list, int row, bool used) {
  GetList(list).SetItemIcon(row, FindResource(used ? "tabwright/icons/used.svg" : "tabwright/icons/ignored.svg"));
}

void DBDialog::FillMaterialList(int row) {
  CListCtrl& list = GetList(Materials);
  list.ResetContent();
  if (memberType != DatabaseType::None) {
    DatabaseLists& lists = CTabwrightApp::Get().GetLists();
    for (const int index : lists.GetRows(memberType, showsCustom)) {
      const CatalogueNode& node = lists.GetCatalogue(memberType)[index];
      const std::string name = node.material.name + (node.readOnly ? LoadText(11106) : "");
      SetUsedMark(Materials, list.AddRow({name, node.fileName}, index), node.active);
    }
  }
  SelectMaterialRow(row);
  if (row < 0) UpdateListHeadings(MaterialType::None);
}

void DBDialog::SelectMaterialRow(int row) {
  CListCtrl& list = GetList(Materials);
  selectedMaterialRow_ = row < list.GetCount() ? row : -1;
  list.SetCurSel(selectedMaterialRow_);
  if (selectedMaterialRow_ >= 0) list.EnsureVisible(selectedMaterialRow_);
}

CatalogueNode& DBDialog::GetMaterialAt(int row) const {
  return CTabwrightApp::Get().GetLists().GetCatalogue(memberType).at(GetList(Materials).GetItemData(row));
}
CatalogueNode* DBDialog::GetSelectedMaterial() const {
  return selectedMaterialRow_ < 0 ? nullptr : &GetMaterialAt(selectedMaterialRow_);
}

void DBDialog::AddMember(const std::string& name, List list, int useFlags) {
  SetUsedMark(list, GetList(list).AddString(name), useFlags & CTabwrightApp::Get().GetActiveMask());
}

void DBDialog::SelectOrForget(List list, int row, int& selected, void (DBDialog::*handler)()) {
  selected = -1;
  if (row < 0 || row >= GetList(list).GetCount()) return;
  GetList(list).SetCurSel(row);
  GetList(list).EnsureVisible(row);
  (this->*handler)();
}

void DBDialog::FillSpeciesList(int row) {
  for (const List list : {Species, Grades, Sections}) GetList(list).ResetContent();
  view_.selectedGrade = view_.selectedSection = -1;
  if (GetDoc().IsListed())
    for (const DatabaseSpecies& species : GetDoc().database.species)
      AddMember(species.record.name, Species, species.record.useFlags);
  SelectOrForget(Species, row, view_.selectedSpecies, &DBDialog::OnSpeciesSelected);
}

void DBDialog::FillGradeList(int row) {
  for (const List list : {Grades, Sections}) GetList(list).ResetContent();
  view_.selectedSection = -1;
  const DatabaseSpecies* species = view_.GetSelectedSpecies();
  if (species && GetList(Species).GetSelCount() == 1 && view_.IsUsed(species->record.useFlags))
    for (const DatabaseGrade& grade : species->grades) {
      const DBGrade& record = grade.records.front();
      const bool unnamed = GetDoc().GetMaterial().fileVersion == 30 && EqualNoCase(record.name, "N/A");
      AddMember(unnamed ? species->record.name : record.name, Grades, record.useFlags);
    }
  SelectOrForget(Grades, row, view_.selectedGrade, &DBDialog::OnGradeSelected);
}

void DBDialog::FillSectionList(int row) {
  GetList(Sections).ResetContent();
  const DatabaseGrade* grade = view_.GetSelectedGrade();
  if (grade && GetList(Grades).GetSelCount() == 1 && view_.IsUsed(grade->records.front().useFlags))
    for (const DBSection& section : grade->sections)
      AddMember(SizeText(section, GetDoc().GetOpenMaterialType()), Sections, section.useFlags);
  SelectOrForget(Sections, row, view_.selectedSection, &DBDialog::OnSectionSelected);
}

void DBDialog::UpdateListHeadings(MaterialType type) {
  const bool productsAndOptions = EditionHas(EditionTrait::JoistProductsAndOptions),
             applications = EditionHas(EditionTrait::Applications);
  // The standard edition lists I-joists together with all other materials, and
  // only I-joists have series instead of grades.
  const bool series = IsStandardEdition() ? type == MaterialType::IJoist : UsesIJoistProductData(MaterialType::None);
  int species = 236, grades = 271;
  if (series && UsesIJoistProductData(type)) {
    species = productsAndOptions ? 271 : 233;
  } else if (type == MaterialType::Glulam && EditionHas(EditionTrait::OwnGlulam) && showsCustom) {
    species = 234;
  }
  if (type == MaterialType::Glulam) {
    grades = 232;
  } else if (!series) {
    grades = 234;
  } else if (productsAndOptions) {
    grades = applications ? 272 : 64030;
  }
  SetDlgItemText(speciesCaption, LoadText(species));
  SetDlgItemText(gradesCaption, LoadText(grades));
  if (applications) SetDlgItemText(memberTypeCaption, "Application");
}

// --- selections of the user ---

bool DBDialog::LeaveDatabase() {
  if (!view_.AskSaveDatabase()) {
    GetFrame().ShowPrompt(146);
    return false;
  }
  const bool wasOpen = GetDoc().databaseOpen;
  if (wasOpen) view_.CloseDatabase();
  GetFrame().ShowPrompt(wasOpen ? 149 : 148);
  return true;
}

void DBDialog::OnDatabaseType() {
  const bool custom = Control<CComboBox>(databaseTypeCombo).GetCurSel() == 1;
  if (!LeaveDatabase()) return ShowDatabaseType(showsCustom);
  ShowDatabaseType(custom);  // LeaveDatabase may have saved a database of the other type and shown that type
  FillMaterialList(-1);
  GetFrame().ShowDatabaseKind(!showsCustom);
}

void DBDialog::OnMemberType() {
  const auto& members = Control<CComboBox>(memberTypeCombo);
  const auto chosen = static_cast<DatabaseType>(members.GetItemData(members.GetCurSel()));
  if (!LeaveDatabase()) return ShowMemberType(memberType);
  ShowMemberType(chosen);
  FillMaterialList(-1);
  GetFrame().ShowDatabaseKind(!showsCustom);
}

void DBDialog::OnMaterialSelected() {
  CListCtrl& list = GetList(Materials);
  const std::vector<int> chosen = list.GetSelItems();
  int row = chosen.size() == 1 ? chosen[0] : -1;
  if (row >= 0 && row == selectedMaterialRow_) {
    if (GetDoc().databaseOpen) FillSpeciesList(-1);
    return;
  }
  if (GetDoc().databaseOpen) {
    const std::string file = row < 0 ? "" : GetMaterialAt(row).fileName;
    if (!view_.AskSaveDatabase()) return list.SetCurSel(selectedMaterialRow_);
    view_.CloseDatabase();
    // AskSaveDatabase may have added a database to this list, so the row of the chosen one is looked up again.
    if (row >= 0) {
      row = CTabwrightApp::Get().GetLists().GetMaterialRow(file, memberType, showsCustom);
      list.SetCurSel(row);
    }
  }
  if (row >= 0) {
    selectedMaterialRow_ = row;
    const DBMaterial& material = GetSelectedMaterial()->material;
    GetFrame().ShowDatabaseKind(!material.custom);
    UpdateListHeadings(material.materialType);
    view_.OpenDatabase(true);
  } else {
    selectedMaterialRow_ = -1;
    GetFrame().ShowDatabaseKind(!showsCustom);
    UpdateListHeadings(MaterialType::None);
  }
  ShowSelectionPrompt(Materials);
}

void DBDialog::OnSpeciesSelected() {
  const std::vector<int> chosen = GetList(Species).GetSelItems();
  if (chosen.size() == 1) view_.selectedSpecies = chosen[0];
  FillGradeList(-1);
  ShowSelectionPrompt(Species);
}

void DBDialog::OnGradeSelected() {
  const std::vector<int> chosen = GetList(Grades).GetSelItems();
  if (chosen.size() == 1) view_.selectedGrade = chosen[0];
  FillSectionList(-1);
  ShowSelectionPrompt(Grades);
}

void DBDialog::OnSectionSelected() {
  const std::vector<int> chosen = GetList(Sections).GetSelItems();
  if (chosen.size() == 1) view_.selectedSection = chosen[0];
  ShowSelectionPrompt(Sections);
}

void DBDialog::LeaveListsBelow(List list) {
  if (list == Materials && GetList(Species).GetSelCount() > 0) FillSpeciesList(-1);
  if (list == Species && GetList(Grades).GetSelCount() > 0) FillGradeList(-1);
  if (list == Grades && GetList(Sections).GetSelCount() > 0) FillSectionList(-1);
}

void DBDialog::ShowSelectionPrompt(int list) {
  const int count = GetList(List(list)).GetSelCount();
  if (count == 0) return;
  GetFrame().ShowPrompt(list == Materials ? ChooseMaterialPrompt(GetDoc(), count > 1)
                                          : FindPrompts(list).Choose(count > 1, GetDoc().databaseEditable));
}

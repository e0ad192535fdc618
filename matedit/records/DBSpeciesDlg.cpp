#include "matedit/records/DBSpeciesDlg.h"

#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionTraits.h"
#include "common/materials/DatabaseFormat.h"
#include "common/materials/DerivedValues.h"
#include "common/materials/RecordFields.h"
#include "common/units/Units.h"
#include "matedit/records/DisplayRounding.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

constexpr int nameEdit = 108, nameLabel = 145, densityEdit = 147, densityLabel = 146, densityUnit = 241,
              groupCombo = 305, groupLabel = 149;

// Numbers of hints in the status bar: each says what to enter for an unknown species, in the unit of the field.
constexpr int WeightPrompt = 64080, GravityPrompt = 64081, FlangeModulusPrompt = 64082;

struct GroupList {
  int caption;
  std::vector<std::pair<int, const char*>> entries;  // species groups: the stored code, and the name
};

GroupList GroupsOf(MaterialType type) {
  if (type == MaterialType::SCL) return {64022, {{0, "LVL - DF/SP"}, {1, "LVL - SPF"}, {2, "PSL"}, {3, "LSL"}}};
  if (type == MaterialType::IJoist) return {64023, {{0, "D.Fir-L"}, {2, "Spruce-Pine-Fir"}}};
  if (IsUSA()) return {64021, {{0, "Western"}, {1, "Southern Pine"}, {2, "Hardwood"}}};
  return {64021, {{0, "D.Fir-L"}, {1, "Hem-Fir"}, {2, "Spruce-Pine-Fir"}, {3, "Northern"}}};
}

}  // namespace

DBSpeciesDlg::DBSpeciesDlg(CTabwrightView& view, const DatabaseSpecies* species)
    : RecordDialog(111, view, !species, {80, 82, 70}),
      record(species ? species->record : DBSpecies()),
      source_(species),
      type_(view.GetDoc().GetOpenMaterialType()),
      version_(view.GetDoc().GetMaterial().fileVersion) {
  SetFieldPrompt(densityEdit, GetDensity().prompt);
  SetFieldPrompt(nameEdit, IsEditable() ? 69 : 68);
  On(AddFirstChild, Notify::Clicked, [this] { CloseWith(AddFirstChild); });
  if (!species && HasLetterGroup()) {
    record.speciesGroup = suggestedGroup_;
    On(nameEdit, Notify::Changed, &DBSpeciesDlg::SuggestGroup);
  }
  if (species && IsCanada() && HasGroup()) record.speciesGroup = GetSpeciesGroupByGravity(record, "", type_, nullptr);
  if (HasDensity())
    density_ = shownDensity_ = RoundForDisplay(record.specificGravity * GetDensity().scale, GetDensity().decimals);
}

DBSpeciesDlg::Density DBSpeciesDlg::GetDensity() const {
  if (UsesIJoistProductData(type_)) {
    // The range is for the modulus of the flanges in MPa. No wood is outside it.
    if (IsMetric()) return {1, Tens, {100, 1e5}, 261, 230, FlangeModulusPrompt};
    return {ImperialPerMetric(ValueKind::Stress) / 1e6, 3, {0.01, 5000}, 261, 231, FlangeModulusPrompt};
  }
  if (IsCanada()) return {1e6, 3, {1, 10}, 25, 64020, 67};
  const bool product = type_ == MaterialType::SCL || type_ == MaterialType::IJoist || type_ == MaterialType::OtherJoist;
  if (product) return {poundsPerCubicFoot, 3, {10, 100}, 25, 152, WeightPrompt};
  if (type_ == MaterialType::CLT) return {poundsPerCubicFoot, 3, {0.2, 100}, 25, 152, WeightPrompt};
  return {poundsPerCubicFoot, 3, {0.2, 2}, 0, 0, GravityPrompt};
}

// False for US glulam and machine-graded lumber, whose grades have the specific gravity.
bool DBSpeciesDlg::HasDensity() const {
  if (version_ == 22 || (IsUSA() && type_ == MaterialType::MSR && version_ == 21)) return false;
  if (UsesIJoistProductData(type_)) return !GetEdition().flangeModulusByGrade && !GetEdition().listsExteriorBearing;
  return type_ != MaterialType::Steel;
}

// True if the species group follows from the first letter of the name, as in old Canadian files.
bool DBSpeciesDlg::HasLetterGroup() const {
  return IsCanada() && HasGroup() && type_ != MaterialType::SCL && type_ != MaterialType::IJoist;
}

bool DBSpeciesDlg::HasGroup() const {
  if (type_ == MaterialType::CLT || type_ == MaterialType::Steel) return false;
  return IsCanada() || type_ != MaterialType::OtherJoist;
}

void DBSpeciesDlg::FillGroups() {
  const GroupList groups = GroupsOf(type_);
  SetDlgItemText(groupLabel, LoadText(groups.caption));
  auto& combo = Control<CComboBox>(groupCombo);
  combo.ResetContent();
  for (const auto& [code, name] : groups.entries) combo.AddString(name, code);
}

void DBSpeciesDlg::SelectGroup(int code) {
  auto& combo = Control<CComboBox>(groupCombo);
  int entry = combo.GetCount() - 1;
  while (entry >= 0 && combo.GetItemData(entry) != code) --entry;
  combo.SetCurSel(entry);
}

// Changes the group to the one that the name suggests, unless the user has chosen another.
void DBSpeciesDlg::SuggestGroup() {
  const auto& combo = Control<CComboBox>(groupCombo);
  if (combo.GetCurSel() < 0 || combo.GetItemData(combo.GetCurSel()) != suggestedGroup_) return;
  suggestedGroup_ = GetSpeciesGroupByGravity({}, Trim(GetDlgItemText(nameEdit)), type_, nullptr);
  SelectGroup(suggestedGroup_);
}

bool DBSpeciesDlg::OnInitDialog() {
  const bool product = UsesIJoistProductData(type_);
  const bool productNames = product && !EditionHas(EditionTrait::JoistProductsAndOptions);
  FillGroups();
  CDialog::OnInitDialog();
  if (productNames) SetDlgItemText(nameLabel, LoadText(64024));
  const Density density = GetDensity();
  if (density.caption) SetDlgItemText(densityLabel, LoadText(density.caption));
  SetDlgItemText(densityUnit, density.unit ? LoadText(density.unit) : "");
  ShowDlgItem(densityEdit, HasDensity());
  ShowDlgItem(groupCombo, HasGroup());
  PrepareWindow(productNames ? Titles{319, 320, 321} : Titles{5, 6, 61});
  return IsEditable();
}

void DBSpeciesDlg::DoDataExchange(CDataExchange& exchange) {
  exchange.Text(nameEdit, record.name, 15);
  if (HasDensity()) {
    float number = static_cast<float>(density_);
    ExchangeNumber(exchange, densityEdit, number, GetDensity().range, GetDensity().decimals);
    if (number != static_cast<float>(density_)) density_ = number;
    // If the user hasn't changed the value, it keeps its hidden digits.
    if (exchange.saving && density_ != shownDensity_)
      record.specificGravity = static_cast<float>(density_ / GetDensity().scale);
  }
  if (HasGroup()) {
    auto& combo = Control<CComboBox>(groupCombo);
    if (exchange.saving) {
      if (combo.GetCurSel() >= 0) record.speciesGroup = static_cast<int>(combo.GetItemData(combo.GetCurSel()));
    } else {
      // I-joists have two groups, one for flanges of D.Fir-L and one for all other flanges.
      SelectGroup(type_ == MaterialType::IJoist && record.speciesGroup > 0 ? 2 : record.speciesGroup);
    }
  }
  if (!exchange.saving) return;
  record.name = Trim(record.name);
  if (HasLetterGroup() && GetSpeciesGroupByGravity(record, "", type_, nullptr) != record.speciesGroup)
    record.speciesGroup = ChosenDouglasFir;
}

bool DBSpeciesDlg::Validate() {
  std::vector<std::string> others;
  for (const DatabaseSpecies& species : view_.GetDoc().database.species)
    if (&species != source_) others.push_back(species.record.name);
  return CheckName(nameEdit, others, 35, 5, 165) && UpdateData(true);
}

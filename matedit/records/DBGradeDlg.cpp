#include "matedit/records/DBGradeDlg.h"

#include "common/edition/EditionTraits.h"
#include "common/materials/WLMaterialData.h"
#include "common/units/QuantityText.h"
#include "matedit/records/DBSectionDlg.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

using enum Fact;

constexpr int nameEdit = 173, nameLabel = 172, topGravity = 222, sideGravity = 223;
constexpr int stressClassRadio = 318, combinationRadio = 319, waneCheck = 320, glulamGroup = 227;
constexpr int sizeGroup = 194;
constexpr int modulusEdit = 218, weakModulus = 219, trueModulus = 446;
constexpr int note = 253, layerNote = 269, moduliGroup = 217;

// Limits beyond the values of any wood. They detect a missing decimal point, an additional digit, or values in psi
// instead of MPa. The lower limit detects a modulus in millions of psi.
constexpr ShownValue::Units modulusMPa{.scale = 1, .decimals = Tens, .possible = 35000, .least = 50},
    strengthMPa{.scale = 1, .decimals = 1, .possible = 70}, tensionMPa{.scale = 1, .decimals = 2, .possible = 50},
    shearMPa{.scale = 1, .decimals = 2, .possible = 10}, bearingMPa{.scale = 1, .decimals = 2, .possible = 50};
constexpr ShownValue::Units psi{.scale = 1, .decimals = 0, .possible = 6000},
    dry{.scale = 1, .decimals = 3, .possible = 2};  // a larger value would be a density in lb/ft3
constexpr ShownValue::Units millionPsi{.scale = 1e-6, .decimals = 3, .possible = 5};
constexpr ShownValue::Range modulus{0.1, 5}, strength{100, 10000}, bearing{100, 3000}, shear{10, 1000}, gravity{0.2, 2};
constexpr Rule Crosswise = If(CLT);

const ShownValue gradeValues[] = {
    {"E", 218, modulusMPa, millionPsi, modulus},
    {"ETrue", 446, modulusMPa, millionPsi, modulus},
    {"E2", 219, modulusMPa, millionPsi, modulus},
    {"E05", 219, modulusMPa, millionPsi, modulus},
    {"ET", 232, modulusMPa, millionPsi, modulus, Crosswise},
    {"E05T", 234, modulusMPa, millionPsi, modulus, Crosswise& If(Canada)},
    {"Fb", 176, strengthMPa, psi, strength},
    {"FbComp", 177, strengthMPa, psi, strength},
    {"Fb90", 189, strengthMPa, psi, ShownValue::NoRange, Crosswise},
    {"Fby", 178, strengthMPa, psi, strength},
    {"Fv", 183, shearMPa, psi, shear, Not({CLT, IJoist, Steel})},
    {"Fs0", 329, shearMPa, psi, shear, Crosswise& Not({BeamList})},
    {"Fs90", 448, shearMPa, psi, shear, Crosswise& Not({BeamList})},
    {"Fvy", 184, shearMPa, psi, shear},
    {"Fc", 209, strengthMPa, psi, strength},
    {"Fc90", 231, strengthMPa, psi, strength},
    {"Fcp", 210, bearingMPa, psi, bearing},
    {"FcpComp", 211, bearingMPa, psi, bearing},
    {"Fcpy", 215, bearingMPa, psi, bearing},
    {"Ft", 192, tensionMPa, psi, strength},
    {"Ft90", 235, tensionMPa, psi, strength, Crosswise},
    {"ftg", 193, strengthMPa, psi, {1, 50}},
    {"Ftp", 442, tensionMPa, psi},
    {"SGTop", topGravity, dry, dry, gravity},
    {"SGSide", sideGravity, dry, dry, gravity, If(US) & If(Glulam) & If(Version22)},
};

// Labels that differ from those for US lumber. If several rules apply, the last one counts.
constexpr Rule CanadianCLT = If(Canada) & If(CLT), USCLT = If(US) & If(CLT);
constexpr Rule TwoFaces = If(Glulam) & Not({ColumnKind});
constexpr struct {
  Rule holds;
  int label, text;
} captions[] = {
    {If(Canada), 174, 26},
    {If(Canada), 180, 134},
    {If(Canada) & If(Glulam), 180, 19},
    {If(Canada) & If(Glulam), 181, 20},
    {If(US) & If(Glulam), 180, 17},
    {If(Canada), 186, 133},
    {If(Canada), 187, 302},
    {If(Canada), 182, 301},
    {If(Canada), 216, 303},
    {If(Canada), 213, 135},
    {TwoFaces & If(Canada), 213, 191},
    {TwoFaces & If(Canada), 214, 194},
    {TwoFaces & If(US), 213, 192},
    {TwoFaces & If(US), 214, 193},
    {If(Canada), 212, 22},
    {If(Canada), 195, 23},
    {If(PemroseGlulam), 196, 23},
    {If(PemroseGlulam) & If(Canada), 443, 309},
    {If(Canada) & Not({Glulam, SCL}), 221, 24},
    {If(SCL), 220, 64040},
    {If(SCL), 221, 64041},
    {CanadianCLT, 180, 306},
    {CanadianCLT, 190, 307},
    {CanadianCLT, 445, 313},
    {CanadianCLT, 444, 314},
    {CanadianCLT, 212, 249},
    {CanadianCLT, 233, 298},
    {CanadianCLT, 195, 247},
    {CanadianCLT, 239, 248},
    {CanadianCLT, 220, 64052},
    {CanadianCLT, 240, 64053},
    {CanadianCLT, 221, 299},
    {CanadianCLT, 241, 64054},
    {USCLT, 180, 64044},
    {USCLT, 190, 64045},
    {USCLT, 445, 64046},
    {USCLT, 444, 64047},
    {USCLT, 212, 64048},
    {USCLT, 233, 64049},
    {USCLT, 195, 64050},
    {USCLT, 239, 64051},
    {USCLT, 220, 64042},
    {USCLT, 240, 64043},
};

// Pairs of values in the same row of the dialog: a general one, and a special one that only some databases show. If the
// special value is 0, the general one applies. So a hidden special value is set to 0 when the general one changes.
constexpr struct {
  const char *shown, *special;
  float DBGrade::*value;
} specialValues[] = {{"E", "ESmallSection", &DBGrade::ESmallSection},
                     {"Fb", "FbComp", &DBGrade::FbComp},
                     {"Fcp", "FcpComp", &DBGrade::FcpComp}};

constexpr RecordDialog::FieldPrompt fieldPrompts[] = {
    {178, 96}, {183, 87},  {184, 86}, {192, 91},  {193, 90},  {209, 95},         {210, 94},
    {211, 92}, {215, 119}, {177, 97}, {329, 315}, {448, 315}, {beamsRadio, 159}, {postsRadio, 160}};

int TemplateFor(MaterialType type) {
  return type == MaterialType::Glulam && IsUSA() ? 120 : type == MaterialType::CLT ? 124 : 113;
}

}  // namespace

DBGrade NewGrade(MaterialType type) {
  DBGrade grade;
  grade.gradeKind = type == MaterialType::Glulam && IsUSA() ? 0 : static_cast<int>(SizeClass::PostsAndTimbers);
  grade.extra1 = grade.extra2 = -1;
  return grade;
}

namespace {

// Returns the sets of values of a new grade. Timbers have one for each size class. A grade may be one of timbers unless
// the database lists only lumber.
std::vector<DBGrade> NewSets(const CTabwrightView& view, const DBGrade& first) {
  const DBMaterial& material = view.GetDoc().GetMaterial();
  const bool sized = material.databaseType == DatabaseType::Beam || material.databaseType == DatabaseType::Column;
  if (material.materialType != MaterialType::Sawn || !sized) return {first};
  bool listsLumber = false, listsTimber = false;
  for (const DatabaseSpecies& species : view.GetDoc().database.species)
    for (const DatabaseGrade& grade : species.grades)
      for (const DBSection& section : grade.sections)
        if (section.b > 0) (IsTimber(section) ? listsTimber : listsLumber) = true;
  if (listsLumber && !listsTimber) return {first};
  DBGrade second = first;
  second.gradeKind = static_cast<int>(SizeClass::BeamsAndStringers);
  return {first, second};
}

// False for the grade that stands in a new list until the user enters its values.
bool IsFilled(const DatabaseGrade* grade) {
  return grade && (grade->records.size() > 1 || !HasNoValues(grade->records.front()));
}

}  // namespace

std::vector<std::string> OtherGradeNames(const CTabwrightView& view, const DatabaseGrade* grade) {
  std::vector<std::string> names;
  if (const DatabaseSpecies* species = view.GetSelectedSpecies())
    for (const DatabaseGrade& other : species->grades)
      if (&other != grade) names.push_back(other.records.front().name);
  return names;
}

DBGradeDlg::DBGradeDlg(CTabwrightView& view, const DatabaseGrade* grade)
    : RecordDialog(TemplateFor(view.GetDoc().GetOpenMaterialType()), view, !grade, {79, 84, 72}),
      record(grade ? grade->records.front() : NewGrade(view.GetDoc().GetOpenMaterialType())),
      source_(grade),
      sets_(IsFilled(grade) ? grade->records : NewSets(view, record)),
      format_(view.GetDoc().database.GetFormat()),
      values_(gradeValues, GradeFields(), format_.GetFacts()) {
  if (HidesWeakAxis())
    for (const char* field : {"Fby", "Fvy", "Fcpy", "E2"}) values_.Remove(field);
  SetFieldPrompts(fieldPrompts);
  SetFieldPrompt(nameEdit, IsEditable() ? 78 : 68);
  SetFieldPrompt(176, values_.Has("FbComp") ? 97 : 120);
  SetFieldPrompt(218, IsUSA() && values_.Has("E2") ? 99 : 100);
  SetFieldPrompt(weakModulus, IsUSA() ? 117 : 98);
  SetFieldPrompt(trueModulus, 64083);
  On(modulusEdit, Notify::Changed, &DBGradeDlg::OnModulusTyped);
  On(AddFirstChild, Notify::Clicked, [this] { CloseWith(AddFirstChild); });
  On(beamsRadio, Notify::Clicked, [this] { OnSizeClass(SizeClass::BeamsAndStringers); });
  On(postsRadio, Notify::Clicked, [this] { OnSizeClass(SizeClass::PostsAndTimbers); });
  for (const int radio : {stressClassRadio, combinationRadio}) On(radio, Notify::Clicked, &DBGradeDlg::OnGlulamKind);
  Load(record);
}

bool DBGradeDlg::HidesWeakAxis() const {
  const CustomerOptions& options = GetEdition();
  const DBMaterial& material = view_.GetDoc().GetMaterial();
  if (format_.materialType == MaterialType::SCL)
    return IsCanada() ? !options.weakAxisOfSCLInCanada
                      : !options.weakAxisOfSCLInUS && format_.databaseType == DatabaseType::Beam;
  if (format_.materialType != MaterialType::Glulam || IsUSA()) return false;
  const bool product =
      material.productCode == ProductCode::PemroseGlulam || material.productCode == ProductCode::PemroseGlulamWeakAxis;
  return !material.custom || !(options.weakAxisOfCustomGlulam || product);
}

void DBGradeDlg::Load(const DBGrade& shown) {
  glulamLayup_ =
      static_cast<int>(EditionHas(EditionTrait::GlulamCombinationsOnly) ? Layup::Combination : shown.GetLayup());
  canContainWane_ = shown.CanContainWane();
  values_.Load(shown);
}

bool DBGradeDlg::OnInitDialog() {
  ShowFields();
  ShowCaptions();
  ShowNotes();
  CDialog::OnInitDialog();
  PrepareWindow(IsUSGlulam() ? Titles{7, 279, 278} : Titles{7, 8, 62});
  ShowGlulamChoice();
  ShowDlgItem(sizeGroup, IsChoiceOfSizesShown());
  for (const int radio : {beamsRadio, postsRadio}) EnableDlgItem(radio, true);
  if (IsChoiceOfSizesShown()) ShowSizeClass(static_cast<SizeClass>(record.gradeKind));
  return IsEditable();
}

void DBGradeDlg::ShowFields() {
  for (const ShownValue& value : gradeValues) ShowDlgItem(value.control, values_.UsesControl(value.control));
  HideEmptyGroups({{175, {176, 177, 189, 178}},
                   {179, {183, 329, 448, 184}},
                   {208, {209, 231, 210, 211, 215}},
                   {191, {192, 235, 193, 442}},
                   {moduliGroup, {218, 446, 219, 232, 234}},
                   {225, {topGravity, sideGravity}}});
  HideEmptyGroups({{174, {175, 179, 208, 191}}});
}

void DBGradeDlg::ShowCaptions() {
  const Facts facts = format_.GetFacts();
  for (const auto& [holds, label, text] : captions)
    if (holds.Holds(facts)) SetDlgItemText(label, LoadText(text));
  // If there is a second modulus E2 for the weak axis, the first one is labelled Ex.
  if (format_.materialType == MaterialType::Glulam && values_.Has("E2")) SetDlgItemText(220, LoadText(18));
  const bool single = IsMetric() && !values_.UsesControl(219) && !values_.UsesControl(446);
  SetDlgItemText(moduliGroup, LoadText(!IsMetric() ? 29 : single ? 28 : 27));
}

void DBGradeDlg::ShowNotes() {
  const bool scl = format_.materialType == MaterialType::SCL, byWidth = HasValuesOfOneWidth();
  ShowDlgItem(note, scl || byWidth);
  if (scl) SetDlgItemText(note, LoadText(IsCanada() ? 196 : 213));
  if (byWidth) SetDlgItemText(note, LoadText(64084));
  const bool layers = format_.materialType == MaterialType::CLT && IsUSA();
  ShowDlgItem(layerNote, layers);
  if (layers) SetDlgItemText(layerNote, LoadText(335));
}

// True for lumber of Southern Pine in the US.
bool DBGradeDlg::HasValuesOfOneWidth() const {
  constexpr int southernPine = 1;
  const DatabaseSpecies* species = view_.GetSelectedSpecies();
  return IsUSA() && format_.materialType == MaterialType::Sawn && species &&
         species->record.speciesGroup == southernPine && !(source_ && std::ranges::any_of(source_->sections, IsTimber));
}

void DBGradeDlg::ShowGlulamChoice() {
  if (!IsUSGlulam()) return;
  SetDlgItemText(nameLabel, LoadText(glulamLayup_ == 0 ? 280 : 281));
  if (EditionHas(EditionTrait::GlulamCombinationsOnly)) {
    for (const int control : {glulamGroup, stressClassRadio, combinationRadio, waneCheck})
      EnableDlgItem(control, false);
    return;
  }
  const DatabaseSpecies* species = view_.GetSelectedSpecies();
  const bool southernPine = species && species->record.speciesGroup == 1;
  EnableDlgItem(waneCheck,
                IsEditable() && southernPine && view_.GetDoc().GetMaterial().glulamTable == GlulamTable::TableAOrC);
}

void DBGradeDlg::DoDataExchange(CDataExchange& exchange) {
  exchange.Text(nameEdit, record.name, 15);
  // These moduli may be left empty: members then have E.
  for (const auto& [field, control] : {std::pair("ETrue", trueModulus), {"E2", weakModulus}})
    if (exchange.saving && values_.Has(field) && Trim(GetDlgItemText(control)).empty()) SetDlgItemText(control, "0");
  values_.Exchange(exchange);
  if (IsUSGlulam()) {
    exchange.Radio(stressClassRadio, glulamLayup_);
    exchange.Check(waneCheck, canContainWane_);
  }
  if (!exchange.saving) return;
  record.name = Trim(record.name);
  for (const auto& [shown, special, value] : specialValues)
    if (values_.IsChanged(shown) && !values_.Has(special)) record.*value = 0;
  const bool oneGravity = format_.materialType == MaterialType::MSR && values_.IsChanged("SGTop");
  values_.Store(record);
  // If no modulus was entered for the weak axis, it has that of the strong axis.
  if (IsCanada() && format_.materialType == MaterialType::SCL && record.E2 == 0) record.E2 = record.E;
  if (IsUSGlulam()) record.gradeKind = std::max(glulamLayup_, 0) + (canContainWane_ ? 2 : 0);
  // Machine-graded lumber has one specific gravity for all faces.
  if (oneGravity || record.SGSide == 0) record.SGSide = record.SGTop;
}

bool DBGradeDlg::Validate() {
  return CheckName(nameEdit, OtherGradeNames(view_, source_), 34, 7, 166) && UpdateData(true) && CheckGravity() &&
         CheckLowModulus();
}

// Refuses a 5th percentile modulus that is larger than the mean one. If the user entered them the wrong way round, the
// buckling loads of columns would be far too high.
bool DBGradeDlg::CheckLowModulus() {
  constexpr int lowAlong = 219, lowAcross = 234;
  for (const auto& [low, mean, control] : {std::tuple("E05", "E", lowAlong), {"E05T", "ET", lowAcross}})
    if (values_.Has(low) && values_.GetNumber(low) > values_.GetNumber(mean)) return Refuse(control, LoadText(64073));
  return true;
}

// Refuses a grade without specific gravity, unless its species has one. Members of it would have no weight.
bool DBGradeDlg::CheckGravity() {
  const DatabaseSpecies* species = view_.GetSelectedSpecies();
  if (!values_.Has("SGTop") || record.SGTop > 0 || (species && species->record.specificGravity > 0)) return true;
  return Refuse(topGravity, LoadText(64072));
}

// Empties the moduli that were derived from E if the user changes E: designs would go on with the old values. They
// return if the user types the old E again.
void DBGradeDlg::OnModulusTyped() {
  const auto isUnchanged = [this](const char* field, int control) {
    return ParsePlainNumber(GetDlgItemText(control)).value == static_cast<float>(values_.GetNumber(field));
  };
  if (isUnchanged("E", modulusEdit)) {
    for (const auto& [control, text] : emptied_)
      if (GetDlgItemText(control).empty()) SetDlgItemText(control, text);
    emptied_.clear();
    return;
  }
  const bool sameForWeakAxis = values_.Has("E2") && values_.GetNumber("E2") == values_.GetNumber("E");
  for (const auto& [field, control, follows] :
       {std::tuple("ETrue", trueModulus, values_.Has("ETrue")), {"E2", weakModulus, sameForWeakAxis}}) {
    if (!follows || emptied_.contains(control) || !isUnchanged(field, control)) continue;
    emptied_[control] = GetDlgItemText(control);
    SetDlgItemText(control, "");
  }
}

void DBGradeDlg::OnGlulamKind() {
  glulamLayup_ = Control<CButton>(combinationRadio).GetCheck();
  SetDlgItemText(nameLabel, LoadText(glulamLayup_ == 0 ? 280 : 281));
}

// --- values for the other size class ---

bool DBGradeDlg::IsChoiceOfSizesShown() const {
  const bool sized = format_.databaseType == DatabaseType::Beam || format_.databaseType == DatabaseType::Column;
  return format_.materialType == MaterialType::Sawn && sized && sets_.size() > 1;
}

void DBGradeDlg::OnSizeClass(SizeClass chosen) {
  const auto other = std::ranges::find(sets_, static_cast<int>(chosen), &DBGrade::gradeKind);
  if (other == sets_.end() || !UpdateData(true)) return ShowSizeClass(static_cast<SizeClass>(record.gradeKind));
  const auto next = static_cast<size_t>(other - sets_.begin());
  sets_ = GetSets();
  shownSet_ = next;
  record = sets_[shownSet_];
  Load(record);
  UpdateData(false);
}

// Returns the sets of values of the grade, one for each size class. All of them get the name of the grade.
std::vector<DBGrade> DBGradeDlg::GetSets() const {
  std::vector<DBGrade> sets = sets_;
  sets[shownSet_] = record;
  for (DBGrade& set : sets) set.name = record.name;
  return sets;
}

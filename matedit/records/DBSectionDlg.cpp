#include "matedit/records/DBSectionDlg.h"

#include <cmath>

#include "common/base/SetRevert.h"
#include "common/materials/WLMaterialData.h"
#include "common/units/QuantityText.h"
#include "matedit/records/DBIJoistGradeDlg.h"
#include "matedit/records/SectionValues.h"
#include "platform/core/AskUser.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

using enum Fact;

constexpr int actualB = 226, actualD = 225, nominalB = 223, nominalD = 224, nominalGroup = 204, sizeGroup = 235,
              bearingButton = 302, layerCount = 240, standardLayers = 322, factorGroup = 210, factorNote = 268,
              nominalMass = 345, transverseHeading = 280, transverseMr = 275, transverseFv = 285;
namespace SizeClassText {
enum : int { ChangeToBeam = 167, ChangeToPost = 168, TakeAsPost = 170, TakeAsBeam = 171 };
}
constexpr float inch = 25.4f, panelWidth = 1000, panelWidthInches = 12;
// If width and depth differ by more mm than this, a timber is a beam or stringer, otherwise a post.
constexpr float largeDifference = 51;
// The nominal size in inches may differ from the actual one by this much.
constexpr float nominalLimit = 1.01f;

// Labels that depend on the database. If several rules apply, the last one counts.
constexpr Rule Joist = AnyOf({ProductData, CanadianJoist});
constexpr struct {
  Rule holds;
  int control, text;
} captions[] = {
    {If(Canada) & Not({Steel}), 203, 40},
    {If(Canada) & Not({Steel}), nominalGroup, 42},
    {If(Canada) & If(SCL), nominalGroup, 190},
    {If(Canada) & Not({Steel}), 205, 41},
    {If(Canada) & If(CLT), 203, 310},
    {If(Canada) & If(CLT), nominalGroup, 311},
    {If(Canada) & If(CLT), 205, 312},
    {Joist & If(US), 222, 223},
    {Joist & If(Canada), 222, 224},
    {If(Canada), 270, 260},
    {If(Canada) & Not({CLT}), 262, 210},
    {If(US), 265, 209},
    {If(US), 263, 202},
    {If(US), 264, 203},
    {If(US), 274, 203},
    {If(US) & If(CLT), 256, 246},
    // These panels have one value only, in lbf/in. So the group is called "Properties" without "per foot width".
    {If(US) & If(CLTPanel) & Not({CLTProperties}), 256, 317},
    {If(US) & If(CLTPanel), 283, 308},
    {If(CLT) & If(BeamList), 256, 317},
    {If(US) & If(CLT), 326, 316},
    {If(US) & If(Version32), 306, 202},
    {If(US) & If(Version32), 307, 203},
    {If(US) & If(Version32), 308, 308},
    // Captions of the group of factors and of its first field (215). What this field shows depends on the material: for
    // example Kzb, Cv, or the thickness of flanges.
    {If(Canada), 215, 277},
    {If(Canada) & If(SCL), 215, 38},
    {If(Canada), factorGroup, 39},
    {If(US) & If(SCL), 215, 284},
    {If(US) & If(SCL), factorGroup, 283},
    {If(US) & If(Glulam) & If(ColumnKind), 218, 218},
    {If(US) & If(Glulam) & If(ColumnKind), 216, 217},
    {If(US) & If(Glulam) & If(ColumnKind), factorGroup, 219},
    {If(Canada) & If(Glulam), 215, 275},
    {If(Canada) & If(Glulam), factorGroup, 274},
    {Joist, 215, 226},
    {Joist & If(US), factorGroup, 229},
    {Joist & If(Canada), factorGroup, 64070},
};

// Labels and units in the table of panel properties. Each pair has the control of the text, and that of
// the value with which it is shown or hidden.
constexpr std::pair<int, int> panelTexts[] = {{260, 257}, {263, 257}, {261, 258}, {264, 258}, {262, 259}, {265, 259},
                                              {267, 266}, {274, 266}, {324, 281}, {283, 281}, {325, 282}, {326, 282}};

constexpr RecordDialog::FieldPrompt fieldPrompts[] = {{nominalB, 102}, {nominalD, 101},   {227, 107},       {221, 108},
                                                      {259, 208},      {beamsRadio, 163}, {postsRadio, 163}};

int TemplateFor(MaterialType type) {
  return type == MaterialType::CLT ? 123 : type == MaterialType::Steel ? 125 : 114;
}

// Calls `work`, which reads or writes sizes, with inches as the unit, whatever units the program shows.
template <class Work>
auto InInches(Work work) {
  const SetRevert display(DisplayUnitSystem, Imperial), stored(StoredUnitSystem, Imperial);
  const SetRevert formats(Formats, Formats);
  Formats.ShowZeroAsText = false;
  return work();
}
float ParseInches(const std::string& text) {
  return InInches([&] { return ParseLength(text, Scale::Inch).value; });
}
std::string FormatInches(float inches, bool decimals) {
  const NumberStyle fractions{.length = 1, .precision = 1, .fractions = FRACTION_FORMAT::Fractions, .denominator = 16},
      plain{.length = 1,
            .precision = 3,
            .fractions = FRACTION_FORMAT::Decimal,
            .truncation = TRUNCATION_STYLE::RemoveZeros};
  return inches == 0 ? "" : Trim(InInches([&] { return FormatLength(inches, decimals ? plain : fractions); }));
}

bool AreNear(float a, float b, float tolerance) {
  return std::fabs(a - b) <= tolerance;
}

DBSection NewSection(bool panel) {
  DBSection section;
  section.sizeClass = SizeClass::PostsAndTimbers;
  if (panel) section.b = panelWidth, section.nominalB = panelWidthInches;
  return section;
}

}  // namespace

float CentreLayerThickness(const DBSection& section) {
  const int n = section.cltLayers, centre = n / 2, outer = section.cltDoubleOuter ? 1 : 0;
  if (n == 0) return 0;
  bool lengthwise = outer >= centre || centre >= n - outer - 1;
  if (!lengthwise) lengthwise = (n % 2 == 0 ? n - outer - centre - 1 : centre - outer) % 2 == 0;
  return lengthwise ? section.cltLongitudinalT : section.cltTransverseT;
}

DBSectionDlg::DBSectionDlg(CTabwrightView& view, const DBSection* section)
    : RecordDialog(TemplateFor(view.GetDoc().GetOpenMaterialType()), view, !section, {81, 84, 74}),
      source_(section),
      format_(view.GetDoc().database.GetFormat()),
      values_(GetSectionValues(), SectionFields(), format_.GetFacts()) {
  record = section ? *section : NewSection(IsPanel());
  if (format_.databaseType != DatabaseType::WallSlab) values_.Remove("cltInPlaneVr");
  DBSection shown = record;
  if (shown.cltCentreT == 0) shown.cltCentreT = CentreLayerThickness(shown);
  values_.Load(shown);
  layers_ = record.cltLayers;
  const bool decimals = IsCanada() && IsType(MaterialType::SCL);
  nominalB_ = FormatInches(record.nominalB, decimals);
  nominalD_ = FormatInches(record.nominalD, decimals);
  ChooseFieldPrompts();
  On(bearingButton, Notify::Clicked, &DBSectionDlg::OnBearingCapacity);
  if (decimals)
    for (const int control : {actualB, actualD, nominalB, nominalD})
      On(control, Notify::Changed, [this, control] {
        control == actualB || control == actualD ? OnActualTyped(control) : OnNominalTyped(control);
      });
}

bool DBSectionDlg::IsPanel() const {
  return IsType(MaterialType::CLT) &&
         (format_.databaseType == DatabaseType::Slab || format_.databaseType == DatabaseType::WallSlab);
}

bool DBSectionDlg::HasAlternates() const {
  const DatabaseGrade* grade = view_.GetSelectedGrade();
  return grade && grade->records.size() > 1;
}

bool DBSectionDlg::IsMoved() const {
  return !source_ || (IsCanada() ? record.b != source_->b || record.d != source_->d
                                 : record.nominalB != source_->nominalB || record.nominalD != source_->nominalD);
}

// --- prompts and fields of the dialog ---

void DBSectionDlg::ChooseFieldPrompts() {
  SetFieldPrompts(fieldPrompts);
  SetFieldPrompt(actualB, IsCanada() ? 105 : 103);
  SetFieldPrompt(actualD, IsCanada() ? 106 : 104);
  SetFieldPrompt(257, IsCanada() ? 204 : 205);
  SetFieldPrompt(258, IsCanada() ? 206 : 211);
  const DatabaseSpecies* species = view_.GetSelectedSpecies();
  if (species && species->record.speciesGroup != 0) {
    for (const auto& [control, text] : {std::pair(211, 114), {212, 115}, {213, 116}, {214, 113}})
      SetFieldPrompt(control, text);
  } else {
    for (const auto& [control, text] : {std::pair(211, IsCanada() ? 136 : 110), {212, 111}, {213, 112}, {214, 109}})
      SetFieldPrompt(control, text);
  }
}

bool DBSectionDlg::OnInitDialog() {
  ShowFields();
  ShowCaptions();
  CDialog::OnInitDialog();
  PrepareWindow({9, 46, 63});
  if (IsPanel()) ShowPanel();
  const bool sized = format_.databaseType == DatabaseType::Beam || format_.databaseType == DatabaseType::Column;
  const bool showsSizeClass = IsType(MaterialType::Sawn) && sized && !IsEditable() && HasAlternates();
  ShowDlgItem(sizeGroup, showsSizeClass);
  if (showsSizeClass) ShowSizeClass(record.sizeClass);
  const bool hasBearing = format_.version >= 30 && IsType(MaterialType::IJoist);
  ShowDlgItem(bearingButton, hasBearing);
  if (hasBearing) EnableDlgItem(bearingButton);
  return IsEditable();
}

void DBSectionDlg::ShowFields() {
  for (const ShownValue& value : GetSectionValues())
    if (value.control != actualB) ShowDlgItem(value.control, values_.UsesControl(value.control));
  HideEmptyGroups({{factorGroup, {211, 212, 213, 214}},
                   {239, {234}},
                   {222, {227}},
                   {256, {257, 258, 259, 272, 284, 275, 281, 282}},
                   {305, {230}}});
  if (IsType(MaterialType::CLT)) {
    for (const auto& [text, value] : panelTexts) ShowDlgItem(text, values_.UsesControl(value));
    ShowDlgItem(transverseHeading, values_.UsesControl(transverseMr) || values_.UsesControl(transverseFv));
  }
  ShowDlgItem(factorNote, values_.Has("CFb") || values_.Has("CFbCanada"));
  if (IsUSSCL()) ShowDlgItem(nominalGroup, false);
}

void DBSectionDlg::ShowCaptions() {
  if (IsType(MaterialType::Steel)) return;
  const Facts facts = format_.GetFacts();
  for (const auto& [holds, control, text] : captions)
    if (holds.Holds(facts) && GetDlgItem(control)) SetDlgItemText(control, LoadText(text));
  if (!IsMetric() && IsType(MaterialType::CLT))
    for (const int unit : {287, 288, 289}) SetDlgItemText(unit, "in");
}

// Fills in the width of a panel, 12 in or 1000 mm, and locks it: the values of panels are for a strip of this width.
void DBSectionDlg::ShowPanel() {
  SetDlgItemText(actualB, IsUSA() ? "12" : "1000");
  for (const int control : {actualB, nominalB}) EnableDlgItem(control, false);
}

void DBSectionDlg::DoDataExchange(CDataExchange& exchange) {
  values_.Exchange(exchange);
  if (IsType(MaterialType::CLT)) {
    exchange.Number(layerCount, layers_, {0, 99});
    int pattern = record.cltDoubleOuter;
    exchange.Radio(standardLayers, pattern);
    record.cltDoubleOuter = pattern == 1;
  }
  const std::string before[] = {nominalB_, nominalD_};
  exchange.Text(nominalB, nominalB_);
  exchange.Text(nominalD, nominalD_);
  if (!exchange.saving) return;
  values_.Store(record);
  record.cltLayers = layers_;
  // The user has seen the thickness of the middle layer, so it is stored. It is left out below if it
  // follows from the thickness of the other layers.
  if (record.cltCentreT == 0)
    record.cltCentreT = static_cast<float>(values_.GetNumber("cltCentreT")) * (IsMetric() ? 1 : inch);
  if (record.cltCentreT != 0 && AreNear(record.cltCentreT, CentreLayerThickness(record), 0.01f)) record.cltCentreT = 0;
  if (IsUSSCL()) {
    record.nominalB = record.b / inch;
    record.nominalD = record.d / inch;
  } else {
    if (nominalB_ != before[0]) record.nominalB = ParseInches(nominalB_);
    if (nominalD_ != before[1]) record.nominalD = ParseInches(nominalD_);
  }
  if (sizeClass_ != SizeClass::None) record.sizeClass = sizeClass_;
}

// --- checks of the entered sizes ---

float DBSectionDlg::ReadNumber(int control) const {
  return ParsePlainNumber(GetDlgItemText(control)).value;
}

DBSectionDlg::Sizes DBSectionDlg::ReadSizes() const {
  const float unit = IsMetric() ? 1 : inch;
  return {IsPanel() ? panelWidth : ReadNumber(actualB) * unit, ReadNumber(actualD) * unit,
          ParseInches(GetDlgItemText(nominalB)), ParseInches(GetDlgItemText(nominalD))};
}

bool DBSectionDlg::Validate() {
  if (!IsUSSCL())
    for (const int control : {nominalB, nominalD})
      if (Trim(GetDlgItemText(control)).empty()) return Refuse(control, LoadText(43));
  const Sizes sizes = ReadSizes();
  if (sizes.b <= 0) return Refuse(actualB, LoadText(64071));
  if (sizes.d <= 0) return Refuse(actualD, LoadText(64071));
  return CheckSizes(sizes) && CheckUnique(sizes) && ChooseSizeClass(sizes) && UpdateData(true);
}

bool DBSectionDlg::CheckSizes(const Sizes& sizes) {
  if (IsUSSCL() || IsPanel()) return true;
  if (!AreNear(sizes.b / inch, sizes.nominalB, nominalLimit)) return Refuse(nominalB, LoadText(45));
  if (!AreNear(sizes.d / inch, sizes.nominalD, nominalLimit)) return Refuse(nominalD, LoadText(45));
  return true;
}

bool DBSectionDlg::CheckUnique(const Sizes& sizes) {
  const DatabaseGrade* grade = view_.GetSelectedGrade();
  if (!grade || IsType(MaterialType::CLT)) return true;
  const float tolerance = IsMetric() ? 0.5f : 0.03125f;
  const bool steel = IsType(MaterialType::Steel), actual = IsCanada() || IsType(MaterialType::SCL);
  const float mass = steel ? ReadNumber(nominalMass) : 0;
  for (const DBSection& other : grade->sections) {
    if (&other == source_) continue;
    if (steel) {
      if (AreNear(other.d, sizes.d, tolerance) && AreNear(other.nominalMass, mass, tolerance))
        return Refuse(actualD, LoadText(200));
    } else if (actual) {
      if (AreNear(other.b, sizes.b, tolerance) && AreNear(other.d, sizes.d, tolerance))
        return Refuse(actualD, LoadText(200));
    } else if (AreNear(other.nominalB, sizes.nominalB, tolerance) &&
               AreNear(other.nominalD, sizes.nominalD, tolerance)) {
      return Refuse(nominalD, LoadText(44));
    }
  }
  return true;
}

bool IsTimber(const DBSection& section) {
  const float unit = IsUSA() ? inch : 1, thickness = std::min(section.b, section.d);
  return IsLargeSection(thickness / unit, std::max(section.b, section.d) / unit, 1, IsCanada());
}

bool HasNoValues(const DBGrade& set) {
  return set.Fb == 0 && set.Fv == 0 && set.Fc == 0 && set.E == 0;
}

// If the grade has values for two size classes, asks the user which of them this section uses.
bool DBSectionDlg::ChooseSizeClass(const Sizes& sizes) {
  if (!HasAlternates()) return true;
  if (!IsTimber({.b = sizes.b, .d = sizes.d})) {
    sizeClass_ = SizeClass::PostsAndTimbers;
    return true;
  }
  const bool small = std::fabs(sizes.d - sizes.b) <= largeDifference;
  const SizeClass fitting = small ? SizeClass::PostsAndTimbers : SizeClass::BeamsAndStringers;
  const SizeClass other = small ? SizeClass::BeamsAndStringers : SizeClass::PostsAndTimbers;
  if (sizeClass_ == fitting) return true;
  // Without values for both classes there is nothing to choose: a size of the empty class has no strength.
  if (std::ranges::any_of(view_.GetSelectedGrade()->records, HasNoValues)) {
    sizeClass_ = fitting;
    return true;
  }
  // If the user has already chosen a size class, and then changed the sizes, the
  // question is whether to change the class.
  const int question = sizeClass_ == other ? (small ? SizeClassText::ChangeToPost : SizeClassText::ChangeToBeam)
                       : small             ? SizeClassText::TakeAsPost
                                           : SizeClassText::TakeAsBeam;
  switch (AskUser({LoadText(question), Severity::Question, Buttons::YesNoCancel})) {
    case Answer::Yes: sizeClass_ = fitting; return true;
    case Answer::No: sizeClass_ = other; return true;
    default: return false;
  }
}

// --- products with sizes in both units ---

void DBSectionDlg::OnActualTyped(int control) {
  const float size = ReadNumber(control);
  if (mirroring_ || size <= 0) return;
  const SetRevert mirroring(mirroring_, true);
  SetDlgItemText(control == actualB ? nominalB : nominalD, FormatInches(size / inch, true));
}

void DBSectionDlg::OnNominalTyped(int control) {
  if (mirroring_) return;
  const float size = ParseInches(GetDlgItemText(control)) * inch;
  if (size <= 0) return;
  const SetRevert mirroring(mirroring_, true);
  SetDlgItemText(control == nominalB ? actualB : actualD, Format("%.0f", size));
}

void DBSectionDlg::OnBearingCapacity() {
  DBIJoistGradeDlg dialog(view_, view_.GetSelectedGrade(), &record);
  if (dialog.DoModal() == IDOK) record = dialog.section;
}

#include "matedit/records/DBIJoistGradeDlg.h"

#include <deque>

#include "common/edition/EditionTraits.h"
#include "matedit/records/DBGradeDlg.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

using enum Fact;

constexpr int nameEdit = 173, nameLabel = 172, lengthGroup = 275, capacityGroup = 283, windowGroup = 310,
              intermediateHead = 279, intermediateRow = 280, systemFactor = 168;

constexpr ShownValue::Units mm{1, 0, {0, 254}}, inches{1, 3, {0, 10}}, kN{1e-3, 2, {0, 1000}},
    pounds{1, 0, {0, 100000}}, size{1, 2}, MPa{1, 2}, millionPsi{1e-6, 2}, factor{1, 3};
constexpr Rule Joist = If(ProductData);
// I-joists with windows in the web. Only files of version 32 have their sizes.
constexpr Rule Windowed = Joist & If(Version32);

const ShownValue gradeValues[] = {
    {"bearingLength[1][0]", 304, mm, inches, ShownValue::NoRange, Joist},
    {"bearingLength[1][1]", 305, mm, inches, ShownValue::NoRange, Joist& If(IntermediateBearing)},
    {"bearingLength[1][2]", 306, mm, inches, ShownValue::NoRange, Joist},
    {"bearingLength[0][0]", 276, mm, inches, ShownValue::NoRange, Joist},
    {"bearingLength[0][2]", 278, mm, inches, ShownValue::NoRange, Joist},
    {"flangeE", 308, MPa, millionPsi, ShownValue::NoRange, Windowed& If(FlangeE)},
    {"windowLength", 311, size, size, ShownValue::NoRange, Windowed},
    {"uprightSpacing", 312, size, size, ShownValue::NoRange, Windowed},
    {"uprightWidth", 313, size, size, ShownValue::NoRange, Windowed},
    {"systemFactor", systemFactor, factor, factor, ShownValue::NoRange, Windowed& If(SystemFactor)},
};

// The bearing resistances of a grade or section, for each support and length: without and with web stiffeners.
struct CapacityRow {
  // Indices into an array of resistances: of the support (0 interior, 1 exterior), and of the bearing length.
  const char* place;
  int without, with;
};
constexpr CapacityRow atLimits[] = {
    {"[1][0]", 284, 290}, {"[1][2]", 286, 292}, {"[0][0]", 295, 298}, {"[0][2]", 297, 300}};
constexpr CapacityRow between[] = {{"[1][1]", 285, 291}};
constexpr CapacityRow byLength[] = {
    {"[1][0]", 285, 291}, {"[1][1]", 308, 309}, {"[1][2]", 311, 312}, {"[1][3]", 314, 315}, {"[1][4]", 317, 318},
    {"[1][5]", 320, 321}, {"[1][6]", 323, 324}, {"[0][4]", 326, 327}, {"[0][5]", 329, 330}, {"[0][6]", 332, 333}};

class CapacityTable {
 public:
  CapacityTable& Add(const char* field, std::span<const CapacityRow> rows, Rule shown) {
    for (const CapacityRow& row : rows) {
      AddValue(Format("%s%s[0]", field, row.place), row.without, shown);
      AddValue(Format("%s%s[1]", field, row.place), row.with, shown);
    }
    return *this;
  }
  operator std::span<const ShownValue>() const { return values_; }

 private:
  void AddValue(std::string name, int control, Rule shown) {
    values_.push_back({names_.emplace_back(std::move(name)), control, kN, pounds, ShownValue::NoRange, shown});
  }
  std::deque<std::string> names_;
  std::vector<ShownValue> values_;
};

const CapacityTable& GradeCapacities() {
  static const CapacityTable table = [] {
    CapacityTable made;
    made.Add("bearingCapacity", atLimits, Joist & Not({Version30}));
    made.Add("bearingCapacity", between, Joist & Not({Version30}) & If(IntermediateBearing));
    return made;
  }();
  return table;
}

const CapacityTable& SectionCapacities() {
  static const CapacityTable table = [] {
    CapacityTable made;
    made.Add("bearingTable", atLimits, Joist);
    made.Add("bearingTable", between, Joist & If(IntermediateBearing) & AnyOf({Version34, Version35}));
    made.Add("bearingByLength", byLength, Joist & If(Version33));
    return made;
  }();
  return table;
}

}  // namespace

DBIJoistGradeDlg::DBIJoistGradeDlg(CTabwrightView& view, const DatabaseGrade* grade, const DBSection* given)
    : RecordDialog(given && view.GetDoc().GetMaterial().fileVersion == 33 ? 122 : 116, view, !grade, {79, 84, 72}),
      record(grade ? grade->records.front() : NewGrade(MaterialType::IJoist)),
      section(given ? *given : DBSection()),
      source_(grade),
      hasSection_(given != nullptr),
      format_(view.GetDoc().database.GetFormat()),
      lengths_(gradeValues, GradeFields(), format_.GetFacts()),
      gradeCapacities_(GradeCapacities(), GradeFields(), given ? 0 : format_.GetFacts()),
      sectionCapacities_(SectionCapacities(), SectionFields(), given ? format_.GetFacts() : 0) {
  SetFieldPrompt(nameEdit, IsEditable() ? 78 : 68);
  On(AddFirstChild, Notify::Clicked, [this] { CloseWith(AddFirstChild); });
  if (!ShowsIntermediate()) {
    lengths_.Remove("bearingLength[1][1]");
    for (const char* field : {"bearingCapacity[1][1][0]", "bearingCapacity[1][1][1]"}) gradeCapacities_.Remove(field);
    for (const char* field : {"bearingTable[1][1][0]", "bearingTable[1][1][1]"}) sectionCapacities_.Remove(field);
  }
  if (hasSection_)
    for (const char* field : {"flangeE", "windowLength", "uprightSpacing", "uprightWidth"}) lengths_.Remove(field);
  lengths_.Load(record);
  gradeCapacities_.Load(record);
  sectionCapacities_.Load(section);
}

bool DBIJoistGradeDlg::ShowsIntermediate() const {
  const bool listsEachLength = hasSection_ && format_.version == 33;
  return !listsEachLength && lengths_.Has("bearingLength[1][1]") && (!source_ || record.bearingLength[1][1] > 1e-5f);
}

bool DBIJoistGradeDlg::OnInitDialog() {
  ShowFields();
  CDialog::OnInitDialog();
  PrepareWindow({7, 8, 62});
  SetTitle();
  if (hasSection_)
    for (const int control : {nameEdit, 304, 305, 306, 276, 278, systemFactor})
      if (GetDlgItem(control)) EnableDlgItem(control, false);
  return IsEditable();
}

void DBIJoistGradeDlg::ShowFields() {
  const auto show = [this](std::span<const ShownValue> values) {
    for (const ShownValue& value : values)
      if (GetDlgItem<CEdit>(value.control))
        ShowDlgItem(value.control, lengths_.UsesControl(value.control) || gradeCapacities_.UsesControl(value.control) ||
                                       sectionCapacities_.UsesControl(value.control));
  };
  show(gradeValues);
  show(SectionCapacities());
  ShowDlgItem(intermediateHead, lengths_.Has("bearingLength[1][1]"));
  ShowDlgItem(intermediateRow,
              gradeCapacities_.Has("bearingCapacity[1][1][0]") || sectionCapacities_.Has("bearingTable[1][1][0]"));
  HideEmptyGroups({{capacityGroup, {284}}, {windowGroup, {311}}});
  if (IsMetric()) {
    SetDlgItemText(capacityGroup, LoadText(237));
  } else {
    SetDlgItemText(lengthGroup, LoadText(227));
    SetDlgItemText(capacityGroup, LoadText(228));
    if (lengths_.Has("windowLength")) SetDlgItemText(windowGroup, LoadText(64065));
    if (lengths_.Has("flangeE")) SetDlgItemText(309, LoadText(231));
  }
}

void DBIJoistGradeDlg::SetTitle() {
  const bool options = EditionHas(EditionTrait::JoistProductsAndOptions);
  if (!options) SetDlgItemText(nameLabel, LoadText(64060));
  const int title = format_.version < 30 ? 64061 : hasSection_ ? 64062 : options ? 64063 : 64064;
  SetWindowText(LoadText(title));
}

void DBIJoistGradeDlg::DoDataExchange(CDataExchange& exchange) {
  exchange.Text(nameEdit, record.name, 15);
  lengths_.Exchange(exchange);
  gradeCapacities_.Exchange(exchange);
  sectionCapacities_.Exchange(exchange);
  if (!exchange.saving) return;
  record.name = Trim(record.name);
  lengths_.Store(record);
  gradeCapacities_.Store(record);
  sectionCapacities_.Store(section);
}

bool DBIJoistGradeDlg::Validate() {
  // If a section opened this dialog, the name of the grade is locked and needs no check.
  constexpr int MinimumAboveMaximum = 64086;
  if (!hasSection_ && !CheckName(nameEdit, OtherGradeNames(view_, source_), 34, 7, 166)) return false;
  if (!UpdateData(true)) return false;
  // The fields of the least lengths, for interior and exterior supports.
  constexpr int least[] = {276, 304};
  for (size_t place = 0; place < record.bearingLength.size() && !hasSection_; ++place) {
    const auto& [minimum, between, maximum] = record.bearingLength[place];
    if (maximum > 0 && std::max(minimum, between) > maximum) return Refuse(least[place], LoadText(MinimumAboveMaximum));
  }
  return true;
}

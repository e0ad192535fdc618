#include "matedit/records/DBMaterialDlg.h"

#include "common/units/QuantityText.h"
#include "matedit/CTabwrightApp.h"
#include "matedit/DatabaseFiles.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

constexpr int nameEdit = 149, fileEdit = 254, memberTypeText = 245, multiPlyCheck = 163, variationEdit = 165,
              tableCombo = 316;
constexpr size_t longestFileName = 30, longestTitle = 26;
constexpr CDataExchange::Range variationRange{0.1, 0.5};  // files with a greater value can't be read

// The types of material, each with its usual coefficient of variation. The modulus for buckling follows from this
// coefficient: that of glulam would make the modulus of visually graded lumber far too high.
constexpr struct {
  MaterialType type;
  int radio, prompt;
  std::string_view variation = "0.1";
} typeChoices[] = {
    {MaterialType::Sawn, 152, 153, "0.25"}, {MaterialType::Glulam, 153, 154}, {MaterialType::MSR, 154, 155, "0.11"},
    {MaterialType::SCL, 155, 156},          {MaterialType::IJoist, 156, 157}, {MaterialType::OtherJoist, 157, 158},
    {MaterialType::Plywood, 159, 0},        {MaterialType::Steel, 160, 0},    {MaterialType::CLT, 158, 0}};

constexpr RecordDialog::FieldPrompt fieldPrompts[] = {{variationEdit, 118}, {fileEdit, 199}};

bool IsOffered(MaterialType type, DatabaseType list) {
  switch (type) {
    case MaterialType::OtherJoist:
    case MaterialType::Plywood: return false;
    // Sections of steel columns have other values than those of beams, and users can't create them.
    case MaterialType::Steel: return IsCanada() && list != DatabaseType::Column && list != DatabaseType::Wall;
    case MaterialType::CLT: return GetEdition().offersCLT;
    default: return true;
  }
}

DBMaterial NewMaterial(DatabaseType memberType) {
  const bool maintenance = CTabwrightApp::Get().IsStandardMaintenance();
  DBMaterial material;
  material.databaseType = memberType;
  material.coeffVarE = IsUSA() ? 0.1f : 0;
  material.custom = !maintenance;
  material.edition = maintenance ? 0 : static_cast<int>(GetEdition().edition);
  return material;
}

}  // namespace

DBMaterialDlg::DBMaterialDlg(CTabwrightView& view, Mode mode, DatabaseType memberType)
    : RecordDialog(112, view, mode == New, {71, 83, 73}),
      record(mode == New ? NewMaterial(memberType) : view.GetDoc().GetMaterial()),
      fileName_(view.GetDoc().fileName),
      mode_(mode),
      memberType_(memberType) {
  SetFieldPrompts(fieldPrompts);
  SetFieldPrompt(nameEdit, IsEditable() ? 77 : 75);
  if (IsNew()) {
    const std::string extension = GetMemberTypeExtension(memberType);
    fileName_ = "." + extension;
    On(nameEdit, Notify::Changed, &DBMaterialDlg::OnNameTyped);
    On(fileEdit, Notify::Changed, &DBMaterialDlg::OnFileNameTyped);
  }
  for (const auto& choice : typeChoices)
    On(choice.radio, Notify::Clicked, [this, choice] {
      OnTypeChosen(choice.prompt);
      SuggestVariation(choice.variation);
    });
  On(AddFirstSpecies, Notify::Clicked, [this] { CloseWith(AddFirstSpecies); });
}

std::string DBMaterialDlg::GetGivenFileName() const {
  return GetFileTitle(fileName_).empty() || fileName_.front() == '.' ? "" : fileName_;
}

bool DBMaterialDlg::OnInitDialog() {
  CDialog::OnInitDialog();
  SetDlgItemText(memberTypeText, Format(LoadText(195), view_.GetForm().GetMemberTypeName(memberType_)));
  for (const auto& choice : typeChoices)
    ShowDlgItem(choice.radio, IsOffered(choice.type, memberType_) || choice.type == record.materialType);
  ShowDlgItem(variationEdit, IsUSA());
  ShowDlgItem(tableCombo, IsUSA());
  EnableDlgItem(tableCombo, record.materialType == MaterialType::Glulam && record.fileVersion == 22);
  EnableDlgItem(multiPlyCheck, record.multiPly <= 1 && record.materialType != MaterialType::CLT);
  if (!IsNew()) Control<CEdit>(fileEdit).SetReadOnly();
  PrepareWindow({3, 4, 64}, AddFirstSpecies);
  if (mode_ == Rename) {
    SetWindowText(LoadText(188));
    for (CWnd* control : GetControls()) {
      const int id = control->GetDlgCtrlID();
      const bool isInput =
          dynamic_cast<CEdit*>(control) || dynamic_cast<CComboBox*>(control) || dynamic_cast<CButton*>(control);
      if (isInput && id != nameEdit && id != IDOK && id != IDCANCEL) control->EnableWindow(false);
    }
  }
  return IsEditable();
}

void DBMaterialDlg::DoDataExchange(CDataExchange& exchange) {
  exchange.Text(nameEdit, record.name, 15);
  exchange.Text(fileEdit, fileName_);
  bool multiPly = record.multiPly >= 1;
  exchange.Check(multiPlyCheck, multiPly);
  if (record.multiPly <= 1) record.multiPly = multiPly;
  if (IsUSA()) ExchangeNumber(exchange, variationEdit, record.coeffVarE, variationRange, 3);
  int table = static_cast<int>(record.glulamTable) - 1;
  exchange.Index(tableCombo, table);
  record.glulamTable = static_cast<GlulamTable>(table + 1);
  for (const auto& [type, radio, prompt, variation] : typeChoices) {
    auto& button = Control<CButton>(radio);
    if (!exchange.saving) button.SetCheck(type == record.materialType);
    if (exchange.saving && button.GetCheck()) record.materialType = type;
  }
  if (!exchange.saving) return;
  record.name = Trim(record.name);
  if (IsCanada()) record.coeffVarE = 0;
  if (IsNew())
    record.productCode = record.materialType == MaterialType::SCL ? ProductCode::CustomSCL : ProductCode::None;
}

bool DBMaterialDlg::Validate() {
  const std::string name = Trim(GetDlgItemText(nameEdit)), file = GetDlgItemText(fileEdit);
  if (name.empty()) return Refuse(nameEdit, LoadText(32777));
  const auto check = mode_ == Modify ? &DatabaseLists::CheckNewName : &DatabaseLists::CheckMaterialName;
  if (!IsNew())
    if (const CatalogueNode* clash =
            (CTabwrightApp::Get().GetLists().*check)(memberType_, name, view_.GetDoc().fileName))
      return Refuse(nameEdit, FormatNumbered(LoadText(186), name, clash->fileName));
  if (std::ranges::none_of(typeChoices, [this](const auto& c) { return Control<CButton>(c.radio).GetCheck(); })) {
    Control<CButton>(typeChoices[0].radio).SetCheck(1);
    return Refuse(typeChoices[0].radio, LoadText(48));
  }
  // Requires a choice in the list of glulam tables: without a table, the factors of the glulam would be unknown.
  const auto& tables = Control<CComboBox>(tableCombo);
  if (IsUSA() && mode_ != Rename && tables.IsWindowEnabled() && tables.GetCurSel() < 0)
    return Refuse(tableCombo, LoadText(64007));
  const bool named = !file.empty() && file != "." + GetMemberTypeExtension(memberType_);
  if (IsNew() && named && !IsValidFileName(file)) return Refuse(fileEdit, LoadText(198));
  return UpdateData(true);
}

void DBMaterialDlg::OnNameTyped() {
  const std::string name = Trim(GetDlgItemText(nameEdit));
  const std::string file = name + "." + GetMemberTypeExtension(memberType_);
  if (CharacterCount(name) <= longestTitle && IsValidFileName(file)) SetDlgItemText(fileEdit, file);
}

void DBMaterialDlg::OnFileNameTyped() {
  const std::string file = GetDlgItemText(fileEdit);
  if (CharacterCount(file) <= longestFileName) return;
  SetDlgItemText(fileEdit, LeftCharacters(file, longestTitle) + "." + GetMemberTypeExtension(memberType_));
}

void DBMaterialDlg::OnTypeChosen(int prompt) {
  // The hint for the type I-joist. In lists for other members than joists, this type stands for a glulam product.
  if (prompt == 157 && memberType_ != DatabaseType::Joist) prompt = 273;
  if (prompt != 0) view_.GetFrame().ShowPrompt(prompt);
  EnableDlgItem(tableCombo, Control<CButton>(153).GetCheck());
  const bool panel = Control<CButton>(158).GetCheck();
  if (panel) Control<CButton>(multiPlyCheck).SetCheck(0);
  EnableDlgItem(multiPlyCheck, record.multiPly <= 1 && !panel);
}

// Changes the coefficient of variation to the usual one, unless the user has entered another value.
void DBMaterialDlg::SuggestVariation(std::string_view usual) {
  if (!IsUSA()) return;
  const float shown = ParsePlainNumber(GetDlgItemText(variationEdit)).value;
  if (std::ranges::any_of(typeChoices,
                          [&](const auto& choice) { return ParsePlainNumber(choice.variation).value == shown; }))
    SetDlgItemText(variationEdit, std::string(usual));
}

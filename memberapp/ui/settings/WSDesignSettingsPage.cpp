#include "memberapp/ui/settings/WSDesignSettingsPage.h"

#include <algorithm>
#include <span>
#include <vector>

#include "common/app/ui/CodesInForce.h"
#include "common/edition/CodeEditions.h"
#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "common/edition/EditionTraits.h"
#include "common/settings/SettingLimits.h"
#include "common/settings/VibrationMethods.h"
#include "common/text/CodeTexts.h"
#include "common/ui/BoundField.h"
#include "memberapp/choices/InputRules.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"
#include "platform/ui/Controls.h"

using namespace DesignSettingsForm;

namespace {

struct OfferedCode {
  int o86, nbc;
  bool fire2024;
};
// Returns the codes in the order of GetCodeEditionNames.
std::vector<OfferedCode> ListCanadianCodes() {
  std::vector<OfferedCode> offered;
  if (GetEdition().o86Fire2024) offered.push_back({2019, 2020, true});
  for (const CanadianCodes& codes : GetCanadianCodes())
    if (codes.inMembrix) offered.push_back({codes.o86, codes.nbc, false});
  return offered;
}

struct FireTime {
  float minutes;
  const char* text;
};
std::span<const FireTime> FireTimes() {
  static constexpr FireTime times[] = {{45, "45 min"}, {60, "1 h"}, {90, "1.5 h"}, {120, "2 h"}};
  return std::span(times).subspan(IsCanada() ? 0 : 1);
}

// Captions that name clauses, with the numbers of their texts for O86-09, O86-14 and O86-19.
constexpr struct {
  int control, of2009, of2014, of2019;
} ClauseCaptions[] = {
    {SawnStabilityTitle, 1407, 1408, 1714}, {AssumeKL, 1724, 1724, 1725},          {CalculateKL, 1409, 1410, 1410},
    {SecondaryMoment, 1, 1411, 1715},       {KBTitle, 1412, 1413, 1716},           {GlulamShear, 1414, 1416, 1717},
    {BuiltUpWidthTitle, 1417, 1418, 1718},  {BeamStringerGrades, 1419, 1420, 1719}};
constexpr int CanadianStabilityText = 64210, CanadianVibrationText = 64211;

}  // namespace

WSDesignSettingsPage::WSDesignSettingsPage(SettingsDraft& draft)
    : WSSettingsPage(Form, SettingsPage::Design, draft), draft_(draft), gravity_(settings_.gravity) {
  OnChoice(Code, Notify::Selected);
  OnChoice(SmallGlulamBeams, Notify::Clicked, [this] { gravity_.GlulamCasebGreaterThana = gravity_.GlulamCasebBeam; });
}

bool WSDesignSettingsPage::OnInitDialog() {
  for (const std::string& name : GetCodeEditionNames()) Control<CComboBox>(Code).AddString(name);
  for (const FireTime& time : FireTimes()) Control<CComboBox>(FireDuration).AddString(time.text);
  return WSSettingsPage::OnInitDialog();
}

void WSDesignSettingsPage::Exchange(CDataExchange& exchange) {
  const bool hadOwnVibration = gravity_.IsCodeEditionAtLeast(2019);
  ExchangeCode(exchange);
  exchange.Check(DeadDeflection, gravity_.DeadDeflection);
  exchange.Check(SeparateDeflection, gravity_.SeparateDeflection);
  exchange.Check(IgnoreCantilever, gravity_.IgnoreCantileverDeflection);
  ExchangeFire(exchange);
  ExchangeRadio(exchange, TrueE, gravity_.SclModulusTrueE, {true, false});
  exchange.Check(ZeroMoment, gravity_.LuZeroMoment);
  ExchangeRadio(exchange, FullWidth, gravity_.BuiltupSinglePlyKL, {false, true});
  exchange.Check(FloorVibration, gravity_.SlabVibration);
  exchange.Check(FloorPanelVibration, gravity_.SlabVibrationByKind);
  exchange.Check(BeamVibration, gravity_.BeamVibration);
  exchange.Check(IJoistVibration, gravity_.IJoistVibration);
  exchange.Check(SolidJoistVibration, gravity_.SolidMemberVibration);
  ExchangeQuantity(exchange, SpanAdjustment, SettingLimits::SpanAdjustment(), gravity_.SpanAdjustment);
  if (!IsCanada()) return;
  ExchangeCanadianOptions(exchange);
  // If a new code edition brings a vibration method, it is selected at first.
  if (!hadOwnVibration && gravity_.IsCodeEditionAtLeast(2019))
    gravity_.VibrationMethodSawnLumber = VibrationMethod::O86;
}

// Reads or writes the control with the edition of the code. If its list doesn't have the stored editions of O86 and
// NBC, no entry is selected, and both stay as they are until the user chooses an entry.
void WSDesignSettingsPage::ExchangeCode(CDataExchange& exchange) {
  if (IsUSA()) {
    std::vector<int> editions;
    for (const USCodes& codes : GetUSCodes()) editions.push_back(codes.asce);
    ExchangeIndex(exchange, Code, gravity_.ASCEEdition, editions);
    ExchangeIndex(exchange, Procedure, gravity_.Procedure, {DesignProcedure::ASD, DesignProcedure::LRFD});
    return;
  }
  const std::vector<OfferedCode> codes = ListCanadianCodes();
  int index = -1;
  for (int row = 0; row < std::ssize(codes); ++row) {
    const bool years = codes[row].o86 == gravity_.O86Version && codes[row].nbc == gravity_.NBCversion;
    if (years && (index < 0 || codes[row].fire2024 == gravity_.UseO862024Fire)) index = row;
  }
  exchange.Index(Code, index);
  if (!exchange.saving || index < 0) return;
  if (std::exchange(gravity_.O86Version, codes[index].o86) != codes[index].o86) ApplyFloorPanelTotalLimit();
  gravity_.NBCversion = codes[index].nbc;
  if (GetEdition().o86Fire2024) gravity_.UseO862024Fire = codes[index].fire2024;
}

// Sets the manufacturer's default deflection limit for floor panels, which depends on the edition of O86.
void WSDesignSettingsPage::ApplyFloorPanelTotalLimit() {
  if (!EditionHas(EditionTrait::OwnPanels)) return;
  settings_.defaults.DeflectionLimits[DeflectionLimitRow::Total][DeflectionLimitColumn::FloorPanel] =
      gravity_.IsCodeEditionAtLeast(2014) ? 180 : 240;
}

void WSDesignSettingsPage::ExchangeFire(CDataExchange& exchange) {
  if (GetEdition().typedFireDuration) {
    const float before = gravity_.FireRating;
    ExchangeQuantity(exchange, TypedFireDuration, {.atLeast = 0, .atMost = gravity_.MaxFireRating},
                     gravity_.FireRating);
    const float typed = gravity_.FireRating;
    if (typed == before || typed == 0 || typed >= ShortestFireDuration) return;
    gravity_.FireRating = before;
    exchange.Fail(TypedFireDuration, "The duration is in minutes: type 60 for an hour.");
  }
  std::vector<float> minutes;
  for (const FireTime& time : FireTimes()) minutes.push_back(time.minutes);
  ExchangeIndex(exchange, FireDuration, gravity_.FireRating, minutes);
  if (IsCanada()) ExchangeRadio(exchange, FireByNbc, gravity_.FireMethod, {0, 1});
}

void WSDesignSettingsPage::ExchangeCanadianOptions(CDataExchange& exchange) {
  ExchangeRadio(exchange, AssumeKL, gravity_.CalculateKL, {false, true});
  ExchangeQuantity(exchange, KBThreshold, SettingLimits::BendRatio(), gravity_.BendRatio);
  bool secondaryMoment = !gravity_.OmitSecondaryMoment;
  exchange.Check(SecondaryMoment, secondaryMoment);
  gravity_.OmitSecondaryMoment = !secondaryMoment;
  exchange.Check(BeamStringerGrades, gravity_.UseBeamStringerGrade);
  exchange.Check(SmallGlulamBeams, gravity_.GlulamCasebBeam);
  exchange.Check(OnlyIfBetter, gravity_.GlulamCasebGreaterThana);
  ExchangeRadio<int>(exchange, SawnByO86, gravity_.VibrationMethodSawnLumber,
                     {VibrationMethod::O86, VibrationMethod::Nbc});
  ExchangeRadio<int>(exchange, IJoistByO86, gravity_.VibrationMethodIJoist,
                     {VibrationMethod::O86, VibrationMethod::Report});
}

// Corrects settings that don't fit the design code, the other settings, or the open member. An example is a column
// whose plies aren't connected: its design always uses the width of a single ply.
void WSDesignSettingsPage::KeepToCode() {
  gravity_.BuiltupSinglePlyKL |= draft_.singlePlyWidthOnly;
  if (IsUSA()) return;
  gravity_.GlulamCasebGreaterThana &= gravity_.GlulamCasebBeam;
  KeepVibrationToEdition(gravity_);
}

void WSDesignSettingsPage::ShowRules() {
  KeepToCode();
  if (IsCanada()) ShowClauses();
  const bool since2019 = gravity_.IsCodeEditionAtLeast(2019);
  for (const int control : {SawnByO86, IJoistByO86, SclByO86}) EnableDlgItem(control, since2019);
  EnableDlgItem(IJoistByReport, since2019 || GetEdition().ijoistProductData);
  EnableDlgItem(FullWidth, !draft_.singlePlyWidthOnly);
  EnableDlgItem(OnlyIfBetter, gravity_.GlulamCasebBeam);
  EnableDlgItem(Fire, IsCanada() || !GetEdition().noFireDesign);
}

void WSDesignSettingsPage::ShowOffered() {
  const CustomerOptions& edition = GetEdition();
  const bool canada = IsCanada(), solidWood = !EditionHas(EditionTrait::NoSolidWoodSettings),
             typedDuration = edition.typedFireDuration;
  const bool byMemberType = edition.vibrationByMemberKind, duration = !canada || edition.o86Fire2024;
  ShowDlgItems({Procedure, DeadDeflection}, !canada);
  ShowDlgItem(IgnoreCantilever, edition.offersIgnoringCantilevers);
  ShowDlgItem(FireDuration, duration && !typedDuration);
  ShowDlgItem(TypedFireDuration, duration && typedDuration);
  ShowDlgItem(FireMethods, canada && !EditionHas(EditionTrait::OwnFireRules) && !typedDuration);
  ShowDlgItem(CanadianOptions, canada);
  ShowDlgItems({SecondaryMoment, GlulamShear}, canada && !EditionHas(EditionTrait::ShortDesignPage));
  ShowDlgItems({SawnStability, BeamStringerGrades, VibrationMethods}, canada && solidWood);
  ShowDlgItem(SclDeflection, solidWood);
  ShowDlgItem(Vibration, edition.offersCLT || (canada && solidWood));  // solid wood joists also have vibration methods
  ShowDlgItem(FloorVibration, edition.offersCLT && canada && !byMemberType && solidWood);
  ShowDlgItem(FloorPanelVibration, byMemberType);
  ShowDlgItem(BeamVibration, byMemberType && !EditionHas(EditionTrait::ShortDesignPage));
  ShowDlgItems({IJoistVibration, SolidJoistVibration}, byMemberType && canada);
  ShowDlgItem(SpanAdjustment, edition.offersCLT && edition.panelLimitRows > 0 && edition.panelVibration &&
                                  !edition.fixedSpanAdjustment);
  if (canada) SetDlgItemText(Stability, LoadText(CanadianStabilityText));
  if (canada || byMemberType) SetDlgItemText(Vibration, LoadText(CanadianVibrationText));
}

void WSDesignSettingsPage::ShowClauses() {
  for (const auto& caption : ClauseCaptions)
    SetDlgItemText(caption.control,
                   LoadStringForCodeEdition(caption.of2009, caption.of2014, caption.of2019, gravity_.O86Version));
}

void WSDesignSettingsPage::Reset() {
  WGravityDesignSettings original;
  CopyValuesOfOtherForms(gravity_, original);
  gravity_ = original;
}

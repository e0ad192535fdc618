#include "memberapp/ui/settings/WSDefaultSettingsPage.h"

#include <algorithm>

#include "common/app/ui/CodesInForce.h"
#include "common/edition/CustomerOptions.h"
#include "common/edition/EditionRules.h"
#include "common/edition/EditionTraits.h"
#include "common/settings/SettingLimits.h"
#include "common/ui/BoundField.h"
#include "platform/core/Text.h"

using namespace DefaultSettingsForm;
namespace Kind = DeflectionLimitRow;
namespace Use = DeflectionLimitColumn;

namespace {

struct LimitRow {
  int use;
  int label;
  // Controls for the limits of live, total and permanent deflection, and for the greatest deflection as a length.
  std::array<int, 4> edits;
};
constexpr LimitRow LimitRows[] = {
    {Use::Beam, 1506, {FloorBeamLive, 1515, 1526, 1525}}, {Use::FloorIJoist, 1507, {1511, 1516, 1528, 1529}},
    {Use::Column, 1508, {1514, 1520, 1532, 1533}},        {Use::RoofJoist, 1509, {1513, 1518, 1530, 1531}},
    {Use::FloorPanel, 1512, {1544, 1547, 1552, 1555}},    {Use::RoofPanel, 1519, {1545, 1548, 1553, 1556}},
    {Use::WallPanel, 1521, {1549, 1561, 1554, 1562}},     {Use::RoofBeam, 1579, {1522, 1523, 1527, 1535}},
    {Use::Cantilever, 1534, {1543, 1546, 1550, 1557}}};

// IBC 1604.3: limits of live, total and permanent deflection above a plaster ceiling, as L divided by these numbers.
constexpr std::array<float, 3> PlasterCeilingLimits{360, 240, 360};

const QuantityField Ratio{.atLeast = 0, .ofSpan = true};
// IBC 1604.3, note a: limits are entered as L divided by a number, which has to be at least 60.
constexpr float LeastRatio = 60;
const QuantityField ShortLength{.kind = Quantity::ShortLength, .atLeast = 0};
const QuantityField EccentricityPercent{.atLeast = 0, .atMost = 100 * SettingLimits::MostEccentricity};

bool IsRowOffered(int use) {
  const CustomerOptions& edition = GetEdition();
  switch (use) {
    case Use::Cantilever: return edition.cantileverLimitsSinceVersion != 0;
    case Use::RoofBeam: return edition.roofBeamUsage;
    case Use::FloorIJoist:
    case Use::RoofJoist: return !EditionHas(EditionTrait::NoSolidWoodSettings);
    case Use::FloorPanel:
    case Use::RoofPanel:
    case Use::WallPanel: return edition.panelLimitRows > 0;
    default: return true;
  }
}

bool IsOffered(const LimitRow& row, int kind) {
  const bool canadianOnly = kind == Kind::Permanent || (kind == Kind::Absolute && row.use == Use::Cantilever);
  return GetEdition().deflectionLimitTable && IsRowOffered(row.use) && (IsCanada() || !canadianOnly);
}

}  // namespace

WSDefaultSettingsPage::WSDefaultSettingsPage(SettingsDraft& draft)
    : WSSettingsPage(Form, SettingsPage::Defaults, draft, /*savesAtFirst=*/true) {
  OnChoice(WithCeiling, Notify::Clicked, [this] { TakeCeilingLimits(); });
}

void WSDefaultSettingsPage::Exchange(CDataExchange& exchange) {
  WGravityDesignSettings& gravity = settings_.gravity;
  ExchangeLimits(exchange);
  exchange.Check(WithCeiling, settings_.defaults.RoofBeamWithCeiling);
  ExchangeQuantity(exchange, EndBearing, SettingLimits::LeastBearing(), gravity.MinBearingLengthExterior);
  ExchangeQuantity(exchange, InteriorBearing, SettingLimits::LeastBearing(), gravity.MinBearingLengthInterior);
  exchange.Check(BearingInDesignSpan, gravity.MinBearingLengthInDesignSpan);
  const float shown = gravity.DefaultEccentricity * 100;
  float percent = shown;
  ExchangeQuantity(exchange, Eccentricity, EccentricityPercent, percent);
  // The user typed a share like 1/6 or 0.167, and not a percentage like 16.7.
  if (percent != shown && percent > 0 && percent < 1)
    exchange.Fail(Eccentricity, "The eccentricity is a percentage of the column thickness: type 16.7 for one sixth.");
  if (percent != shown) gravity.DefaultEccentricity = percent / 100;
  const bool wasResidential = gravity.ResidentialUse;
  ExchangeRadio(exchange, NonResidential, gravity.ResidentialUse, {false, true});
  if (gravity.ResidentialUse != wasResidential) settings_.analysis.LineLoadsDesignSpanOnly = gravity.ResidentialUse;
}

void WSDefaultSettingsPage::ExchangeLimits(CDataExchange& exchange) {
  DeflectionLimitTable& limits = settings_.defaults.DeflectionLimits;
  for (const LimitRow& row : LimitRows) {
    for (int kind = Kind::Live; kind <= Kind::Absolute; ++kind) {
      if (!IsOffered(row, kind)) continue;
      const float shown = std::max(limits[kind][row.use], 0.0f);  // below 0: the limit was never set
      float value = shown;
      ExchangeQuantity(exchange, row.edits[kind], kind == Kind::Absolute ? ShortLength : Ratio, value);
      if (value == shown) continue;
      // Without a limit of its own, a cantilever has half the limit of its member.
      const bool none = value == 0 && row.use == Use::Cantilever;
      if (kind != Kind::Absolute && value < LeastRatio && !none)
        exchange.Fail(row.edits[kind],
                      Format("The limit is L divided by this number, which must be at least %.0f: type 360, not %s.",
                             LeastRatio, value > 0 && value < 1 ? "1/360" : Ratio.Write(value)));
      limits[kind][row.use] = value;
      if (row.use == Use::Beam) limits[kind][Use::FloorJoist] = value;
      if (row.use == Use::Column) limits[kind][Use::WallStud] = value;
    }
  }
}

void WSDefaultSettingsPage::TakeCeilingLimits() {
  WLDefaultSettings& defaults = settings_.defaults;
  for (const int kind : {Kind::Live, Kind::Total, Kind::Permanent}) {
    if (kind == Kind::Permanent && IsUSA()) continue;
    defaults.DeflectionLimits[kind][Use::RoofBeam] = defaults.RoofBeamWithCeiling
                                                         ? PlasterCeilingLimits[kind]
                                                         : WLDefaultSettings().DeflectionLimits[kind][Use::RoofBeam];
  }
}

void WSDefaultSettingsPage::ShowOffered() {
  const CustomerOptions& edition = GetEdition();
  ShowDlgItem(Limits, edition.deflectionLimitTable);
  for (const LimitRow& row : LimitRows) {
    ShowDlgItem(row.label, IsRowOffered(row.use));
    for (int kind = Kind::Live; kind <= Kind::Absolute; ++kind) ShowDlgItem(row.edits[kind], IsOffered(row, kind));
  }
  ShowDlgItem(PermanentHeading, IsCanada());
  ShowDlgItem(LiveLoadNote, IsUSA());
  ShowDlgItem(WithCeiling, IsRowOffered(Use::RoofBeam));
  ShowDlgItem(BearingInDesignSpan, !edition.leastBearingAlways);
  ShowDlgItem(Materials, GetEdition().residentialUse);
}

void WSDefaultSettingsPage::Reset() {
  CopyDefaultPageValues(WGravityDesignSettings(), settings_.gravity);
  settings_.defaults = {};
}

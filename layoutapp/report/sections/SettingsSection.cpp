// Reports the settings with which the building was designed.
#include <algorithm>

#include "building/overturning/AnchorForces.h"
#include "building/structure/BuildingQueries.h"
#include "building/structure/PieceRulesOnLine.h"
#include "common/edition/CodeEditions.h"
#include "common/edition/Program.h"
#include "common/report/ReportTables.h"
#include "common/settings/layout/SettingTexts.h"
#include "common/text/TextLists.h"
#include "common/units/QuantityText.h"
#include "layoutapp/report/ReportSections.h"
#include "layoutapp/report/sections/FormRows.h"
#include "platform/core/Text.h"

namespace {

using Settings = LayoutDesignSettings;

bool HasDeadLoad(const WShearWall* wall) {
  return wall->loads.HasLoadType(WLoadType::Dead);
}

class SettingsForm {
 public:
  explicit SettingsForm(const BuildingReportInput& input)
      : input_(input),
        settings_(input.settings.design),
        hasWind_(input.HasLoads(WLoadType::WindShear)),
        hasSeismic_(input.HasLoads(WLoadType::Seismic)),
        hasDead_(input.HasLoads(WLoadType::Dead) || std::ranges::any_of(input.structure.walls, HasDeadLoad)),
        hasCladding_(input.HasLoads(WLoadType::WindCladding)) {}

  std::vector<FormRow> GetRows() const {
    std::vector<FormRow> rows = IsCanada() ? GetCanadianRows() : GetUSRows();
    const HolddownSettings& holddowns = input_.settings.holddowns;
    const auto rule = [&](HolddownSettings::End end) {
      const HolddownSettings::DeadLoad& load = holddowns.deadLoad[end];
      const bool ofHeight = load.rule == HolddownSettings::DeadLoadRule::OfHeight;
      return GetDeadLoadText(load.rule) + (ofHeight ? Format(" (x %s)", WriteShort(load.factor, 3)) : "");
    };
    rows.push_back({{Heading(100, "Dead load in chord force for overturning design")}, true});
    rows.push_back({{Heading(30, "Tension end"), Heading(30, "Compression end"),
                     Heading(40, "When completely counteracts overturning")}});
    rows.push_back(
        {{Centred(30, rule(HolddownSettings::Tension)), Centred(30, rule(HolddownSettings::Compression)),
          Centred(40, holddowns.counteractedAsRule1 ? GetDeadLoadText(HolddownSettings::DeadLoadRule::HalfPiece)
                                                    : "Same")}});
    return rows;
  }

 private:
  static std::string Decimals(float value, int places) { return Format("%.*f", places, value); }

  // Writes a factor with one or two decimals, as in 0.6, 1.0 and 0.71.
  static std::string WriteFactor(float factor) {
    std::string text = Decimals(factor, 2);
    if (text.back() == '0') text.pop_back();
    return text;
  }

  // Writes a load combination, as in 0.7 Seismic + 0.6 Dead.
  std::string WriteCombination(float factor, const char* load, float deadFactor) const {
    return Format("%s %s", WriteFactor(factor), load) + (hasDead_ ? Format(" + %s Dead", WriteFactor(deadFactor)) : "");
  }

  // Describes the moisture of the lumber. The percentage only matters if deflections are
  // calculated; otherwise it is just dry or wet.
  std::string GetMoisture(Settings::MoistureTime time) const {
    const std::string word = GetMoistureWord(settings_, time, settings_.IsDry(time));
    if (!settings_.calculateDeflection) return word;
    return WriteShort(100 * settings_.moisture[time], 2) + "% (" + ToLower(word) + ")";
  }

  std::string GetOffsetInElevation() const {
    const int levels = input_.structure.GetLevelCount();
    if (levels < 2) return " - ";
    return FormatLength(settings_.levelOffsetFactor * GetMinFloorDepth(input_.structure, 1, levels), {.precision = 2});
  }

  std::string GetSharing() const {
    return settings_.distribution == ForceSharing::ByStiffness ? "Stiffness, from the deflection of each wall segment"
                                                               : "Design capacity of each wall segment";
  }
  std::string GetLikeness() const {
    if (!input_.features.designsEachWall) return " - ";
    if (IsCanada())
      return settings_.sameMaterials ? "All shearwalls on shearlines have same materials"
                                     : "Shearline shearwalls can have dissimilar materials";
    return settings_.sameMaterials ? "Not allowed" : "Allowed, except for material type";
  }

  std::vector<FormRow> GetOffsetRows() const {
    const bool canada = IsCanada();
    const char *within = canada ? "(within storey)" : "(within story)",
               *between = canada ? "(between storeys)" : "(between stories)";
    return {
        {{Heading(50, FillUnitLabels("Max Shearwall Offset [%L]"))}},
        {{Heading(25, "Plan"), Heading(25, "Elevation")}},
        {{Heading(25, within), Heading(25, between)}},
        {{Centred(25, FormatLength(settings_.lineTolerance, {.precision = 2})), Centred(25, GetOffsetInElevation())}}};
  }

  // --- form for the United States ---

  std::string GetRatio(SheathingMaterial material, bool blocked, WForceGroup group) const {
    WShearWall wall;
    wall.sides[0].sheathing.material = material;
    wall.sides[0].fastening.blocked = blocked;
    wall.sides[1].sheathing.material = SheathingMaterial::NoSheathing;
    const PieceRules rules{.settings = settings_, .seismicCategory = GetWallCategory(input_.structure.site, settings_)};
    return Decimals(GetMaxAspectRatio(wall, 0, group, rules), 1);
  }
  bool HasClass(SheathingClass which) const {
    return std::ranges::any_of(input_.structure.walls, [which](const WShearWall* wall) {
      return std::ranges::any_of(wall->sides, [which](const SheathingSide& side) {
        return side.HasSheathing() && side.sheathing.GetDesignClass() == which;
      });
    });
  }
  std::vector<FormRow> GetRatioRows() const {
    using enum SheathingMaterial;
    using enum WForceGroup;
    const auto ratio = [&](SheathingClass ofClass, bool present, SheathingMaterial material, bool blocked,
                           WForceGroup group) {
      return Centred(14,
                     present && !settings_.anyAspect && HasClass(ofClass) ? GetRatio(material, blocked, group) : " - ");
    };
    const bool any = hasWind_ || hasSeismic_;
    // The UBC limits the height-to-width ratio of wood panels for wind and for seismic force. Other codes limit
    // it for blocked and for unblocked panels.
    const bool byForce = settings_.designCode == LateralCode::UBC;
    return {
        {{Heading(100, "Maximum Height-to-width Ratio")}, true},
        {{Heading(28, "Wood panels"), Heading(14, "Fiberboard"), Heading(28, "Lumber"), Heading(28, "Gypsum")}},
        {{Heading(14, byForce ? "Wind" : "Blocked"), Heading(14, byForce ? "Seismic" : "Unblocked"), Heading(14, ""),
          Heading(14, "Wind"), Heading(14, "Seismic"), Heading(14, "Blocked"), Heading(14, "Unblocked")}},
        {{ratio(SheathingClass::WoodPanel, any, StructuralI, true, Wind),
          ratio(SheathingClass::WoodPanel, any, StructuralI, false, Seismic),
          ratio(SheathingClass::Fibreboard, true, Fibreboard, true, Wind),
          ratio(SheathingClass::Lumber, hasWind_, DiagonalLumber, true, Wind),
          ratio(SheathingClass::Lumber, hasSeismic_, DiagonalLumber, true, Seismic),
          ratio(SheathingClass::Gypsum, true, GypsumSheathing4x8, true, Wind),
          ratio(SheathingClass::Gypsum, true, GypsumSheathing4x8, false, Wind)}}};
  }

  std::string GetIgnoredSeismic() const {
    if (!hasSeismic_) return " - ";
    if (settings_.woodOnlySeismic) return "All but wood panels";
    const bool byCapacity = settings_.distribution == ForceSharing::ByCapacity;
    return byCapacity && settings_.ignoreWithoutWood ? "Walls without wood panels" : "None";
  }

  std::vector<FormRow> GetUSRows() const {
    const ByForce& capacity = settings_.capacityFactor;
    std::vector<FormRow> rows{
        {{Heading(30, "Design Code"), Heading(40, "Wind Standard"), Heading(30, "Seismic Standard")}},
        {{Centred(30, GetListText("design code", static_cast<int>(settings_.designCode))),
          Centred(40, GetWindMethodText(settings_, settings_.windMethod)),
          Centred(30, settings_.seismicStandard == LoadStandard::UBC ? "UBC 1997" : "ASCE 7-16")}},
        {{Heading(64, "Load Combinations"), Behind(Heading(36, "Building Code Capacity Modification"))}, true},
        {{Label(32, "For Design and MWFRS Deflection"), Label(32, "For Deflection (Wind: Serviceability)"),
          Behind(Heading(18, "Wind")), Heading(18, "Seismic")}}};
    const auto combine = [&](WForceGroup group, float factor, const char* load, const char* forDeflection) {
      return FormRow{{Value(32, WriteCombination(factor, load, settings_.deadLoadFactor[group])),
                      Value(32, WriteCombination(1, forDeflection, GetDeflectionDeadFactor(group))),
                      Behind(Value(36, ""))}};
    };
    const size_t combinations = rows.size();
    if (hasSeismic_) rows.push_back(combine(WForceGroup::Seismic, settings_.seismicLoadFactor, "Seismic", "Seismic"));
    if (hasWind_) rows.push_back(combine(WForceGroup::Wind, settings_.windLoadFactor, "Basic wind", "MRI wind"));
    if (rows.size() == combinations) rows.push_back({{Value(64, " - "), Behind(Value(36, ""))}});
    FormCells& first = rows[combinations].cells;
    first.back() = Behind(Centred(18, Decimals(capacity.wind, 2)));
    first.push_back(Centred(18, Decimals(capacity.seismic, 2)));

    std::vector<FormRow> conditions{
        {{Heading(50, "Service Conditions and Load Duration")}},
        {{Heading(9, "Duration"), Heading(17, "Temperature"), Heading(24, "Moisture Content")}},
        {{Heading(9, "Factor"), Heading(17, "Range"), Heading(12, "Fabrication"), Heading(12, "Service")}},
        {{Centred(9, hasCladding_ ? Decimals(settings_.loadDuration, 2) : " - "),
          Centred(17, GetTemperatureText(settings_.temperatureRange)),
          Centred(12, GetMoisture(Settings::AtFabrication)), Centred(12, GetMoisture(Settings::InService))}}};
    conditions.front().ruleAbove = true;
    std::vector<FormRow> offsets = GetOffsetRows();
    offsets.front().ruleAbove = true;
    std::ranges::move(SetSideBySide(std::move(conditions), std::move(offsets)), std::back_inserter(rows));
    std::ranges::move(GetRatioRows(), std::back_inserter(rows));

    rows.push_back(
        {{Heading(64, "Ignore shear resistance contribution of..."), Behind(Heading(36, "Low-rise H/W based on..."))},
         true});
    rows.push_back({{Heading(32, "Wall segments"), Heading(32, "Seismic"), Behind(Value(36, ""))}});
    rows.push_back({{Centred(32, settings_.ignoreBesideNarrow ? "Beside narrow wood panels" : "None"),
                     Centred(32, GetIgnoredSeismic()),
                     Behind(Centred(36, settings_.wholeBuildingRatio ? "Entire structure" : "Each block"))}});
    AddOptions(
        rows, 56,
        {{"Shearwall relative rigidity:", GetSharing()},
         {"Design shearwall force/length:", GetForcePerLength()},
         {"Non-identical materials and construction on the shearline:", GetLikeness()},
         {"Deflection equation:", GetDeflectionEquation()},
         {"Drift limit for wind design:", settings_.calculateDeflection && settings_.checkWindDrift
                                              ? Format("1 / %d story height", settings_.windDriftLimit)
                                              : "Not checked"},
         {"FTAO strap:", settings_.fullLengthStraps ? "Continuous, over the length of the wall" : "At each opening"}});
    return rows;
  }

  std::string GetForcePerLength() const {
    if (settings_.distribution == ForceSharing::ByCapacity) return "By the capacity of each wall on the shearline";
    return settings_.distributeInLine ? "By the rigidity of each wall on the shearline" : "Uniform over the shearline";
  }
  std::string GetDeflectionEquation() const {
    if (!settings_.calculateDeflection) return "Not calculated";
    return settings_.fourTerm ? "4-term" : "3-term";
  }

  struct Option {
    std::string label, value;
  };
  static void AddOptions(std::vector<FormRow>& rows, int width, const std::vector<Option>& options) {
    for (const Option& option : options)
      rows.push_back({{Label(width, option.label, CellAlign::Right), Value(100 - width, option.value)}, true});
  }

  // --- form for Canada ---

  static std::string YesNo(bool present, bool on) { return !present ? " - " : on ? "Yes" : "No"; }

  std::vector<FormRow> GetCanadianRows() const {
    constexpr const char* Heights[] = {"Use eaves height", "Use mean roof height", "Use ridge height"};
    const char* windMethod = IsPavrel()                     ? "External Pressure Co-efficients"
                             : settings_.IsNbcAtLeast(2015) ? "Wind Method"
                                                            : "Wind Standard";
    std::vector<FormRow> rows{
        {{Heading(50, input_.features.designsEachWall ? "Design Code" : "Building Code"), Heading(50, windMethod)}},
        {{Centred(50, GetCanadianCodesName(settings_.o86Edition, settings_.nbcEdition)),
          Centred(50, GetWindMethodText(settings_, settings_.windMethod))}}};
    std::vector<FormRow> offsets = GetOffsetRows();
    std::vector<FormRow> conditions{
        {{Heading(50, "Service Conditions")}},
        {{Heading(50, "Moisture Content")}},
        {{Heading(25, "Fabrication"), Heading(25, "Service")}},
        {{Centred(25, GetMoisture(Settings::AtFabrication)), Centred(25, GetMoisture(Settings::InService))}}};
    offsets.front().ruleAbove = conditions.front().ruleAbove = true;
    std::ranges::move(SetSideBySide(std::move(offsets), std::move(conditions)), std::back_inserter(rows));
    rows.push_back({{Heading(24, "Max Height-to-length"), Behind(Heading(26, "Height Restrictions")),
                     Behind(Heading(50, "Disable Gypsum Contribution for Design"))},
                    true});
    rows.push_back({{Heading(24, "Ratio"), Behind(Heading(26, "for Wind Loads")), Behind(Heading(25, "Seismic")),
                     Heading(25, "Wind")}});
    rows.push_back({{Heading(12, "Blocked"), Heading(12, "Unblocked"),
                     Behind(Centred(26, Heights[static_cast<int>(settings_.heightForWind)])),
                     Behind(Centred(25, YesNo(hasSeismic_, settings_.woodOnlySeismic))),
                     Centred(25, YesNo(hasWind_, settings_.woodOnlyWind))}});
    rows.push_back({{Centred(12, settings_.anyAspect ? "-" : "3.5"), Centred(12, settings_.anyAspect ? "-" : "2.0"),
                     Behind(Value(26, "")), Behind(Value(50, ""))}});
    AddOptions(rows, 47,
               {{"Dissimilar materials and construction on shearline:", GetLikeness()},
                {"Shearwall relative rigidity:", GetSharing()},
                {"Design shearwall force/length:", GetForcePerLength()},
                {"Seismic acceleration interpolation:", settings_.logLogSpectrum ? "Log-log" : "Linear"},
                {"Specific gravity for nail embedment strength:",
                 settings_.douglasFirPlywood ? "Always use Douglas-Fir plywood" : "Use selected sheathing material"},
                {"Linearize deflection equation:", !settings_.calculateDeflection ? "Deflection is not calculated"
                                                   : settings_.fourTerm           ? "No"
                                                                                  : "Yes"}});
    // The usual design counts diaphragms as both. Leaving out one of them may let walls pass.
    if (const bool rigid = input_.structure.rigidAnalysis; rigid != input_.structure.flexibleAnalysis)
      AddOptions(rows, 47, {{"Diaphragms are designed as:", rigid ? "Rigid only" : "Flexible only"}});
    if (IsPavrel()) AddLoadOptions(rows);
    return rows;
  }

  void AddLoadOptions(std::vector<FormRow>& rows) const {
    const bool sways = settings_.dynamicWind && settings_.windMethod == WWindMethod::General;
    const auto ofBuilding = [](bool counts, bool whole) -> std::string {
      return !counts ? " - " : whole ? "Whole structure" : "Each block";
    };
    AddOptions(
        rows, 47,
        {{"P-delta effects:", YesNo(hasSeismic_, settings_.pDelta)},
         {"Dynamic procedure for wind:", YesNo(hasWind_, sways)},
         {"Gust factor for N-S wind is calculated for:", ofBuilding(hasWind_ && sways, settings_.wholeBuilding[0])},
         {"Gust factor for E-W wind is calculated for:", ofBuilding(hasWind_ && sways, settings_.wholeBuilding[1])},
         {"Low-rise limit on height / width applies to:",
          ofBuilding(hasWind_ && settings_.IsEnvelope(), settings_.wholeBuildingRatio)}});
  }

  const BuildingReportInput& input_;
  const Settings& settings_;
  const bool hasWind_, hasSeismic_, hasDead_, hasCladding_;
};

}  // namespace

void WriteDesignSettings(const BuildingReportInput& input, const ReportPlace&, DocumentSection& section) {
  if (IsCanada() && IsForBracedWalls()) return;  // these settings don't affect braced walls
  AddForm(section, SettingsForm(input).GetRows());
}

// Reports the site of the building, and the conditions for which its loads were generated.
#include <algorithm>

#include "building/generation/seismic/SystemFactors.h"
#include "building/lateral/Discontinuity.h"
#include "building/lateral/GeneratedLoads.h"
#include "building/site/FollowSite.h"
#include "building/site/SiteTexts.h"
#include "building/site/SiteWind.h"
#include "building/site/WSeismicSite.h"
#include "building/structure/BuildingPeriods.h"
#include "building/structure/BuildingQueries.h"
#include "common/edition/Program.h"
#include "common/locations/CanadianLocations.h"
#include "common/report/ReportTables.h"
#include "common/settings/layout/SettingTexts.h"
#include "common/text/TextLists.h"
#include "common/units/NumberText.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "layoutapp/report/ReportSections.h"
#include "layoutapp/report/sections/FormRows.h"
#include "platform/core/Text.h"

namespace {

enum Direction : int { NorthSouth = 0, EastWest = 1 };

std::string Decimals(float value, int places, const char* unit = "") {
  return Format("%.*f", places, value) + unit;
}
FormCell Number(int width, const std::string& text) {
  return Centred(width, text.empty() ? "-" : text);
}

class SiteForm {
 public:
  explicit SiteForm(const BuildingReportInput& input)
      : input_(input),
        settings_(input.settings.design),
        site_(GetLoadedSite(input.structure)),
        wind_(site_.wind),
        seismic_(site_, settings_, input.structure.generation.earthquake),
        facts_(GetSiteFacts(input.structure, site_, settings_)),
        hasWind_(isBraced_ || input.HasLoads(WLoadType::WindShear) || input.HasLoads(WLoadType::WindCladding)),
        hasSeismic_(isBraced_ || input.HasLoads(WLoadType::Seismic)) {
    ShowEccentricity(site_.wind, facts_);
  }

  std::vector<FormRow> GetRows() const {
    if (settings_.designCode == LateralCode::UBC) return GetUbcRows();
    if (isBraced_) return GetBracedRows();
    return IsCanada() ? GetCanadianRows() : GetUSRows();
  }

 private:
  // Return the text, or a dash if the building has no wind loads or no seismic loads.
  std::string OfWind(const std::string& text) const { return DashIfEmpty(hasWind_ ? text : ""); }
  std::string OfSeismic(const std::string& text) const { return DashIfEmpty(hasSeismic_ ? text : ""); }
  std::string Of(bool present, const std::string& text) const { return present ? text : ""; }

  // Writes a number with at least one decimal, as in 0.45 and 2.0.
  static std::string WriteWithPoint(float value, int places) {
    return Trim(FormatNumber(value, places, TRUNCATION_STYLE::KeepOneDecimal));
  }
  std::string GetPressure() const { return WriteWithPoint(wind_.pressure, 3) + " kPa"; }

  // Canada: returns the terrain for which wind loads are calculated.
  std::string GetTerrain() const {
    if (wind_.exposure == 0) return "Open terrain";
    const bool open = IsOpenTerrain(wind_, input_.structure.blocks.GetHighestRoof(WRoofHeight::Ridge));
    return open ? Format("Open (rough for %g km)", wind_.terrainDistance) : "Rough terrain (over 1 km)";
  }

  // --- values for both countries ---

  std::string GetUsedPeriod(int direction) const {
    for (const SeismicForces* forces :
         {input_.design ? &input_.design->seismic : nullptr, input_.generation ? &input_.generation->seismic : nullptr})
      if (forces && forces->baseShear[direction].computed) return Decimals(forces->baseShear[direction].period, 3, "s");
    const WSeismicData& data = seismic_.GetData();
    const auto& facts = facts_.directions[direction];
    const float entered = data.periodByProgram ? 0 : data.period[direction];
    return WritePeriod(ChoosePeriod(entered, facts.approximatePeriod, facts.periodLimit));
  }
  std::string WritePeriod(float period) const { return period > 0 ? Decimals(period, 3, "s") : ""; }

  // Returns a row with a value for each direction, in the order of the form.
  template <class Write>
  FormRow DirectionRow(const std::string& label, std::array<Direction, 2> order, Write write) const {
    return {
        {Label(24, label), Number(13, Of(hasSeismic_, write(order[0]))), Number(13, Of(hasSeismic_, write(order[1])))}};
  }

  std::string WriteHillLength(float length) const {
    return OfWind(wind_.topography == Topography::None ? "" : FormatLength(length, {.precision = 0}));
  }
  std::string GetHillShape() const {
    const bool hilly = wind_.topography != Topography::None;
    return OfWind(hilly ? GetListText("topography", static_cast<int>(wind_.topography)) : "");
  }
  std::string GetCrestDistance() const {
    if (wind_.topography == Topography::None) return OfWind("");
    const char* side = wind_.topography != Topography::Escarpment ? ""
                       : wind_.upwindOfCrest                      ? "  Upwind of crest"
                                                                  : "  Downwind of crest";
    return OfWind(FormatLength(wind_.crestDistance, {.precision = 0}) + FillUnitLabels(" %L") + side);
  }
  std::vector<FormRow> GetHillRows(const char* shape) const {
    return {{{Heading(50, FillUnitLabels("Topographic Information [%L]"))}, true},
            {{Heading(20, shape), Heading(15, "Height"), Heading(15, "Length")}},
            {{Centred(20, GetHillShape()), Centred(15, WriteHillLength(wind_.hillHeight)),
              Centred(15, WriteHillLength(wind_.hillLength))}},
            {{Label(15, "Site Location:"), Value(35, GetCrestDistance())}}};
  }

  static FormRow Pair(int width, const std::string& label, const std::string& value) {
    return {{Label(width, label), Value(50 - width, value)}};
  }

  // Adds a text that explains a low R: panels of other materials resist seismic force together with the wood panels.
  void TellLowFactor(const char* text, std::vector<FormRow>& rows) const {
    constexpr float lowest = 2.5f;
    const auto isLow = [&](int direction) {
      return seismic_.GetData().R[direction] <= lowest && HasOtherMaterials(input_.structure, settings_, direction);
    };
    if (hasSeismic_ && (isLow(0) || isLow(1))) rows.push_back({{Centred(50, text)}});
  }

  // --- form for the United States ---

  std::string WriteSpeed(float speed) const {
    constexpr int Hour = 3600;
    return OfWind(FormatSpeed(speed, IsMetric() ? Scale::Kilometre : Scale::Mile, Hour, 0, true));
  }
  std::string GetProcedure() const {
    if (isBraced_) return OfSeismic("Site coefficients from, NBC Table C-3");
    const bool weakest = seismic_.GetDesignCategory() == 0 && settings_.HasAsceEarthquakes();
    return OfSeismic(weakest ? "ASCE 7-16 11.7 and 1.4 for Category A"
                             : GetSeismicProcedureText(settings_.seismicStandard));
  }
  // Returns the regularity by ASCE 7 12.3.2, from the user's input and from the shape of the building.
  std::string GetShapeText() const {
    return site_.seismic.IsRegular() ? DescribeShape(input_.structure, settings_) : "Irregular";
  }
  std::string GetEccentricity(int direction) const {
    return OfWind(wind_.flexible ? FormatLength(wind_.eccentricity[direction], {.precision = 2})
                                 : WriteShort(100 * wind_.eccentricityRatio[direction], 1));
  }

  std::vector<FormRow> GetUSRows() const {
    const WSeismicData& data = seismic_.GetData();
    std::vector<FormRow> left{{{Heading(50, "Wind")}},
                              {{Centred(50, OfWind(GetWindMethodText(settings_, settings_.windMethod)))}},
                              Pair(25, "Design Wind Speed", WriteSpeed(wind_.speed)),
                              Pair(25, "Serviceability Wind Speed", WriteSpeed(wind_.serviceSpeed)),
                              Pair(25, "Exposure", OfWind(GetExposureText(site_))),
                              Pair(25, "Enclosure", OfWind(GetOpeningsText(wind_.openings, settings_.nbcEdition)))};
    left[2].ruleAbove = true;
    const std::optional<int> byOpenings = ClassifyEnclosure(input_.structure);
    if (hasWind_ && byOpenings.value_or(wind_.openings) != wind_.openings)
      left.push_back(Pair(25, "  by the openings", GetOpeningsText(*byOpenings, settings_.nbcEdition)));
    if (!settings_.HasOlderWind()) {
      left.push_back(Pair(25, "Min Wind Loads: Walls", OfWind(WriteShort(wind_.minimumWallPressure, 2) + " psf")));
      left.push_back(Pair(25, "Min Wind Loads: Roofs", OfWind(WriteShort(wind_.minimumRoofPressure, 2) + " psf")));
      for (FormRow& row : GetHillRows("Shape")) left.push_back(std::move(row));
      left.push_back({{Centred(50, OfWind("Elev: " + WriteShort(wind_.groundElevation, 0) + "ft"))}, true});
      left.push_back(
          {{Centred(50, OfWind(wind_.flexible ? "Flexible building, gust factor = " + Decimals(wind_.gustFactor, 2)
                                              : "Rigid building - Static analysis"))}});
    }
    if (settings_.windMethod == WWindMethod::AsceGeneral && !NeedsPartialWind(input_.structure, settings_)) {
      left.push_back({{Label(20, "Case 2"), Centred(30, OfWind("Not needed up to 2 stories"))}, true});
    } else if (settings_.windMethod == WWindMethod::AsceGeneral) {
      const std::string unit = wind_.flexible ? FillUnitLabels("%L") : "%";
      left.push_back({{Label(20, "Case 2"), Heading(15, "E-W loads"), Heading(15, "N-S loads")}, true});
      left.push_back({{Label(20, "Eccentricity (" + unit + ")"), Centred(15, GetEccentricity(EastWest)),
                       Centred(15, GetEccentricity(NorthSouth))}});
      left.push_back({{Label(20, "Loaded at"), Centred(15, OfWind(WriteShort(100 * wind_.case2Share, 1) + "%"))}});
    }

    constexpr std::array Order{EastWest, NorthSouth};
    std::vector<FormRow> right{
        {{Heading(50, "Seismic")}},
        {{Centred(50, GetProcedure())}},
        Pair(18, "Risk Category", DashIfEmpty(Trim(GetImportanceText(site_)))),
        Pair(18, "Structure Type", OfSeismic(GetShapeText())),
        Pair(18, "Building System", OfSeismic(GetSystemText(data.system))),
        Pair(18, "Design Category", OfSeismic(seismic_.GetCategoryText())),
        Pair(18, "Site Class", OfSeismic(GetSiteClassText(data.siteClass))),
        {{Heading(50, "Spectral Response Acceleration")}, true},
        {{Label(10, "S1:", CellAlign::Right), Value(15, OfSeismic(Decimals(seismic_.GetSpectralValue(2), 3, "g"))),
          Label(10, "Ss:", CellAlign::Right), Value(15, OfSeismic(Decimals(seismic_.GetSpectralValue(0), 3, "g")))}},
        {{Label(10, "Fa:", CellAlign::Right), Value(15, OfSeismic(Decimals(seismic_.GetFa(), 2))),
          Label(10, "Fv:", CellAlign::Right), Value(15, OfSeismic(Decimals(seismic_.GetFv(), 2)))}},
        {{Label(24, "Fundamental Period"), Heading(13, "E-W"), Heading(13, "N-S")}, true},
        DirectionRow("T Used", Order, [&](int direction) { return GetUsedPeriod(direction); }),
        DirectionRow("Approximate Ta", Order,
                     [&](int direction) { return WritePeriod(facts_.directions[direction].approximatePeriod); }),
        DirectionRow("Maximum T", Order,
                     [&](int direction) { return WritePeriod(facts_.directions[direction].periodLimit); }),
        DirectionRow("Response Factor R", Order, [&](int direction) { return Decimals(data.R[direction], 2); })};
    right[2].ruleAbove = right.back().ruleAbove = true;
    TellLowFactor("R is low: non-wood panels also resist shear", right);
    return SetSideBySide(std::move(left), std::move(right));
  }

  // --- form for Canada ---

  // Splits the name of a procedure into two lines at its comma, as in: Static Procedure, NBC 4.1.7.3.
  static std::array<FormRow, 2> SplitProcedure(const std::string& text) {
    const size_t comma = text.find(',');
    if (comma == std::string::npos) return {FormRow{{Centred(50, text)}}, FormRow{{Centred(50, "")}}};
    return {FormRow{{Centred(50, text.substr(0, comma))}}, FormRow{{Centred(50, Trim(text.substr(comma + 1)))}}};
  }
  // Returns the place to which the wind pressure belongs. Empty if the user entered another pressure.
  std::string GetPlace() const {
    const LocationIndex place = input_.settings.buildingDefaults.location;
    const std::optional<float> pressure = GetSiteValue(place, SiteValue::WindPressure, settings_.nbcEdition);
    return hasWind_ && pressure && AreEqual(*pressure, wind_.pressure) ? GetLocationName(place) : "";
  }
  std::string GetWindProcedure() const {
    if (isBraced_) return "Maximum wind pressure from, NBC Table C-2";
    if (wind_.dynamic) return "Dynamic Procedure, NBC 4.1.7.8";
    return settings_.IsNbcAtLeast(2015) ? "Static Procedure, NBC 4.1.7.3" : "Static Procedure, NBC 4.1.7";
  }

  // Returns a row with a label and a value for each period of the spectrum.
  template <class Write>
  FormRow SpectrumRow(const std::string& label, bool labels, Write write) const {
    const int periods = settings_.IsNbcAtLeast(2015) ? 5 : 4;
    FormRow row{{Label(10, label)}};
    for (int i = 0; i < periods; ++i)
      row.cells.push_back(labels ? Label(40 / periods, write(i)) : Value(40 / periods, OfSeismic(write(i))));
    return row;
  }

  std::vector<FormRow> GetCanadianRows() const {
    const WSeismicData& data = seismic_.GetData();
    const bool since2015 = settings_.IsNbcAtLeast(2015), since2020 = settings_.IsNbcAtLeast(2020);
    const auto windProcedure = SplitProcedure(OfWind(GetWindProcedure()));
    const auto seismicProcedure = SplitProcedure(GetProcedure());
    std::vector<FormRow> left{{{Heading(50, "Wind")}, true},
                              windProcedure[0],
                              windProcedure[1],
                              Pair(25, "Velocity Pressure q:", OfWind(GetPressure())),
                              Pair(25, since2015 ? "Openings:" : "Internal Pressure Category:",
                                   OfWind(GetOpeningsText(wind_.openings, settings_.nbcEdition, true))),
                              Pair(25, since2015 ? "Int. Gust Factor Cgi:" : "Internal Gust Factor Cgi:",
                                   OfWind(WriteWithPoint(wind_.internalGustFactor, 2))),
                              Pair(25, "Terrain:", OfWind(GetTerrain()))};
    left[1].ruleAbove = left[3].ruleAbove = true;
    if (const std::string place = GetPlace(); !place.empty()) left.push_back(Pair(25, "Wind Data of:", place));
    for (FormRow& row : GetHillRows("Hill Shape")) left.push_back(std::move(row));

    constexpr std::array Order{NorthSouth, EastWest};
    std::vector<FormRow> right{{{Heading(50, "Seismic")}, true},
                               seismicProcedure[0],
                               seismicProcedure[1],
                               Pair(20, "Importance Factor:", OfSeismic(Decimals(seismic_.GetIe(), 1))),
                               Pair(20, "Site Class:", OfSeismic(GetSiteClassText(data.siteClass, /*named=*/true)))};
    right[1].ruleAbove = right[3].ruleAbove = true;
    if (since2020)
      right.push_back(Pair(20, "Seismic Category:", OfSeismic(seismic_.GetCategoryText())));
    else if (since2015)
      right.push_back(Pair(20, "PGA:", OfSeismic(Decimals(data.PGA, 2))));
    right.push_back(SpectrumRow("T =", true, [](int i) { return Decimals(SpectralPeriods[i], 1); }));
    right.push_back(SpectrumRow(since2020 ? "Sa (T, X):" : "Sa (T):", false,
                                [&](int i) { return Decimals(seismic_.GetSpectralValue(i), 3); }));
    if (since2015 && !since2020)
      right.push_back(SpectrumRow("F (T):", false, [&](int i) { return Decimals(seismic_.GetSiteCoefficient(i), 3); }));
    if (!since2015 && data.siteClass == SiteClass::F)
      right.push_back({{Label(10, "Fa:"), Value(15, OfSeismic(Decimals(seismic_.GetFa(), 3))), Label(10, "Fv:"),
                        Value(15, OfSeismic(Decimals(seismic_.GetFv(), 3)))}});
    right.push_back({{Label(24, ""), Heading(13, "N-S"), Heading(13, "E-W")}, true});
    right.push_back(DirectionRow("Period Ta Calculated:", Order, [&](int direction) {
      return WritePeriod(facts_.directions[direction].approximatePeriod);
    }));
    right.push_back(DirectionRow("Ta Used:", Order, [&](int direction) { return GetUsedPeriod(direction); }));
    right.push_back(DirectionRow("Ductility Factor Rd:", Order,
                                 [&](int direction) { return Decimals(seismic_.GetRd(direction), 2); }));
    right.push_back(DirectionRow("Overstrength Factor Ro:", Order,
                                 [&](int direction) { return Decimals(seismic_.GetRo(direction), 2); }));
    TellLowFactor("Rd is low: gypsum board also resists shear", right);

    std::vector<FormRow> rows = Below("Importance Category", SetSideBySide(std::move(left), std::move(right)));
    if (IsPavrel()) AddLoadedStructure(rows);
    return rows;
  }

  // Pavrel: adds the structural system that resists the loads, and its vibration. Pavrel doesn't design this system.
  void AddLoadedStructure(std::vector<FormRow>& rows) const {
    const auto add = [&](const char* label, const std::string& value) {
      rows.push_back({{Label(24, label), Value(76, value)}});
    };
    const StructuralSystem chosen = GetStructuralSystem(seismic_.GetData());
    const SeismicSystem* system = FindSeismicSystem(LateralCode::NBC, chosen.material, chosen.row);
    add("Structure:", OfSeismic(GetListText("structural system", chosen.kind)));
    rows.back().ruleAbove = true;
    add("Seismic System (SFRS):", OfSeismic(system ? system->groupName + ": " + system->name : ""));
    add("Height Limit:", OfSeismic(system ? GetHeightLimitText(*system) : ""));
    if (!wind_.dynamic) return;
    const auto inBoth = [](const std::array<float, 2>& values, float scale, const char* unit) {
      return Format("N-S %s%s, E-W %s%s", WriteShort(values[0] * scale, 2), unit, WriteShort(values[1] * scale, 2),
                    unit);
    };
    add("Natural Frequency:", OfWind(inBoth(wind_.frequency, 1, " Hz")));
    add("Damping:", OfWind(inBoth(wind_.damping, 100, "%")));
  }
  std::string GetHeightLimitText(const SeismicSystem& system) const {
    const HeightCheck check = seismic_.CheckHeightLimit(GetHeightAboveBase(input_.structure), system);
    if (check.limit <= 0) return "This system is not permitted for this site";
    if (check.limit == NoHeightLimit) return "No limit";
    return FormatLength(check.limit, {.precision = 0}) + FillUnitLabels(" %L") +
           (check.within ? "" : ", which the building exceeds");
  }

  // Returns the site data that the rules for braced walls need.
  std::vector<FormRow> GetBracedRows() const {
    const char* judged =
        site_.general.bracedByLength ? "by the length of their panels" : "by the share of their panels";
    const auto windProcedure = SplitProcedure(GetWindProcedure()), seismicProcedure = SplitProcedure(GetProcedure());
    std::vector<FormRow> left{{{Heading(50, "Wind")}, true},
                              windProcedure[0],
                              windProcedure[1],
                              Pair(25, "Velocity Pressure q:", GetPressure()),
                              Pair(25, "Terrain:", GetTerrain())};
    std::vector<FormRow> right{{{Heading(50, "Seismic")}, true},
                               seismicProcedure[0],
                               seismicProcedure[1],
                               Pair(25, "Sa (0.2):", Decimals(seismic_.GetSpectralValue(0), 3, "g")),
                               Pair(25, "Bands are judged:", judged)};
    left[1].ruleAbove = left[3].ruleAbove = right[1].ruleAbove = right[3].ruleAbove = true;
    return SetSideBySide(std::move(left), std::move(right));
  }

  std::vector<FormRow> Below(const char* heading, std::vector<FormRow> halves) const {
    std::vector<FormRow> rows{{{Heading(100, heading)}}, {{Centred(100, DashIfEmpty(Trim(GetImportanceText(site_))))}}};
    for (FormRow& row : halves) rows.push_back(std::move(row));
    return rows;
  }

  // --- form for the UBC ---

  std::string GetSourceDistance() const {
    if (IsMetric()) return Decimals(seismic_.GetSourceKilometres(), 1, " km");
    return Decimals(FromInternalLength(seismic_.GetData().sourceDistance, Imperial, Scale::Mile), 1, " mi");
  }

  std::vector<FormRow> GetUbcRows() const {
    const WSeismicData& data = seismic_.GetData();
    constexpr int StrongestZone = 5;
    const bool nearSource = data.zone == StrongestZone && data.sourceType > 0;
    constexpr std::array Order{EastWest, NorthSouth};
    std::vector<FormRow> left{{{Heading(50, "Wind")}, true},
                              {{Centred(50, OfWind(GetWindMethodText(settings_, settings_.windMethod)))}},
                              Pair(20, "Design Wind Speed", WriteSpeed(wind_.speed)),
                              Pair(20, "Exposure", OfWind(GetExposureText(site_))),
                              Pair(20, "Enclosure", OfWind(GetOpeningsText(wind_.openings, settings_.nbcEdition)))};
    std::vector<FormRow> right{
        {{Heading(50, "Seismic")}, true},
        {{Centred(50, GetProcedure())}},
        Pair(20, "Seismic Zone", OfSeismic(GetListText("seismic zone", data.zone))),
        Pair(20, "Soil Profile", OfSeismic(GetSiteClassText(data.siteClass))),
        {{Heading(50, "Seismic Source")}, true},
        {{Label(10, "Type:", CellAlign::Right),
          Value(15, OfSeismic(nearSource ? GetListText("seismic source", data.sourceType) : "")),
          Label(10, "Distance:", CellAlign::Right), Value(15, OfSeismic(nearSource ? GetSourceDistance() : ""))}},
        {{Label(24, "Fundamental Period"), Heading(13, "E-W"), Heading(13, "N-S")}, true},
        DirectionRow("T Used", Order, [&](int direction) { return GetUsedPeriod(direction); }),
        DirectionRow("Response Factor R", Order, [&](int direction) { return Decimals(data.R[direction], 2); })};
    left[2].ruleAbove = right[2].ruleAbove = true;
    return Below("IBC Occupancy", SetSideBySide(std::move(left), std::move(right)));
  }

  const BuildingReportInput& input_;
  const LayoutDesignSettings& settings_;
  WBuildingSite site_;
  const WWindData& wind_;
  const WSeismicSite seismic_;
  const SiteFacts facts_;
  // Canadian braced walls need data of the site, but no loads.
  const bool isBraced_ = IsCanada() && IsForBracedWalls();
  const bool hasWind_, hasSeismic_;
};

}  // namespace

void WriteSite(const BuildingReportInput& input, const ReportPlace&, DocumentSection& section) {
  AddForm(section, SiteForm(input).GetRows());
}

#include <gtest/gtest.h>

#include <functional>
#include <variant>

#include "common/base/SetRevert.h"
#include "common/edition/Program.h"
#include "common/settings/SettingsArchive.h"
#include "common/settings/layout/LayoutSettings.h"
#include "common/units/AreaLoads.h"
#include "common/units/RegionScope.h"
#include "common/units/UnitConversion.h"
#include "platform/core/AskUser.h"
#include "platform/core/Profile.h"

namespace {

using Design = LayoutDesignSettings;

struct Change {
  const char* name;
  std::function<void(LayoutSettings&)> apply;
  bool inFile = true;
  enum Where { Both, US, Canada } where = Both;
};

// One change for each setting that a user can change.
const Change changes[] = {
    {"line tolerance", [](auto& s) { s.design.lineTolerance += 2.5f; }},
    {"level offset", [](auto& s) { s.design.levelOffsetFactor = 1.5f; }},
    {"wind method",
     [](auto& s) { s.design.windMethod = IsCanada() ? WWindMethod::General : WWindMethod::AsceLowRise; }},
    {"wind height", [](auto& s) { s.design.heightForWind = WindHeight::Ridge; }, true, Change::Canada},
    {"height to width", [](auto& s) { s.design.wholeBuildingRatio = false; }},
    {"spectrum", [](auto& s) { s.design.logLogSpectrum = false; }, true, Change::Canada},
    {"editions",
     [](auto& s) {
       s.design.o86Edition = 2014, s.design.nbcEdition = 2010;
       s.design.logLogSpectrum = s.design.douglasFirPlywood = false;
       s.design.dragStrutBasis = s.design.holddownBasis = ForceBasis::WallCapacity;
     },
     true, Change::Canada},
    {"plywood", [](auto& s) { s.design.douglasFirPlywood = true; }, true, Change::Canada},
    {"seismic factor", [](auto& s) { s.design.seismicLoadFactor = 0.8f; }, true, Change::US},
    {"dead load factors",
     [](auto& s) {
       s.design.deadLoadFactor = {0.5f, 0.55f};
     },
     true, Change::US},
    {"capacity factors",
     [](auto& s) {
       s.design.capacityFactor = {0.9f, 0.85f};
     },
     true, Change::US},
    {"no deflection",
     [](auto& s) {
       s.design.calculateDeflection = false;
       s.design.distribution = ForceSharing::ByCapacity;
       s.design.ignoreWithoutWood = IsUSA(), s.design.distributeInLine = IsUSA();
     }},
    {"sharing in a line", [](auto& s) { s.design.distributeInLine = false; }},
    {"redistributions", [](auto& s) { s.design.maxRedistributions = 50; }, false},
    {"worst diaphragm", [](auto& s) { s.design.worstDiaphragm = false; }},
    {"same materials", [](auto& s) { s.design.sameMaterials = true; }},
    {"wood only", [](auto& s) { s.design.woodOnlySeismic = s.design.woodOnlyForGreen = true; }},
    {"narrow panels", [](auto& s) { s.design.allowNarrow = s.design.ignoreBesideNarrow = false; }, true, Change::US},
    {"beside narrow ones", [](auto& s) { s.design.ignoreBesideNarrow = false; }, true, Change::US},
    {"equation", [](auto& s) { s.design.fourTerm = true; }, true, Change::US},
    {"wind drift", [](auto& s) { s.design.windDriftLimit = 400, s.design.checkWindDrift = false; }},
    {"moisture",
     [](auto& s) {
       s.design.moisture = {0.12f, 0.28f};
     }},
    {"temperature", [](auto& s) { s.design.temperatureRange = 2; }, true, Change::US},
    {"straps", [](auto& s) { s.design.fullLengthStraps = false; }},
    {"hold-down offset", [](auto& s) { s.holddowns.offset *= 2, s.holddowns.autoOffset = false; }},
    {"distance of hold-downs", [](auto& s) { s.holddowns.subtractOffsets = false; }, false, Change::Canada},
    {"joist depth", [](auto& s) { s.holddowns.addJoistDepth = !s.holddowns.addJoistDepth; }},
    {"dead load at the ends",
     [](auto& s) {
       s.holddowns.deadLoad[HolddownSettings::Tension] = {HolddownSettings::DeadLoadRule::OfHeight, 0.4f};
       s.holddowns.deadLoad[HolddownSettings::Compression].rule = HolddownSettings::DeadLoadRule::None;
       s.holddowns.counteractedAsRule1 = false;
     }},
    {"own elongation", [](auto& s) { s.holddowns.elongation = 0.3f; }},
    {"own displacement", [](auto& s) { s.holddowns.displacement = 0.4f; }},
    {"own slippage", [](auto& s) { s.holddowns.slippage = 0.5f; }},
    {"own shrinkage", [](auto& s) { s.holddowns.shrinkage = 0.6f; }},
    {"own shrinkage, switched off",
     [](auto& s) {
       s.holddowns.shrinkage = {false, 0.6f};
     }},
    {"bolts", [](auto& s) { s.holddowns.boltSlip = 0.03125f, s.holddowns.extraDeformation = 0.1f; }},
    {"floor depth", [](auto& s) { s.holddowns.floorDepthFactor = 0.8f, s.holddowns.floorDepthAddend = 3; }},
    {"alignment", [](auto& s) { s.holddowns.alignment = HolddownSettings::Alignment::Centre; }, false},
    {"plan's area", [](auto& s) { s.plan.top += 12, s.plan.right += 12, s.plan.bottom -= 12, s.plan.left -= 12; }},
    {"grid",
     [](auto& s) {
       s.plan.gridSpacing = s.elevation.gridSpacing = 2, s.plan.gridInterval = 0, s.elevation.gridInterval = 5;
     }},
    {"plan's size", [](auto& s) { s.plan.fitToModel = true, s.plan.fitToWindow = false, s.plan.zoomStep = 0.5f; },
     false},
    {"elevation's area", [](auto& s) { s.elevation.top += 12, s.elevation.fitToModel = true; }},
    {"loads in the plan", [](auto& s) { s.loadDisplay.options[LoadDisplay::Plan][LoadOption::Partial] = true; }},
    {"loads in the list", [](auto& s) { s.loadDisplay.options[LoadDisplay::LoadList][LoadOption::Wind] = false; }},
    {"critical loads", [](auto& s) { s.loadDisplay.criticalOnly = true; }},
    {"roof",
     [](auto& s) { s.buildingDefaults.roof = BuildingDefaults::Roof::Hip, s.buildingDefaults.roofSlope = 22.5f; }},
    {"sizes",
     [](auto& s) {
       BuildingDefaults& d = s.buildingDefaults;
       for (float* size :
            {&d.roofOverhang, &d.wallHeight, &d.wallThickness, &d.floorDepth, &d.openingHeight, &d.sillHeight})
         *size += 1.5f;
     }},
    {"gravity loads",
     [](auto& s) {
       auto& g = s.buildingDefaults.gravity;
       for (float* load : {&g.floor, &g.exteriorWall, &g.interiorWall, &g.ceiling, &g.roof, &g.snow, &g.floorLive})
         *load = Psf(12.5f);
       g.snowShare = 0.35f;
     },
     false},
    {"location",
     [](auto& s) {
       s.buildingDefaults.location = FindLocation("Quebec", "Montréal (City Hall)");
       s.buildingDefaults.FollowLocation(2020);
     },
     true, Change::Canada},
    {"site", [](auto& s) { s.buildingDefaults.importance = 3, s.buildingDefaults.exposure = 1; }, false},
    {"wind speed", [](auto& s) { s.buildingDefaults.windSpeed *= 2; }, false, Change::US},
    {"standard walls",
     [](auto& s) {
       s.buildingDefaults.standardWalls = {"Exterior", "Party wall"};
       s.buildingDefaults.topStoreyWall = "Light wall";
     },
     false},
    {"what views show",
     [](auto& s) {
       s.options.plan[PlanSwitch::Key] = s.options.elevation[ElevationSwitch::Straps] = false;
       s.options.report[ReportSwitch::Pieces] = s.options.showLoadSigns = s.options.stepHelp = false;
       s.options.notices[2] = false;
     },
     false},
};

bool AppliesHere(const Change& change) {
  return change.where == Change::Both || (change.where == Change::Canada) == IsCanada();
}

std::vector<uint8_t> Store(LayoutSavedSettings settings) {
  std::vector<uint8_t> bytes;
  CArchive storing(bytes);
  settings.Serialize(storing);
  return bytes;
}

class BuildingSettings : public testing::TestWithParam<REGION> {
 protected:
  RegionScope region_{GetParam()};
  SetRevert<ProgramId> program_{RunningProgram, ProgramId::Tolvane};
  ScriptedUser user_;
};
INSTANTIATE_TEST_SUITE_P(Regions, BuildingSettings, testing::Values(REGION::Canada, REGION::USA));

TEST_P(BuildingSettings, AreReadFromTheProfileAsStored) {
  const LayoutSettings initial;
  LayoutSettings settings, read;
  for (const Change& change : changes)
    if (AppliesHere(change)) change.apply(settings);
  settings.design.MakeConsistent();  // some settings exclude others
  Profile before("/one.ini"), profile("/other.ini"), after("/third.ini");
  initial.SaveAllToProfile(before);
  settings.SaveAllToProfile(profile);
  read.LoadAllFromProfile(profile);
  read.SaveAllToProfile(after);  // compares texts, so that the last bit of a number doesn't matter
  for (const char* section : {"Shearwall Design", "Hold-downs", "Building Defaults", "Load Display", "Plan View",
                              "Elevation View", "Layout Options"}) {
    EXPECT_FALSE(profile.GetKeys(section).empty()) << section;
    for (const std::string& key : profile.GetKeys(section))
      EXPECT_EQ(after.Get(section, key), profile.Get(section, key)) << key;
  }
  EXPECT_TRUE(user_.asked.empty());
}

TEST_P(BuildingSettings, AreReadFromTheFileAsStored) {
  const LayoutSavedSettings initial = LayoutSettings().GetSaved();
  const std::vector<uint8_t> before = Store(initial);
  for (const Change& change : changes) {
    if (!AppliesHere(change)) continue;
    LayoutSettings settings;
    change.apply(settings);
    const std::vector<uint8_t> bytes = Store(settings.GetSaved());
    LayoutSavedSettings document = initial;
    CArchive loading{std::span<const uint8_t>(bytes)};
    document.Serialize(loading);
    EXPECT_EQ(loading.GetRemaining(), 0u);
    EXPECT_EQ(bytes != before, change.inFile) << change.name;
    EXPECT_TRUE(!change.inFile || document == settings.GetSaved()) << change.name;
  }
}

// Tests factors with which any building would pass, such as a load factor of 0. In the US, the program reports
// them in a profile, and refuses a document that contains them. In Canada, no dialog shows these factors, so the
// program uses the defaults without a message.
TEST_P(BuildingSettings, IgnoreImpossibleLoadFactors) {
  Profile profile("/odd.ini");
  for (const char* key : {"Dead Load Factor Wind", "Dead Load Factor Seismic"})
    profile.Set("Shearwall Design", key, "10");
  profile.Set("Shearwall Design", "Seismic Load Factor", "0");
  if (IsCanada()) profile.Set("Shearwall Design", "Capacity Factor Wind", "3");
  LayoutDesignSettings read, stored, opened;
  read.LoadFromProfile(profile);
  EXPECT_EQ(read, LayoutDesignSettings());
  EXPECT_EQ(user_.asked.size(), IsUSA() ? 3u : 0u);

  stored.seismicLoadFactor = 0;
  stored.capacityFactor = {3, 3};
  std::vector<uint8_t> bytes;
  CArchive storing(bytes);
  stored.Serialize(storing);
  CArchive loading{std::span<const uint8_t>(bytes)};
  if (IsUSA()) {
    EXPECT_THROW(opened.Serialize(loading), ArchiveError);
  } else {
    opened.Serialize(loading);
    EXPECT_EQ(opened, LayoutDesignSettings());
  }
}

// The drift limit is the height of a storey divided by the value of the setting, so 0 would mean no limit.
TEST_P(BuildingSettings, ReplaceADriftLimitOfZeroByTheDefault) {
  Profile profile("/odd.ini");
  profile.Set("Shearwall Design", "Wind Drift Limit", "0");
  LayoutDesignSettings read, stored, opened;
  read.LoadFromProfile(profile);
  EXPECT_EQ(read.windDriftLimit, 500);
  EXPECT_EQ(user_.asked.size(), 1u);

  stored.windDriftLimit = 0;
  std::vector<uint8_t> bytes;
  CArchive storing(bytes);
  stored.Serialize(storing);
  CArchive loading{std::span<const uint8_t>(bytes)};
  opened.Serialize(loading);
  EXPECT_EQ(opened.windDriftLimit, 500);
}

// The number of bytes that older programs wrote for each group of settings, counted by hand.
TEST_P(BuildingSettings, HaveTheSizeOfOlderFiles) {
  const auto size = [](auto&& serialize) {
    std::vector<uint8_t> bytes;
    CArchive archive(bytes);
    serialize(archive);
    return bytes.size();
  };
  LayoutSettings s;
  std::optional<float> none;
  EXPECT_EQ(size([&](auto& a) { s.design.Serialize(a); }), IsCanada() ? 188u : 184u);
  EXPECT_EQ(size([&](auto& a) { s.holddowns.Serialize(a); }), 92u);
  EXPECT_EQ(size([&](auto& a) { s.plan.Serialize(a, LayoutViewSettings::Plan, 0); }), 28u);
  EXPECT_EQ(size([&](auto& a) { s.loadDisplay.Serialize(a); }), 516u);
  EXPECT_EQ(size([&](auto& a) { s.buildingDefaults.Serialize(a, none, 2020); }), IsCanada() ? 48u : 40u);
}

// Values of four bytes each, as older programs wrote them.
using OldFile = std::vector<std::variant<int32_t, float>>;

LayoutDesignSettings ReadOld(OldFile values, int schema, ConversionNotes& notes) {
  std::vector<uint8_t> bytes;
  CArchive storing(bytes);
  for (auto& value : values) std::visit([&](auto& number) { storing& number; }, value);
  CArchive loading{std::span<const uint8_t>(bytes)};
  loading.context.schemas["WLSavedDesignSettings"] = schema;
  loading.context.Lend(notes);
  LayoutDesignSettings design;
  design.Serialize(loading);
  EXPECT_EQ(loading.GetRemaining(), 0u);
  return design;
}

TEST(OlderBuildingSettings, EqualLineForcesInTheUSBecomeForcesByStiffness) {
  RegionScope usa(REGION::USA);
  ConversionNotes notes;
  const OldFile file{
      6.0f, 0, 2,    1,    1.4f, 1.6f,  1.6f, 1.0f, 0.6f, 0.6f, 0, 1, 0.7f, 1,  // 2, 1: code UBC, equal line forces
      0,    0, 1.0f, 1.0f, 0.1f, 0.19f, 0,    1,    0,    0,    1, 0, 1,    0, 0, 2, 1, 1, 0.15f, 0.75f, 1, -1, 0};
  const LayoutDesignSettings design = ReadOld(file, 20, notes);
  EXPECT_EQ(design.distribution, ForceSharing::ByStiffness);
  EXPECT_TRUE(design.calculateDeflection);  // needed because forces now follow the stiffness
  EXPECT_TRUE(design.distributeInLine);
  EXPECT_TRUE(design.sameMaterials);
  EXPECT_TRUE(design.ignoreBesideNarrow);
  EXPECT_EQ(design.designCode, LateralCode::US);
  EXPECT_EQ(design.windMethod, WWindMethod::AsceGeneral);
  EXPECT_EQ(design.seismicStandard, LoadStandard::Asce7);
  EXPECT_EQ(notes.texts.size(), 3u);  // notes about the code UBC, equal line forces, and materials
}

// Only Pavrel knows the design codes before ASCE 7. The wind loads of these codes are for allowable stress design.
TEST(OlderBuildingSettings, OldDesignCodesAreKeptByTheProgramThatHasThem) {
  const RegionScope usa(REGION::USA);
  ScriptedUser user;
  for (const ProgramId program : {ProgramId::Pavrel, ProgramId::Tolvane}) {
    const SetRevert<ProgramId> running(RunningProgram, program);
    for (const LateralCode code : {LateralCode::UBC, LateralCode::BOCA}) {
      Design stored, read;
      stored.SetCode(code);
      std::vector<uint8_t> bytes;
      CArchive storing(bytes);
      stored.Serialize(storing);
      CArchive loading{std::span<const uint8_t>(bytes)};
      ConversionNotes notes;
      loading.context.Lend(notes);
      read.Serialize(loading);
      const bool known = program == ProgramId::Pavrel;
      EXPECT_EQ(read.deadLoadFactor.wind, known ? 1 : 0.6f);  // 0.6 by ASCE 7 2.4
      EXPECT_EQ(notes.texts.empty(), known);
      EXPECT_EQ(read.designCode, known ? code : LateralCode::US);
      EXPECT_EQ(read.windMethod, known ? WWindMethod::General : WWindMethod::AsceGeneral);
      EXPECT_EQ(read.windLoadFactor, known ? 1 : 0.6f);
    }
  }
}

TEST(OlderBuildingSettings, TheCanadianEditionIsReadFromItsOldPlace) {
  RegionScope canada(REGION::Canada);
  ConversionNotes notes;
  OldFile file{150.0f, 1,    4,     2,     1.0f,  1.0f, 1.0f, 1.0f, 0.5f, 0.5f, 1, 2, 1.0f, 0,   0,
               0,      1.0f, 1.0f,  0.1f,  0.15f, 0,    0,    0,    1,    1,    0, 1, 1,    1,   3,
               1,      1,    0.15f, 0.75f, 1,     2009, 0,    1,    0,    500,  0, 1, 2,    2010};
  const LayoutDesignSettings design = ReadOld(file, 25, notes);
  EXPECT_EQ(design.nbcEdition, 2010);
  EXPECT_EQ(design.dragStrutBasis, ForceBasis::WallCapacity);
  EXPECT_EQ(design.distribution, ForceSharing::ByStiffness);
  EXPECT_EQ(design.heightForWind, WindHeight::Ridge);
  EXPECT_EQ(design.deadLoadFactor, (ByForce{0.9f, 1}));
  EXPECT_FALSE(design.douglasFirPlywood);
  EXPECT_EQ(notes.texts.size(), 1u);
  file.back() = 2015;
  EXPECT_EQ(ReadOld(file, 25, notes).dragStrutBasis, ForceBasis::Required);
  EXPECT_EQ(notes.texts.size(), 2u);
}

// A document stores which loads the drawing shows. Documents of the first version don't say whether wind loads are
// shown, and know only two of the four corners that the wind may come from. The program must not take these choices
// from the building that the user had open before.
TEST(OlderBuildingSettings, TheSelectionOfShownLoadsIsThatOfTheFile) {
  using enum LoadOption;
  constexpr int First = 18, Groups = 4;
  std::vector<uint8_t> bytes;
  CArchive storing(bytes);
  for (int option = 0; option < First * Groups; ++option) {
    const auto which = static_cast<LoadOption>(option % First);
    int32_t on = which == Seismic || which == FromNorthEast;
    storing& on;
  }
  CArchive loading{std::span<const uint8_t>(bytes)};
  loading.context.schemas["WLSavedLoadSettings"] = 0;
  LoadDisplay display;
  display.Set(LoadDisplay::Plan, FromSouthEast, true);
  display.Serialize(loading);
  for (const LoadOption option : {Seismic, FromNorthEast}) EXPECT_TRUE(display.Shows(LoadDisplay::Plan, option));
  for (const LoadOption option : {Wind, FromSouthEast}) EXPECT_FALSE(display.Shows(LoadDisplay::Plan, option));
}

// Older files only say dry or wet. They were written when O86-09 was in force.
TEST(OlderBuildingSettings, DryLumberOfTheOldestFilesStaysDry) {
  RegionScope canada(REGION::Canada);
  ConversionNotes notes;
  for (const int dry : {1, 0}) {
    const OldFile file{150.0f, 0.0f, 0,    4,    3, 1.0f, 1.0f, 1.0f, 1.0f, 0.5f, 0.5f, 1, 2, 1.0f, 0, 0,
                       0,      0,    1.0f, 1.0f, 1, dry,  0,    0,    0,    1,    1,    0, 1, 1,    1};
    const LayoutDesignSettings design = ReadOld(file, 12, notes);
    EXPECT_EQ(design.o86Edition, 2009);
    EXPECT_EQ(design.IsDry(Design::AtFabrication), dry == 1);
  }
}

TEST(OlderBuildingSettings, ATooSmallHolddownOffsetIsIncreased) {
  RegionScope usa(REGION::USA);
  for (const auto& [stored, read, told] : {std::tuple{0.5f, 1.5f, 1u}, {0.75f, 0.75f, 0u}, {-1.0f, 1.5f, 0u}}) {
    ConversionNotes notes;
    HolddownSettings settings;
    settings.offset = stored;
    std::vector<uint8_t> bytes;
    CArchive storing(bytes);
    settings.Serialize(storing);
    CArchive loading{std::span<const uint8_t>(bytes)};
    loading.context.Lend(notes);
    settings.Serialize(loading);
    EXPECT_FLOAT_EQ(settings.offset, read);
    EXPECT_EQ(notes.texts.size(), told);
  }
}

TEST(BuildingSettingsValues, AreThoseCalculatedByHand) {
  RegionScope usa(REGION::USA);
  EXPECT_FLOAT_EQ(HolddownSettings().GetShrinkageLength(10), 13.75f);  // 0.925 x floor depth + 4.5 in
  EXPECT_NEAR(BuildingDefaults().windSpeed, 2288, 0.01);               // 130 mph in in/s

  // Saves and loads 1/16 in while the program displays millimetres.
  const SetRevert display(DisplayUnitSystem, Metric);
  Profile profile("/nowhere.ini");
  HolddownSettings().SaveToProfile(profile);
  HolddownSettings read;
  read.boltSlip = 1;
  read.LoadFromProfile(profile);
  EXPECT_FLOAT_EQ(read.boltSlip, 0.0625f);

  RegionScope canada(REGION::Canada);
  EXPECT_FLOAT_EQ(HolddownSettings().GetShrinkageLength(254), 349.25f);
  // Snow load on a roof in Vancouver: 0.8 x 1.8 + 0.2 = 1.64 kPa
  EXPECT_NEAR(InKilopascals(BuildingDefaults().gravity.snow), 1.64, 0.001);
}

}  // namespace

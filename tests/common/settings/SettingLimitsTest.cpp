// Tests what the program does if a document or a profile contains a value that no form would accept.
#include <gtest/gtest.h>

#include <functional>

#include "common/base/SetRevert.h"
#include "common/edition/Program.h"
#include "common/settings/SettingsArchive.h"
#include "common/settings/layout/LaterSettings.h"
#include "common/units/AreaLoads.h"
#include "common/units/Lengths.h"
#include "common/units/RegionScope.h"
#include "platform/core/AskUser.h"
#include "platform/core/Profile.h"

namespace {

struct Beyond {
  const char* name;
  std::function<float&(LayoutSavedSettings&)> get;
  float stored, taken;
  bool onlyUS = false;
};

std::vector<Beyond> GetValuesBeyond() {
  using S = LayoutSavedSettings;
  const bool usa = IsUSA();
  return {
      {"capacity", [](S& s) -> float& { return s.design.capacityFactor.wind; }, 80, 1, true},
      {"dead load in wind", [](S& s) -> float& { return s.design.deadLoadFactor.wind; }, 1, 0.6f, true},
      {"earthquakes", [](S& s) -> float& { return s.design.seismicLoadFactor; }, 0.5f, 0.7f, true},
      {"levels", [](S& s) -> float& { return s.design.levelOffsetFactor; }, 1000, 100},
      {"line tolerance", [](S& s) -> float& { return s.design.lineTolerance; }, 50000, usa ? 400.f : 10000.f},
      {"displacement", [](S& s) -> float& { return s.holddowns.displacement.length; }, 9000, usa ? 10.f : 250.f},
      {"shrinking part", [](S& s) -> float& { return s.holddowns.floorDepthFactor; }, 500, 10},
      {"roof load", [](S& s) -> float& { return s.buildingDefaults.gravity.roof; }, usa ? Psf(5000) : Kilopascals(90),
       usa ? Psf(1000) : Kilopascals(50)},
      // A creep factor of 0 would leave out the permanent loads.
      {"creep", [](S& s) -> float& { return s.gravity.TotalDeflectionFactor; }, 0, 1.5f},
      {"least bearing", [](S& s) -> float& { return s.gravity.MinBearingLengthExterior; }, 9000, Inches(12)},
  };
}

LayoutSavedSettings ThroughFile(LayoutSavedSettings settings, ConversionNotes* notes) {
  std::vector<uint8_t> bytes;
  CArchive storing(bytes);
  settings.Serialize(storing);
  SerializeLaterSettings(storing, settings);
  CArchive loading{std::span<const uint8_t>(bytes)};
  if (notes) loading.context.Lend(*notes);
  LayoutSavedSettings read;
  read.Serialize(loading);
  SerializeLaterSettings(loading, read);
  return read;
}

class StoredSettings : public testing::TestWithParam<REGION> {
 protected:
  RegionScope region_{GetParam()};
  SetRevert<ProgramId> program_{RunningProgram, ProgramId::Tolvane};
  ScriptedUser user_;
};
INSTANTIATE_TEST_SUITE_P(Regions, StoredSettings, testing::Values(REGION::Canada, REGION::USA));

// A value that no form would accept is replaced when a document opens, and a message names the setting and its new
// value. If nobody can read a message, such as while a document is saved, an error is thrown.
TEST_P(StoredSettings, BeyondTheLimitsOfTheirFieldsAreReplacedAndReported) {
  for (const Beyond& value : GetValuesBeyond()) {
    if (value.onlyUS && IsCanada()) continue;
    LayoutSavedSettings settings;
    value.get(settings) = value.stored;
    ConversionNotes notes;
    LayoutSavedSettings read = ThroughFile(settings, &notes);
    EXPECT_NEAR(value.get(read), value.taken, 1e-4 * value.taken) << value.name;
    EXPECT_EQ(notes.texts.size(), 1u) << value.name;
    EXPECT_THROW(ThroughFile(settings, nullptr), ArchiveError) << value.name;
  }
}

// A setting may have been typed in the other units, where the limit is another round number.
TEST_P(StoredSettings, AtTheLimitOfEitherUnitSystemStay) {
  for (const UNIT_SYSTEM typed : {Metric, Imperial}) {
    const SetRevert<UNIT_SYSTEM> display(DisplayUnitSystem, typed);
    LayoutSavedSettings settings;
    settings.holddowns.displacement = typed == Metric ? Millimetres(250) : Inches(10);
    settings.design.lineTolerance = typed == Metric ? Millimetres(10000) : Inches(400);
    const SetRevert<UNIT_SYSTEM> shown(DisplayUnitSystem, typed == Metric ? Imperial : Metric);
    EXPECT_EQ(ThroughFile(settings, nullptr), settings);
  }
}

TEST_P(StoredSettings, OfEachProgramAreWithinTheLimits) {
  for (const ProgramId program : {ProgramId::Tolvane, ProgramId::Pavrel, ProgramId::Strutwell}) {
    const SetRevert<ProgramId> running(RunningProgram, program);
    const LayoutSettings initial;
    EXPECT_EQ(ThroughFile(initial.GetSaved(), nullptr), initial.GetSaved());
    Profile profile("/new.ini");
    initial.SaveAllToProfile(profile);
    LayoutSettings read;
    read.LoadAllFromProfile(profile);
    EXPECT_TRUE(user_.asked.empty());
  }
}

TEST_P(StoredSettings, OfTheProfileGetTheUsualValueBeyondTheLimits) {
  Profile profile("/odd.ini");
  profile.Set("Hold-downs", "Displacement", IsUSA() ? "50 in" : "900 mm");
  profile.Set("Shearwall Design", "Level Offset Factor", "500");
  LayoutSettings read;
  read.LoadAllFromProfile(profile);
  EXPECT_EQ(read.holddowns, HolddownSettings());
  EXPECT_EQ(read.design, LayoutDesignSettings());
  EXPECT_EQ(user_.asked.size(), 2u);
}

}  // namespace

#include "common/settings/layout/LayoutDesignSettings.h"

#include "common/edition/CodeEditions.h"
#include "common/edition/Program.h"
#include "common/settings/CodeYears.h"
#include "common/settings/SettingLimits.h"
#include "common/settings/SettingsArchive.h"
#include "common/settings/SettingsProfile.h"
#include "common/units/UnitConversion.h"
#include "platform/core/StringTable.h"

namespace {

namespace Text {
enum : int {
  UbcDropped = 20585,
  BasisOnlyInNbc2010 = 25343,
  EqualForces = 62042,
  UserForces = 62043,
  SharedInLine = 62044,
  UserForcesCanada = 62076,
  AspectLimitsBack = 10034,
  MayDifferInLine = 19985,
  TooOld = 19986
};
}

constexpr ProfileChoice sharings[] = {{"Design", 0}, {"Stiffness", 3}, {"Equal", 3}, {"User", 3}};
constexpr ProfileChoice windMethods[] = {{"General", 0}, {"Low Rise", 1}, {"ASCE General", 2}, {"ASCE Low Rise", 3}};
constexpr ProfileChoice heights[] = {{"Eave", 0}, {"Mean", 1}, {"Ridge", 2}};
constexpr ProfileChoice bases[] = {{"Required", 0}, {"Shearwall", 1}};
constexpr ProfileChoice equations[] = {{"Always 3-Term", 0}, {"Always 4-Term", 1}, {"When Convergent 4-Term", 0}};
constexpr ProfileChoice temperatures[] = {{"T<=100F", 0}, {"100F<T<=125F", 1}, {"125F<T<=150F", 2}};

ProfileKey Key(const char* name) {
  return {.section = "Shearwall Design", .key = name};
}

template <class Self, class Visit>
void LoadKeys(Self& self, Visit&& key) {
  key(Key("O86 Edition").OnlyIf(IsCanada()), self.o86Edition, GetO86Years());
  key(Key("NBC Edition").OnlyIf(IsCanada()), self.nbcEdition, GetNbcYears());
  key(Key("Wind Method"), self.windMethod, windMethods);
  key(Key("Height Restriction"), self.heightForWind, heights);
  key(Key("Whole Building Ratio"), self.wholeBuildingRatio);
  key(Key("Log-log Spectrum").OnlyIf(IsCanada()), self.logLogSpectrum);
  // Returns the key of a load factor. The factors of Canada are fixed, and no page shows those of the US. The limits in
  // `field` only hold for ASCE 7: older codes, which only the program for loads offers, have other factors.
  const auto ofCode = [&](const char* name, double least, double most, QuantityField (*field)()) {
    const ProfileKey key = Key(name).Within(least, most).OnlyIf(IsUSA());
    return self.designCode == LateralCode::US && !IsPavrel() ? key.TypedIn(field) : key;
  };
  key(ofCode("Seismic Load Factor", 0.5, 10, SettingLimits::SeismicLoads), self.seismicLoadFactor);
  key(ofCode("Dead Load Factor Wind", 0, 1, SettingLimits::ResistingDeadLoad), self.deadLoadFactor.wind);
  key(ofCode("Dead Load Factor Seismic", 0, 1, SettingLimits::ResistingDeadLoad), self.deadLoadFactor.seismic);
  // Returns the key of a factor on strengths. 1 replaces a factor beyond the limits, for example 80 that was typed for
  // 80 %. The nearest limit would give ten times the strength of the code.
  const auto capacity = [](const char* name) {
    return Key(name).Within(0, 100).TypedIn(SettingLimits::CapacityFactor, 1).OnlyIf(IsUSA());
  };
  key(capacity("Capacity Factor Wind"), self.capacityFactor.wind);
  key(capacity("Capacity Factor Seismic"), self.capacityFactor.seismic);
  key(Key("Wind Case").Within(0, 1), self.windCase);
  key(Key("Whole Building N-S"), self.wholeBuilding[0]);
  key(Key("Whole Building E-W"), self.wholeBuilding[1]);
  key(Key("P-Delta"), self.pDelta);
  key(Key("Dynamic Wind"), self.dynamicWind);
  key(Key("Case2WindAccidentalEccentricity").Within(0, 1), self.storedWindEccentricity);
  key(Key("Case2WindLoadPercent").Within(0, 1), self.storedWindShare);
}

template <class Self, class Visit>
void WallKeys(Self& self, Visit&& key) {
  key(Key("Line Tolerance").As(Quantity::Length).Within(0, 1e5).TypedIn(SettingLimits::LineTolerance),
      self.lineTolerance);
  key(Key("Level Offset Factor").Within(0, 1000).TypedIn(SettingLimits::LevelOffset), self.levelOffsetFactor);
  key(Key("Distribution"), self.distribution, sharings);
  key(Key("Distribute In Line"), self.distributeInLine);
  key(Key("Redistributions").Within(1, 1e5), self.maxRedistributions);
  key(Key("Worst Diaphragm"), self.worstDiaphragm);
  key(Key("Same Materials"), self.sameMaterials);
  key(Key("Wood Only Seismic"), self.woodOnlySeismic);
  key(Key("Wood Only For Green"), self.woodOnlyForGreen);
  key(Key("Allow Narrow").OnlyIf(IsUSA()), self.allowNarrow);
  key(Key("Ignore Beside Narrow").OnlyIf(IsUSA()), self.ignoreBesideNarrow);
  key(Key("Ignore Without Wood").OnlyIf(IsUSA()), self.ignoreWithoutWood);
  key(Key("Douglas-Fir Plywood").OnlyIf(IsCanada()), self.douglasFirPlywood);
  key(Key("Calculate Deflection"), self.calculateDeflection);
  key(Key("Deflection Equation").OnlyIf(IsUSA()), self.fourTerm, equations);
  key(Key("Check Wind Drift"), self.checkWindDrift);
  key(Key("Wind Drift Limit").Within(1, 1e5).TypedIn(SettingLimits::HeightOverDrift), self.windDriftLimit);
  key(Key("Moisture In Service").Within(0, 1), self.moisture[LayoutDesignSettings::InService]);
  key(Key("Moisture At Fabrication").Within(0, 1), self.moisture[LayoutDesignSettings::AtFabrication]);
  key(Key("Temperature Range").OnlyIf(IsUSA()), self.temperatureRange, temperatures);
  key(Key("Full-length Straps"), self.fullLengthStraps);
  key(Key("Drag Strut Basis").OnlyIf(IsCanada()), self.dragStrutBasis, bases);
  key(Key("Hold-down Basis").OnlyIf(IsCanada()), self.holddownBasis, bases);
}

template <class Self, class Visit>
void ProfileKeys(Self& self, Visit&& key) {
  LoadKeys(self, key);
  WallKeys(self, key);
}

bool IsPavrel(const CArchive& archive) {
  const bool known = archive.IsLoading() && archive.context.program >= 0;
  return (known ? static_cast<ProgramId>(archive.context.program) : GetProgramId()) == ProgramId::Pavrel;
}

// Stores or reads the first of three groups of settings in a file. `s`: the schema of the file, on
// which the content of each group depends.
void SerializeLoads(LayoutDesignSettings& self, CArchive& archive, int s) {
  int32_t droppedInt = 0;
  float droppedNumber = 0;
  archive& self.lineTolerance;
  if (s < 15) archive& droppedNumber;
  archive& self.dragStrutBasis& self.designCode& self.distribution;
  std::array<float, 3> fixed{self.windToSeismic, self.pressureFactor, self.loadDuration};
  for (float& factor : fixed) archive& factor;
  if (s < 5) archive& droppedInt;
  archive& self.levelOffsetFactor;
  ByForce deadLoads = self.deadLoadFactor;
  float earthquakes = self.seismicLoadFactor;
  archive& deadLoads.wind& deadLoads.seismic& self.windMethod& self.seismicStandard& earthquakes;
  if (IsUSA()) self.deadLoadFactor = deadLoads, self.seismicLoadFactor = earthquakes;
}

void SerializeWalls(LayoutDesignSettings& self, CArchive& archive, int s) {
  int32_t droppedInt = 0;
  bool fixed = false;
  if (s >= 4) archive& self.sameMaterials;
  if (s >= 4 && s < 20) archive& droppedInt;
  if (s >= 4) archive& self.woodOnlySeismic& fixed;
  if (s >= 4 && s < 11 && IsUSA()) self.ignoreBesideNarrow = std::exchange(self.woodOnlySeismic, false);
  ByForce capacities = self.capacityFactor;
  if (s >= 5) archive& capacities.wind& capacities.seismic;
  if (IsUSA()) self.capacityFactor = capacities;
  for (const auto time : {LayoutDesignSettings::InService, LayoutDesignSettings::AtFabrication}) {
    if (s >= 13) {
      archive& self.moisture[time];
    } else if (s >= 5) {
      int32_t dry = 1;
      archive& dry;
      self.moisture[time] = self.GetUsualMoisture(time, dry == 1);
    }
  }
  if (s >= 5) archive& self.temperatureRange& self.allowNarrow;
  bool anyAspect = false;
  if (s >= 6) archive& anyAspect;
  if (anyAspect && IsCanada() && s < 31) NoteConversion(archive, LoadText(Text::AspectLimitsBack));
  if (s >= 7) archive& self.distributeInLine;
  if (s >= 8) archive& self.windCase;
  if (s == 9 && IsCanada()) archive& self.holddownBasis;
  if (s >= 10) archive& self.holddownBasis;
  bool beside = self.ignoreBesideNarrow;
  if (s >= 11) archive& self.ignoreBesideNarrow& beside;
  self.ignoreBesideNarrow = self.ignoreBesideNarrow || beside;
  if (s >= 12)
    archive& self.calculateDeflection;
  else
    self.calculateDeflection = self.distribution == ForceSharing::ByStiffness;
  if (s >= 14) archive& self.storedWallOption;
}

void SerializeEditions(LayoutDesignSettings& self, CArchive& archive, int s) {
  int32_t droppedInt = 0;
  const bool canada = IsCanada(), pavrel = IsPavrel(archive);
  if (s >= 16) archive& self.wholeBuilding[0] & self.wholeBuilding[1];
  if (pavrel && s >= 17) archive& self.heightForWind& self.wholeBuildingRatio;
  if (!pavrel && s >= 17) archive& self.storedWindEccentricity& self.storedWindShare;
  if (s >= 18) archive&(pavrel ? self.pDelta : self.worstDiaphragm);
  if (s >= 19) archive& self.o86Edition& self.woodOnlyForGreen;
  bool fourTerm = self.fourTerm;
  if (s >= 21) archive& fourTerm;
  self.fourTerm = canada || s < 21 || fourTerm;
  if (s >= 21 && s < 30) archive& droppedInt;
  if (s >= 21) archive& self.windDriftLimit& self.ignoreWithoutWood;
  if (s < 21 || self.windDriftLimit == 0) self.windDriftLimit = 500;
  if (s >= 22)
    archive& self.checkWindDrift;
  else
    self.checkWindDrift = true;
  if (canada && !pavrel && s >= 24) archive& self.heightForWind;
  if (canada && pavrel && s >= 25) archive& self.dynamicWind;
  if (s == 25) archive& self.nbcEdition;
  if (s >= 26) archive& self.fullLengthStraps;
  if (s >= 27)
    archive& self.nbcEdition;
  else if (canada && s != 25)
    self.nbcEdition = self.o86Edition == 2009 ? 2010 : 2015;
  if (s >= 28) archive& self.wholeBuildingRatio;
  if (s >= 29)
    archive& self.douglasFirPlywood;
  else
    self.douglasFirPlywood = false;
  if (s >= 32)
    archive& self.logLogSpectrum;
  else
    self.logLogSpectrum = false;
}

// Converts choices of older files that no longer exist, or that now depend on another setting.
void ConvertOlder(LayoutDesignSettings& self, CArchive& archive, int s) {
  constexpr int equal = 1, byUser = 2;
  const int sharing = static_cast<int>(self.distribution);
  if (IsUSA() && s < 21) {
    if (sharing == equal)
      NoteConversion(archive,
                     LoadText(Text::EqualForces) + (self.distributeInLine ? "" : LoadText(Text::SharedInLine)));
    if (sharing == equal) self.distributeInLine = true;
    if (sharing == byUser) NoteConversion(archive, LoadText(Text::UserForces));
    self.ignoreWithoutWood = sharing == static_cast<int>(ForceSharing::ByCapacity);
    if (self.sameMaterials) NoteConversion(archive, LoadText(Text::MayDifferInLine));
  }
  if (IsCanada() && sharing == equal) NoteConversion(archive, LoadText(Text::EqualForces));
  if (IsCanada() && sharing == byUser) NoteConversion(archive, LoadText(Text::UserForcesCanada));
  if (sharing == equal || sharing == byUser) {
    self.distribution = ForceSharing::ByStiffness;  // "equal forces" and "forces by the user" no longer exist
    self.calculateDeflection = true;                // the stiffness of walls follows from their deflection
  }

  if (IsUSA()) self.nbcEdition = self.o86Edition = -1, self.storedWallOption = 2;
  if (self.nbcEdition == 2010) return;
  if (self.dragStrutBasis != ForceBasis::Required || self.holddownBasis != ForceBasis::Required)
    NoteConversion(archive, LoadText(Text::BasisOnlyInNbc2010));
  self.dragStrutBasis = self.holddownBasis = ForceBasis::Required;
}

}  // namespace

LayoutDesignSettings::LayoutDesignSettings() : lineTolerance(ToInternalLength(6, Imperial, Scale::Inch)) {
  if (!IsCanada()) return;
  designCode = LateralCode::NBC;
  o86Edition = GetUsualCanadianCodes().o86, nbcEdition = GetUsualCanadianCodes().nbc;
  seismicStandard = LoadStandard::NBC;
  windMethod = WWindMethod::LowRise;
  logLogSpectrum = true;
  windLoadFactor = 1.4f, seismicLoadFactor = 1;
  deadLoadFactor = {0.9f, 1};
  windToSeismic = pressureFactor = loadDuration = 1;
  lineTolerance = ToInternalLength(153, Metric, Scale::Millimetre);
  accidentalEccentricity = 0.1f;
  allowNarrow = false;
  fourTerm = true;
  pDelta = IsPavrel();
  if (IsForBracedWalls()) {  // braced walls may be up to 1.2 m from their band's line
    lineTolerance = ToInternalLength(1200, Metric, Scale::Millimetre);
    levelOffsetFactor = 1200.0f / 254;
    sameMaterials = true;
  }
}

float LayoutDesignSettings::GetDryLimit(MoistureTime time) const {
  return IsCanada() && (time == InService || o86Edition == 2009) ? 0.15f : 0.19f;
}

float LayoutDesignSettings::GetUsualMoisture(MoistureTime time, bool dry) const {
  if (!dry) return GetDryLimit(time) + 0.01f;
  if (time == InService) return 0.10f;
  return o86Edition == 2009 ? 0.15f : 0.19f;
}

bool LayoutDesignSettings::OffersWindMethod(WWindMethod method) const {
  switch (designCode) {
    case LateralCode::US: return method == WWindMethod::AsceGeneral || method == WWindMethod::AsceLowRise;
    case LateralCode::SBC: return method != WWindMethod::None;
    case LateralCode::BOCA: return method != WWindMethod::None && method != WWindMethod::LowRise;
    case LateralCode::UBC: return method == WWindMethod::General;
    case LateralCode::NBC: return method == WWindMethod::General || method == WWindMethod::LowRise;
  }
  return false;
}

void LayoutDesignSettings::SetCode(LateralCode code) {
  struct CodeRow {
    LateralCode code;
    LoadStandard standard;
    WWindMethod windMethod;
    ByForce deadLoadFactor;
    float seismicLoadFactor;
    bool calculateDeflection;
  };
  const CodeRow rows[] = {
      {LateralCode::US, LoadStandard::Asce7, WWindMethod::AsceGeneral, {0.6f, 0.6f}, 0.7f, true},
      {LateralCode::UBC, LoadStandard::UBC, WWindMethod::General, {1, 0.9f}, 1 / 1.4f, false},
      {LateralCode::BOCA, LoadStandard::Asce7, WWindMethod::General, {1, 1}, 0.7f, calculateDeflection},
      {LateralCode::NBC, LoadStandard::NBC, WWindMethod::LowRise, {0.9f, 1}, 1, true}};
  for (const CodeRow& row : rows) {
    if (row.code != code) continue;
    designCode = code;
    seismicStandard = row.standard;
    windMethod = row.windMethod;
    deadLoadFactor = row.deadLoadFactor;
    seismicLoadFactor = row.seismicLoadFactor;
    calculateDeflection = row.calculateDeflection;
  }
  allowNarrow = true;
  capacityFactor = {};
  temperatureRange = 0;
  for (MoistureTime time : {InService, AtFabrication}) moisture[time] = GetUsualMoisture(time, true);
  MakeConsistent();
}

void LayoutDesignSettings::MakeConsistent() {
  if (!OffersWindMethod(windMethod))
    windMethod = designCode == LateralCode::US ? WWindMethod::AsceGeneral : WWindMethod::General;
  if (IsUSA()) windLoadFactor = HasOlderWind() ? 1 : 0.6f;
  if (!calculateDeflection) distribution = ForceSharing::ByCapacity;
  const bool byStiffness = distribution == ForceSharing::ByStiffness;
  if (IsCanada()) {
    distributeInLine = distributeInLine && byStiffness;
    douglasFirPlywood = douglasFirPlywood && IsO86AtLeast(2019);
    logLogSpectrum = logLogSpectrum && IsNbcAtLeast(2020);
    if (nbcEdition != 2010) dragStrutBasis = holddownBasis = ForceBasis::Required;
  } else {
    ignoreWithoutWood = !byStiffness;
    ignoreBesideNarrow = ignoreBesideNarrow && allowNarrow;
  }
}

void LayoutDesignSettings::Serialize(CArchive& archive) {
  const int s = SettingsSchema(archive, "WLSavedDesignSettings", Schema);
  // The oldest files contain further settings in an unknown format.
  if (s < 3) throw ArchiveError(ArchiveError::Cause::BadSchema, LoadText(Text::TooOld));
  const LateralCode ownCode = designCode;
  // Files before schema 19 don't store the edition of CSA O86: they get that of 2009. It is set first, since it
  // determines the moisture content of lumber that old files store as dry or wet.
  if (s < 19 && IsCanada()) o86Edition = 2009;
  SerializeLoads(*this, archive, s);
  SerializeWalls(*this, archive, s);
  SerializeEditions(*this, archive, s);
  if (archive.IsStoring()) return;

  if (designCode == LateralCode::UBC && !IsPavrel(archive)) NoteConversion(archive, LoadText(Text::UbcDropped));
  const bool isKnown =
      IsCanada() ? designCode == LateralCode::NBC : designCode >= LateralCode::US && designCode < LateralCode::NBC;
  if (!IsPavrel(archive) || !isKnown) designCode = ownCode;
  if (!OffersWindMethod(windMethod)) {
    const LayoutDesignSettings initial;
    windMethod = initial.windMethod, seismicStandard = initial.seismicStandard;
  }
  if (IsUSA()) windLoadFactor = HasOlderWind() ? 1 : 0.6f;
  ConvertOlder(*this, archive, s);
  ProfileKeys(*this, StoredSettingCheck(archive));
}

void LayoutDesignSettings::SaveToProfile(Profile& profile) const {
  const auto differs = [&](const ProfileKey& key, int year) { return profile.GetInt(key.section, key.key) != year; };
  const ProfileKey o86 = Key("O86 Edition"), nbc = Key("NBC Edition");
  if (IsCanada() && (differs(o86, o86Edition) || differs(nbc, nbcEdition)))
    // Writes both editions, since another window may have saved another pair.
    for (const ProfileKey& key : {o86, nbc}) profile.Remove(key.section, key.key);
  ProfileKeys(*this, ProfileWriter(profile));
}

void LayoutDesignSettings::LoadFromProfile(const Profile& profile) {
  *this = LayoutDesignSettings();
  ProfileKeys(*this, ProfileReader(profile));
  MakeConsistent();
}

#include "building/site/WSeismicData.h"

#include "building/site/SiteFields.h"
#include "building/site/SiteRules.h"
#include "common/settings/SettingsArchive.h"

namespace {

const CRuntimeClass& classRecord = RegisterClass({"WSeismicData", 13, nullptr, nullptr});

struct StoredSeismicData : WSeismicData {
  // Older files store two kinds of irregularity as switches.
  int oldPlanRegular = 0, oldSoftStorey = 0;

  template <class Self, class Visit>
  static void Fields(Self& s, Visit&& field) {
    enum : size_t { Sa02, Sa05, Sa10, Sa20, Sa50 };
    int reserved = 0;
    const FieldInfo secondDirection = IsUSA() ? Since(1) : FieldInfo();
    const auto pair = [&](const char* name, auto& values, const FieldInfo& info) {
      field(name, values[0], info);
      field(name, values[1], info);
    };
    const auto byPeriod = [&](const char* name, auto& values, const FieldInfo& info) {
      for (auto& value : values) field(name, value, info);
    };

    field("AccelerationZone", s.accelerationZone, Canada());
    field("SourceType", s.sourceType, US());
    field("SourceDistance", s.sourceDistance);
    field("VelocityZone", s.velocityZone, Canada());
    field("Zone", s.zone, US());
    field("System", s.system);
    field("SiteClass", s.siteClass);
    field("ZonalVelocity", s.zonalVelocity, Canada());
    field("Ie", s.Ie, Canada());
    field("S1", s.acceleration[Sa10], US());
    field("Ss", s.acceleration[Sa02], US());
    field("", reserved, NotCompared);
    field("Period", s.period[0]);
    field("Period", s.period[1], secondDirection);
    field("PeriodByProgram", s.periodByProgram);
    field("OldValue", s.oldValue, Canada());
    field("Redundancy", s.redundancy[0], US());
    field("Redundancy", s.redundancy[1], US(6));
    field("R", s.R[0]);
    field("R", s.R[1], secondDirection);

    pair("Ro", s.overstrength, Canada(2));
    field("Sa(1.0)", s.acceleration[Sa10], Canada(2));
    field("Sa(0.2)", s.acceleration[Sa02], Canada(2));
    field("Sa(0.5)", s.acceleration[Sa05], Canada(2));
    field("Sa(2.0)", s.acceleration[Sa20], Canada(2));
    field("Fa", s.Fa, IsUSA() ? Since(1) : Since(2));
    field("Fv", s.Fv, IsUSA() ? Since(1) : Since(2));
    field("Ca", s.Ca, US(1));
    field("Cv", s.Cv, US(1));
    field("", s.oldPlanRegular, US(3, 11) | NotCompared);
    pair("Irregularities", s.irregularities, US(12));
    field("TorsionByProgram", s.torsionByProgram, US(12));
    pair("Cd", s.Cd, Since(4));
    field("Material", s.material, Since(5));
    field("SystemRow", s.systemRow, Since(5));
    field("", s.oldSoftStorey, US(7, 11) | NotCompared);

    field("PGA", s.PGA, Canada(8));
    field("Sa(5.0)", s.acceleration[Sa50], Canada(8));
    byPeriod("F", s.F, Canada(8));
    field("TextIndex", s.textIndex[1], Canada(9));
    field("TextIndex", s.textIndex[0], Canada(9));
    pair("StructuralSystem", s.structuralSystem, Canada(10));
    for (auto* option : {&s.classDOption, &s.classBOption, &s.enteredFa, &s.enteredFv})
      field("Option", *option, US(11));
    field("ChosenRun", s.chosenRun, Canada() | OnlyPavrel);
    byPeriod("FrequentSa", s.frequentAcceleration, Canada(13));
  }
};

}  // namespace

WSeismicData::WSeismicData()
    : standard(IsUSA() ? LoadStandard::Asce7 : LoadStandard::NBC),
      R(IsUSA() ? ByDirection{2, 2} : ByDirection{3, 3}),
      overstrength(IsUSA() ? ByDirection{1, 1} : ByDirection{1.7f, 1.7f}),
      chosenRun(SeismicRun::Design) {  // a new site begins with the stronger earthquake
  if (IsCanada()) acceleration = {};
}

void WSeismicData::SetIrregularity(SiteIrregularity which, int direction, bool on) {
  const auto bit = static_cast<uint16_t>(which);
  const auto torsional = static_cast<uint16_t>(SiteIrregularity::Torsional);
  const auto extreme = static_cast<uint16_t>(SiteIrregularity::ExtremeTorsional);
  for (int i = 0; i < 2; ++i) {
    if (direction != BothDirections && direction != i) continue;
    uint16_t& bits = irregularities[static_cast<size_t>(i)];
    if (on && (bit == torsional || bit == extreme)) bits &= static_cast<uint16_t>(~(torsional | extreme));
    bits = static_cast<uint16_t>(on ? bits | bit : bits & ~bit);
  }
}

bool WSeismicData::HasIrregularity(SiteIrregularity which, int direction) const {
  const auto has = [&](size_t i) { return (irregularities[i] & static_cast<uint16_t>(which)) != 0; };
  return direction == BothDirections ? has(0) || has(1) : has(static_cast<size_t>(direction));
}

bool WSeismicData::operator==(const WSeismicData& other) const {
  return EqualFields(StoredSeismicData{*this}, StoredSeismicData{other}, SameEntry());
}

void WSeismicData::Serialize(CArchive& archive) {
  const int schema = SettingsSchema(archive, classRecord);
  StoredSeismicData stored{*this};
  ArchiveSite(archive, stored, schema);
  *this = stored;
  if (archive.IsStoring() || IsCanada()) return;
  if (schema <= 5) redundancy[1] = redundancy[0];
  if (schema < 4) FollowReduction(*this);
  if (schema >= 3 && schema <= 11)
    SetIrregularity(SiteIrregularity::PlanShape, BothDirections, stored.oldPlanRegular == 0);
  if (schema >= 7 && schema <= 11)
    SetIrregularity(SiteIrregularity::SoftStorey, BothDirections, stored.oldSoftStorey != 0);
}

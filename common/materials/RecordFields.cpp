#include "common/materials/RecordFields.h"

#include <algorithm>
#include <cmath>
#include <deque>
#include <limits>
#include <type_traits>
#include <utility>

#include "common/units/Units.h"
#include "platform/core/Text.h"

namespace {

using enum Fact;
using Grade = RecordField<DBGrade>;
using Section = RecordField<DBSection>;

template <class T>
T FromNumber(float value) {
  if constexpr (std::is_integral_v<T> && !std::is_same_v<T, bool>)
    return std::fabs(value) < 1e9f ? static_cast<T>(value) : 0;  // a damaged file may have any value
  else
    return static_cast<T>(value);
}

// Expands to the name of a field, and to the functions that read and write its value as a number.
#define FIELD(Record, path) \
#path, [](const Record& r) { return static_cast<float>(r.path); }, \
      [](Record& r, float value) { r.path = FromNumber<std::remove_reference_t<decltype(r.path)>>(value); }
#define GRADE(path) FIELD(DBGrade, path)
#define SECTION(path) FIELD(DBSection, path)

constexpr float gravityScale = 6365952;  // files store gravities as lb/ft3, converted to N/mm3

constexpr Rule Nowhere = If(Canada) & If(US);
constexpr Rule Wood = Not({ProductData, Steel});
constexpr Rule OwnWeakAxis = Wood & If(Canada) & AnyOf({Glulam, SCL});
constexpr Rule WeakAxis = Wood & AnyOf({Glulam, SCL});
constexpr Rule Joist = If(ProductData);
constexpr Rule PlainJoist = Joist & Not({PinnedTruss, Version32});
constexpr Rule Pinned = Joist & If(PinnedTruss);
constexpr Rule Windowed = Joist & If(Version32);
constexpr Rule CapacityInGrade = Joist & Not({Version30});

// clang-format off: a row a field
std::vector<Grade> MakeGradeFields() {
  using enum ValueKind;
  return {
      {GRADE(Fb), Stress, Not({IJoist, Steel}), 0.1f, 50000, {{Wood, 0}}},
      {GRADE(FbComp), Stress, If(Glulam), 0.1f, 50000, {{Wood & Not({CLT}), 8}}},
      {GRADE(Fv), Stress, Not({IJoist, Steel}), 0.01f, 10000, {{Wood, 1}}},
      {GRADE(Fc), Stress, Not({IJoist, Steel}), 0.1f, 50000, {{Wood, 2}}},
      {GRADE(Fcp), Stress, Not({IJoist, Steel}), 0.1f, 20000, {{Wood, 3}}},
      {GRADE(FcpComp),
       Stress,
       If(Glulam) & Not({ColumnKind}),
       0.1f,
       20000,
       {{Wood & If(Canada) & Not({CLT, SCL18}), 10}, {Wood & If(US) & Not({CLT}), 9}}},
      {GRADE(rollingShearRatio), Number, Nowhere, 0, 0, {{If(CLT) & If(Canada), 10}, {If(CLT) & If(US), 8}}},
      {GRADE(Ft), Stress, AnyOf({US, Sawn, MSR, SCL, CLT}) & Not({IJoist, Steel}), 0.1f, 50000, {{Wood, 4}}},
      {GRADE(E), Stress, Not({IJoist, Steel}), 100, 2e7f, {{Wood, 5}}},
      {GRADE(E05), Stress, If(Canada) & Not({Glulam, SCL, IJoist, Steel}), 100, 2e7f, {{Wood & If(Canada), 6}}},
      {GRADE(ftg),
       Stress,
       If(Canada) & If(Glulam) & If(ColumnKind),
       0.1f,
       50000,
       {{Wood & If(Canada) & Not({CLT, SCL18}), 13}}},
      {GRADE(Fc90), Stress, If(CLT), 0.1f, 50000, {{If(CLT), 13}}},
      {GRADE(FgWet),
       Stress,
       If(US) & Not({SCL, IJoist, Steel}),
       0.1f,
       50000,
       {{Wood & If(US) & Not({CLT, SCL18, PemroseGlulam}), 6}}},
      {GRADE(FgDry), Stress, If(US) & Not({SCL, IJoist, Steel}), 0.1f, 50000, {{Wood & If(US) & Not({SCL18}), 7}}},
      {GRADE(Fby), Stress, WeakAxis, 0.1f, 50000, {{OwnWeakAxis, 9}, {Wood & If(US) & Not({MSR}), 10}}},
      {GRADE(Fcpy), Stress, WeakAxis, 0.1f, 20000, {{OwnWeakAxis, 11}, {Wood & If(US) & Not({CLT}), 11}}},
      {GRADE(Fvy), Stress, WeakAxis, 0.01f, 10000, {{OwnWeakAxis, 12}, {Wood & If(US) & Not({CLT}), 12}}},
      {GRADE(FvyStar), Stress, Nowhere, 0.01f, 10000, {{Wood & If(US) & Not({Sawn, SCL, CLT}), 13}}},
      {GRADE(E2), Stress, WeakAxis, 100, 2e7f, {{OwnWeakAxis, 7}, {Wood & If(US) & Not({CLT}), 14}}},
      {GRADE(ESmallSection), Stress, Nowhere, 0, 0, {{If(US) & If(Sawn), 13}}},
      // The gravities of the side and of the top share one slot in the file. The top is
      // written last, so the file keeps its gravity.
      {GRADE(SGSide),
       Number,
       If(US) & AnyOf({MSR, Glulam}),
       0.02f,
       2000,
       {{If(US) & If(MSR) & Not({Version22}), 10, gravityScale}, {Wood & If(US) & If(Version22), 16, gravityScale}}},
      {GRADE(SGTop),
       Number,
       If(US) & AnyOf({MSR, Glulam}),
       0.02f,
       2000,
       {{If(US) & If(MSR) & Not({Version22}), 10, gravityScale}, {Wood & If(US) & If(Version22), 15, gravityScale}}},
      {GRADE(extra1), Number, Nowhere, 0, 0, {{Wood & If(US) & If(Version22), 17}}},
      {GRADE(extra2), Number, Nowhere, 0, 0, {{Wood & If(US) & If(Version22), 18}}},
      {GRADE(ETrue),
       Stress,
       If(SCL),
       0,
       0,
       {{If(SCL) & If(Canada) & Not({SCL18}), 14}, {If(SCL) & If(US) & Not({SCL18}), 13}}},
      {GRADE(Ft90), Stress, Nowhere, 0, 0, {{If(CLT), 14}}},
      {GRADE(Fb90), Stress, Nowhere, 0, 0, {{If(CLT), 11}}},
      {GRADE(Fs0), Stress, If(CLT), 0, 0, {{If(CLT), 9}}},
      {GRADE(Fs90), Stress, Nowhere, 0, 0, {{If(CLT), 12}}},
      {GRADE(ET), Stress, Nowhere, 0, 0, {{If(CLT) & If(Canada), 7}, {If(CLT) & If(US), 6}}},
      {GRADE(E05T), Stress, Nowhere, 0, 0, {{If(CLT) & If(Canada), 8}}},
      {GRADE(Ftp),
       Stress,
       If(Glulam) & If(BeamList) & If(GlulamFtp),
       0.1f,
       50000,
       {{If(PemroseGlulam) & If(Canada), 14}, {If(PemroseGlulam) & If(US), 6}}},
      {GRADE(referenceDepth), Length, Nowhere, 0, 0, {{If(SCL18) & If(Canada), 10}, {If(SCL18) & If(US), 13}}},
      {GRADE(referenceLength), Length, Nowhere, 0, 0, {{If(SCL18) & If(Canada), 13}, {If(SCL18) & If(US), 6}}},
      {GRADE(lengthExponent), Number, Nowhere, 0, 0, {{If(SCL18) & If(Canada), 14}, {If(SCL18) & If(US), 7}}},
      {GRADE(steelFy), Number, Nowhere, 0, 0, {{If(Steel), 0}}},

      // I-joists: [interior, exterior][minimum, intermediate, maximum][without, with web stiffeners]
      {GRADE(bearingLength[0][0]), Length, Joist, 0, 0, {{Joist, 6}}},
      {GRADE(bearingLength[0][1]), Length, Nowhere, 0, 0, {}},
      {GRADE(bearingLength[0][2]), Length, Joist, 0, 0, {{Joist, 7}}},
      {GRADE(bearingLength[1][0]), Length, Joist, 0, 0, {{Joist, 0}}},
      {GRADE(bearingLength[1][1]), Length, Joist, 0, 0, {{Joist & If(IntermediateBearing), 12}}},
      {GRADE(bearingLength[1][2]), Length, Joist, 0, 0, {{Joist, 1}}},
      {GRADE(bearingCapacity[1][0][0]),
       Force,
       CapacityInGrade,
       0,
       0,
       {{PlainJoist & Not({ExteriorLength}), 2}, {PlainJoist & Not({Version30}), 2}}},
      {GRADE(bearingCapacity[1][2][0]), Force, CapacityInGrade, 0, 0, {{PlainJoist, 3}}},
      {GRADE(bearingCapacity[1][0][1]), Force, CapacityInGrade, 0, 0, {{PlainJoist, 4}}},
      {GRADE(bearingCapacity[1][2][1]), Force, CapacityInGrade, 0, 0, {{Joist & Not({Version32}), 5}}},
      {GRADE(bearingCapacity[0][0][0]),
       Force,
       CapacityInGrade,
       0,
       0,
       {{Joist & Not({PinnedTruss, SystemFactor}), 8}, {PlainJoist, 8}}},
      {GRADE(bearingCapacity[0][2][0]), Force, CapacityInGrade, 0, 0, {{Joist & Not({PinnedTruss}), 9}}},
      {GRADE(bearingCapacity[0][0][1]), Force, CapacityInGrade, 0, 0, {{Joist & Not({PinnedTruss}), 10}}},
      {GRADE(bearingCapacity[0][2][1]), Force, CapacityInGrade, 0, 0, {{Joist, 11}}},
      {GRADE(bearingCapacity[1][1][0]), Force, CapacityInGrade, 0, 0, {{Joist & If(IntermediateBearing), 13}}},
      {GRADE(bearingCapacity[1][1][1]), Force, CapacityInGrade, 0, 0, {{Joist & If(IntermediateBearing), 14}}},
      {GRADE(webThickness), Length, Nowhere, 0, 0, {{PlainJoist & If(Version30) & If(ExteriorLength), 2}}},
      {GRADE(pinCapacity[0]), Force, Nowhere, 0, 0, {{Pinned, 8}}},
      {GRADE(pinCapacity[1]), Force, Nowhere, 0, 0, {{Pinned, 9}}},
      {GRADE(pinCapacity[2]), Force, Nowhere, 0, 0, {{Pinned, 10}}},
      {GRADE(pinDistance[0]), Length, Nowhere, 0, 0, {{Pinned, 2}}},
      {GRADE(pinDistance[1]), Length, Nowhere, 0, 0, {{Pinned, 3}}},
      {GRADE(pinDistance[2]), Length, Nowhere, 0, 0, {{Pinned, 4}}},
      {GRADE(flangeE), Stress, Nowhere, 0, 0, {{Windowed & If(FlangeE), 2}}},
      {GRADE(windowLength), Length, Nowhere, 0, 0, {{Windowed, 3}}},
      {GRADE(uprightSpacing), Length, Nowhere, 0, 0, {{Windowed, 4}}},
      {GRADE(uprightWidth), Length, Nowhere, 0, 0, {{Windowed, 5}}},
      {GRADE(systemFactor), Number, Nowhere, 0, 0, {{Windowed & If(SystemFactor), 8}}},
  };
}

constexpr Rule Lumber = Not({ProductData, Steel, CLT});
constexpr Rule SteelBeam = If(Steel) & Not({ColumnKind});
constexpr Rule SteelColumn = If(Steel) & If(ColumnKind);
constexpr Rule LaminatedUS22 = Lumber & If(US) & If(Glulam) & If(Version22);
constexpr Rule Bearing = If(SectionBearing);
constexpr Rule PlainBearing = Bearing & Not({PinnedTruss});
constexpr Rule Panel = If(CLTPanel);
constexpr Rule StoredPanel = If(CLT) & If(CLTProperties);
constexpr Rule PanelBeam = If(CLT) & If(BeamList);
constexpr Rule USFactors = If(US) & Not({MSR, IJoist, CLT, Steel});

// Returns a name that lasts as long as the table that refers to it.
std::string_view Lasting(std::string name) {
  static std::deque<std::string> names;
  return names.emplace_back(std::move(name));
}

template <size_t... k>
void AddMomentsAtLu(std::vector<Section>& fields, std::index_sequence<k...>) {
  (fields.push_back({SECTION(mrAtLu[k]), ValueKind::Moment, Nowhere, 0, 0, {{SteelBeam, 9 + int{k}}}}), ...);
  ((fields[fields.size() - sizeof...(k) + k].name = Lasting(Format("mrAtLu[%d]", k))), ...);
}

// Adds the bearing capacities [interior, exterior][2.0 to 5.0 in][without, with web
// stiffeners]. The file has the exterior values first.
template <size_t... k>
void AddBearingByLength(std::vector<Section>& fields, std::index_sequence<k...>) {
  (fields.push_back({SECTION(bearingByLength[1 - k / 14][k % 7][k / 7 % 2]),
                     ValueKind::Force,
                     Nowhere,
                     0,
                     0,
                     {{Bearing & If(Version33), 16 + int{k}}}}),
   ...);
  ((fields[fields.size() - sizeof...(k) + k].name =
        Lasting(Format("bearingByLength[%d][%d][%d]", 1 - k / 14, k % 7, k / 7 % 2))),
   ...);
}

std::vector<Section> MakeSectionFields() {
  using enum ValueKind;
  std::vector<Section> fields{
      {SECTION(b), Length, Always, 10, 2500, {}},
      {SECTION(d), Length, Always, 25, 5000, {}},
      {SECTION(nominalB), Number, Always, 0.5f, 100, {}},
      {SECTION(nominalD), Number, Always, 1, 200, {}},
      {SECTION(stockLength), StockLength, Always, 1000, 100000, {{Not({Steel}), 4}, {SteelBeam, 5}}},
      {SECTION(S), Modulus, Nowhere, 0, 0, {}},
      {SECTION(I), Inertia, If(Steel), 50000, 1e12f, {{SteelBeam, 4}, {SteelColumn, 7, 1e9f}}},
      {SECTION(Mr),
       Moment,
       AnyOf({Steel, IJoist, CLTPanel}),
       500000,
       1e9f,
       {{SteelBeam, 8}, {Not({Steel, Version22}), 5}, {Not({Steel, Glulam}), 5}, {Not({Steel, US}), 5}}},
      {SECTION(Vr), Force, AnyOf({Steel, IJoist, CLTPanel}), 1000, 1e6f, {{Not({Steel}), 6}, {SteelBeam, 7}}},
      {SECTION(EI),
       Stiffness,
       AnyOf({IJoist, CLTPanel}),
       1e9f,
       1e14f,
       {{If(ProductData), 3}, {If(CLT), 3}, {Lumber & If(Canada), 3}, {Lumber & If(US) & AnyOf({SCL, IJoist}), 3}}},
      {SECTION(CFbCanada),
       Number,
       If(Canada) & Not({Glulam, IJoist, CLT, Steel}),
       0.1f,
       5,
       {{Lumber & If(Canada) & Not({IJoist}), 1}}},
      {SECTION(stiffnessFactor), Number, Nowhere, 0, 0, {{Lumber & If(Canada) & Not({IJoist}), 2}}},
      {SECTION(laminationWidth), Number, Nowhere, 0, 0, {{Lumber & If(Canada) & If(Glulam), 0}}},
      {SECTION(CFb), Number, USFactors, 0.1f, 5, {{Lumber & If(US), 0}}},
      {SECTION(CFv), Number, USFactors, 0.1f, 5, {{Lumber & If(US) & Not({IJoist}), 2}}},
      {SECTION(CFt), Number, USFactors & Not({BeamList, JoistList}), 0.1f, 5, {{Lumber & If(US), 1}}},
      {SECTION(CFc),
       Number,
       USFactors & Not({BeamList, JoistList}),
       0.1f,
       5,
       {{Lumber & If(US) & Not({SCL, IJoist}), 3}}},
      {SECTION(laminationThickness), Length, Nowhere, 0, 0, {{LaminatedUS22, 5}}},
      {SECTION(K), Force, If(IJoist), 1e-6f, 100, {{If(ProductData), 2}, {Lumber & If(IJoist), 2}}},
      {SECTION(weightPerLength),
       ForcePerLength,
       AnyOf({ProductData, Steel, CanadianJoist}),
       0.01f,
       10,
       {{If(ProductData), 1}, {SteelBeam, 2}, {SteelColumn, 5}, {If(CanadianJoist), 0}}},
      {SECTION(flangeThickness), Length, AnyOf({ProductData, Steel}), 1, 2500, {{If(ProductData), 0}, {SteelBeam, 3}}},
      {SECTION(EA),
       Force,
       AnyOf({Version23, SectionBearing, CanadianJoist}) & Not({Version33}),
       1000,
       1e12f,
       {{If(ProductData) & If(Version23), 7}, {If(SectionBearing), 7}, {If(CanadianJoist), 1}}},

      // I-joists: [interior, exterior][minimum, intermediate, maximum][without, with web stiffeners]
      {SECTION(bearingTable[1][0][0]), Force, Bearing, 0, 0, {{PlainBearing, 8}}},
      {SECTION(bearingTable[1][2][0]), Force, Bearing, 0, 0, {{PlainBearing, 9}}},
      {SECTION(bearingTable[1][0][1]), Force, Bearing, 0, 0, {{PlainBearing, 10}}},
      {SECTION(bearingTable[1][2][1]), Force, Bearing, 0, 0, {{Bearing, 11}}},
      {SECTION(bearingTable[0][0][0]), Force, Bearing, 0, 0, {{Bearing, 12}}},
      {SECTION(bearingTable[0][2][0]), Force, Bearing, 0, 0, {{Bearing, 13}}},
      {SECTION(bearingTable[0][0][1]), Force, Bearing, 0, 0, {{Bearing, 14}}},
      {SECTION(bearingTable[0][2][1]), Force, Bearing, 0, 0, {{Bearing, 15}}},
      {SECTION(bearingTable[1][1][0]),
       Force,
       Bearing,
       0,
       0,
       {{Bearing & If(Version34), 16}, {Bearing & If(Version35), 19}}},
      {SECTION(bearingTable[1][1][1]),
       Force,
       Bearing,
       0,
       0,
       {{Bearing & If(Version34), 17}, {Bearing & If(Version35), 20}}},
      {SECTION(stiffenersPresent),
       Number,
       Nowhere,
       0,
       0,
       {{Bearing & If(Version34), 18}, {Bearing & If(Version35), 21}}},
      {SECTION(reinforcementMoment[0]), Number, Nowhere, 0, 0, {{Bearing & If(Version31Or35), 16}}},
      {SECTION(reinforcementMoment[1]), Number, Nowhere, 0, 0, {{Bearing & If(Version31Or35), 17}}},
      {SECTION(reinforcementMoment[2]), Number, Nowhere, 0, 0, {{Bearing & If(Version31Or35), 18}}},
      {SECTION(windowMr), Moment, Nowhere, 0, 0, {{Bearing & If(Version32), 16}}},
      {SECTION(windowVr), Force, Nowhere, 0, 0, {{Bearing & If(Version32), 17}}},
      {SECTION(windowDepth), Length, Nowhere, 0, 0, {{Bearing & If(Version32), 18}}},
      {SECTION(interiorMr), Moment, Nowhere, 0, 0, {{Pinned, 8}}},
      {SECTION(pinShear), Force, Nowhere, 0, 0, {{Pinned, 9}}},
      {SECTION(chordBearing), Force, Nowhere, 0, 0, {{Pinned, 10}}},

      {SECTION(nominalMass), Number, Nowhere, 0, 0, {{SteelBeam, 0}}},
      {SECTION(nominalWeight), Number, Nowhere, 0, 0, {{SteelBeam, 1}}},
      {SECTION(luMin), Length, Nowhere, 0, 0, {{SteelBeam, 6}}},
      {SECTION(nominalT), Number, Nowhere, 0, 0, {{SteelColumn, 0}}},
      {SECTION(wallT), Length, Nowhere, 0, 0, {{SteelColumn, 1}}},
      {SECTION(steelExtra[0]), Number, Nowhere, 0, 0, {{SteelColumn, 2}}},
      {SECTION(steelExtra[1]), Number, Nowhere, 0, 0, {{SteelColumn, 3}}},
      {SECTION(listedT), Length, Nowhere, 0, 0, {{SteelColumn, 4}}},
      {SECTION(A), Area, Nowhere, 0, 0, {{SteelColumn, 6}}},
      {SECTION(Sx), Modulus, Nowhere, 0, 0, {{SteelColumn, 8, 1e3f}}},
      {SECTION(rx), Length, Nowhere, 0, 0, {{SteelColumn, 9}}},
      {SECTION(Zx), Modulus, Nowhere, 0, 0, {{SteelColumn, 10, 1e3f}}},
      {SECTION(Iy), Inertia, Nowhere, 0, 0, {{SteelColumn, 11, 1e9f}}},
      {SECTION(Sy), Modulus, Nowhere, 0, 0, {{SteelColumn, 12, 1e3f}}},
      {SECTION(ry), Length, Nowhere, 0, 0, {{SteelColumn, 13}}},
      {SECTION(Zy), Modulus, Nowhere, 0, 0, {{SteelColumn, 14, 1e3f}}},
      {SECTION(J), Inertia, Nowhere, 0, 0, {{SteelColumn, 15, 1e3f}}},
      {SECTION(Mrx), Moment, Nowhere, 0, 0, {{SteelColumn, 16, 1e6f}}},
      {SECTION(Mry), Moment, Nowhere, 0, 0, {{SteelColumn, 17, 1e6f}}},

      {SECTION(cltLayers), Number, If(CLT), 0, 0, {{If(CLT), 10}}},
      {SECTION(cltDoubleOuter), Number, Nowhere, 0, 0, {{If(CLT), 11}}},
      {SECTION(cltLongitudinalT), Length, Nowhere, 0, 0, {{If(CLT), 12}}},
      {SECTION(cltTransverseT), Length, Nowhere, 0, 0, {{If(CLT), 13}}},
      {SECTION(cltCentreT), Length, Nowhere, 0, 0, {{If(CLT) & Not({CLTProperties}), 14}}},
      {SECTION(cltTransverseMr), Moment, Panel, 0, 0, {{StoredPanel, 7}}},
      {SECTION(cltTransverseVr), Force, Panel, 0, 0, {{StoredPanel, 8}}},
      {SECTION(cltTransverseEI), Stiffness, Panel, 0, 0, {{StoredPanel, 9}}},
      {SECTION(cltTransverseGA), Force, Panel, 0, 0, {{StoredPanel, 2}}},
      {SECTION(cltGA), Force, Panel, 0, 0, {{StoredPanel, 1}}},
      // In editions that list no properties of panels, slot 14 has the thickness of the centre layer.
      {SECTION(cltInPlaneVr),
       ForcePerLength,
       Panel & Not({ColumnKind}),
       0,
       0,
       {{StoredPanel, 14}, {If(CLT) & Not({BeamList, CLTProperties}), 9}}},
      {SECTION(cltFvLongitudinal), Stress, Nowhere, 0, 0, {{StoredPanel, 15}, {PanelBeam, 15}}},
      // No slot is left for this value, so it takes one that a beam doesn't need.
      {SECTION(cltFvTransverse),
       Stress,
       Nowhere,
       0,
       0,
       {{PanelBeam & StoredPanel & If(Canada), 5, 1e-6f}, {PanelBeam & StoredPanel & If(US), 0}, {PanelBeam, 9}}},
  };
  AddMomentsAtLu(fields, std::make_index_sequence<40>());
  AddBearingByLength(fields, std::make_index_sequence<28>());
  return fields;
}

// clang-format on

double Factor(ValueKind kind, bool fromMetric, bool toMetric) {
  if (fromMetric == toMetric) return 1;
  return fromMetric ? ImperialPerMetric(kind) : 1 / ImperialPerMetric(kind);
}

template <class Record>
std::vector<StoredField<Record>> StoredFields(const std::vector<RecordField<Record>>& fields, Facts facts, int slots,
                                              bool fileMetric, bool recordMetric) {
  std::vector<StoredField<Record>> stored;
  for (const auto& field : fields) {
    const auto place = std::ranges::find_if(field.places, [&](const Place& p) { return p.rule.Holds(facts); });
    if (place == field.places.end() || place->slot >= slots) continue;
    const double factor = place->scale * Factor(field.kind, fileMetric, recordMetric);
    stored.push_back({field.get, field.set, place->slot, static_cast<float>(factor)});
  }
  return stored;
}

template <class Record>
void Convert(Record& record, const std::vector<RecordField<Record>>& fields, bool toMetric) {
  for (const auto& field : fields) {
    if (field.kind == ValueKind::Number) continue;
    const double converted = field.get(record) * Factor(field.kind, !toMetric, toMetric);
    field.set(record, std::fabs(converted) > std::numeric_limits<float>::max() ? 0 : static_cast<float>(converted));
  }
}

bool Same(float a, float b) {
  return a == b || std::fabs(a - b) <= 1e-5f * std::max(std::fabs(a), std::fabs(b));
}

template <class Record>
void CompareFields(const std::vector<RecordField<Record>>& fields, const Record& a, const Record& b, Facts facts,
                   FieldSet& different) {
  for (const auto& field : fields)
    if (field.applies.Holds(facts) && !Same(field.get(a), field.get(b))) different.Add(field.name);
}

constexpr float rangeTolerance = 0.0005f;

bool IsOutside(float value, double minimum, double maximum) {
  return value < minimum - rangeTolerance * value || value > maximum + rangeTolerance * value;
}

template <class Record>
void ValidateFields(const std::vector<RecordField<Record>>& fields, const Record& record, Facts facts,
                    bool limitsMetric, bool metric, FieldSet& invalid) {
  for (const auto& field : fields) {
    if (!field.applies.Holds(facts) || (field.minimum == 0 && field.maximum == 0)) continue;
    const double factor = Factor(field.kind, limitsMetric, metric);
    if (IsOutside(field.get(record), field.minimum * factor, field.maximum * factor)) invalid.Add(field.name);
  }
}

void ValidateName(const std::string& name, FieldSet& invalid) {
  const size_t length = CharacterCount(name);
  if (length < 1 || length > 15) invalid.Add("name");
}

template <class Record>
FieldSet ApplicableFields(const std::vector<RecordField<Record>>& fields, Facts facts) {
  FieldSet applicable;
  for (const auto& field : fields)
    if (field.applies.Holds(facts)) applicable.Add(field.name);
  return applicable;
}

constexpr std::string_view sizeFactors[] = {"CFbCanada", "CFb", "CFv", "CFt", "CFc"};

}  // namespace

double ImperialPerMetric(ValueKind kind) {
  constexpr double inch = 25.4, pound = 4.448222, psi = 0.006894757;
  switch (kind) {
    case ValueKind::Number: return 1;
    case ValueKind::Stress: return 1 / psi;
    case ValueKind::Length: return 1 / inch;
    case ValueKind::Area: return 1 / (inch * inch);
    case ValueKind::Modulus: return 1 / (inch * inch * inch);
    case ValueKind::Inertia: return 1 / (inch * inch * inch * inch);
    case ValueKind::Force: return 1 / pound;
    case ValueKind::Moment: return 1 / (pound * inch);
    case ValueKind::Stiffness: return 1 / (psi * inch * inch * inch * inch);
    case ValueKind::StockLength: return 1 / (12 * inch);
    case ValueKind::ForcePerLength: return inch / pound;
  }
  return 1;
}

const std::vector<Grade>& GradeFields() {
  static const std::vector<Grade> fields = MakeGradeFields();
  return fields;
}

const std::vector<Section>& SectionFields() {
  static const std::vector<Section> fields = MakeSectionFields();
  return fields;
}

std::vector<StoredField<DBGrade>> StoredGradeFields(const DatabaseFormat& format, bool fileMetric, bool recordMetric) {
  return StoredFields(GradeFields(), format.GetFacts(), GetValueCounts(format.version).grade, fileMetric, recordMetric);
}

std::vector<StoredField<DBSection>> StoredSectionFields(const DatabaseFormat& format, bool fileMetric,
                                                        bool recordMetric) {
  return StoredFields(SectionFields(), format.GetFacts(), GetValueCounts(format.version).section, fileMetric,
                      recordMetric);
}

void FieldSet::Add(std::string_view name) {
  if (!Has(name)) names_.push_back(name);
}

bool FieldSet::Has(std::string_view name) const {
  return std::ranges::find(names_, name) != names_.end();
}

FieldSet Compare(const DBMaterial& a, const DBMaterial& b) {
  FieldSet different;
  if (a.name != b.name) different.Add("name");
  if (a.materialType != b.materialType) different.Add("materialType");
  if (IsUSA() && !Same(a.coeffVarE, b.coeffVarE)) different.Add("coeffVarE");
  if (a.custom != b.custom) different.Add("custom");
  if (a.unitSystem != b.unitSystem) different.Add("unitSystem");
  if (a.databaseType != b.databaseType) different.Add("databaseType");
  return different;
}

FieldSet Compare(const DBSpecies& a, const DBSpecies& b) {
  FieldSet different;
  if (a.name != b.name) different.Add("name");
  if (a.speciesGroup != b.speciesGroup) different.Add("speciesGroup");
  if (!Same(a.specificGravity, b.specificGravity)) different.Add("specificGravity");
  return different;
}

FieldSet Compare(const DBGrade& a, const DBGrade& b, const DatabaseFormat& format) {
  FieldSet different;
  if (format.materialType == MaterialType::Steel) return different;
  if (a.name != b.name) different.Add("name");
  if (a.gradeKind != b.gradeKind) different.Add("gradeKind");
  CompareFields(GradeFields(), a, b, format.GetFacts(), different);
  return different;
}

FieldSet Compare(const DBSection& a, const DBSection& b, const DatabaseFormat& format) {
  FieldSet different;
  if (a.sizeClass != b.sizeClass) different.Add("sizeClass");
  CompareFields(SectionFields(), a, b, format.GetFacts(), different);
  return different;
}

FieldSet Validate(const DBMaterial& material) {
  FieldSet invalid;
  ValidateName(material.name, invalid);
  if (material.materialType < MaterialType::Sawn || material.materialType > MaterialType::CLT)
    invalid.Add("materialType");
  if (material.databaseType < DatabaseType::Beam || material.databaseType > DatabaseType::BeamAndJoist)
    invalid.Add("databaseType");
  if (IsUSA() && IsOutside(material.coeffVarE, 0.05, 0.5)) invalid.Add("coeffVarE");
  return invalid;
}

FieldSet Validate(const DBSpecies& species) {
  FieldSet invalid;
  ValidateName(species.name, invalid);
  if (IsOutside(species.specificGravity, 0.2, 1)) invalid.Add("specificGravity");
  return invalid;
}

FieldSet Validate(const DBGrade& grade, const DatabaseFormat& format, bool metric) {
  FieldSet invalid;
  if (format.materialType == MaterialType::Steel) return invalid;
  ValidateName(grade.name, invalid);
  if (format.materialType == MaterialType::Sawn && (grade.gradeKind < 1 || grade.gradeKind > 2))
    invalid.Add("gradeKind");
  ValidateFields(GradeFields(), grade, format.GetFacts(), false, metric, invalid);
  return invalid;
}

FieldSet Validate(const DBSection& section, const DatabaseFormat& format, bool metric) {
  FieldSet invalid;
  ValidateFields(SectionFields(), section, format.GetFacts(), true, metric, invalid);
  if (format.materialType == MaterialType::SCL || format.materialType == MaterialType::IJoist) {
    // The limits are the smallest and largest modulus (psi) times the smallest and largest moment of inertia (mm4).
    const double factor = Factor(ValueKind::Stress, false, true) * Factor(ValueKind::Stiffness, true, metric);
    if (section.EI < 100 * 50000.0 * factor || section.EI > 2e7 * 1e12 * factor) invalid.Add("EI");
  }
  return invalid;
}

FieldSet GetApplicableGradeFields(const DatabaseFormat& format) {
  return ApplicableFields(GradeFields(), format.GetFacts());
}

FieldSet GetApplicableSectionFields(const DatabaseFormat& format) {
  FieldSet fields = ApplicableFields(SectionFields(), format.GetFacts());
  fields.Add("S");
  fields.Add("I");
  if (format.materialType == MaterialType::IJoist) fields.Add("EI");
  if (format.materialType == MaterialType::SCL)
    for (const auto* name : {"Mr", "Vr", "EI"}) fields.Add(name);
  return fields;
}

void ClearInvalidFields(DBGrade& grade, const DatabaseFormat& format, bool metric) {
  const FieldSet invalid = Validate(grade, format, metric), applicable = GetApplicableGradeFields(format);
  for (const auto& field : GradeFields())
    if ((field.maximum != 0 && !applicable.Has(field.name)) || invalid.Has(field.name)) field.set(grade, 0);
}

void ClearInvalidFields(DBSection& section, const DatabaseFormat& format, bool metric) {
  const FieldSet invalid = Validate(section, format, metric), applicable = GetApplicableSectionFields(format);
  for (const auto& field : SectionFields())
    if ((field.maximum != 0 && !applicable.Has(field.name)) || invalid.Has(field.name))
      field.set(section, std::ranges::find(sizeFactors, field.name) != std::end(sizeFactors) ? 1 : 0);
  if (format.version != 32) section.windowMr = section.windowVr = section.windowDepth = 0;
  if (format.materialType == MaterialType::Steel && invalid.Has("Mr")) {
    section.mrAtLu = {};
    section.luMin = section.nominalMass = section.nominalWeight = 0;
  }
}

void ToImperial(DBGrade& grade) {
  Convert(grade, GradeFields(), false);
}
void ToMetric(DBGrade& grade) {
  Convert(grade, GradeFields(), true);
}
void ToImperial(DBSection& section) {
  Convert(section, SectionFields(), false);
}
void ToMetric(DBSection& section) {
  Convert(section, SectionFields(), true);
}

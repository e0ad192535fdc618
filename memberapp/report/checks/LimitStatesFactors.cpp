// Writes the table of modification factors of CSA O86.
#include <algorithm>

#include "common/edition/EditionRules.h"
#include "common/edition/EditionTraits.h"
#include "member/checks/shared/BearingCheck.h"
#include "member/model/EditionMembers.h"
#include "member/results/WDesign.h"
#include "memberapp/report/checks/ColumnDirections.h"
#include "memberapp/report/checks/FactorsTable.h"
#include "platform/core/StringTable.h"

namespace {

using Factors = ModificationFactors;

constexpr int LesserFactorText = 64321;

// True if the table of factors lists the resistances that the maker of the product publishes, instead of strengths.
bool HasResistanceRows(const CheckedSection& checked) {
  return checked.HasListedResistances() && (!checked.IsPanel() || EditionHas(EditionTrait::OwnPanels));
}

std::string NameValueColumn(const CheckedSection& checked) {
  if (checked.IsPanel()) return IsMetric() ? " kN,m,MPa" : ShowsPounds() ? " lb,ft,psi" : " kip,ft,psi";
  const bool steel = checked.input.Is(MaterialType::Steel);  // steel only has a row for the wood that supports it
  return HasResistanceRows(checked) && !steel ? "     f/E" : IsMetric() ? " f/E(MPa)" : " f/E(psi)";
}

FactorsLayout ChooseLayout(const CheckedSection& checked) {
  const ReportInput& input = checked.input;
  FactorsLayout layout{
      NameValueColumn(checked),
      11,
      {},
      CsvLabel::CanadianStrength,
      {&FactorRow::duration, &FactorRow::system, &FactorRow::size, &FactorRow::buckling, &FactorRow::stability,
       &FactorRow::treatment, &FactorRow::service, &FactorRow::notch, &FactorRow::product}};
  std::vector<FactorColumn>& columns = layout.columns;
  columns = {{"KD", &FactorRow::duration}, {"KH", &FactorRow::system}, {"KZ", &FactorRow::size, 3}};
  if (input.IsUpright() || checked.HasCompression()) columns.push_back({"Kc", &FactorRow::buckling, 3});
  columns.insert(columns.end(),
                 {{"KL", &FactorRow::stability, 3}, {"KT", &FactorRow::treatment}, {"KS", &FactorRow::service}});
  if (!input.IsUpright()) columns.push_back({"KN", &FactorRow::notch, 3});
  if (input.Is(MaterialType::Glulam)) columns.push_back({"Cv", &FactorRow::product, 3});
  if (checked.IsPanel()) {
    const char* heading = checked.SpansAcrossOuterLayers() ? checked.ByO86Edition("Krb,x", "Krb,x", "Krb,90")
                                                           : checked.ByO86Edition("Krb,y", "Krb,y", "Krb,0");
    columns.push_back({heading, &FactorRow::product});
  }
  return layout;
}

class CSAFactorRows {
 public:
  CSAFactorRows(const CheckedSection& checked, std::vector<FactorRow>& rows)
      : checked_(checked), input_(checked.input), data_(checked.data), values_(data_.reference), rows_(rows) {}

  void AddAll() {
    if (!input_.Is(MaterialType::Steel)) AddRowsOfMember();
    if (checked_.fire) return;
    if (const auto* base = checked_.GetBaseBearing()) AddSupportBearing(*base->wood);
    if (data_.inPlane.present) rows_.push_back(DescribeInPlaneShear(checked_));
  }

 private:
  void AddRowsOfMember() {
    if (checked_.HasShear())
      for (const int axis : checked_.GetAxes()) AddShear(axis);
    if (data_.shear.notchRule.ran) AddFractureAtNotch();
    for (const int sign : {0, 1})
      if (checked_.HasMoment(sign) && !checked_.IsTooSlenderToBend(sign))
        for (const int axis : checked_.GetAxes()) AddBending(sign, axis);
    if (!checked_.fire && data_.bearing.ownChecked) AddBearing();
    if (!checked_.fire && IsPemroseLamDryBeam(input_.member) && CountSpecialLoads(input_.member) > 0)
      AddTensionAcrossGrain();
    if (checked_.HasDeflection())
      for (const int axis : checked_.GetAxes()) AddStiffness(axis);
    if (checked_.HasCompression()) AddStabilityModulus();
    if (checked_.HasAxialForce() && !checked_.IsTooSlenderColumn()) AddAxial();
    if (checked_.HasCombined() && !checked_.IsTooSlenderCombined()) AddCombined();
  }

  std::string Label(const std::string& symbol) const {
    return checked_.fire ? Format(" %-4s(fire)", symbol) : " " + symbol;
  }
  std::string NumberOf(int entry) const { return entry < 0 ? "" : Format("#%d", input_.GetCombinationNumber(entry)); }
  const char* Direction() const { return checked_.SpansAcrossOuterLayers() ? "z" : ""; }

  // Starts a row with the factors KT for treatment and KS for wet service. The design in a fire only applies KT to wood
  // with a fire retardant, and KS to glulam, so the row leaves them out for other wood.
  FactorRow Begin(const std::string& symbol, std::optional<CsvLabel> csv, Factors::ServiceFactorKind kind, int axis,
                  int entry) const {
    const ReferenceValues::Axis& about = values_.axes[axis];
    const Factors& factors = about.factors;
    const bool applies = !input_.Is(MaterialType::IJoist);
    FactorRow row{.label = Label(symbol), .csv = csv, .combination = NumberOf(entry)};
    if (!checked_.fire || input_.member.data.treatment == Treatment::FireRetardant)
      row.treatment =
          ShownIf(applies, (kind == Factors::Modulus ? factors.KTModulus : factors.KTStrength)[about.sizeColumn]);
    if (!checked_.fire || input_.Is(MaterialType::Glulam))
      row.service = ShownIf(applies, factors.KS[kind][about.sizeColumn]);
    return row;
  }
  float SystemFactor(Factors::SystemFactorKind kind, int axis) const {
    return checked_.fire ? 1 : values_.axes[axis].factors.KH[kind];
  }

  void AddShear(int axis) {
    const ShearResults& shear = data_.shear;
    const bool listed = checked_.IsPanelOnEdge() ? checked_.HasListedShear() : HasResistanceRows(checked_);
    const bool second = checked_.IsBiaxial() && axis == 1;
    const std::string symbol = listed               ? Format("Vr%s", Direction())
                               : checked_.IsPanel() ? "Fs"
                               : axis == 0          ? "Fv"
                                                    : "Fvy";
    FactorRow row = Begin(symbol, second ? CsvLabel::Fvy : CsvLabel::Fv, Factors::Shear, axis, shear.entry);
    row.value = listed ? FormatReferenceResistance(ReportUnit::Force, ListedBeforeFire(values_.shearResistance))
                       : FormatReferenceStress(values_.axes[axis].shear, 1);
    const bool besideTotalLoad = second && shear.glulam.rule == GlulamShearRule::TotalLoad;
    row.duration = besideTotalLoad ? shear.glulam.sectionDurationFactor : shear.durationFactor;
    if (!input_.Is(MaterialType::SCL))
      row.system = checked_.IsCheckedByForces() ? 1 : SystemFactor(Factors::BendingAndShear, axis);
    row.size = ShownIf(!checked_.IsCheckedByForces() && !IsPemroseLamMember(input_.member),
                       second ? shear.sizeFactorWeak : shear.sizeFactor);
    row.notch = ShownIf(false, second ? shear.netSectionFactorWeak : shear.netSectionFactor);
    if (!second && shear.glulam.loadCoefficient > 0) row.product = shear.glulam.loadCoefficient;
    rows_.push_back(std::move(row));
  }

  void AddFractureAtNotch() {
    const ShearResults::NotchRule& notch = data_.shear.notchRule;
    FactorRow row = Begin("Ff", {}, Factors::Shear, 0, notch.entry);
    row.value = FormatReferenceStress(notch.strength, 1);
    row.duration = notch.durationFactor;
    row.system = notch.systemFactor;
    row.service = notch.serviceFactor;
    row.notch = notch.notchFactor;
    rows_.push_back(std::move(row));
  }

  struct BendingCase {
    int sign, axis, entry;
    float duration, stability, glulamSize, size;
  };
  FactorRow DescribeBending(const std::string& symbol, std::optional<CsvLabel> csv, const BendingCase& of) const {
    FactorRow row = Begin(symbol, csv, Factors::Bending, of.axis, of.entry);
    const bool listed = HasResistanceRows(checked_);
    row.value = listed
                    ? FormatReferenceResistance(ReportUnit::Moment, ListedBeforeFire(values_.MomentResistance(of.sign)))
                    : FormatReferenceStress(values_.axes[of.axis].bending[of.sign]);
    row.duration = of.duration;
    row.system = SystemFactor(Factors::BendingAndShear, of.axis);
    row.stability = ShownIf(!checked_.IsPanel(), of.stability);
    if (!checked_.IsCheckedByForces())
      row.size = input_.Is(MaterialType::Glulam) && !values_.axes[of.axis].asLumber ? of.glulamSize : of.size;
    if (checked_.IsPanel() && !listed) row.product = values_.panel.layupFactor;
    return row;
  }
  // Returns the resistance as the manufacturer lists it. In a fire, `resistance` includes the factor Kfi, which the
  // report shows in another place. So it is divided by Kfi here.
  float ListedBeforeFire(float resistance) const {
    return checked_.fire ? resistance / data_.fire.strengthFactor : resistance;
  }

  void AddBending(int sign, int axis) {
    const BendingResults::Sign& bending = data_.bending.sign[sign];
    const char* mark = sign == 0 ? "+" : "-";
    if (checked_.IsBiaxial() && axis == 1) {
      rows_.push_back(DescribeBending(Format("Fby%s", mark), sign == 0 ? CsvLabel::FbyPositive : CsvLabel::FbyNegative,
                                      {sign, axis, bending.entry, bending.durationFactor, bending.stabilityFactorWeak,
                                       bending.volumeFactorWeak, data_.bending.sizeFactorWeak}));
      return;
    }
    const std::string symbol = HasResistanceRows(checked_) ? Format("Mr%s%s", Direction(), mark)
                               : axis == 1                 ? "Fby"
                                                           : Format("Fb%s", mark);
    rows_.push_back(DescribeBending(symbol,
                                    axis == 1   ? CsvLabel::Fby
                                    : sign == 0 ? CsvLabel::FbPositive
                                                : CsvLabel::FbNegative,
                                    {sign, axis, bending.entry, bending.durationFactor, bending.stabilityFactor,
                                     bending.volumeFactor, data_.bending.sizeFactor}));
  }

  void AddBearing() {
    FactorRow row = Begin("Fcp", CsvLabel::Fcp, Factors::CompressionPerp, 0, -1);
    row.value = FormatReferenceStress(values_.compressionPerp);
    row.size = data_.bearing.sizeFactor;
    rows_.push_back(std::move(row));
  }

  void AddTensionAcrossGrain() {
    FactorRow row = Begin("Ftp", {}, Factors::TensionPerp, 0, -1);
    row.value = FormatReferenceStress(input_.design.grade.Ftp, 1);
    row.system = SystemFactor(Factors::BendingAndShear, 0);
    rows_.push_back(std::move(row));
  }

  void AddStiffness(int axis) {
    const ReferenceValues::Axis& about = values_.axes[axis];
    const bool whole = checked_.HasListedResistances();
    const char* symbol = checked_.IsPanel() ? checked_.ByO86Edition("EIeff", "EIeff", "EIeff,f")
                         : whole            ? "EI"
                         : axis == 0        ? "Es"
                                            : "Esy";
    FactorRow row =
        Begin(symbol, axis == 0 ? CsvLabel::E : CsvLabel::Ey, Factors::Modulus, axis, data_.deflection.entry);
    row.value = whole ? FormatReferenceStiffness(about.stiffness / data_.deflection.stiffnessFactor)
                      : FormatReferenceModulus(about.modulus);
    row.size = ShownIf(checked_.IsLumber(), about.wideFaceFactor);
    rows_.push_back(std::move(row));
  }

  void AddStabilityModulus() {
    rows_.push_back(
        Begin(checked_.fire ? "E" : "E05", CsvLabel::E, Factors::Modulus, values_.loadedAxis, data_.axial.entry));
    rows_.back().value = FormatReferenceModulus(values_.stabilityModulus);
  }

  FactorRow DescribeAxial(const std::string& suffix, CsvLabel csv, float force, int entry, float duration) const {
    const bool tension = force > 0;
    FactorRow row = Begin(Format("F%s%s%s", tension ? "t" : "c", Direction(), suffix), csv,
                          tension ? Factors::TensionParallel : Factors::CompressionParallel, values_.loadedAxis, entry);
    row.value = FormatReferenceStress(tension ? values_.tension : values_.compression);
    row.duration = duration;
    row.system = SystemFactor(tension ? Factors::Tension : Factors::Compression, values_.loadedAxis);
    return row;
  }

  void AddAxial() {
    const AxialResults& axial = data_.axial;
    std::vector<ColumnDirection> directions = GetColumnDirections(checked_);
    if (directions.empty()) directions.push_back({"", "", {0, axial.stabilityFactor, axial.sizeFactor}});
    for (const ColumnDirection& direction : directions) {
      FactorRow row =
          DescribeAxial(direction.factorSuffix, CsvLabel::Fc, axial.force, axial.entry, axial.durationFactor);
      row.size = direction.results.sizeFactor;
      if (axial.force < 0) row.buckling = direction.results.stabilityFactor;
      rows_.push_back(std::move(row));
    }
  }

  std::string LabelOfCombined(const std::string& symbol) const {
    return Format(checked_.fire ? " Cmb %-3s(f)" : " Comb'd %s", symbol);
  }

  void AddCombined() {
    const CombinedResults& combined = data_.combined;
    FactorRow axial = DescribeAxial("", CsvLabel::FcComb, combined.axialForce, combined.entry, combined.axialDuration);
    axial.label = LabelOfCombined(Format("F%s%s", combined.axialForce > 0 ? "t" : "c", Direction()));
    axial.size = combined.sizeFactor;
    if (combined.axialForce < 0) axial.buckling = combined.stabilityFactor;
    rows_.push_back(std::move(axial));
    rows_.push_back(DescribeBending("", CsvLabel::FbComb,
                                    {combined.moment < 0, values_.loadedAxis, combined.entry, combined.bendingDuration,
                                     combined.CL, combined.CV, data_.bending.sizeFactor}));
    rows_.back().label = LabelOfCombined(HasResistanceRows(checked_) ? Format("Mr%s", Direction()) : "Fb");
  }

  void AddSupportBearing(const BearingResults::Support::Wood& wood) {
    const bool onEndGrain = BearsOnEndGrain(input_.member.GetSupportAt(0)->support.type);
    const Factors::ServiceFactorKind kind = onEndGrain ? Factors::CompressionParallel : Factors::CompressionPerp;
    rows_.push_back({.label = onEndGrain ? " Fc sup" : " Fcp sup",
                     .value = FormatReferenceStress(wood.strength),
                     .combination = NumberOf(wood.entry),
                     .duration = wood.durationFactor,
                     .service = wood.factors.KS[kind][wood.sizeColumn],
                     .treatment = wood.factors.KTStrength[wood.sizeColumn],
                     .size = wood.sizeFactor});
  }

  const CheckedSection& checked_;
  const ReportInput& input_;
  const MemberDesignData& data_;
  const ReferenceValues& values_;
  std::vector<FactorRow>& rows_;
};

}  // namespace

FactorsTable WriteFactorsTableLSD(const ReportInput& input) {
  const std::vector<CheckedSection> sections = GetCheckedSections(input);
  FactorsTable table{ChooseLayout(sections.front()), {}, {}};
  for (const CheckedSection& checked : sections) CSAFactorRows(checked, table.rows).AddAll();
  if (std::ranges::any_of(sections, HasCompetingBendingFactors))
    table.notes.push_back(Format(LoadText(LesserFactorText), "KL and KZ (for Fb+ and Fb-)",
                                 sections.front().ByO86Edition("O86 6.5.6.5.1", "O86 7.5.6.5.1", "O86 7.5.6.5.1")));
  return table;
}

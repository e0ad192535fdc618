// Writes the table of adjustment factors of the TQR, for allowable stress design
// and for load and resistance factor design.
#include <algorithm>

#include "common/edition/EditionRules.h"
#include "common/edition/EditionTraits.h"
#include "member/checks/DesignCurves.h"
#include "member/checks/shared/BearingCheck.h"
#include "member/checks/tqr/DesignValues.h"
#include "member/model/EditionMembers.h"
#include "member/results/WDesign.h"
#include "memberapp/report/checks/CheckTable.h"
#include "memberapp/report/checks/FactorsTable.h"
#include "platform/core/StringTable.h"

namespace {

using Factors = ModificationFactors;

namespace Note {
enum : int {
  RetardantFactor = 121,
  GlulamNotes = 160,
  MemberWidth = 1146,
  RetardantOnAll = 1663,
  LesserFactor = 64321
};
}

bool IsLRFD(const ReportInput& input) {
  return input.designData.designProcedure == DesignProcedure::LRFD;
}

bool HasProductColumn(const CheckedSection& checked) {
  return checked.IsPanel() || (checked.input.Is(MaterialType::Glulam) && !checked.input.IsUpright());
}

std::string NameValueColumn(const CheckedSection& checked) {
  if (checked.IsPanel()) return IsMetric() ? "kN,m,MPa" : ShowsPounds() ? "lb,ft,psi" : "kip,ft,psi";
  return checked.HasListedResistances() ? "   F/E" : IsMetric() ? "F/E(MPa)" : "F/E(psi)";
}

FactorsLayout ChooseLayout(const CheckedSection& checked) {
  const ReportInput& input = checked.input;
  const bool lrfd = IsLRFD(input), greek = input.IsGraphical(), glulam = input.Is(MaterialType::Glulam);
  const bool scl = input.Is(MaterialType::SCL),
             stretchedAndBent = checked.HasCombined() && checked.data.combined.axialForce > 0,
             compressedAndBent = checked.HasCombined() && !stretchedAndBent;
  const FactorColumn format{"KF", &FactorRow::format};
  const int labelWidth = compressedAndBent ? 10 : 9;  // wide enough for the label "Comb'd Fc'"
  FactorsLayout layout{NameValueColumn(checked), labelWidth, {}, CsvLabel::F, {}};
  layout.columns = {
      {!lrfd   ? "CD"
       : greek ? "λ"
               : "Lambda",
       &FactorRow::duration},
      {"CM", &FactorRow::service},
      {"Ct", &FactorRow::temperature},
      {input.IsUpright() || checked.HasCompression() ? "CL/CP" : "CL", &FactorRow::stability, 3},
      {glulam || scl      ? "CV"
       : stretchedAndBent ? "CF/CV"
                          : "CF",
       &FactorRow::size, 3},
      {"Cfu", &FactorRow::flatUse},
      lrfd && HasProductColumn(checked) ? format : FactorColumn{"Cr", &FactorRow::system},
      lrfd ? FactorColumn{greek ? "ϕ" : "Phi", &FactorRow::resistance} : FactorColumn{"Cfrt", &FactorRow::treatment},
      {glulam                     ? "Notes"
       : scl && input.IsUpright() ? "CF"
                                  : "Ci",
       &FactorRow::incising}};
  if (HasProductColumn(checked))
    layout.columns.push_back({glulam ? "Cvr" : "CLT", &FactorRow::product});
  else if (lrfd)
    layout.columns.push_back(format);
  for (const FactorColumn& column : layout.columns) layout.csvColumns.push_back(column.factor);
  if (!HasProductColumn(checked) && !lrfd) layout.csvColumns.push_back(&FactorRow::product);
  return layout;
}

// Clears the headings of factors that the products of a maker don't have.
void BlankUnusedHeadings(const CheckedSection& checked, FactorsLayout& layout) {
  const ReportInput& input = checked.input;
  std::vector<std::string> unused;
  if (input.Is(MaterialType::Glulam)) unused = {"Cr", "Notes"};
  if (input.IsEditionIJoistMember()) unused = {"Ct", "CF", "Cfu", "Ci"};
  if (input.Is(MaterialType::CLT)) unused = {"Cr", "Ci"};
  for (FactorColumn& column : layout.columns)
    if (std::ranges::count(unused, column.heading)) column.heading.clear();
}

class TQRFactorRows {
 public:
  TQRFactorRows(const CheckedSection& checked, std::vector<FactorRow>& rows)
      : checked_(checked),
        input_(checked.input),
        data_(checked.data),
        values_(data_.reference),
        factors_(input_.design.factors),
        rows_(rows) {}

  void AddAll() {
    if (checked_.HasShear())
      for (const int axis : checked_.GetAxes()) AddShear(axis);
    for (const int sign : {0, 1})
      if (checked_.HasMoment(sign) && !checked_.IsTooSlenderToBend(sign))
        for (const int axis : checked_.GetAxes()) AddBending(sign, axis);
    if (!checked_.fire && data_.bearing.ownChecked) AddBearing();
    if (checked_.HasAxialForce() && !checked_.IsTooSlenderColumn()) AddAxial();
    if (!checked_.fire) AddRowsOfWholeSection();
    if (!checked_.HasCombined() || checked_.IsTooSlenderCombined()) return;
    const bool tension = data_.combined.axialForce > 0;
    if (!tension || data_.combined.entry != data_.axial.entry) AddCombinedAxial();
    tension ? AddStretchedAndBent() : AddCompressedAndBent();
  }

 private:
  bool Is(MaterialType type) const { return input_.Is(type); }
  bool HasLayupNotes() const { return !HasEditionProductFlag(&input_.material, false); }
  std::string Label(const std::string& symbol) const {
    return checked_.fire ? Format(" %-5s(f)", symbol) : " " + symbol;
  }
  std::string NumberOf(int entry) const { return entry < 0 ? "" : std::to_string(input_.GetCombinationNumber(entry)); }

  // Starts a row with the factor for fire-retardant treatment. Unless the row is for a fire, adds the factors for
  // service conditions, incising, and load and resistance factor design.
  FactorRow Begin(const std::string& symbol, std::optional<CsvLabel> csv, TQRValue value,
                  const Factors& factors) const {
    const bool ofModulus = value == TQRValue::Stability, listed = Is(MaterialType::IJoist);
    FactorRow row{.label = Label(symbol), .csv = csv};
    row.treatment = ShownIf(!listed && !checked_.IsPanel(), factors.FireRetardantFactor);
    if (checked_.fire) return row;
    row.service = ShownIf(!listed && !Is(MaterialType::SCL), WetServiceFactor(value, factors));
    row.temperature = ShownIf(
        !listed, ofModulus || value == TQRValue::Tension ? factors.TemperatureFactorE : factors.TemperatureFactor);
    row.incising = ShownIf(checked_.IsLumber(), value == TQRValue::CompressionPerp ? 1
                                                : ofModulus                        ? factors.IncisingFactorE
                                                                                   : factors.IncisingFactor);
    row.format = TQRFactorsOf(value).formatConversion;
    row.resistance = TQRFactorsOf(value).resistance;
    return row;
  }
  FactorRow Begin(const std::string& symbol, std::optional<CsvLabel> csv, TQRValue value, int entry,
                  float duration) const {
    FactorRow row = Begin(symbol, csv, value, factors_);
    row.combination = NumberOf(entry);
    row.duration = ShownIf(!checked_.fire, duration);
    return row;
  }
  static float WetServiceFactor(TQRValue value, const Factors& factors) {
    switch (value) {
      case TQRValue::Bending: return factors.WetServiceFb;
      case TQRValue::CompressionParallel: return factors.WetServiceFc;
      case TQRValue::CompressionPerp: return factors.WetServiceFcPerp;
      case TQRValue::Tension: return factors.WetServiceFt;
      case TQRValue::Stability: return factors.WetServiceE;
      default: return factors.WetServiceFv;
    }
  }
  // Returns the resistance without the factor for fire, which the resistance after a fire contains. The table lists
  // values before any factor, and the report shows the factor for fire among its calculations.
  float BeforeFire(float resistance, TQRValue value) const {
    return checked_.fire ? resistance / TQRFactorsOf(value).fire : resistance;
  }

  void AddShear(int axis) {
    const ShearResults& shear = data_.shear;
    const TQRValue value = checked_.IsPanelStrip() ? TQRValue::PanelShear : TQRValue::Shear;
    const bool listed = checked_.HasListedShear();
    const char* symbol = !listed                                                         ? (axis == 0 ? "Fv'" : "Fvy'")
                         : Is(MaterialType::CLT) && !EditionHas(EditionTrait::OwnPanels) ? "Vs'"
                         : checked_.SpansAcrossOuterLayers()                             ? "Vrz"
                                                                                         : "Vr";
    FactorRow row = Begin(symbol, checked_.IsBiaxial() && axis == 1 ? CsvLabel::Fvy : CsvLabel::Fv, value, shear.entry,
                          shear.durationFactor);
    if (checked_.IsPanelStrip() || input_.IsPinnedTruss()) row.duration.reset();
    row.value =
        listed ? FormatReferenceResistance(ReportUnit::Force, BeforeFire(values_.shearResistance, value))
               : FormatReferenceStress(values_.axes[axis].shear * factors_.SectionShearFactor * shear.stressFactor, 1);
    if (Is(MaterialType::Glulam)) {
      const float notes = factors_.GlulamFactors[axis == 0 ? Factors::WaneFactor : Factors::NonEdgeBondedFactor];
      row.incising = ShownIf(HasLayupNotes(), notes * (HasProductColumn(checked_) ? 1 : shear.glulamFactor));
      row.product = shear.glulamFactor;
    }
    rows_.push_back(std::move(row));
  }

  struct BendingCase {
    int sign, axis, entry;
    float duration, stability, volume, repetitive;
  };
  FactorRow DescribeBending(const std::string& symbol, std::optional<CsvLabel> csv, const BendingCase& of) const {
    const ReferenceValues::Axis& axis = values_.axes[of.axis];
    FactorRow row = Begin(symbol, csv, TQRValue::Bending, of.entry, of.duration);
    row.stability = ShownIf(!Is(MaterialType::IJoist), of.stability);
    row.system = ShownIf(!checked_.fire && !Is(MaterialType::Glulam) && !Is(MaterialType::CLT), of.repetitive);
    if (checked_.HasListedResistances()) {
      row.value = FormatReferenceResistance(
          ReportUnit::Moment,
          BeforeFire(values_.MomentResistance(of.sign), TQRValue::Bending) / values_.panel.layupFactor);
      row.product = ShownIf(checked_.IsPanel(), values_.panel.layupFactor);
      return row;
    }
    const float bySize = of.axis == 0 ? factors_.SizeFactorFb : factors_.SizeFactorFbWeak;
    const bool flatGlulam = Is(MaterialType::Glulam) && of.axis == 1;
    row.value = FormatReferenceStress(axis.bending[of.sign] * (flatGlulam ? bySize : 1));
    row.size = ShownIf(!flatGlulam && !checked_.IsPanelOnEdge(), checked_.IsLumber() ? bySize : of.volume);
    row.flatUse = ShownIf(of.axis == 1 && !Is(MaterialType::SCL), axis.flatUseFactor);
    if (Is(MaterialType::Glulam))
      row.incising = ShownIf(HasLayupNotes(), flatGlulam ? 1 : factors_.GlulamFactors[Factors::DeepBendingFactor]);
    return row;
  }

  void AddBending(int sign, int axis) {
    constexpr const char* symbols[2][2] = {{"Fb'+", "Fb'-"}, {"Fby'", "Fby'-"}};
    constexpr CsvLabel csv[2][2] = {{CsvLabel::FbPositive, CsvLabel::FbNegative},
                                    {CsvLabel::FbyPositive, CsvLabel::FbyNegative}};
    const BendingResults::Sign& bending = data_.bending.sign[sign];
    const bool second = checked_.IsBiaxial() && axis == 1;
    rows_.push_back(
        DescribeBending(!checked_.HasListedResistances() ? symbols[axis][sign]
                        : sign == 0                      ? "M+'"
                                                         : "M-'",
                        csv[axis][sign],
                        {sign, axis, bending.entry, bending.durationFactor,
                         second ? bending.stabilityFactorWeak : bending.stabilityFactor,
                         second ? bending.volumeFactorWeak : bending.volumeFactor, bending.repetitiveFactor}));
  }

  void AddBearing() {
    FactorRow row = Begin("Fcp'", CsvLabel::Fcp, TQRValue::CompressionPerp, factors_);
    row.value = FormatReferenceStress(values_.compressionPerp);
    rows_.push_back(std::move(row));
  }

  FactorRow DescribeAxial(const std::string& symbol, std::optional<CsvLabel> csv, bool tension, int entry,
                          float duration) const {
    FactorRow row = Begin(symbol, csv, tension ? TQRValue::Tension : TQRValue::CompressionParallel, entry, duration);
    const float reference = tension ? values_.tension : values_.compression;
    const float bySize = tension ? factors_.SizeFactorFt : factors_.SizeFactorFc;
    const bool sizeInValue = Is(MaterialType::Glulam);
    row.value = FormatReferenceStress(sizeInValue ? reference * bySize : reference);
    if (Is(MaterialType::SCL) && tension) {
      row.size = std::min(1.0f, factors_.SizeFactorFb);
      row.incising = row.incising.value_or(1) * bySize;
    } else if (!sizeInValue) {
      row.size = ShownIf(checked_.IsLumber(), bySize);
    }
    return row;
  }

  void AddAxial() {
    const AxialResults& axial = data_.axial;
    const bool tension = axial.force > 0;
    const std::string symbol = Format("F%s%s'", tension ? "t" : "c", checked_.SpansAcrossOuterLayers() ? "z" : "");
    rows_.push_back(
        DescribeAxial(symbol, tension ? CsvLabel::Ft : CsvLabel::Fc, tension, axial.entry, axial.durationFactor));
    if (!tension) rows_.back().stability = axial.stabilityFactor;
  }

  BendingCase GetCombinedBending() const {
    const CombinedResults& combined = data_.combined;
    const bool negative = (combined.moment != 0 ? combined.moment : combined.eccentricMoment) < 0;
    return {negative,    values_.loadedAxis, combined.entry, combined.bendingDuration,
            combined.CL, combined.CV,        combined.Cr};
  }

  // Adds the factors for the bearing of the column's ends, under the combination that
  // compresses them most for its load duration.
  void AddBearingOfEnds() {
    const std::vector<WAnalysisResults>& combinations = input_.analysis.results;
    const DesignCurves curves = CollectDesignCurves(input_.analysis);
    const auto pressure = [&](int entry) {
      return -curves[entry].axialForce.Total(data_.selfWeight) / combinations[entry].durationFactor;
    };
    int worst = data_.axial.entry;
    for (int entry = 1; entry < std::ssize(combinations); ++entry)
      if (!combinations[entry].isFire && pressure(entry) > pressure(worst)) worst = entry;
    const float duration = worst == data_.axial.entry ? data_.axial.durationFactor : combinations[worst].durationFactor;
    rows_.push_back(DescribeAxial("Fc*", CsvLabel::FcStar, false, worst, duration));
  }

  void AddCombinedAxial() {
    const CombinedResults& combined = data_.combined;
    const bool tension = combined.axialForce > 0;
    FactorRow row = DescribeAxial("", CsvLabel::FcComb, tension, combined.entry, combined.axialDuration);
    // If one combination governs both the check for axial force and the combined check, the CSV file only has the
    // factors of the first: other programs would confuse two records with the same label and combination.
    if (combined.entry == data_.axial.entry) row.csv.reset();
    row.label = tension ? (checked_.fire ? " Ft'cmb(f)" : " Ft'comb") : (checked_.fire ? " Fc'cmb(f)" : " Comb'd Fc'");
    if (!tension) row.stability = combined.stabilityFactor;
    rows_.push_back(std::move(row));
  }

  // Adds the rows for tension and bending, TQR 3.9.1: the face in tension without the stability factor, the face
  // in compression without the volume factor.
  void AddStretchedAndBent() {
    const bool weak = checked_.IsWeakAxisColumn() && !checked_.IsLumber();
    const std::string symbol = checked_.IsCheckedByForces() ? "Mr*" : weak ? "Fby*" : "Fb*";
    const std::string direction = checked_.SpansAcrossOuterLayers() ? "z" : "";
    rows_.push_back(
        DescribeBending(symbol + direction, weak ? CsvLabel::FbyStar : CsvLabel::FbStar, GetCombinedBending()));
    rows_.back().stability.reset();
    rows_.push_back(DescribeBending(symbol + "*" + direction, weak ? CsvLabel::FbyDoubleStar : CsvLabel::FbDoubleStar,
                                    GetCombinedBending()));
    if (!checked_.IsLumber()) rows_.back().size = ShownIf(false, std::max(1.0f, data_.combined.CV));
  }

  void AddCompressedAndBent() {
    rows_.push_back(DescribeBending("", {}, GetCombinedBending()));
    rows_.back().label = Format(checked_.fire ? " %s'cmb(f)" : " Comb'd %s", checked_.IsCheckedByForces() ? "M" : "Fb");
  }

  FactorRow DescribeModulus(const std::string& symbol, CsvLabel csv, std::string value, int entry) const {
    FactorRow row = Begin(symbol, csv, TQRValue::Stability, factors_);
    row.value = std::move(value);
    row.combination = NumberOf(entry);
    return row;
  }

  void AddStiffness(int axis) {
    const ReferenceValues::Axis& about = values_.axes[axis];
    const DeflectionResults& deflection = data_.deflection;
    FactorRow row =
        checked_.HasListedResistances()
            ? DescribeModulus(checked_.IsPanel() ? "EIeff" : "EI", CsvLabel::E,
                              FormatReferenceStiffness(about.stiffness / deflection.stiffnessFactor), deflection.entry)
            : DescribeModulus(axis == 0 ? "E'" : "Ey'", axis == 0 ? CsvLabel::E : CsvLabel::Ey,
                              FormatReferenceModulus(about.modulus), deflection.entry);
    row.flatUse = ShownIf(false, about.wideFaceFactor);
    row.system = ShownIf(false, deflection.repetitiveFactor);
    row.format = row.resistance = std::nullopt;
    rows_.push_back(std::move(row));
  }

  void AddMinimumModuli() {
    const BendingResults& bending = data_.bending;
    const int entry = checked_.HasCompression() ? data_.axial.entry : bending.sign[!checked_.HasMoment(0)].entry;
    if (checked_.HasCompression() && values_.panel.minimumStiffness > 0)
      rows_.push_back(
          DescribeModulus("EIappmin", CsvLabel::Ey, FormatReferenceStiffness(values_.panel.minimumStiffness), entry));
    for (const int axis : {0, 1})
      if (bending.emin[axis] > 0 && !checked_.IsPanel())
        rows_.push_back(DescribeModulus(axis == 0 ? "Emin'" : "Eminy'", CsvLabel::Emin,
                                        FormatReferenceModulus(bending.emin[axis], 2), entry));
  }

  void AddRadialTension() {
    FactorRow row = Begin("Frt'", {}, TQRValue::Shear, factors_);
    row.value = FormatReferenceStress(input_.design.grade.Ftp, 1);
    row.size = factors_.SizeFactorFb;
    row.format = row.resistance = std::nullopt;
    rows_.push_back(std::move(row));
  }

  // Adds the bearing strength of the wood below the column: a plate or beam, or another column with its end grain.
  void AddSupportBearing(const BearingResults::Support::Wood& wood) {
    const bool onEndGrain = BearsOnEndGrain(input_.member.GetSupportAt(0)->support.type);
    FactorRow row = onEndGrain ? Begin("Fc sup", {}, TQRValue::CompressionParallel, wood.factors)
                               : Begin("Fcp sup", {}, TQRValue::CompressionPerp, wood.factors);
    row.value = FormatReferenceStress(wood.strength);
    row.combination = NumberOf(wood.entry);
    if (onEndGrain) {
      row.duration = wood.durationFactor;
      row.size = ShownIf(false, wood.factors.SizeFactorFc);
    }
    rows_.push_back(std::move(row));
  }

  void AddRowsOfWholeSection() {
    if (IsPemroseLamDryBeam(input_.member) && CountSpecialLoads(input_.member) > 0) AddRadialTension();
    if (checked_.HasDeflection())
      for (const int axis : checked_.GetAxes()) AddStiffness(axis);
    AddMinimumModuli();
    if (checked_.HasCompression() || data_.axial.fcRatio > NeedsBearingPlate) AddBearingOfEnds();
    if (const auto* base = checked_.GetBaseBearing()) AddSupportBearing(*base->wood);
    if (data_.inPlane.present) rows_.push_back(DescribeInPlaneShear(checked_));
  }

  const CheckedSection& checked_;
  const ReportInput& input_;
  const MemberDesignData& data_;
  const ReferenceValues& values_;
  const Factors& factors_;
  std::vector<FactorRow>& rows_;
};

std::vector<std::string> ChooseNotes(const ReportInput& input, const std::vector<FactorRow>& rows) {
  const bool glulam = input.Is(MaterialType::Glulam);
  std::vector<std::string> notes =
      IsLRFD(input) ? std::vector<std::string>() : DescribeCustomDurations(input.settings.analysis);
  if (std::ranges::any_of(GetCheckedSections(input), HasCompetingBendingFactors))
    notes.push_back(Format(LoadText(Note::LesserFactor), "CL and CV", glulam ? "TQR 5.3.6" : "TQR 8.3.6"));
  if (const float retardant = input.design.factors.FireRetardantFactor; retardant != 1)
    notes.push_back(IsLRFD(input) ? Format(LoadText(Note::RetardantOnAll), FormatTrimmedFloat(retardant, 3))
                                  : LoadText(Note::RetardantFactor));
  if (glulam && std::ranges::any_of(rows, [](const FactorRow& row) { return row.incising.value_or(1) != 1; }))
    notes.push_back(LoadText(Note::GlulamNotes));
  if (glulam && input.member.data.useMemberWidth) notes.push_back(LoadText(Note::MemberWidth));
  return notes;
}

}  // namespace

FactorsTable WriteFactorsTableTQR(const ReportInput& input) {
  const std::vector<CheckedSection> sections = GetCheckedSections(input);
  FactorsTable table{ChooseLayout(sections.front()), {}, {}};
  if (EditionHas(EditionTrait::OwnReportWording)) BlankUnusedHeadings(sections.front(), table.layout);
  for (const CheckedSection& checked : sections) TQRFactorRows(checked, table.rows).AddAll();
  table.notes = ChooseNotes(input, table.rows);
  return table;
}

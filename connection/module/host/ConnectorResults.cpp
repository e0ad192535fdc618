// Writes the results file of a connector, section by section.
#include <limits>

#include "common/text/NameList.h"
#include "common/units/UnitConversion.h"
#include "connection/module/dowels/WoodAtFasteners.h"
#include "connection/module/host/IConnector.h"
#include "connection/module/host/ModuleNumbers.h"
#include "connection/module/plates/FastenerTexts.h"
#include "connection/module/rivets/RivetResistance.h"
#include "connection/module/topology/Shrinkage.h"

namespace {

namespace ResultsText {
enum : int {
  ConnectionData = 12,
  ConnectorDesign = 18,
  Fasteners = 30,
  ResultsO86Of2009 = 32,
  AdditionalData = 38,
  Banner = 81,
  SeatIsTooLong = 1263,
  SeatAndSidePlates,
  EachFacePlate = 84,
  EachSidePlate = 102,
  FacePlates = 129,
  SidePlates = 130,
  SuggestedDesign = 344,
  BestPossibleDesign = 345,
  DesignCheckOnly = 346,
  SteelFailure = 528,
  SeatMoment = 1036,
  TopIsFree = 1098,
  FacePlatesTurn,
  OfFacePlates = 1205,
  OfSidePlates,
  OfHanger = 1287,
  FailedSteelCheck = 1293,
  SeeSteelChecks,
  NoRoomForSteel,
  MomentImperial,
  MomentMetric,
  PurlinInShear,
  ResultsO86Of2014 = 786,
  ResultsTQR = 790,
  ResultsO86Of2019 = 791,
  WeakForHeavyWall = 1244,
  PullsGirder,
  PurlinTakesNoRivets = 1622,
  Pass = 1265,
  Fail,
  Governing,
  BuildFacePlates,
  BoltedSidePlates,
  EachOfSidePlates,
  BareSidePlates,
  Confirm,
  FixedDetailsTooWeak,
  SeeWarnings,
  AlsoConfirm,
  ConfirmAssumptions,
  ConfirmPurlinShear,
  ConfirmShearPlates,
  TopIsFastened,
  ConfirmLagScrews = 1302,
  GirderIsReinforced = 1307,
  PurlinResistsShear = 1309,
  BackingPlateReplacesWashers,
  PassOnlyIf,
  ConfirmBackingPlate,
};
}

// The largest lag screw for which TQR has bearing strengths of the wood, 1 in. The rest is for rounding.
constexpr float LargestTabulatedScrew = Inch + 0.1f;

// Returns the shear resistance of the purlin's whole section under the gravity load.
float GetPurlinShear(const IBeamToBeamSloped& joint) {
  IMember purlin = joint.purlin;
  purlin.duration = purlin.perpendicularDuration;
  return joint.settings.IsUS() ? GetMemberShearUS(purlin) : GetMemberShearAtConnectionCSA(purlin, purlin.depth);
}

int GetResultsHeading(const ModuleSettings& settings) {
  if (settings.IsUS()) return ResultsText::ResultsTQR;
  if (settings.editionYear >= 2019) return ResultsText::ResultsO86Of2019;
  return settings.editionYear >= 2014 ? ResultsText::ResultsO86Of2014 : ResultsText::ResultsO86Of2009;
}

std::string WriteMoment(const JointReport& report, float metreKilonewtons) {
  const float poundFeet = KilonewtonsToPounds(metreKilonewtons) * 1000 / (12 * Inch);
  return report.IsMetric() ? Format(ModuleText(ResultsText::MomentMetric), metreKilonewtons)
                           : Format(ModuleText(ResultsText::MomentImperial), poundFeet);
}

// Writes three decimals if a check fails by less than half a percent, since two would show 1.00.
std::string WriteRatio(float ratio) {
  return Format(ratio > 1.0005f && ratio < 1.005f ? "%.3f" : "%.2f", ratio);
}

}  // namespace

// Returns the text of the results file. Its head names the governing check, which is known only after
// the sections below the head are written.
std::string IConnector::WriteResults(JointReportOptions options) const {
  if (!hanger_) return {};
  JointReport report(joint_.settings, options), head(joint_.settings, options);
  WriteSections(report);
  head.Write(0, Trim(ModuleText(kind.reportTitle)) + "\n\n");
  WriteSummary(head, report.GetGoverning());
  return head.GetText() + report.GetText();
}

GoverningJointCheck IConnector::FindGoverning() const {
  JointReport report(joint_.settings);
  WriteSections(report);
  return report.GetGoverning();
}

float IConnector::GetFailureRatio() const {
  JointReport report(joint_.settings);
  WriteSections(report);
  const float ratio = report.GetGoverning().ratio;
  const bool hasRatio = ratio > 1 && !report.HasInfiniteRatio() && (!report.judgesSteel || hanger_->HasRoom());
  return hasRatio ? ratio : std::numeric_limits<float>::infinity();
}

void IConnector::WriteSections(JointReport& report) const {
  report.seatIsTooLong = seatIsTooLong_;
  report.judgesSteel = !seatIsTooLong_ && (IsSelectionAdequate() || HasFixedDetails());
  report.Line(0, ResultsText::ConnectionData);
  joint_.ReportTopology(report);
  report.NewLine();
  joint_.ReportLoads(report);
  report.NewLine();
  report.Line(0, ResultsText::ConnectorDesign);
  hanger_->ReportPlates(report);
  report.BeginPlates(ModuleText(ResultsText::OfHanger));
  hanger_->ReportSteelChecks(report);
  WriteFasteners(report);
  WriteResistances(report);
  ReportWarnings(report);
  if (report.options.additionalData) ReportAdditionalData(report);
}

// The gravity load acts on the seat, in front of the girder, and so it always pulls at the rivets in the girder.
// A part of this load is permanent, and O86 10.7.3 gives rivets no strength for a permanent pull. So other
// fasteners have to hold the top of the hanger.
bool IConnector::NeedsFasteningAtTop() const {
  return hanger_ && kind.fastener == JointFastener::Rivet && joint_.GetSeatMoment(PlateRole::Face) > 0;
}

bool IConnector::NeedsShearCheckOfPurlin() const {
  return hanger_ && joint_.GetGravityLoad() > GetPurlinShear(joint_);
}

bool IConnector::NeedsBackingPlate() const {
  return hanger_ && hanger_->face.GetFastenerLayout().backingPlate;
}

// Writes the first line of the report: whether the joint passes, or what it still needs to pass.
void IConnector::WriteVerdict(JointReport& report, bool passes) const {
  if (seatIsTooLong_) return report.Line(0, ResultsText::SeatIsTooLong);
  if (!passes) return report.Line(0, ResultsText::Fail);
  std::vector<std::string> conditions;
  if (NeedsFasteningAtTop()) conditions.push_back(ModuleText(ResultsText::TopIsFastened));
  if (NeedsReinforcedGirder()) conditions.push_back(ModuleText(ResultsText::GirderIsReinforced));
  if (NeedsShearCheckOfPurlin()) conditions.push_back(ModuleText(ResultsText::PurlinResistsShear));
  if (NeedsBackingPlate()) conditions.push_back(ModuleText(ResultsText::BackingPlateReplacesWashers));
  if (conditions.empty()) return report.Line(0, ResultsText::Pass);
  report.Line(0, ResultsText::PassOnlyIf, JoinInSentence(conditions));
}

// Writes the summary at the head of the report: whether the joint passes, and which check governs.
void IConnector::WriteSummary(JointReport& report, const GoverningJointCheck& governing) const {
  const bool passes = IsSelectionAdequate() && IsDesignAdequate();
  WriteVerdict(report, passes);
  // A design may fail only because fasteners, welds or seat don't fit on the joint. Then it has no ratio above 1, and
  // none is written.
  if (governing.ratio > 0 && (passes || governing.ratio > 1))
    report.Line(3, ResultsText::Governing, WriteRatio(governing.ratio), ModuleText(static_cast<int>(governing.check)),
                governing.plates);
  if (passes) {
    const auto describe = [&](int text, const IPlate& plate) {
      const FastenerLayout layout = plate.GetFastenerLayout();
      report.Line(3, text, report.Length(plate.thickness, JointQuantity::PlateThickness), layout.centres.size(),
                  DescribeFastener(layout, report.settings.formats, FormatUse::Report));
    };
    describe(ResultsText::BuildFacePlates, hanger_->face);
    const FastenerLayout ofSide = hanger_->side.GetFastenerLayout();
    if (ofSide.centres.empty())
      report.Line(3, ResultsText::BareSidePlates,
                  report.Length(hanger_->side.thickness, JointQuantity::PlateThickness));
    else
      describe(ofSide.shape == FastenerShape::Bolt ? ResultsText::BoltedSidePlates : ResultsText::EachOfSidePlates,
               hanger_->side);
    WritePointsToConfirm(report);
  } else {
    if (HasFixedDetails()) report.Line(3, ResultsText::FixedDetailsTooWeak);
    report.Line(3, ResultsText::SeeWarnings);
  }
  report.NewLine();
}

void IConnector::WritePointsToConfirm(JointReport& report) const {
  std::vector<std::string> points;
  if (NeedsShearCheckOfPurlin())
    points.push_back(Format(ModuleText(ResultsText::ConfirmPurlinShear), report.Force(GetPurlinShear(joint_))));
  if (NeedsBackingPlate()) points.push_back(ModuleText(ResultsText::ConfirmBackingPlate));
  if (kind.fastener == JointFastener::ShearPlate && joint_.girder.materialType == MaterialType::SCL)
    points.push_back(Format(ModuleText(ResultsText::ConfirmShearPlates), joint_.girder.materialName));
  // The search takes no screws above 1 in, but the user may choose them.
  if (const float D = hanger_->face.GetFastenerLayout().diameter;
      kind.fastener == JointFastener::LagScrew && D > LargestTabulatedScrew)
    points.push_back(Format(ModuleText(ResultsText::ConfirmLagScrews),
                            report.settings.formats.In(Imperial).Length(D, JointQuantity::Diameter)));
  points.push_back(ModuleText(ResultsText::ConfirmAssumptions));
  for (const std::string& point : points)
    report.Line(3, &point == &points.front() ? ResultsText::Confirm : ResultsText::AlsoConfirm, point);
}

void IConnector::WriteFasteners(JointReport& report) const {
  report.NewLine();
  report.Line(3, ResultsText::Fasteners);
  face_->WriteStandards(report);
  report.BeginPlates(ModuleText(ResultsText::OfFacePlates));
  report.Line(6, ResultsText::EachFacePlate);
  hanger_->face.WriteReport(report);
  // Each bolt goes through both side plates, but rivets hold only one. So rivets are listed for each
  // side plate, and bolts for both together.
  report.Line(6, kind.fastener == JointFastener::Rivet ? ResultsText::EachSidePlate : ResultsText::SidePlates);
  report.BeginPlates(ModuleText(ResultsText::OfSidePlates));
  hanger_->side.WriteReport(report);
  if (hanger_->side.GetFastenerLayout().shape == FastenerShape::NailOrScrew)
    report.Line(9, ResultsText::PurlinTakesNoRivets, joint_.purlin.name);
}

void IConnector::WriteResistances(JointReport& report) const {
  report.NewLine();
  report.Line(0, GetResultsHeading(joint_.settings));
  const bool sidePlates = joint_.seatMomentHolder == PlateRole::Side;
  report.Line(3, ResultsText::SeatMoment, report.Length(hanger_->joint.seat.length / 2, JointQuantity::PlateSize),
              ModuleText(sidePlates ? ResultsText::OfSidePlates : ResultsText::OfFacePlates),
              WriteMoment(report, joint_.GetTorsion(hanger_->joint.seat.length / 2)),
              joint_.HasPullout() ? ModuleText(ResultsText::PullsGirder) : "");
  if (const float share = hanger_->GetHeldShareOfPurlin(); share < 1)
    report.Line(3, ResultsText::TopIsFree, share * 100, joint_.purlin.name);
  if (const float force = hanger_->GetForceToHoldSidePlate(); force > 0)
    report.Line(3, ResultsText::FacePlatesTurn, joint_.purlin.name, report.Force(force));
  for (const IMethod* group : GetLoadedGroups()) {
    report.BeginPlates(ModuleText(group->IsSeismic() ? ResultsText::OfSidePlates : ResultsText::OfFacePlates));
    (group->IsSeismic() ? hanger_->side : hanger_->face).CompareStrength(report);
    report.Line(3, group->IsSeismic() ? ResultsText::SidePlates : ResultsText::FacePlates);
    group->WriteResistance(report, 6);
    report.NewLine();
  }
}

// Writes why the steel of a joint fails. If the ratio of load to resistance exceeds 1 in a steel check, names the check
// with the greatest ratio. Otherwise the weld or the seat may be too long for the plates, and the report says so. In
// all other cases, it refers to its list of steel checks.
void IConnector::ReportSteelFailure(JointReport& report) const {
  report.Line(6, ResultsText::SteelFailure);
  const GoverningJointCheck& governing = report.GetGoverningSteel();
  if (governing.ratio > 1)
    report.Line(9, ResultsText::FailedSteelCheck, ModuleText(static_cast<int>(governing.check)), governing.plates,
                WriteRatio(governing.ratio));
  else
    report.Line(9, hanger_->HasRoom() ? ResultsText::SeeSteelChecks : ResultsText::NoRoomForSteel);
  report.NewLine();
}

void IConnector::ReportWarnings(JointReport& report) const {
  const std::vector<IMethod*> groups = GetLoadedGroups();
  const bool failed = !IsSelectionAdequate() || !IsDesignAdequate();
  if (failed) {
    report.Line(3, ResultsText::Banner);
    report.NewLine();
    for (const IMethod* group : groups) {
      if (group->outcome.selectionAdequate || seatIsTooLong_) continue;
      group->WriteFailure(report);
      report.NewLine();
    }
    if (seatIsTooLong_) {
      report.Line(6, ResultsText::SteelFailure);
      report.Line(9, ResultsText::SeatAndSidePlates,
                  report.Length(hanger_->GetLengthToHoldSeat(), JointQuantity::PlateSize),
                  report.Length(side_->GetMaxPlateLength(), JointQuantity::PlateSize));
      report.NewLine();
    }
    if (!IsDesignAdequate() && report.judgesSteel) ReportSteelFailure(report);
    if (!remedy_.empty()) {
      report.Write(6, remedy_);
      report.NewLine();
    }
    report.Line(3, ResultsText::Banner);
    report.NewLine();
  }
  for (const IMethod* group : groups) group->WriteWarnings(report);
  ReportShrinkage(report, *hanger_);
  if (NeedsShearCheckOfPurlin()) {
    report.Line(6, ResultsText::PurlinInShear, report.Force(joint_.GetGravityLoad()), joint_.purlin.name,
                report.Force(GetPurlinShear(joint_)));
    report.NewLine();
  }
  if (!failed && hanger_->IsWeakForHeavyWall()) {
    report.Line(6, ResultsText::WeakForHeavyWall);
    report.NewLine();
  }
  if (!failed)
    report.Line(6, ResultsText::SuggestedDesign);
  else
    report.Line(6, face_->outcome.checkOnly ? ResultsText::DesignCheckOnly : ResultsText::BestPossibleDesign);
}

void IConnector::ReportAdditionalData(JointReport& report) const {
  report.NewLine();
  report.Line(0, ResultsText::AdditionalData);
  if (!joint_.LoadsSidePlates()) return face_->WriteAdditionalData(report, 3);
  for (const IMethod* group : GetLoadedGroups()) {
    if (group->IsSeismic()) report.NewLine();
    report.Write(3, group->GetMainMember().name + ":\n");
    group->WriteAdditionalData(report, 6);
  }
}

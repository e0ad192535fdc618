#include "connection/module/host/IConnector.h"

#include <algorithm>
#include <limits>

#include "common/base/SetRevert.h"
#include "connection/module/host/ModuleNumbers.h"
#include "platform/core/Archive.h"

namespace {

namespace ConnectorText {
enum : int {
  PlateTooThin = 516,
  TooThinForShearPlates = 556,
  NotToCSA = 1001,
  PlateTooThick = 1002,
  SeatMomentTooLarge = 1240,
  LeaveMoreOpen = 1239,
};
}

}  // namespace

IConnector::IConnector(const ConnectorKind& kind)
    : kind(kind), face_(kind.makeFaceGroup(joint_)), side_(kind.makeSideGroup(joint_)) {
  joint_.settings = ReadModuleSettings("", kind.formatSections);
  // Details without a grade get the default one: stored details always have a grade,
  // and saving and loading must change nothing.
  face_->GetDetails().steelGrade = side_->GetDetails().steelGrade = GetPlateSteels(joint_.settings).front().key;
  savedDetails_ = designedDetails_ = GetDetailsValues();
}

void IConnector::ReadSettings(const std::string& path) {
  ModuleSettings settings = ReadModuleSettings(path, kind.formatSections);
  settings.formats.units = joint_.settings.formats.units;
  settings.editionYear = joint_.settings.editionYear;
  joint_.settings = std::move(settings);
}

JointRefusal IConnector::CheckInput(const CWorksheet& worksheet) {
  JointRefusal refusal;
  if (!joint_.settings.IsUS() && !kind.designsToCSA)
    refusal = Refuse(Headline::InvalidMethod, ConnectorText::NotToCSA);
  else
    refusal = joint_.SetConnection(worksheet);
  hasJoint_ = !refusal;
  if (!refusal) ChooseSeatMomentHolder();
  if (!refusal) refusal = CheckConnection();
  if (refusal) hanger_.reset();
  return refusal;
}

JointRefusal IConnector::CheckConnection() const {
  if (joint_.HasPullout())
    if (JointRefusal refusal = side_->CheckConnection()) return refusal;
  return face_->CheckConnection();
}

JointRefusal IConnector::CheckPlateThickness() const {
  const ModuleSettings& settings = joint_.settings;
  const float thickness = face_->GetDetails().plateThickness;
  const float margin = std::max(0.1f, settings.GetTolerance(JointQuantity::PlateThickness));
  const auto refuse = [&](int text, float limit) {
    return Refuse(Headline::InvalidDetails, text, settings.formats.Length(limit, JointQuantity::PlateThickness));
  };
  if (!IsNil(thickness) && thickness < settings.minPlateThickness - margin)
    return kind.fastener == JointFastener::ShearPlate
               ? Refuse(Headline::InvalidMethod, ConnectorText::TooThinForShearPlates)
               : refuse(ConnectorText::PlateTooThin, settings.minPlateThickness);
  // Plates that are thicker than any on the market are refused.
  const float thickest = GetPlateThicknesses(settings, settings.formats.units).back();
  if (thickness > thickest + margin) return refuse(ConnectorText::PlateTooThick, thickest);
  return {};
}

JointRefusal IConnector::Design(const CWorksheet& worksheet) {
  designedDetails_ = GetDetailsValues();
  if (JointRefusal refusal = CheckInput(worksheet)) return refusal;
  const JointRefusal refusal = Design();
  if (!refusal) ExplainFailure();
  return refusal;
}

JointRefusal IConnector::Design() {
  remedy_.clear();
  seatIsTooLong_ = false;
  face_->BeginDesign();
  JointRefusal refusal = FindDesign();
  if (refusal && refusal->headline == Headline::FailedDesign && HasFixedDetails())
    refusal->detail += " " + ModuleText(ConnectorText::LeaveMoreOpen);
  return refusal;
}

// Finds a design. The side plates keep the hanger from rotating off the girder. If they are too weak for that, tries
// a design in which the face plates do it.
JointRefusal IConnector::FindDesign() {
  ChooseSeatMomentHolder();
  const JointRefusal refusal = DesignHanger();
  if (joint_.seatMomentHolder == PlateRole::Face) return refusal ? ExplainRefusal(*refusal) : refusal;
  if ((!refusal && Passes()) || !face_->outcome.selectionAdequate) return refusal;
  const float bySidePlates = refusal ? std::numeric_limits<float>::infinity() : FindGoverning().ratio;
  joint_.seatMomentHolder = PlateRole::Face;
  if (!CheckConnection() && !DesignHanger() && (Passes() || FindGoverning().ratio < bySidePlates)) return {};
  joint_.seatMomentHolder = PlateRole::Side;
  return DesignHanger();
}

// The load acts on the seat, in front of the girder, which causes a moment. Checks whether the fasteners would suffice
// without this moment. If so, the refusal names the moment as the reason.
JointRefusal IConnector::ExplainRefusal(const ModuleMessage& refusal) {
  if (refusal.headline != Headline::FailedDesign) return refusal;
  const SetRevert nobody(joint_.seatMomentHolder, PlateRole::Bearing);
  const bool suffice = !DesignForSeat(0) && selectionAdequate_;
  hanger_.reset();
  if (!suffice) return refusal;
  return Refuse(refusal.headline, ConnectorText::SeatMomentTooLarge,
                joint_.settings.formats.Length(joint_.seat.length / 2, JointQuantity::PlateSize));
}

// Designs the hanger. Wide face plates bend, and so pull the side plates off the purlin. So thicker side plates are
// tried, which resist this pull by themselves. If no design passes with these, the report says that something else
// has to hold the side plates on the purlin.
JointRefusal IConnector::DesignHanger() {
  const JointRefusal refusal = FindHanger();
  const bool mayBeThicker = IsNil(face_->GetDetails().plateThickness);
  if (refusal || !Passes() || !mayBeThicker || hanger_->GetForceToHoldSidePlate() == 0) return refusal;
  {
    const SetRevert stiff(needsStiffPlates_, true);
    if (!FindHanger() && Passes()) return {};
  }
  return FindHanger();
}

bool IConnector::Passes() const {
  return IsSelectionAdequate() && IsDesignAdequate() && (!needsStiffPlates_ || hanger_->GetForceToHoldSidePlate() == 0);
}

// Searches a hanger that passes. The search begins with the thinnest plates and the fewest fasteners that the face
// plates need. If that hanger fails, it tries a longer weld between face plates and side plates. Next come thicker
// plates, or more fasteners beside this weld if the user has chosen the thickness. Fasteners of other sizes come last.
JointRefusal IConnector::FindHanger() {
  const SetRevert shortWeld(longWeld_, false);
  const JointRefusal refusal = DesignWithGivenDetails();
  if (refusal || Passes()) return refusal;
  // Other sizes of fasteners are tried only if they can help. They can't if the seat is longer than the side plates may
  // be. Nor can they if the wood at the face plates is too weak, since the search there has already tried all sizes.
  // Only the search for shear plates hasn't.
  const bool askedAll = kind.fastener != JointFastener::ShearPlate;
  const bool isHopeless = !hanger_->seatIsHeld || (askedAll && holdsPull_ && !face_->outcome.selectionAdequate);
  if (!isHopeless) {
    const auto passes = [this] { return !DesignWithGivenDetails() && PassesWithThisSize(); };
    if (PassesWithThisSize() || face_->PassesWithOtherSize(passes)) return {};
    if (JointRefusal refusalOfAll = DesignWithGivenDetails()) return refusalOfAll;
  }
  longWeld_ = !joint_.HasPullout();
  return DesignWithGivenDetails();
}

bool IConnector::PassesWithThisSize() {
  if (Passes() || PassesWithLongWeld()) return true;
  return IsNil(face_->GetDetails().plateThickness) ? PassesWithThickerPlates() : PassesWithMorePulled();
}

// True if the design passes with a longer weld between face plates and side plates. If there is a pull-out load, this
// weld is long in every design, so there is nothing to try.
bool IConnector::PassesWithLongWeld() {
  if (joint_.HasPullout() || !selectionAdequate_ || (holdsPull_ && !hanger_->IsWeakAtWeld())) return false;
  const SetRevert longer(longWeld_, true);
  return !DesignWithGivenDetails() && Passes();
}

// True if the design passes with thicker plates. Tries all thicknesses with the fewest
// fasteners first, and then with more fasteners.
bool IConnector::PassesWithThickerPlates() {
  float& thickness = face_->GetDetails().plateThickness;
  const float thinnest = hanger_->face.thickness - joint_.settings.GetTolerance(JointQuantity::PlateThickness);
  const bool mayPullMore = joint_.PullsFacePlates() && hanger_->HasRoom();
  for (const bool morePulled : {false, true})
    for (const float stock : GetPlateThicknesses(joint_.settings)) {
      if (stock < thinnest || (morePulled && !mayPullMore)) continue;
      const SetRevert<float> tried(thickness, stock);
      if (DesignWithGivenDetails()) continue;
      if (Passes() || PassesWithLongWeld() || (morePulled && PassesWithMorePulled())) return true;
    }
  return false;
}

// The load bends the face plates between the weld and the fasteners next to it. True if the design passes with more
// fasteners there, since each of them supports a part of the plate.
bool IConnector::PassesWithMorePulled() {
  const SetRevert longer(longWeld_, true);  // the pull on a longer weld reaches more fasteners
  const auto count = [&] { return hanger_->face.CountNextToWeld(); };
  for (int pulled = count() + 1; hanger_->face.CheckStrength(joint_.settings).bendingFails; ++pulled) {
    if (DesignWithGivenDetails(pulled) || !selectionAdequate_ || count() < pulled) return false;
    if (hanger_->IsAdequate()) return true;
  }
  return false;
}

void IConnector::ChooseSeatMomentHolder() {
  joint_.seatMomentHolder = side_->CanHoldSeatMoment() ? PlateRole::Side : PlateRole::Face;
  DesignSeat();
}

// Designs the seat. It is as long as the purlin needs for its bearing strength,
// but not shorter than the settings allow.
void IConnector::DesignSeat() {
  IPlate sidePlate(PlateRole::Side);
  sidePlate.steel = FindPlateSteel(face_->GetDetails().steelGrade, joint_.settings);
  joint_.seat.Design(joint_.purlin, sidePlate, joint_.settings);
  joint_.seat.TakeStockThickness(joint_.settings);
}

// Designs the hanger with the details that are set. The side plates are designed last, and become longer if they resist
// the moment of the seat. The seat may have to be as long as they are, so the design is repeated with a longer seat.
JointRefusal IConnector::DesignWithGivenDetails(int leastPulled) {
  constexpr int MostSeats = 8;
  const float tolerance = joint_.settings.GetTolerance(JointQuantity::PlateSize);
  DesignSeat();
  for (int i = 0; i < MostSeats; ++i) {
    if (JointRefusal refusal = DesignForSeat(leastPulled)) return refusal;
    if (hanger_->bearing.length <= joint_.seat.length + tolerance) return {};
    joint_.seat = hanger_->bearing;
  }
  selectionAdequate_ = side_->outcome.selectionAdequate = false;
  return {};
}

JointRefusal IConnector::DesignForSeat(int leastPulled) {
  hanger_.reset();
  if (JointRefusal refusal = CheckPlateThickness()) return refusal;
  for (IMethod* group : {face_.get(), side_.get()}) {
    group->outcome = {};
    group->GetPlate().steel = FindPlateSteel(face_->GetDetails().steelGrade, joint_.settings);
    group->GetPlate().forces = joint_.GetPlateForces(group->role);
  }
  if (JointRefusal refusal = SelectFaceFasteners(leastPulled)) return refusal;
  if (JointRefusal refusal = side_->SelectFasteners(MakeSidePass())) return refusal;
  selectionAdequate_ = face_->outcome.selectionAdequate && side_->outcome.selectionAdequate;
  hanger_.emplace(joint_, face_->GetPlate(), side_->GetPlate(), face_->outcome.plateOffset, side_->GetMaxPlateLength(),
                  longWeld_);
  holdsPull_ = face_->HoldsPull(hanger_->face.pull) || !selectionAdequate_;
  if (!holdsPull_) face_->outcome.selectionAdequate = false;
  return {};
}

// Returns the conditions for the search of the side plates' fasteners. Assumes that the side plates are welded to the
// face plates over the whole depth of the purlin that the face plates cover.
DesignPass IConnector::MakeSidePass() {
  IPlate& facePlate = face_->GetPlate();
  const float bottom = face_->outcome.plateOffset, top = bottom + facePlate.length;
  facePlate.weldBottom = std::max(-bottom, 0.0f);
  facePlate.weldLength = std::min(top, joint_.purlin.depth) - std::max(bottom, 0.0f);
  const std::vector<float> pulled = facePlate.GetHeightsNextToWeld();
  return {.facePlate = &facePlate,
          .facePlateTop = top,
          .pulledMiddle = pulled.empty() || !joint_.HasPullout() ? 0 : bottom + (pulled.front() + pulled.back()) / 2};
}

// Tries face plates that end at the bottom of the purlin first. Only if these
// don't suffice, the plates may reach below it.
JointRefusal IConnector::SelectFaceFasteners(int leastPulled) {
  if (joint_.depthBelowPurlin > ModuleTolerance) {
    const JointRefusal refusal = face_->SelectFasteners(
        {.lengthLimit = joint_.depthBelowPurlin, .leastPulled = leastPulled, .showsWeakDesign = showsWeakDesign_});
    if (!refusal && face_->outcome.selectionAdequate && face_->outcome.steelHolds) return {};
  }
  return face_->SelectFasteners({.leastPulled = leastPulled, .showsWeakDesign = showsWeakDesign_});
}

std::vector<IMethod*> IConnector::GetLoadedGroups() const {
  if (joint_.LoadsSidePlates()) return {face_.get(), side_.get()};
  return {face_.get()};
}

void IConnector::SerializeDetails(CArchive& archive) {
  face_->GetDetails().Serialize(archive, joint_.settings);
  uint16_t hasSidePlates = 1;
  archive& hasSidePlates;
  if (hasSidePlates) side_->GetDetails().Serialize(archive, joint_.settings);
  savedDetails_ = GetDetailsValues();
  if (archive.IsLoading()) designedDetails_ = savedDetails_;
}

std::vector<float> IConnector::GetDetailsValues() const {
  std::vector<float> values = face_->GetDetails().GetValues();
  for (const float value : side_->GetDetails().GetValues()) values.push_back(value);
  return values;
}

void IConnector::SetDetailsValues(std::span<const float> values) {
  for (IMethod* group : {face_.get(), side_.get()}) {
    const size_t count = group->GetDetails().GetValues().size();
    group->GetDetails().SetValues({values.begin(), values.begin() + count});
    values = values.subspan(count);
  }
}

bool IConnector::IsDetailsChanged() const {
  return !std::ranges::equal(GetDetailsValues(), savedDetails_, IsSameSize);
}

bool IConnector::IsDesignChanged() const {
  return !std::ranges::equal(GetDetailsValues(), designedDetails_, IsSameSize);
}

// True if details are fixed, by the user or by an accepted design. The steel grade
// doesn't count, since one is always chosen.
bool IConnector::HasFixedDetails() const {
  const IConnector open(kind);
  for (const auto& [unknown, own] : {std::pair(&open.face_, &face_), std::pair(&open.side_, &side_)})
    (*unknown)->GetDetails().steelGrade = (*own)->GetDetails().steelGrade;
  return !std::ranges::equal(GetDetailsValues(), open.GetDetailsValues(), IsSameSize);
}

bool IConnector::TransferResultsToDetails() {
  if (!hanger_) return false;
  for (IMethod* group : {face_.get(), side_.get()}) {
    group->TransferResultsToDetails();
    group->GetDetails().plateThickness = hanger_->face.thickness;
    group->GetDetails().steelGrade = hanger_->face.steel.key;
  }
  return true;
}

// Finds what to report if no design passes: the design that is nearest to passing, and what the user could change.
#include <algorithm>
#include <cmath>
#include <iterator>
#include <limits>

#include "common/base/SetRevert.h"
#include "connection/module/details/DetailsEditor.h"
#include "connection/module/host/IConnector.h"
#include "connection/module/host/ModuleNumbers.h"

namespace {

namespace AdviceText {
enum : int {
  MaxPlateLength = 1110,
  OfFacePlates = 1205,
  OfSidePlates,
  SetOneDetail = 1290,
  LeaveAllOpen,
  NothingPasses,
};
}

// A design that exceeds its resistance by at most this factor is close enough to
// passing: no search for a better one follows.
constexpr float AlmostPassing = 1.01f;
constexpr float Unresisted = std::numeric_limits<float>::infinity();

}  // namespace

void IConnector::ExplainFailure() {
  if (Passes()) return;
  // FindLongerSidePlates replaces the present design by others. So FindDesign makes
  // the design with the user's details again.
  if (!hanger_->seatIsHeld) {
    remedy_ = FindLongerSidePlates();
    FindDesign();
    seatIsTooLong_ = !remedy_.empty();
    if (seatIsTooLong_) return;
  }
  std::string remedy = ModuleText(AdviceText::NothingPasses);
  if (HasFixedDetails()) {
    remedy = FindDetailToLeaveOpen();
    FindDesign();
  }
  ShowNearestToPassing();
  remedy_ = remedy;
}

// Replaces a failed design by one that fails by less. The search stops at designs whose wood resists the load, even
// if their steel is much too weak; with larger fasteners, the steel might nearly suffice. So this function looks for
// the design that resists the greatest share of the loads, and checks it under the whole loads. The report then
// names the check that no design can pass.
void IConnector::ShowNearestToPassing() {
  const float ratio = GetFailureRatio();
  if (ratio <= AlmostPassing) return;
  const bool checkOnly = face_->outcome.checkOnly;
  if (const std::optional<StrongDesign> strongest = FindStrongest(ratio)) {
    joint_.seatMomentHolder = strongest->seatMomentHolder;
    const bool isNearer = DesignNearestTo(strongest->facePlates) <= ratio;
    face_->outcome.checkOnly = checkOnly;
    if (isNearer) return;
  }
  FindDesign();
}

// Returns the design that resists the greatest share of the loads; nothing if no design resists more than the one that
// the search has found. `ratio`: load to resistance of the design that was found.
std::optional<IConnector::StrongDesign> IConnector::FindStrongest(float ratio) {
  constexpr float AlmostAll = 0.99f, LeastShare = 0.05f;
  const IMember loads = joint_.purlin;
  const auto setShare = [&](float share) {
    joint_.SetLoads(share * loads.perpendicularLoad, loads.perpendicularDuration, share * loads.parallelLoad,
                    loads.parallelDuration);
  };
  std::optional<StrongDesign> strongest;
  const auto passesUnder = [&](float share) {
    setShare(share);
    if (FindDesign() || !Passes()) return false;
    strongest = {GetDesignedFacePlates(), joint_.seatMomentHolder};
    return true;
  };
  // The search narrows the range between a share of the loads that passes and one that fails. Returns true if the range
  // is small enough to end the search: 0.5 % of the loads if the joint resists nearly all of them, and up to 10 % if it
  // is much too weak. There the exact share doesn't matter, and each step takes time.
  const auto isAccurate = [](float passing, float failing) { return failing - passing < 0.005f + (1 - failing) / 10; };
  float passing = AlmostAll, failing = 1;
  if (!passesUnder(passing)) {
    failing = passing;
    passing = std::isfinite(ratio) ? std::min(AlmostPassing / ratio, AlmostAll) : LeastShare;
  }
  if (strongest || passesUnder(passing))
    while (!isAccurate(passing, failing)) {
      const float middle = std::sqrt(passing * failing);
      (passesUnder(middle) ? passing : failing) = middle;
    }
  setShare(1);
  return strongest;
}

std::vector<float> IConnector::GetDesignedFacePlates() {
  IDetails& details = face_->GetDetails();
  const std::vector<float> given = details.GetValues();
  face_->TransferResultsToDetails();
  details.plateThickness = hanger_->face.thickness;
  std::vector<float> designed = details.GetValues();
  details.SetValues(given);
  return designed;
}

// Designs the connection for the whole loads, but with given face plates. FindStrongest has found them: they
// pass under the greatest share of the loads that any design resists. `facePlates`: the details of these
// plates. Under the whole loads, the fasteners may need another edge distance, and the plates another thickness
// or a longer weld. So this function tries several of these, and keeps the design that fails by least. Returns
// its greatest ratio of load to resistance.
float IConnector::DesignNearestTo(const std::vector<float>& facePlates) {
  struct Variant {
    float edgeDistance, thickness;
    bool longWeld;
  };
  IDetails& details = face_->GetDetails();
  const std::vector<float> given = details.GetValues();
  const float givenThickness = details.plateThickness, givenDistance = details.GetEdgeDistance();
  details.SetValues(facePlates);
  std::vector<float> thicknesses{details.plateThickness};
  if (IsNil(givenThickness)) std::ranges::copy(GetPlateThicknesses(joint_.settings), std::back_inserter(thicknesses));
  std::vector<float> distances{details.GetEdgeDistance()};
  if (givenDistance != distances[0]) distances.insert(distances.begin(), givenDistance);
  std::vector<Variant> variants;
  for (const float distance : distances)
    for (const float thickness : thicknesses)
      for (const bool longWeld : {false, true}) variants.push_back({distance, thickness, longWeld});

  const SetRevert shown(showsWeakDesign_, true);
  const SetRevert weld(longWeld_, false);
  const auto getRatio = [&](const Variant& variant) {
    details.GetEdgeDistance() = variant.edgeDistance;
    details.plateThickness = variant.thickness;
    longWeld_ = variant.longWeld;
    return DesignWithGivenDetails() ? Unresisted : Passes() ? 1 : GetFailureRatio();
  };
  float least = Unresisted;
  Variant nearest = variants.front();
  for (const Variant& variant : variants) {
    const float ratio = getRatio(variant);
    if (ratio < least) least = ratio, nearest = variant;
    if (least <= AlmostPassing) break;
  }
  if (least > AlmostPassing) least = getRatio(nearest);
  details.SetValues(given);
  return least;
}

// The side plates have to be as long as the seat that they support. A design may fail only because the user's limit for
// their length is shorter than the seat. Then returns the advice to raise this limit, with a length that suffices.
// Returns an empty text if the design also fails with longer plates.
std::string IConnector::FindLongerSidePlates() {
  const ConnectorFormats& formats = joint_.settings.formats;
  float& length = side_->GetDetails().maxPlateLength;
  const SetRevert longer(length, formats.RoundUp(hanger_->GetLengthToHoldSeat(), JointQuantity::PlateSize));
  if (!PassesWhenDesignedAgain()) return {};
  return Format(ModuleText(AdviceText::SetOneDetail), ModuleText(AdviceText::MaxPlateLength),
                ModuleText(AdviceText::OfSidePlates),
                formats.BareLength(length, JointQuantity::PlateSize, FormatUse::Report));
}

// A design may pass if the user leaves one of the entered details open, or all of them. Returns
// the advice to do that, or an empty text.
std::string IConnector::FindDetailToLeaveOpen() {
  const std::string& unknown = GetUnknownText();
  const std::vector<float> given = GetDetailsValues();
  const auto passes = [&] {
    const bool result = PassesWhenDesignedAgain();
    SetDetailsValues(given);
    return result;
  };
  for (IMethod* group : {face_.get(), side_.get()}) {
    const std::vector<DetailsLine> lines = DetailsEditor(*this).Describe(group->role);
    for (const DetailsLine& line : lines) {
      if (!line.enabled || line.field == DetailsField::Grade || line.shown.empty() || line.shown == unknown) continue;
      DetailsEditor(*this).Choose(group->role, line.field, 0);
      if (passes())
        return Format(ModuleText(AdviceText::SetOneDetail), line.caption,
                      ModuleText(group->IsSeismic() ? AdviceText::OfSidePlates : AdviceText::OfFacePlates), unknown);
    }
  }
  const float faceGrade = face_->GetDetails().steelGrade, sideGrade = side_->GetDetails().steelGrade;
  SetDetailsValues(IConnector(kind).GetDetailsValues());
  face_->GetDetails().steelGrade = faceGrade;
  side_->GetDetails().steelGrade = sideGrade;
  return passes() ? Format(ModuleText(AdviceText::LeaveAllOpen), unknown) : ModuleText(AdviceText::NothingPasses);
}

bool IConnector::PassesWhenDesignedAgain() {
  return !FindDesign() && Passes();
}

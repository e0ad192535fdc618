// Converts the positions of loads. The user enters them along the physical member, while an analysis
// measures them from the first reaction point.
#include <algorithm>

#include "common/edition/Program.h"
#include "common/settings/AnalysisSettings.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/model/EditionMembers.h"
#include "member/model/PanelStrip.h"
#include "member/model/WSupportingMember.h"
#include "member/model/wmember/BearingGrowth.h"

namespace {

using Shape = WLoadShape;

bool IsFullLength(Shape shape) {
  return shape == Shape::FullLine || shape == Shape::FullArea;
}
bool IsUniform(Shape shape) {
  return IsFullLength(shape) || shape == Shape::PartialLine || shape == Shape::PartialArea;
}
bool IsPartial(Shape shape) {
  return shape == Shape::PartialLine || shape == Shape::PartialArea || shape == Shape::Triangular ||
         shape == Shape::Trapezoidal;
}
bool IsConcentratedLive(const WLoad& load) {
  return load.GetMemberLoadType() == WMemberLoadType::ConcentratedLive;
}
// True for openings, which members store among their loads. An opening keeps its position if bearing lengths change.
bool HasFixedPosition(const WLoad& load) {
  return load.GetMemberLoadType() == WMemberLoadType::WebHole ||
         load.GetMemberLoadType() == WMemberLoadType::DuctChase ||
         load.GetMemberLoadType() == WMemberLoadType::ReinforcedOpening;
}

// Makes a moving load uniform over its whole patch, which is as long as it is wide. Forms and reports only list its
// force and width, but files may store another place or another end of the load.
void MakeWhole(WLoad& moving) {
  const float width = std::max(moving.GetTributaryWidth(), 0.0f);
  moving.SetDistribution(WDistribution::Line);
  moving.SetFullLength(false);
  moving.SetMagnitudes(moving.GetMagnitude(WLoadEnd::Start));
  moving.SetStart(0);
  moving.SetEnd(width);
  moving.SetLocations(0, width);
}

// Cuts a load to the length of the member. Returns false if the load begins at or beyond the member's end.
bool FitToLength(WLoad& load, float length) {
  const Shape shape = load.GetShapeCode();
  if (IsConcentratedLive(load)) {
    MakeWhole(load);
    return true;
  }
  if (IsPartial(shape) && (load.GetStart() >= length || AreEqual(load.GetStart(), length))) return false;
  if (IsFullLength(shape)) {
    load.SetEnd(length);
    load.SetLocations(0, length);
  } else {
    load.SetStart(std::min(load.GetStart(), length));
    load.SetEnd(std::min(load.GetEnd(), length));
    load.SetLocations(load.GetStart(), load.GetEnd());
  }
  return true;
}

// True if the size of a load is proportional to the width of the strip that the panel is designed as.
bool GrowsWithStrip(const WMember& panel, const WLoad& load, float oldWidth) {
  switch (load.GetShapeCode()) {
    case Shape::FullLine:
    case Shape::PartialLine:
    case Shape::Triangular:
    case Shape::Trapezoidal: return true;
    case Shape::Point: return !HasNoWidth(panel, load);
    case Shape::Axial: return panel.data.usage == Usage::WallPanel && !IsNearZero(oldWidth);
    default: return false;
  }
}

// Converts a load to a new strip. Panels are designed as a strip that is 1 m or 1 ft wide, depending on the display
// units. All loads have this width except a moving load, which has the width of its patch.
void ChangeStrip(const WMember& member, WLoad& load, float oldWidth) {
  const float strip = GetUnitWidth();
  const float byUnits = IsMetric() ? 1 / 0.3048f : 0.3048f;
  if (IsConcentratedLive(load)) return load.Scale(byUnits);
  load.SetTributaryWidth(strip);
  if (GrowsWithStrip(member, load, oldWidth)) load.Scale(IsNearZero(oldWidth) ? byUnits : strip / oldWidth);
}

bool IsAreaCode(int code) {
  return code == LoadCode::FullArea || code == LoadCode::PartialArea;
}
bool IsVarying(int code) {
  return code == LoadCode::Triangle || code == LoadCode::Trapezoid;
}
bool IsDistributed(int code) {
  return IsAreaCode(code) || IsVarying(code) || code == LoadCode::FullLine || code == LoadCode::PartialLine;
}

// Returns the part of a load between two positions.
LOAD Cut(const LOAD& load, float start, float end) {
  LOAD part = load;
  part.start = start;
  part.end = end;
  if (IsVarying(load.distribution) && load.end > load.start) {
    const float slope = (load.endMagnitude - load.startMagnitude) / (load.end - load.start);
    part.startMagnitude = load.startMagnitude + slope * (start - load.start);
    part.endMagnitude = load.startMagnitude + slope * (end - load.start);
  }
  return part;
}

// Returns a moving load that is squeezed onto a member shorter than its patch, with the same total force.
LOAD Gather(LOAD load, float length) {
  load.startMagnitude *= load.end / length;
  load.endMagnitude *= load.end / length;
  load.end = length;
  return load;
}

// The bearings of a member, measured from its first reaction point.
class BearingPlaces {
 public:
  explicit BearingPlaces(const WMember& member) {
    if (member.IsColumnLike()) return;  // a column has no bearings along its faces
    const PerSupport reactionPoints = member.ComputeDesignSupportLocations(), bearing = member.GetBearingLengths();
    const auto design = member.GetDesignBearingLengths();
    for (int i = 0; i <= member.data.spanCount; ++i) {
      if (member.IsFreeEnd(i)) continue;
      const bool isEnd = member.IsEndSupport(i);
      const float half = member.IsConnection(i) ? 0 : (design && isEnd ? (*design)[i] : bearing[i]) / 2;
      places_.push_back({reactionPoints[i], half, isEnd});
    }
  }

  struct Place {
    float reactionPoint = 0, half = 0;
    bool isEnd = false;
  };
  // Returns the bearing that lies under everything between two positions, or null if there is none.
  const Place* FindUnder(float start, float end) const {
    const auto isUnder = [&](const Place& at) {
      return start >= at.reactionPoint - at.half - DefaultTolerance &&
             end <= at.reactionPoint + at.half + DefaultTolerance;
    };
    const auto found = std::ranges::find_if(places_, isUnder);
    return found == places_.end() ? nullptr : &*found;
  }

 private:
  std::vector<Place> places_;
};

LOAD AsUniform(LOAD load) {
  if (IsVarying(load.distribution))
    load.startMagnitude = load.endMagnitude = (load.startMagnitude + load.endMagnitude) / 2;
  load.distribution = IsAreaCode(load.distribution) ? LoadCode::PartialArea : LoadCode::PartialLine;
  return load;
}

}  // namespace

float GetUnitWidth(bool metric) {
  return metric || IsMetric() ? ToInternalLength(1, Metric, Scale::Metre) : ToInternalLength(1, Imperial, Scale::Foot);
}

float GetWidthUnderPointLoads() {
  return ToInternalLength(1, Imperial, Scale::Foot);
}

bool HasNoWidth(const WMember& member, const WLoad& load) {
  if (!member.IsSlab() || load.IsInPlane()) return false;
  const Shape shape = load.GetShapeCode();
  return shape == Shape::Moment || (shape == Shape::Point && !load.HasPointUdlMark());
}

void WMember::PrepareLoads(const LoadPreparation& how) {
  const auto [markedOnly, stripChanged] = how;
  const float memberLength = GetLoadLength();
  // The length for loads that are measured from the physical end of the member. They may lie on its end bearings, so
  // the overall length counts if it is greater.
  const float wholeLength = std::max(memberLength, GetOverallLength());
  const bool hasLength = memberLength > DefaultTolerance;
  if (!hasLength && !stripChanged) return;
  const bool wallPanel = data.usage == Usage::WallPanel && IsCLT();
  const bool ownWidth = IsSlab() || data.loadSharing == LoadSharing::JoistHeader || data.usage == Usage::Beam ||
                        data.usage == Usage::RoofBeam || data.usage == Usage::Column ||
                        data.usage == Usage::RoofPurlin || data.usage == Usage::MultiMember;
  for (WLoadArray* list : {&data.loads, &data.inPlaneLoads}) {
    for (int i = 0; i < list->GetSize(); ++i) {
      WLoad& load = *(*list)[i];
      if (load.IsInPlane() && !wallPanel) {
        list->DeleteAt(i--);
        continue;
      }
      if (load.HasDefaultMark() != markedOnly) continue;
      const bool acrossPanel = wallPanel && load.GetOrientation() == WLoadOrientation::InPlaneTop;
      const bool fromSupport = load.HasInitialStart() || load.IsFullLength();
      const float length = acrossPanel ? column->panelLength : fromSupport ? memberLength : wholeLength;
      if (hasLength && !FitToLength(load, length)) {
        list->DeleteAt(i--);
        continue;
      }
      if (load.IsInPlane()) continue;  // it acts on the whole panel, not on a strip
      const float oldWidth = load.GetTributaryWidth();
      if (IsUniform(load.GetShapeCode()) && !IsConcentratedLive(load)) {
        if (IsSlab())
          load.SetTributaryWidth(GetUnitWidth());
        else if (!ownWidth)
          load.SetTributaryWidth(GetSpacing());
      }
      if (IsSlab() && stripChanged) ChangeStrip(*this, load, oldWidth);
    }
  }
}

// Returns how far a position on the member moves when bearing lengths change. A position within a span keeps its
// distance from the support before it. A position on a bearing moves in proportion to the bearing length.
static float GetMove(const WMember& member, float place, bool asTyped) {
  if (member.data.spanType != SpanType::Clear) return 0;
  const PerSupport faces = member.ComputeSupportLocations(), now = member.GetBearingLengths();
  const PerSupport entered = member.GetEnteredBearingLengths();
  const float unknown = ToInternalLength(5.5f, Imperial, Scale::Inch);
  float move = 0, bearingsBefore = 0;
  for (int i = 1; i < member.GetSpanCount(); ++i) {
    const float whenTyped = entered[i] > 0 || member.IsConnection(i) ? entered[i] : unknown;
    const float length = asTyped ? whenTyped : now[i], beyondFace = place - faces[i] - bearingsBefore;
    if (beyondFace <= DefaultTolerance) break;
    move += (now[i] - whenTyped) * (beyondFace < length ? beyondFace / length : 1);
    bearingsBefore += length;
  }
  return move;
}
float GetMoveSinceTyped(const WMember& member, float typed) {
  return GetMove(member, typed, true);
}
float GetMoveOfPlace(const WMember& member, float place) {
  return GetMove(member, place, false);
}

void WMember::PlaceLoadsForAnalysis() {
  const int last = data.spanCount;
  const float loadLength = GetLoadLength(), total = ComputeDesignSupportLocations()[last],
              startExtension = GetStartExtension();
  // The program for buildings measures the positions of loads from the first reaction point of a member. Elsewhere,
  // half of the first bearing and an overhang may lie before that point.
  const bool overhangs = !IsColumnLike() && GetProgramId() != ProgramId::ShearWalls;
  const float halfStart = !overhangs ? 0 : GetFirstSupportHalfWidth();
  const float beforeStart = !overhangs ? 0 : std::max(GetLeftOverhang(), 0.0f);
  const float beyondEnd = !overhangs ? 0 : std::max(GetRightOverhang(), 0.0f);

  const BearingPlaces bearings(*this);

  for (WLoad* load : data.loads) {
    if (IsConcentratedLive(*load) || load->IsInPlane()) continue;
    const Shape shape = load->GetShapeCode();
    if (IsFullLength(shape)) {
      load->SetEnd(loadLength);
      load->SetLocations(-beforeStart, total + beyondEnd);
      continue;
    }
    float start = load->GetStart() - beforeStart, end = load->GetEnd() - beforeStart;
    if (load->HasInitialStart() && data.spanType != SpanType::Full) {
      start = load->GetInitialStart() + GetMoveSinceTyped(*this, load->GetInitialStart());
      end = load->GetInitialEnd() + GetMoveSinceTyped(*this, load->GetInitialEnd());
      if (!HasFixedPosition(*load)) {
        const float beforeSupport = HasOverallLength() ? startExtension : 0;
        load->SetStart(std::min(loadLength, start + beforeSupport));
        load->SetEnd(std::min(loadLength, end + beforeSupport));
      }
      if (data.spanType == SpanType::Clear) start += halfStart, end += halfStart;
    }
    // If a member was shortened, a load that reaches beyond it ends with the member. Its end value doesn't change,
    // so that the load is as listed and drawn.
    if (IsPartial(shape)) end = std::min(end, std::max(start, total + beyondEnd));
    if (shape == Shape::Point || shape == Shape::Moment) {
      start = std::clamp(start, 0.0f, std::max(total, 0.0f));
      end = std::clamp(end, 0.0f, std::max(total, 0.0f));
      const BearingPlaces::Place* under = shape == Shape::Point ? bearings.FindUnder(start, start) : nullptr;
      if (under) start = end = under->reactionPoint;
    }
    load->SetLocations(start, end);
  }
}

std::vector<LOAD> WMember::SplitEndLoads(std::vector<LOAD>& loads, const WAnalysisSettings& settings) const {
  std::vector<LOAD> beyond;
  if (IsColumnLike()) return beyond;
  const BearingPlaces bearings(*this);
  for (LOAD& load : loads) {
    if (!IsDistributed(load.distribution) || load.loadType == LoadCode::ConcentratedLive) continue;
    const BearingPlaces::Place* under = bearings.FindUnder(load.start, load.end);
    if (!under || (under->isEnd && settings.LineLoadsDesignSpanOnly)) continue;
    beyond.push_back(AsUniform(load));
    load.start = load.end = under->reactionPoint;
  }
  if (GetCantilevers() == Cantilevers::Both) return beyond;
  const float last = GetSupportLocation(data.spanCount, true, true);
  const float memberStart = -GetLeftOverhang(), memberEnd = last + GetRightOverhang();
  const bool cutStart = !HasStartCantilever() && !settings.LineLoadsDesignSpanOnly;
  const bool cutEnd = !HasEndCantilever() && !settings.LineLoadsDesignSpanOnly;
  for (LOAD& load : loads) {
    if (!IsDistributed(load.distribution)) continue;
    if (load.loadType == LoadCode::ConcentratedLive) {
      if (last > 0 && load.end > last) load = Gather(load, last);
      continue;
    }
    const float start = std::max(load.start, memberStart), end = std::min(load.end, memberEnd);
    const bool before = start<-DefaultTolerance, after = end> last + DefaultTolerance;
    if (before && cutStart) beyond.push_back(AsUniform(Cut(load, start, std::min(end, 0.0f))));
    if (after && cutEnd) beyond.push_back(AsUniform(Cut(load, std::max(start, last), end)));
    if (before || after) load = Cut(load, std::clamp(load.start, 0.0f, last), std::clamp(load.end, 0.0f, last));
  }
  return beyond;
}

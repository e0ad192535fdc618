#include "building/forces/LoadCases.h"

#include <algorithm>

#include "common/units/Tolerances.h"

namespace {
// Returns one pattern for both halves of an envelope pattern, since they act together.
WLoadPattern GetPair(WLoadPattern pattern) {
  switch (pattern) {
    case WLoadPattern::A1:
    case WLoadPattern::A2: return WLoadPattern::A1;
    case WLoadPattern::B1:
    case WLoadPattern::B2: return WLoadPattern::B1;
    default: return WLoadPattern::None;
  }
}

template <class Visit>
void VisitLateralLoads(const RunLoads& loads, Visit visit) {
  const auto visitAll = [&](const WLoadArray& list) {
    for (const WLoad* load : list)
      if (IsLateral(load->GetLoadType()) && load->GetSourceKind() != WLoadSource::LineAbove) visit(*load);
  };
  for (const auto& storey : loads.faces)
    for (const RunLoads::Face& face : storey) visitAll(face.all);
  for (const RunLoads::Line& line : loads.lines) visitAll(line.forces);
}

bool IsNorthOrEast(WFaceIndex face) {
  return face == WFaceIndex::North || face == WFaceIndex::East;
}
bool HasBothSides(WWindSide side) {
  return side != WWindSide::Side0 && side != WWindSide::Side1;
}
}  // namespace

int GetForceDirection(const WLoad& load) {
  const int alongLine = GetDirection(load.GetLineOrientation());
  return load.GetForceKind() == WForceKind::Intensity ? 1 - alongLine : alongLine;
}

bool ActsToSide(const WLoad& load, WWindSide side) {
  const WWindSide own = load.GetWindSide();
  if (HasBothSides(own)) return true;
  // Wind towards the north pushes the south face and pulls the north face. Loads on north and east faces therefore
  // act towards the side opposite to their own.
  const bool turned = load.GetForceKind() == WForceKind::Intensity && IsNorthOrEast(load.GetFace());
  return (turned ? GetOther(own) : own) == side;
}

bool ActsOn(const WLoad& load, WDiaphragmMode diaphragm) {
  const WDiaphragmMode own = load.GetDiaphragm();
  return own == diaphragm || (own != WDiaphragmMode::Flexible && own != WDiaphragmMode::Rigid);
}

bool ActsIn(const WLoad& load, const ForceCase& which) {
  const WLoadType type = GetLoadType(which.GetGroup());
  if (load.GetLoadType() != type || GetForceDirection(load) != which.direction || !ActsOn(load, which.diaphragm) ||
      !ActsToSide(load, which.side))
    return false;
  if (type == WLoadType::Seismic) return true;
  // Generated wind has separate loads for the partial and the minimum case. Entered wind may
  // have separate loads for the partial case.
  const bool isPartial = which.lateral == WLateralCase::Partial;
  const bool hasOwnCopy = load.GetOrigin() == WLoadOrigin::Generated
                              ? isPartial || which.lateral == WLateralCase::Minimum
                              : isPartial && load.GetForce().caseLoadMark;
  const bool inEveryCase = load.GetCaseSlot() == WLateralCase::None && !hasOwnCopy;
  const bool inCase = inEveryCase || load.GetCaseSlot() == which.lateral;
  const WLoadPattern pattern = GetPair(load.GetPattern());
  return inCase && (pattern == WLoadPattern::None || pattern == which.pattern);
}

bool BelongsTo(const WLoad& load, const LateralLoadCase& which) {
  return ActsIn(load, which) && (load.GetLoadType() == WLoadType::Seismic ||
                                 (load.GetCaseSlot() == (which.ownSlot ? which.lateral : WLateralCase::None) &&
                                  load.GetPattern() == which.pattern));
}

std::vector<LateralLoadCase> GetCases(const LateralRun& run, int direction, WDiaphragmMode diaphragm) {
  std::vector<LateralLoadCase> cases = run.loads.cases[direction];
  for (LateralLoadCase& each : cases) each.diaphragm = diaphragm;
  return cases;
}

std::array<std::vector<LateralLoadCase>, 2> FindLoadCases(const RunLoads& loads) {
  std::array<std::vector<LateralLoadCase>, 2> cases;
  // Adds a load case in both directions: forces in one direction rotate the building, so
  // they reach lines of the other direction too.
  const auto add = [&](WLateralCase lateral, WLoadPattern pattern, bool ownSlot) {
    for (int direction : {0, 1}) {
      for (WWindSide side : GetSides(lateral, direction)) {
        LateralLoadCase found;
        found.lateral = lateral;
        found.direction = direction;
        found.side = side;
        found.pattern = pattern;
        found.ownSlot = ownSlot;
        const auto same = [&](const LateralLoadCase& known) { return static_cast<const ForceCase&>(known) == found; };
        if (std::none_of(cases[direction].begin(), cases[direction].end(), same)) cases[direction].push_back(found);
      }
    }
  };
  bool seismic = false, common = false;  // `common`: true if some wind loads have no load case
  VisitLateralLoads(loads, [&](const WLoad& load) {
    if (load.GetLoadType() == WLoadType::Seismic)
      seismic = true;
    else if (load.GetCaseSlot() == WLateralCase::None)
      common = true;
    else  // wind that rotates the building may push lines to either side
      for (WLateralCase lateral : {load.GetCaseSlot(), GetOppositeCase(load.GetCaseSlot())})
        add(lateral, GetPair(load.GetPattern()), true);
  });
  // Removes cases without a pattern if the same case exists with patterns: loads without a pattern act in those.
  for (std::vector<LateralLoadCase>& each : cases) {
    const std::vector<LateralLoadCase> all = each;
    std::erase_if(each, [&](const LateralLoadCase& one) {
      return one.pattern == WLoadPattern::None &&
             std::any_of(all.begin(), all.end(), [&](const LateralLoadCase& other) {
               return other.pattern != WLoadPattern::None && other.lateral == one.lateral && other.side == one.side;
             });
    });
  }
  for (WWindSide side : {WWindSide::Side1, WWindSide::Side0}) {
    const auto has = [&](const std::vector<LateralLoadCase>& each) {
      return std::any_of(each.begin(), each.end(), [&](const LateralLoadCase& one) {
        return one.side == side && one.lateral != WLateralCase::Minimum && one.lateral != WLateralCase::Partial;
      });
    };
    if (common && !(has(cases[0]) && has(cases[1])))
      add(side == WWindSide::Side1 ? WLateralCase::WindSide1 : WLateralCase::WindSide0, WLoadPattern::None, false);
  }
  if (seismic) {
    add(WLateralCase::SeismicSide1, WLoadPattern::None, false);
    add(WLateralCase::SeismicSide0, WLoadPattern::None, false);
  }
  return cases;
}

float GetLoadFactor(const LayoutDesignSettings& settings, WForceGroup group) {
  return group == WForceGroup::Seismic ? settings.seismicLoadFactor : settings.windLoadFactor;
}

float Resultant::GetCentre(float otherwise) const {
  return std::abs(force) < DefaultTolerance ? otherwise : static_cast<float>(moment / force);
}

Resultant GetResultant(const WLoad& load) {
  Resultant sum;
  const double start = load.GetStart(), end = load.GetEnd();
  const double width = load.GetDistribution() == WDistribution::Area ? load.GetTributaryWidth() : 1;
  const double q0 = load.GetMagnitude(WLoadEnd::Start) * width, q1 = load.GetMagnitude(WLoadEnd::End) * width;
  if (load.GetDistribution() == WDistribution::Point) {
    sum.Add(q0, start);
  } else {
    const double length = end - start;
    sum.force = (q0 + q1) / 2 * length;
    sum.moment = sum.force * start + length * length * (q0 + 2 * q1) / 6;
  }
  return sum;
}

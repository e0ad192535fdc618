#include "building/forces/EnteredForces.h"

#include <algorithm>

#include "building/forces/LoadCases.h"
#include "building/lateral/LateralRun.h"
#include "building/lateral/SplitOverSupports.h"

EnteredForces GetEnteredForces(const LateralRun& run, int level, const ForceCase& which,
                               const std::vector<int>& lines) {
  EnteredForces entered;
  entered.byLine.resize(lines.size());
  std::vector<float> places;
  for (int line : lines) places.push_back(run.GetLocation(line, level));
  const auto isEntered = [&](const WLoad& load) {
    return load.GetOrigin() == WLoadOrigin::Entered && load.GetLevel() == level && ActsIn(load, which);
  };
  for (WFaceIndex face : GetFaces(which.direction)) {
    for (const WLoad* load : run.loads.GetFace(level, face).all) {
      if (!isEntered(*load)) continue;
      const Resultant own = GetResultant(*load);
      entered.force += own.force;
      entered.moment += own.moment;
      const std::vector<double> reactions = SplitOverSupports(*load, places);
      for (size_t i = 0; i < lines.size(); ++i) entered.byLine[i] += reactions[i];
    }
  }
  // Forces that the user entered on a line include the load factor, so it is divided out.
  const float factor = GetLoadFactor(run.Settings(), which.GetGroup());
  for (int line : run.GetLines(which.direction)) {
    for (const WLoad* load : run.loads.lines[static_cast<size_t>(line)].forces) {
      if (!isEntered(*load) || load->GetForceKind() != WForceKind::LineForce) continue;
      const double force = load->GetMagnitude(WLoadEnd::Start) / factor;
      entered.force += force;
      entered.moment += force * run.GetLocation(line, level);
      const auto own = std::ranges::find(lines, line);
      if (own != lines.end()) entered.byLine[static_cast<size_t>(own - lines.begin())] += force;
    }
  }
  return entered;
}

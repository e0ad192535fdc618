#include "member/checks/openings/Windows.h"

#include "common/edition/CustomerOptions.h"
#include "member/checks/openings/DesignedHole.h"

std::vector<float> GetWindowEdges(const DesignRun& run, int span) {
  std::vector<float> edges;
  const DesignedOpenings* openings = run.member.openings.get();
  if (!openings || openings->windowsCovered || !GetEdition().reinforcedWindows) return edges;
  const float start = run.member.spans[span].start;
  for (const DesignedHole& hole : openings->holes)
    if (hole.IsWindow() && openings->site.SpanOf(hole.x) == static_cast<size_t>(span))
      edges.insert(edges.end(), {hole.Start() - start, hole.End() - start});
  return edges;
}

float GetWindowMomentShare(const DesignRun& run, const Candidate& candidate, int span, float x) {
  if (!run.member.openings || !(candidate.section.Mr > 0)) return 1;
  const std::vector<float> edges = GetWindowEdges(run, span);
  for (size_t i = 0; i < edges.size(); i += 2)
    if (x >= edges[i] && x <= edges[i + 1]) return candidate.section.windowMr / candidate.section.Mr;
  return 1;
}

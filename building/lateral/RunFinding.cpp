#include "building/lateral/RunFinding.h"

#include <algorithm>
#include <utility>

#include "building/lateral/FindingCode.h"

bool RunFinding::IsAlike(const RunFinding& other) const {
  RunFinding same = *this;
  same.cases = other.cases;
  return same == other;
}

bool RunFinding::IsSameKind(const RunFinding& other) const {
  return code == other.code && detail == other.detail && subject == other.subject;
}

float GetExcess(const RunFinding& finding) {
  const std::vector<float>& values = finding.values;
  if (finding.code == FindingCode::IrregularityForbidden) return values.size() > 1 ? values[1] : 0;
  if (values.size() < 2) return values.empty() ? 0 : values[0];
  constexpr float ofNothing = 1e6f;
  return values[1] > 0 ? values[0] / values[1] : ofNothing * values[0];
}

bool HasFailure(const RunFindings& findings) {
  return std::ranges::find(findings, RunFinding::Severity::Failure, &RunFinding::severity) != findings.end();
}

bool HasFinding(const RunFindings& findings, FindingCode code) {
  return std::ranges::find(findings, code, &RunFinding::code) != findings.end();
}

void AddFinding(RunFindings& findings, RunFinding finding) {
  const auto known = std::ranges::find_if(findings, [&](const RunFinding& each) { return each.IsAlike(finding); });
  if (known != findings.end())
    known->cases.Add(finding.cases);
  else
    findings.push_back(std::move(finding));
}

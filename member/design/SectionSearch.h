#pragma once
// The search for a section, or the check of the given one, under one analysis of the member.
#include "member/design/CandidateCheck.h"

struct SearchResult {
  std::vector<WProduct> passing;   // in the order of the catalogue, the lightest always among them
  std::optional<WProduct> given;   // checked, whether it passes or not
  std::optional<WProduct> closest; // when nothing passes: the strongest section, with all that fails
  const WProduct* GetBest() const { return given ? &*given : passing.empty() ? nullptr : FindLightestProduct(passing); }
};

SearchResult SearchSection(const WMember& member, const DesignSettings& settings, const DesignRun& run);

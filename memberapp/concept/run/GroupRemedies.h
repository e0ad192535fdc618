#pragma once
// Finds changes of a design group that help if no section passes for it. Each change is tried, so the results never
// name one that doesn't help.
#include "memberapp/concept/run/GroupSizing.h"

// True if the plan is small enough to design the whole building again for each change that may help. In a large one,
// this takes up to a second each time, and the user can neither see the progress nor cancel.
bool MayDesignAgain(const ConceptPlan& plan);
// Returns up to `most` other materials for a group, as in: Timber-soft or Glulam. `helps`: called with a plan in which
// the group has another material; returns true if this solves the problem.
std::string FindOtherMaterials(const ConceptPlan& plan, const WSSettings& settings, int group, int most,
                               const std::function<bool(const ConceptPlan& changed)>& helps);

class BuildingDesign;
// True if a beam fails in bearing on another beam.
bool HasBeamFailingOnBeam(const BuildingDesign& design);
// Returns a text with the least width, or number of plies, that the beams need for their bearings on one another. Tries
// the groups of the beams that fail first, then those of the beams below. Empty if no change of a single group helps.
std::string DescribeSufficientWidth(const BuildingDesign& design);

class GroupRemedies {
 public:
  // `members`: the members of the group with their loads. `goOn`: called again and again; if it returns false, no
  // further changes are tried.
  GroupRemedies(const ConceptPlan& plan, const WSSettings& settings, int group, std::vector<MemberTask> members,
                const std::function<bool()>& goOn)
      : plan_(plan), settings_(settings), group_(group), members_(std::move(members)), goOn_(goOn) {}

  // Returns the changes with which a section passes, as in: choose a material with larger sections, such as Glulam.
  std::vector<std::string> List() const;
  // Returns the section that the group would get if the full width of built-up beams counted for their lateral
  // stability. Returns nothing if it counts already, or if the group has no plies.
  std::optional<WProduct> FindWithFullWidth() const;

 private:
  // Changes the group, and settings that hold for the whole design.
  using Change = std::function<void(DesignGroupRecord& group, WSSettings& settings)>;
  std::optional<WProduct> Try(const Change& change) const;
  std::optional<WProduct> Size(const ConceptPlan& plan, const WSSettings& settings) const;
  const DesignGroupRecord& GetGroup() const { return plan_.groups[group_]; }
  std::string FindSeries() const;

  const ConceptPlan& plan_;
  const WSSettings& settings_;
  const int group_;
  const std::vector<MemberTask> members_;
  const std::function<bool()>& goOn_;
};

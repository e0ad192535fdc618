#pragma once
// Hands the loads of a building down from the roof to the ground. Each level starts with the joist areas. Then come the
// beams, and then the columns and walls. A beam can only rest on beams whose design group has a lower load-transfer
// number, so the beams with the highest number come first. The plan doesn't change, so the loads can be handed down
// again with other sections.
#include "analysis/CarriedLoads.h"
#include "memberapp/concept/run/ConceptRun.h"

// A single column, stud, beam or joist with all its loads.
struct MemberTask {
  PlanItem item;
  std::optional<JoistSide> side;
  BEAM record;  // name, level, group, spans and slope
  std::vector<LOAD> loads;
  struct Support {
    int group = NoSlot;
    PlanItem member{};
    bool atItsEnd = false;
    bool isShared = false;  // true if the joists of two areas end on this wall or beam, one from each side
    // Size of the supporting section, with all plies; 0: not known. Below a beam, `width` is the size of the column
    // along the beam, and `depth` the one across it. If several beams share the top of the column, `width` is the part
    // that this beam gets, and `loadLength` the whole length.
    float width = 0, depth = 0, loadLength = 0;
    bool depthAlongBeam =
        false;  // for a column on a beam: the depth d of the column lies along the beam, not its width
    // True: the bearing can't be fully checked, because a size of the supporting section isn't known.
    bool lacksSize = false;
    // Canada: set if the member rests on a beam. This is the member that supports the beam, if it is no farther from
    // the upper member than the beam is deep. The beam is then compressed between the two.
    std::optional<WLowerSupport> lower{};
    // Canada: set if the member rests on a beam. These are the supports of that beam, and their distances from the
    // member. If one is close enough, the beam is compressed between it and the member (O86 6.5.6.3).
    struct OfBeam {
      PlanItem member;
      float distance;
    };
    std::vector<OfBeam> ofBeam{};
  };
  std::array<Support, 7> supports{};  // by the index of the support in `record.locations`
  bool onGround = false;
  std::vector<float> hangingBeams{};  // places where other beams of the level rest on this one: they hang on its side
  // For studs, columns and joists below other joists that are far apart: the loads if one of these lies right above.
  // `loads` assumes that their load is spread evenly.
  std::vector<LOAD> loadsBelowJoist{};
  CarriedLoads carried{};  // for beams: the loads of `loads`, with the distances of the joists that press on the beam
  // True: this joist or stud carries a whole joist from above, and gets no factor for loads that its neighbours share.
  bool isAlone = false;
  // For beams whose top edge is braced only by joists that are far apart: the distance of these joists. 0: the top edge
  // is braced as in the design group.
  float topSupportSpacing = 0;
  float offset = 0;  // distance of a joist from the first one of its area, in plan
  // Share of the own weight that bends the joist. It is below 1 if wind lifts the joist of a sloped roof: only the
  // component of the weight perpendicular to the roof acts against the wind.
  float ownWeightPart = 1;
  // The design may find another section for each level of a design group, and then chooses one final section for the
  // whole group. The report lists both, and bearings have to suffice for both. True: this member and its supports have
  // the sections of their levels here, since its bearing is worse with these.
  bool hasSectionOfLevel = false;
  // True: the results by member list a heavier section than the lightest one that passes with these loads. The member
  // needs it below a single joist, or because its load may be eccentric in another direction, too.
  bool hasHeavierSection = false;
  // Canada: live loads on a member of a roof don't act together with snow. True: in this task they do. The highest roof
  // of the plan may really be a floor, if the user hasn't drawn the roof above it. That roof then carries snow while
  // people use the floor.
  bool combinesLiveWithSnow = false;
};

// Called with the members of one group on one level. Returns the weight per length of their section, which is handed
// down with their loads. Returns nothing to stop handing loads down.
using SizeMembers = std::function<std::optional<float>(int group, const std::vector<MemberTask>& members)>;

struct LoadPath {
  bool complete = false;
  // Reactions of columns and walls on the ground, by their slot in ConceptPlan::verticals. HandLoadsDown leaves the
  // factored reactions at 0. BuildingDesign calculates them after it has found all sections.
  std::map<int, BaseReaction> baseReactions;
  std::vector<LoadWithoutReceiver> lostLoads;
};
// Hands the loads of the plan down from the roof to the ground. `size` finds the sections, whose weights are handed
// down too. Call this only if FindRunObstacle finds nothing wrong with the plan. `withLiveOfRoofs`: false leaves out
// the live loads of roofs, see GetLiveLoadOfRoofs.
LoadPath HandLoadsDown(const ConceptPlan& plan, const SizeMembers& size, bool withLiveOfRoofs = true);

// Returns the greatest live load that is usual on roofs: in Canada 1 kPa, by NBC 4.1.5.3. Returns 0 for the US, where
// loads on roofs have the type "roof live" instead.
float GetLiveLoadOfRoofs();

// Returns the width of floor or wall that one joist, stud or strip of a panel carries.
float GetCarriedWidth(const DesignGroupRecord& group);

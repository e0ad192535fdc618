#pragma once
// The way of the loads from the roof to the ground: on each level the joist areas, then the beams by falling
// load-transfer number, then the columns and walls. The plan is only read, so nothing of one walk stays for the next.
#include "memberapp/concept/run/ConceptRun.h"

// One column, stud, beam or joist with all that it carries.
struct MemberTask {
  PlanItem item;
  std::optional<JoistSide> side;
  BEAM record;  // name, level, group, spans and slope
  std::vector<LOAD> loads;
  struct Support {
    int group = NoSlot;
    bool atItsEnd = false;
    float width = 0;  // see SupportingRecord
  };
  std::array<Support, 7> supports{};  // by point
  bool onGround = false;
  float offset = 0;         // of a joist from the first one of its area, in plan
  float ownWeightPart = 1;  // see LeaningCase
};

// Is given the members of one group on one level. Answers the weight per length of their section, which goes down with
// their loads; nothing ends the walk.
using SizeMembers = std::function<std::optional<float>(int group, const std::vector<MemberTask>& members)>;

struct LoadPath {
  bool complete = false;
  std::map<int, BaseReaction> baseReactions;  // without the factored ones
  std::vector<LoadWithoutReceiver> lostLoads;
};
// The plan must be sound: see FindRunObstacle.
LoadPath HandLoadsDown(const ConceptPlan& plan, const SizeMembers& size);

float GetCarriedWidth(const DesignGroupRecord& group);  // of floor or wall, by one joist, stud or strip of a panel

#pragma once
// Draws buildings of one country by the names of their gridpoints. Values are in metres, kN
// and kPa, whatever units the country stores.
#include "common/units/UnitConversion.h"
#include "member/records/FromRecords.h"
#include "memberapp/concept/PlanSupports.h"
#include "memberapp/concept/edit/DesignGroups.h"
#include "memberapp/concept/edit/Gridlines.h"
#include "memberapp/concept/edit/PlanLevels.h"
#include "memberapp/concept/edit/PlanMembers.h"
#include "memberapp/concept/run/ConceptRun.h"
#include "platform/core/Path.h"
#include "tests/memberapp/files/Requests.h"

class ConceptTest : public WindowlessCountry {
 protected:
  using Type = WMemberLoadType;
  ConceptTest() { Start({}, {}); }

  static float Metres(double value) { return ToInternalLength(static_cast<float>(value), Metric, Scale::Metre); }
  static float Kilonewtons(double value) {
    return ToInternalForce(static_cast<float>(value), Metric, Scale::Kilonewton);
  }
  static float PerMetre(double kilonewtons) { return Kilonewtons(kilonewtons) / Metres(1); }
  static float Kilopascals(double value) { return PerMetre(value) / Metres(1); }

  // Begins a building without self-weight. The material is glulam, in which the design always finds a section.
  void Start(const std::vector<double>& xs, const std::vector<double>& ys, const std::vector<double>& levels = {3}) {
    content = MakeNewConcept(Workspace().settings, Workspace().defaultMembers);
    content.settings.analysis.ManualSelfWeight = true;
    plan.levels.clear();
    for (double level : levels) plan.levels.push_back(Metres(level));
    for (double x : xs) Made(AddGridline(plan, GridAxis::NorthSouth, Metres(x), 0));
    for (double y : ys) Made(AddGridline(plan, GridAxis::EastWest, Metres(y), 0));
    UseMaterial("Beam1", MaterialType::Glulam);
    DesignGroupRecord secondary = Group("Beam1");
    secondary.name = "Beam2";
    secondary.loadTransfer = 1;
    plan.groups.Add(secondary);
  }

  // Gives the design group `name` the first material of this type. Returns false if the country has no such
  // material for the kind of member in this group.
  bool UseMaterial(const std::string& name, MaterialType type) {
    DesignGroupRecord& group = Group(name);
    const auto materials = GetMaterialData().GetMaterialsInOrder(MapUsageToDatabaseType(group.kind));
    const auto found = std::ranges::find(materials, type, &MaterialEntry::materialType);
    if (found == materials.end()) return false;
    group.materialName = (*found)->name;
    group.databaseFile = GetFileName((*found)->fileName);
    return true;
  }

  static int Made(const PlanEdit& edit) {
    EXPECT_EQ(edit.refusal, "");
    return edit.slot;
  }
  int Slot(const std::string& name) const {
    return plan.groups.Find([&](const DesignGroupRecord& group) { return group.name == name; });
  }
  DesignGroupRecord& Group(const std::string& name) { return plan.groups[Slot(name)]; }
  std::vector<GRIDPOINT> Points(const std::string& list) const { return ParseGridpointList(plan, list, 1, 99).value(); }
  GRIDPOINT At(const std::string& name) const { return Points(name).front(); }

  void Columns(const std::string& list, int level = 0) {
    for (GRIDPOINT point : Points(list)) Made(CreateColumn(plan, point, Slot("Column1"), level));
  }
  PlanEdit Beam(const std::string& ends, int level = 0, const std::string& group = "Beam1") {
    return CreateBeam(plan, Points(ends)[0], Points(ends)[1], Slot(group), level);
  }
  PlanEdit Wall(const std::string& ends, int level = 0) {
    return CreateWall(plan, Points(ends)[0], Points(ends)[1], Slot("Wall1"), level);
  }
  PlanEdit Joists(const std::string& corners, int level = 0, const std::string& group = "Floor_Jst1") {
    return PlaceJoistArea(plan, Points(corners), Slot(group), level);
  }
  int AreaLoad(const std::string& corners, Type type, double kilopascals, int level = 0) {
    return Made(AddAreaLoad(plan, {type, Kilopascals(kilopascals)}, Points(corners), level));
  }

  // Draws a floor with joists of 4 m between a beam on A and a wall on B, both 5 m
  // long. The roof above has the same shape.
  void DrawHouse() {
    Start({0, 4}, {0, 5}, {3, 6});
    for (int level : {0, 1}) {
      Columns("A.1, A.2", level);
      Made(Beam("A.1, A.2", level));
      Made(Wall("B.1, B.2", level));
      Made(Joists("A.1, B.1, B.2, A.2", level, level ? "Roof_Jst1" : "Floor_Jst1"));
      AreaLoad("A.1, B.1, B.2, A.2", Type::Dead, 0.5, level);
      AreaLoad("A.1, B.1, B.2, A.2", level ? Type::Snow : Type::Live, level ? 1 : 2, level);
    }
  }

  ConceptResults Run(const ConceptProgress& progress = {}, const std::string& path = "") {
    return RunConcept(content, Workspace().settings, path, log_, progress);
  }
  static double Total(const ConceptResults& results, Type type) {
    double sum = 0;
    for (const auto& [slot, reaction] : results.baseReactions) sum += reaction.total[static_cast<size_t>(type)];
    return sum / Kilonewtons(1);
  }
  // Returns the text of a result file without its heading, which contains the time.
  static std::string Body(const ConceptResults& results, ResultFile file) {
    const std::string& text = results.GetText(file);
    return text.substr(text.rfind("_____"));
  }

  ConceptContent content;
  ConceptPlan& plan = content.plan;
};

#define IN_BOTH_COUNTRIES(Suite)       \
  class Suite : public ConceptTest {}; \
  INSTANTIATE_TEST_SUITE_P(Countries, Suite, testing::Values(REGION::USA, REGION::Canada))

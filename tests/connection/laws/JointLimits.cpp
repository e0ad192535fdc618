// Tests rules for joints just below and just above the limits where they begin or end.
#include <gtest/gtest.h>

#include "RandomJoint.h"

namespace {

using enum DetailsField;

struct Limit {
  std::map<std::string, std::string> inputs;  // as random_joints reads them
  ShownDetails details = {};
  std::string says = {}, doesNotSay = {};
};

void Check(const std::vector<Limit>& limits) {
  for (const Limit& limit : limits) {
    RandomJoint joint = RandomJoint::Draw(0);
    joint.offset = joint.pullout = 0;
    std::string trace;
    for (const RandomJoint::Value& value : joint.GetValues())
      if (const auto given = limit.inputs.find(value.name); given != limit.inputs.end()) {
        value.set(given->second);
        trace += value.name + " " + given->second + ", ";
      }
    SCOPED_TRACE(trace);
    const DesignedJoint designed(joint, limit.details);
    ASSERT_FALSE(designed.GetRefusal()) << designed.GetRefusal()->detail;
    const std::string report = designed.GetReport();
    if (!limit.says.empty()) EXPECT_NE(report.find(limit.says), std::string::npos) << report;
    if (!limit.doesNotSay.empty()) EXPECT_EQ(report.find(limit.doesNotSay), std::string::npos) << report;
  }
}

// Eleven bolts in a row, with plates of 7/16 in: Cg is 0.83 for the wood within the group. For the whole section of
// 5.125 x 36 in it is 0.72, which counts if the load is nearer to the grain.
TEST(JointLimits, UnitedStates) {
  const JointCountry country(REGION::USA);
  const auto with = [](std::map<std::string, std::string> inputs, std::map<std::string, std::string> more) {
    more.merge(inputs);  // keeps the values of `more`
    return more;
  };
  const std::map<std::string, std::string> steep{
      {"fastener", "bolts"},  {"girder.width", "5.125"}, {"girder.depth", "36"},    {"purlin.width", "5.125"},
      {"purlin.depth", "24"}, {"gravity", "24000"},      {"gravityDuration", "101"}};
  const std::map<std::string, std::string> thin{
      {"fastener", "bolts"},    {"girder.width", "3.5"}, {"girder.depth", "11.25"},  {"purlin.width", "5.125"},
      {"purlin.depth", "9.25"}, {"gravity", "950"},      {"gravityDuration", "101"}, {"slope", "30"}};
  const std::map<std::string, std::string> shallow{
      {"fastener", "bolts"}, {"girder.width", "5.125"},  {"girder.depth", "24"}, {"purlin.width", "3.125"},
      {"purlin.depth", "6"}, {"gravityDuration", "101"}, {"slope", "30"}};
  const std::map<std::string, std::string> plates{
      {"fastener", "shearplates"}, {"girder.width", "3.5"},    {"girder.depth", "14"}, {"purlin.width", "3.125"},
      {"purlin.depth", "9"},       {"gravityDuration", "101"}, {"slope", "18.43"},     {"gravity", "1000"}};
  const ShownDetails elevenBolts{{{PlateRole::Face, Size}, "3/4\""},
                                 {{PlateRole::Face, Rows}, "1"},
                                 {{PlateRole::Face, PerRow}, "11"},
                                 {{PlateRole::Face, SpacingPar}, "2-1/4"},
                                 {{PlateRole::Face, Thickness}, "7/16"}};
  const ShownDetails closeBolts{{{PlateRole::Face, Size}, "3/4\""},
                                {{PlateRole::Face, Rows}, "1"},
                                {{PlateRole::Face, PerRow}, "2"},
                                {{PlateRole::Face, SpacingPar}, "2-1/4"}};
  const std::string thread = "at most a quarter of the wood's thickness", shear = "Confirm:    shear of the purlin";
  Check({{with(steep, {{"slope", "75"}}), elevenBolts, "ratio 1.10, strength of the connection (face plates)"},
         {with(thin, {}), {}, thread},
         {with(thin, {{"girder.width", "3.6"}}), {}, "", thread},
         // The purlin has a shear strength of 3312 lb.
         {with(shallow, {{"gravity", "3300"}}), {}, "PASS - all checks", shear},
         {with(shallow, {{"gravity", "3400"}}), {}, shear},
         // Bolts of 3/4 in that are pulled need washers of at least 65 mm, but they are only 57 mm apart.
         {with(shallow, {{"purlin.depth", "12"}, {"gravity", "2000"}, {"pullout", "500"}, {"pulloutDuration", "104"}}),
          closeBolts, "PASS only if a backing plate replaces the washers."},
         {with(plates, {{"girder.material", "LVL"}}), {}, "shear plates in LVL"},
         {with(plates, {{"girder.material", "lumber"}, {"girder.depth", "13.25"}}),
          {},
          "",
          "values are those of sawn lumber"}});
}

// On a slope of 37.5 degrees, rivets 25 mm apart in three rows of ten resist 83.48 kN if the rows count as
// perpendicular to the grain, and 45.48 kN if they count as parallel to it. From 30 to 45 degrees, the strength passes
// from the first of these values to the second one, so halfway it is their mean.
TEST(JointLimits, Canada) {
  const JointCountry country(REGION::Canada);
  const ShownDetails rivets{{{PlateRole::Face, Rows}, "3"},
                            {{PlateRole::Face, PerRow}, "10"},
                            {{PlateRole::Face, SpacingPerp}, "25"},
                            {{PlateRole::Face, SpacingPar}, "25"}};
  for (const auto& [slope, strength] : {std::pair("30", "78.11"),
                                        {"37.5", "64.48"},
                                        {"43.9", "53.45"},
                                        {"45", "51.94"},
                                        {"45.1", "52.05"},
                                        {"46.1", "53.23"}})
    Check({{{{"fastener", "rivets"},
             {"girder.width", "130"},
             {"girder.depth", "608"},
             {"purlin.width", "130"},
             {"purlin.depth", "380"},
             {"gravity", "70"},
             {"gravityDuration", "1"},
             {"slope", slope}},
            rivets,
            Format("Nr =  %s kN", strength)}});
}

}  // namespace

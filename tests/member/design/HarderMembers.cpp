// Checks that harder conditions never lead to a lighter section.
#include <random>

#include "common/errors/MError.h"
#include "member/api/IMembrixBeam.h"
#include "tests/member/Country.h"

namespace {

constexpr float NothingFound = 1e10f;

struct FloorOrRoof {
  BeamDescription description;
  float width = 0, dead = 0, live = 0;
  float point = 0, place = 0;

  float GetLightest() const {
    IMembrixBeam beam;
    beam.SetUp(description);
    beam.SetAreaLoad(dead, width, WMemberLoadType::Dead);
    beam.SetAreaLoad(live, width, WMemberLoadType::Live);
    beam.SetPointLoad(point, place, WMemberLoadType::Snow);
    MErrorArray log;
    beam.Design(log);
    const WProduct* lightest = FindLightestProduct(beam.GetMember().results.candidates);
    return lightest ? lightest->GetWeightPerLength() : NothingFound;
  }
};

// Returns a random member for the present country. The same seed always gives the same member.
FloorOrRoof MakeMember(unsigned seed) {
  std::mt19937 random(seed);
  const auto pick = [&](size_t count) { return random() % count; };
  const auto between = [&](float least, float most) {
    return least + (most - least) * static_cast<float>(pick(1000)) / 1000;
  };
  constexpr const char* kinds[] = {"FLOOR BEAM", "ROOF BEAM", "FLOOR JOIST", "ROOF JOIST", "FLOOR PANEL"};
  const bool us = IsUSA();
  const float feet = us ? 1 : 0.3048f;
  FloorOrRoof made;
  BeamDescription& description = made.description;
  description.units = us ? "IMPERIAL" : "METRIC";
  description.kind = kinds[pick(std::size(kinds))];
  IMembrixBeam beam;
  beam.SetUp(description);
  const auto materials = GetMaterialData().GetMaterialsInOrder(beam.GetMember().data.databaseType);
  const MaterialEntry& material = *materials[pick(materials.size())];
  const SpeciesEntry& species = material.GetSpecies()[pick(material.GetSpecies().size())];
  description.material = material.name;
  description.species = species.name;
  description.grade = species.grades[pick(species.grades.size())].name;
  description.span = between(5, 18) * feet;
  description.cantilever = pick(4) == 0 ? between(1, 4) * feet : 0;
  description.laterallySupported = pick(3) > 0;
  const WMember& member = beam.GetMember();
  made.width = member.IsSlab() ? us ? 12 : 1000 : member.IsJoist() ? us ? 16 : 400 : 8 * feet;
  made.dead = us ? 15 : 0.7f;
  made.live = us ? 40 : 1.9f;
  made.point = pick(3) == 0 ? us ? 500 : 2.2f : 0;
  made.place = between(1, 10) * feet;
  return made;
}

class HarderMembers : public testing::TestWithParam<REGION> {};

TEST_P(HarderMembers, AreNeverLighter) {
  const Country country(GetParam());
  int found = 0;
  for (unsigned seed = 0; seed < 12; ++seed) {
    const FloorOrRoof member = MakeMember(seed);
    SCOPED_TRACE(member.description.kind + " of " + member.description.material + ", seed " + std::to_string(seed));
    const float weight = member.GetLightest() * 0.999f;
    found += weight < NothingFound / 2;
    FloorOrRoof loaded = member, wet = member, unbraced = member;
    loaded.dead *= 1.2f, loaded.live *= 1.2f, loaded.point *= 1.2f;
    wet.description.wetService = true;
    unbraced.description.laterallySupported = false;
    EXPECT_GE(loaded.GetLightest(), weight);
    EXPECT_GE(wet.GetLightest(), weight);
    EXPECT_GE(unbraced.GetLightest(), weight);
  }
  EXPECT_GE(found, 6);
}
INSTANTIATE_TEST_SUITE_P(, HarderMembers, testing::Values(REGION::USA, REGION::Canada));

}  // namespace

// Tests the bearing on wood whose service conditions or treatment differ from those of the member, by hand.
#include "member/texts/SupportTexts.h"
#include "tests/member/design/WholeMember.h"

namespace {

using enum WMemberLoadType;
using Service = std::optional<WSupportService>;

class SupportServices : public WholeMember {
 protected:
  using WholeMember::WholeMember;

  static void StandOn(WSupportingMember& support, SupportType type, const char* material, const char* species,
                      const char* grade, const Service& service) {
    support.SetSupportType(type);
    ASSERT_TRUE(support.SetMaterial(material) && support.SetSpecies(species) && support.SetGrade(grade));
    support.support.bearingAtEnd = type != SupportType::Column;  // no wood beside the bearing increases its strength
    support.support.service = service;
  }
  BearingResults::Support Find(WMember& member) {
    Design(member);
    return member.GetDesignResults(WDesignResults::Governing)->bearing.supports[0];
  }
};
struct SupportServicesInTheUS : SupportServices {
  SupportServicesInTheUS() : SupportServices(REGION::USA, 3.5f) {}
};
struct SupportServicesInCanada : SupportServices {
  SupportServicesInCanada() : SupportServices(REGION::Canada, 89) {}
};

struct Case {
  bool memberIsDry;
  Service service;
  SupportType type;
  const char *material, *species, *grade;
  float stress;
};

// The support has a bearing strength of 625 psi if it is D.Fir-L, 650 psi if glulam, and 1000 psi on the
// end grain of the timber. If wet, it has 0.67, 0.53 and 0.91 of this. Incising reduces only the
// strength on the end grain, by a factor of 0.8.
TEST_F(SupportServicesInTheUS, DetermineTheBearingStrengthBelowAGirder) {
  using enum SupportType;
  constexpr const char *lumber = "Lumber-soft", *fir = "D.Fir-L";
  const WSupportService dry, wet{.dry = false};
  for (const Case& each : {
           Case{true, {}, Beam, lumber, fir, "No.2", 625},
           {true, wet, Beam, lumber, fir, "No.2", 625 * 0.67f},
           {false, {}, Beam, lumber, fir, "No.2", 625 * 0.67f},
           {false, dry, Beam, lumber, fir, "No.2", 625},
           {true, wet, Wall, lumber, fir, "No.2", 625 * 0.67f},
           {true, wet, Beam, "Glulam", "Western Species", "24F-V4", 650 * 0.53f},
           {true, WSupportService{.fireRetardantFactor = 0.8f}, Beam, lumber, fir, "No.2", 625 * 0.8f},
           {true, WSupportService{.incised = true}, Beam, lumber, fir, "No.2", 625},
           {true, wet, Column, "Timber-soft", fir, "No.1", 910},
           {true, WSupportService{.dry = false, .incised = true}, Column, "Timber-soft", fir, "No.1", 910 * 0.8f},
       }) {
    WBeam girder = Make<WBeam>("Glulam", "Western Species", "24F-V4", 6.75f, 12);
    Span(girder, {0, 120}, 1);
    girder.data.dryService[0] = each.memberIsDry;
    Load(girder, Live, WDistribution::Line, 20);
    StandOn(*girder.GetSupportAt(0), each.type, each.material, each.species, each.grade, each.service);
    EXPECT_NEAR(Find(girder).supportCapacity / (6.75f * 3.5f), each.stress, 0.5f)
        << each.material << (each.service ? GetServiceText(*each.service) : "");
  }
}

// The support has a bearing strength of 7 MPa if it is D.Fir-L, and 5.3 MPa if S-P-F. By O86 tables 6.4.2 and 6.4.3,
// wet wood has 0.67 of this. Lumber with preservative has 0.75 if dry, and 0.85 x 0.67 if wet.
TEST_F(SupportServicesInCanada, DetermineTheBearingStrengthBelowAGirder) {
  using enum SupportType;
  const WSupportService dry, wet{.dry = false};
  constexpr const char *lumber = "Lumber-soft", *fir = "D.Fir-L";
  for (const Case& each : {
           Case{true, {}, Beam, lumber, fir, "No.1/No.2", 7},
           {true, wet, Beam, lumber, fir, "No.1/No.2", 7 * 0.67f},
           {false, {}, Beam, lumber, fir, "No.1/No.2", 7 * 0.67f},
           {false, dry, Beam, lumber, "S-P-F", "No.1/No.2", 5.3f},
           {true, WSupportService{.incised = true}, Beam, lumber, fir, "No.1/No.2", 7 * 0.75f},
           {true, WSupportService{.dry = false, .incised = true}, Beam, lumber, fir, "No.1/No.2", 7 * 0.85f * 0.67f},
           {true, WSupportService{.fireRetardantFactor = 0.8f}, Beam, lumber, fir, "No.1/No.2", 7 * 0.8f},
       }) {
    WBeam girder = Make<WBeam>("Glulam", "D.Fir-L", "24f-E", 175, 380);
    Span(girder, {0, 3000}, 1);
    girder.data.dryService[0] = each.memberIsDry;
    settings_.analysis.ManualSelfWeight = true;
    Load(girder, Live, WDistribution::Line, 5);
    StandOn(*girder.GetSupportAt(0), each.type, each.material, each.species, each.grade, each.service);
    EXPECT_NEAR(Find(girder).supportCapacity / (0.8f * 175 * 89), each.stress, 0.01f)
        << each.species << (each.service ? GetServiceText(*each.service) : "");
  }
}

// Composite lumber is designed as dry, also on a wet beam. The plate of a stud's own wood may be wet, too.
TEST_F(SupportServicesInTheUS, DifferForUprightMembers) {
  for (const bool dry : {true, false}) {
    WColumn post = Make<WColumn>("LVL generic", "LVL", "1.9E generic", 1.75f, 7.25f);
    Span(post, {0, 96}, 1);
    post.column->widthLateralSupport = LateralSupport::Continuous;
    Axial(post, Live, 2000);
    StandOn(*post.GetSupportAt(0), SupportType::Beam, "Lumber-soft", "D.Fir-L", "No.2", WSupportService{.dry = dry});
    EXPECT_NEAR(Find(post).supportCapacity, 625 * (dry ? 1 : 0.67f) * 1.75f * 7.25f, 2);

    WWallStud stud = Make<WWallStud>("Lumber-soft", "S-P-F", "No.2", 1.5f, 5.5f);
    Span(stud, {0, 96}, 1);
    stud.column->widthLateralSupport = LateralSupport::Continuous;
    Axial(stud, Live, 2000);
    StandOn(*stud.GetSupportAt(0), SupportType::Wall, "Lumber-soft", "S-P-F", "No.2", WSupportService{.dry = dry});
    stud.GetSupportAt(0)->support.sameAsWallStud = true;
    EXPECT_NEAR(Find(stud).supportCapacity, 425 * (dry ? 1 : 0.67f) * 1.5f * 5.5f, 2);
  }
}

// In a fire, wet wood keeps its lower strength perpendicular to grain, on either side of a bearing.
TEST_F(SupportServicesInTheUS, CountInAFire) {
  const auto capacity = [&](bool beamIsDry, bool supportIsDry) {
    WBeam girder = Make<WBeam>("Glulam", "Western Species", "24F-V4", 6.75f, 12);
    Span(girder, {0, 120}, 1);
    girder.data.dryService[0] = beamIsDry;
    girder.data.fireDesign.exposedSides = 3;
    girder.data.fireDesign.exposed = {false, true, true, true};
    girder.data.fireDesign.requiredMinutes = 30;
    Load(girder, Live, WDistribution::Line, 20);
    StandOn(*girder.GetSupportAt(0), SupportType::Beam, "Glulam", "Western Species", "24F-V4",
            WSupportService{.dry = supportIsDry});
    return Find(girder).fire.capacity;
  };
  const float dry = capacity(true, true);
  EXPECT_GT(dry, 0);
  EXPECT_NEAR(capacity(true, false) / dry, 0.53f, 0.001f);
  EXPECT_NEAR(capacity(false, true) / dry, 0.53f, 0.001f);
}

// A beam 175 mm wide has a bearing of 89 mm on a beam of D.Fir-L, near the lower support of that beam. By O86
// 6.5.6.3, the strength is then 2/3 x 0.8 x 7 MPa, on the mean length and width of both bearings. The mean along the
// grain is at most 1.5 times the shorter one.
TEST_F(SupportServicesInCanada, TheMeanBearingCountsNearTheSupportOfTheBeamBelow) {
  const struct {
    std::optional<WLowerSupport> lower;
    float area;  // area that counts with 2/3 of the strength; 1.5 times the bearing area if the full strength counts
  } cases[] = {{{}, 175 * 89 * 1.5f},
               {WLowerSupport{}, 175 * 89},
               {WLowerSupport{140, 89}, 157.5f * 89},  // mean length along the grain: (175 + 140) / 2
               {WLowerSupport{140, 60}, 157.5f * 74.5f},
               {WLowerSupport{60, 89}, 90 * 89},  // length along the grain: at most 1.5 x 60
               {WLowerSupport{241, 89}, 208 * 89},
               {WLowerSupport{600, 89}, 175 * 89 * 1.5f}};
  for (const auto& each : cases) {
    for (const bool lengthIsKnown : {true, false}) {
      WBeam beam = Make<WBeam>("Glulam", "D.Fir-L", "24f-E", 175, 380);
      Span(beam, {0, 3000}, 1);
      settings_.analysis.ManualSelfWeight = true;
      Load(beam, Live, WDistribution::Line, 60);
      StandOn(*beam.GetSupportAt(0), SupportType::Beam, "Lumber-soft", "D.Fir-L", "No.1/No.2", {});
      beam.GetSupportAt(0)->support.lower = each.lower;
      beam.GetSupportAt(0)->SetBearingLength(lengthIsKnown ? 89 : BearingLength::Unknown);
      const BearingResults::Support found = Find(beam);
      if (lengthIsKnown)
        EXPECT_NEAR(found.supportCapacity, 2 / 3.0f * 0.8f * 7 * each.area, 50) << &each - cases;
      else
        EXPECT_TRUE(found.supportRatio > 0.9f && found.supportRatio <= 1) << found.supportRatio << " " << &each - cases;
    }
  }
}

// A beam of D.Fir-L on a column of Northern White Cedar, whose end grain has 475 psi. CF is 1.15 for a 4x4, 1.1 for a
// 4x6 and 1.05 for a 4x8.
TEST_F(SupportServicesInTheUS, AColumnIsAsLargeAsTheBearingThatIsFound) {
  for (const auto& [load, factor] : {std::pair(90.0f, 1.15f), {160.0f, 1.1f}, {200.0f, 1.05f}}) {
    WBeam beam = Make<WBeam>("Lumber-soft", "D.Fir-L", "No.2", 3.5f, 11.25f);
    Span(beam, {0, 120}, 1);
    settings_.analysis.ManualSelfWeight = true;
    Load(beam, Live, WDistribution::Line, load);
    StandOn(*beam.GetSupportAt(0), SupportType::Column, "Lumber-soft", "N. White Cedar", "No.2", {});
    beam.GetSupportAt(0)->SetBearingLength(BearingLength::Unknown);
    const BearingResults::Support found = Find(beam);
    EXPECT_NEAR(found.supportCapacity / (3.5f * found.length), 475 * factor, 0.5f) << load << " " << found.length;
    EXPECT_LE(found.supportRatio, 1);
  }
}

// A post of 191 x 191 compresses a beam of D.Fir-L against the column below. By O86 6.5.6.3, the strength is 2/3 x 0.8
// x 7 = 3.733 MPa, on the mean length and width of both bearings. The mean length is at most 1.5 times the shorter one.
TEST_F(SupportServicesInCanada, ABeamBetweenTwoColumnsHasTheMeanBearingArea) {
  constexpr float same = BearingLength::PointSame;
  const struct {
    float beamWidth, lengthBelow, widthBelow, area;
  } cases[] = {{215, same, SameWidthAsMember, 191 * 191},
               {215, 140, 140, 165.5f * 165.5f},
               {215, 140, SameWidthAsMember, 165.5f * 191},
               {215, same, 140, 191 * 165.5f},
               {215, 60, 140, 90 * 165.5f},  // mean length: at most 1.5 x 60
               {215, same, 240, 191 * 191},  // a wider column doesn't help
               {130, 140, 140, 165.5f * 130},
               {130, 140, 89, 165.5f * 109.5f}};
  for (const auto& each : cases) {
    WColumn post = Make<WColumn>("Timber-soft", "D.Fir-L", "No.1", 191, 191);
    Span(post, {0, 3000}, 1);
    settings_.analysis.ManualSelfWeight = true;
    Axial(post, Live, 50000);
    StandOn(*post.GetSupportAt(0), SupportType::Beam, "Timber-soft", "D.Fir-L", "No.1", {});
    WSupportingMemberData& base = post.GetSupportAt(0)->support;
    base.bearingLength = BearingLength::SupportWidth;
    base.bearingWidth = each.beamWidth;
    base.pointLoadBearingLength = each.lengthBelow;
    base.pointLoadBearingWidth = each.widthBelow;
    EXPECT_NEAR(Find(post).nearSupport.resistance, 2 / 3.0f * 0.8f * 7 * each.area, 50)
        << each.beamWidth << " " << each.lengthBelow << " " << each.widthBelow;
  }
}

}  // namespace

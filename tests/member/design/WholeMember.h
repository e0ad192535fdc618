#pragma once
// Whole members for tests, from the user's input to the ratio of each check.
#include <algorithm>

#include "common/errors/MError.h"
#include "member/design/MemberDesign.h"
#include "member/model/WSupportingMember.h"
#include "member/results/WDesign.h"
#include "tests/member/Country.h"

struct Ratios {
  float bending = 0, negativeBending = 0, shear = 0, deflection = 0, bearing = 0, support = 0, axial = 0, combined = 0,
        vibration = 0;
};

inline void ExpectRatios(const WMember& member, const Ratios& byHand) {
  const MemberDesignData& found = *member.data.product.GetDesignResults(WDesignResults::Governing);
  const auto expect = [](const char* check, float ratio, float expected) {
    EXPECT_NEAR(ratio, expected, 0.001f) << check;
  };
  float bearing = 0, support = 0;
  for (const BearingResults::Support& each : found.bearing.supports) {
    bearing = std::max(bearing, each.ratio);
    support = std::max(support, each.supportRatio);
  }
  expect("bending", found.bending.sign[0].ratio, byHand.bending);
  expect("negative bending", found.bending.sign[1].ratio, byHand.negativeBending);
  expect("shear", found.shear.ratio, byHand.shear);
  expect("deflection", found.deflection.ratio, byHand.deflection);
  expect("bearing", bearing, byHand.bearing);
  expect("bearing of the support", support, byHand.support);
  expect("axial force", found.axial.ratio, byHand.axial);
  expect("vibration", found.vibration.ratio, byHand.vibration);
  expect("combined", std::max(found.combined.ratio, found.combined.ratioEccentric), byHand.combined);
}

class WholeMember : public testing::Test {
 public:
  // Another test program sets this function to look at each member after its design.
  static inline void (*inspect)(const WMember& member, const DesignSettings& settings) = nullptr;

 protected:
  WholeMember(REGION region, float bearingLength) : country_(region), bearingLength_(bearingLength) {}

  template <class Member>
  static Member Make(const char* material, const char* species, const char* grade, float b, float d, int plies = 1) {
    Member member;
    EXPECT_TRUE(member.SetMaterial(material) && member.SetSpecies(species) && member.SetGrade(grade));
    EXPECT_TRUE(member.SetWidth(b, SizeForm::Actual) && member.SetDepth(d, SizeForm::Actual));
    member.data.width = {b, b};
    member.data.depth = {d, d};
    member.data.plies = {plies, plies};
    member.data.builtUpFastener = plies > 1 ? BuiltUpFastener::Nailed : BuiltUpFastener::NoPlies;
    return member;
  }
  // Puts the member on steel supports.
  void Span(WMember& member, PerSupport locations, int spans, Cantilevers cantilevers = Cantilevers::None) {
    member.BuildSupportList(locations, spans, cantilevers);
    member.CreateSupportingMembers();
    for (const auto& support : member.data.supportingMembers) {
      support->SetSupportType(SupportType::OtherNonWood);
      support->SetBearingLength(bearingLength_);
    }
  }

  static WLoad* Load(WMember& member, WMemberLoadType type, WDistribution distribution, float magnitude) {
    WLoad* load = member.AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered));
    load->SetMemberLoadType(type);
    load->SetDistribution(distribution);
    load->SetFullLength(distribution == WDistribution::Line);
    load->SetMagnitudes(magnitude);
    return load;
  }
  static void Axial(WMember& member, WMemberLoadType type, float force) {
    Load(member, type, WDistribution::Point, force)->SetOrientation(WLoadOrientation::Axial);
  }

  void Design(WMember& member) {
    MErrorArray log;
    ASSERT_EQ(DesignMember(member, settings_, log), DesignOutcome::Designed);
    EXPECT_EQ(log.GetSize(), 0);
    if (inspect) inspect(member, settings_);
  }

  void Expect(WMember& member, const Ratios& byHand) {
    ASSERT_NO_FATAL_FAILURE(Design(member));
    ExpectRatios(member, byHand);
  }

  const Country country_;
  const float bearingLength_;
  DesignSettings settings_;
};

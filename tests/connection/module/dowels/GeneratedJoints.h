#pragma once
// Makes random hangers for the fasteners of the US.
#include <random>

#include "DowelJoints.h"

inline constexpr int JointCount = 300;
inline constexpr float Slack = 0.6f;  // mm: tolerance of the design, and rounding

struct GeneratedJoints : DowelTest {
  virtual JointFastener GetFastener(int number) const = 0;

  // Designs random hangers, and calls `check` for each one that has a design.
  template <class Check>
  void ForEachDesign(Check check) {
    int adequate = 0;
    for (int number = 0; number < JointCount; ++number) {
      SCOPED_TRACE(number);
      TestHanger hanger(GetFastener(number));
      Generate(hanger, number);
      if (const JointRefusal refusal = hanger.Design()) {
        EXPECT_NE(refusal->headline, Headline::InternalError);
        EXPECT_FALSE(refusal->detail.empty());
        continue;
      }
      adequate += hanger.IsSelectionAdequate();
      check(hanger);
    }
    EXPECT_GT(adequate, JointCount / 3);
  }

  static void Generate(TestHanger& hanger, int seed) {
    std::mt19937 random(seed);
    const auto between = [&](float low, float high) { return std::lerp(low, high, random() % 1000 / 999.0f); };
    const auto member = [&](float shallowest, float deepest) {
      const float breadth = between(1.5f, 9);
      IMember wood = GlulamMember(breadth, between(shallowest, deepest));
      wood.G = between(0.35f, 0.7f);
      wood.isHardwood = wood.G > 0.6f;
      if (random() % 3 == 0) wood.materialType = MaterialType::Sawn;
      if (random() % 3 == 0) wood.serviceCode = std::array{102, 104, 105}[random() % 3];
      return wood;
    };
    IBeamToBeamSloped& joint = hanger.GetJoint();
    joint.girder = member(9, 40);
    joint.purlin = member(3.5f, joint.girder.depth / Inch);
    joint.girder.speciesGroup = seed % 4;
    const float offset = random() % 2 ? 0 : between(-0.2f, 0.4f) * joint.purlin.depth;
    joint.Place(between(1, 75), offset);
    const float section = joint.girder.breadth * joint.girder.depth / Inch / Inch;
    const float pullout = random() % 2 ? 0 : between(100, 6000);
    hanger.Load(between(3, 70) * section, pullout);
  }
};

// True if the fasteners are exactly as high as the shear in the girder needs them.
inline bool IsLiftedByShear(const MemberShearCheck& shear) {
  return shear.effectiveDepth <= shear.requiredDepth + 0.01f;
}

// Checks that the face plates lie on the girder. x is measured from the purlin's downhill face, and y
// upwards from the girder's lower edge there.
inline void ExpectFacePlatesOnGirder(const PlateHanger& hanger, float toLowerEdge, float toUpperEdge) {
  const IBeamToBeamSloped& joint = hanger.joint;
  const FastenerLayout fasteners = hanger.face.GetFastenerLayout();
  const float inner = joint.settings.plateClearance / 2 + hanger.side.thickness;
  const auto expectInside = [&](PlatePoint point, float loadedEdge, float unloadedEdge) {
    for (const float x : {-inner - point.x, joint.purlin.breadth + inner + point.x}) {
      const float depth = (joint.depthBelowPurlin + hanger.plateOffset + point.y) * joint.cosine - x * joint.sine;
      EXPECT_GE(depth, loadedEdge - Slack);
      EXPECT_LE(depth, joint.girder.depth - unloadedEdge + Slack);
    }
  };
  for (const PlatePoint& centre : fasteners.centres) expectInside(centre, toLowerEdge, toUpperEdge);
  expectInside({hanger.face.width, 0}, 0, 0);
  expectInside({hanger.face.width, hanger.face.length}, 0, 0);
}

#include "member/records/ConceptOutcome.h"

#include <algorithm>
#include <cmath>

#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

constexpr float SameArea = 0.001f;
constexpr int FirstCriterionText = 2940;

float FireRatio(const MemberDesignData& design, float requiredMinutes) {
  const float minutes = design.fire.resistance;
  return minutes > 0.001f && minutes < UnlimitedFireMinutes && requiredMinutes > 0 ? requiredMinutes / minutes : 0;
}

}  // namespace

GoverningCheck FindGoverningCheck(const WProduct& product, float requiredFireMinutes) {
  GoverningCheck governing;
  const MemberDesignData* design = product.GetDesignResults(WDesignResults::Governing);
  if (!design) return governing;
  bool inFire = false;
  const auto visit = [&](GoverningCriterion criterion, float ratio) {
    if (ratio > governing.ratio) governing = {criterion, ratio, inFire};
  };
  const auto visitStrength = [&](const MemberDesignData& results) {
    visit(GoverningCriterion::Bending, results.bending.sign[0].ratio);
    visit(GoverningCriterion::Bending, results.bending.sign[1].ratio);
    visit(GoverningCriterion::Shear, results.shear.ratio);
    visit(GoverningCriterion::Axial, results.axial.ratio);
    visit(GoverningCriterion::Combined, std::max(results.combined.ratio, results.combined.ratioEccentric));
  };
  visitStrength(*design);
  visit(GoverningCriterion::Deflection, design->deflection.ratio);
  visit(GoverningCriterion::Vibration, design->vibration.ratio);
  visit(GoverningCriterion::Fire, FireRatio(*design, requiredFireMinutes));
  inFire = true;
  if (const MemberDesignData* fire = product.GetDesignResults(WDesignResults::Fire)) visitStrength(*fire);
  return governing;
}

const std::string& GetCriterionText(GoverningCriterion criterion) {
  return LoadText(FirstCriterionText +
                  std::min(static_cast<int>(criterion), static_cast<int>(GoverningCriterion::Unknown)));
}

bool UpdateDesignGroup(DesignGroupRecord& group, const WMember& member) {
  const WProduct* product =
      member.results.designMode ? FindLightestProduct(member.results.candidates) : &member.data.product;
  if (!product || !product->GetSection() || !product->GetDesignResults(WDesignResults::Governing)) return false;
  const SectionEntry& section = *product->GetSection();
  const int plies = std::max(product->plies, 1);
  const float larger =
      section.b * section.d * static_cast<float>(plies) - group.width * group.depth * static_cast<float>(group.plies);
  const GoverningCheck governing = FindGoverningCheck(*product, member.data.fireDesign.requiredMinutes);
  const bool asLarge = !member.results.designMode || std::fabs(larger) < SameArea;
  if (larger <= SameArea && !(governing.ratio > group.governingRatio && asLarge)) return false;

  const MemberDesignData& design = *product->GetDesignResults(WDesignResults::Governing);
  group.width = section.b;
  group.depth = section.d;
  group.plies = plies;
  group.section = member.data.customSize ? -1 : design.sectionPosition;
  group.governingCriterion = governing.criterion;
  group.governingRatio = governing.ratio;
  group.fireGoverns = governing.inFire;
  if (design.fire.resistance < UnlimitedFireMinutes) group.fireResistance = design.fire.resistance;
  return true;
}

std::string MakeListingLine(const ListingLine& line, const WProduct& product, float requiredFireMinutes) {
  const std::string& member = line.member;
  std::string text = line.withSection ? Format("%-8.8s%-13.13s%-19.19s", member, line.group,
                                               (product.plies > 1 ? Format("%d-", product.plies) : "") + line.section)
                                      : Format("%-15.15s%-15.15s", member, line.group);
  const MemberDesignData* design = product.GetDesignResults(WDesignResults::Governing);
  if (!design) return Format("%-80.80s", text);
  const auto add = [&](float ratio) { text += ratio > 0.001f ? Format("%5.2f ", ratio) : "   -  "; };
  add(design->bending.sign[0].ratio);
  add(design->bending.sign[1].ratio);
  add(design->shear.ratio);
  add(design->axial.ratio);
  add(design->deflection.ratio);
  add(FireRatio(*design, requiredFireMinutes));
  if (line.withVibration) add(design->vibration.ratio);
  text += Format("%-20.20s", GetCriterionText(FindGoverningCheck(product, requiredFireMinutes).criterion));
  return Format("%-80.80s", text);
}

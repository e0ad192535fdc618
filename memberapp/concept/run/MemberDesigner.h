#pragma once
// Designs the members of a building in the same way as if each had a document of its own. Equal members
// with equal loads are designed only once.
#include <unordered_map>

#include "member/design/input/DesignSettings.h"
#include "memberapp/concept/run/LoadPath.h"

// The results of a member's design that the run of a building needs.
struct SizedMember {
  std::optional<WProduct> section;  // section that was found or given; empty: no section passes
  int sectionPosition = -1;
  bool passed = false;
  GoverningCheck governing;
  std::vector<float> ratios;  // design ratios, from GetListedRatios
  // The worst bearing that fails; `passed` may still be true, since a longer bearing may help.
  FailedBearingRatio failedBearing;
  std::vector<BearingOutcome> bearings;
  // The load combinations for strength. Empty in the US, where the load duration doesn't affect the bearing strength.
  std::vector<StrengthCombination> combinations;
  // US: the design assumes that joists lie on the top of this beam, and so leaves out loads near its supports. If
  // the joists hang on its side, these loads count too. This is the ratio of shear force to shear strength with
  // them, if the beam then fails; otherwise 0.
  float shearIfJoistsHang = 0;
  float weight = 0;  // own weight per length; 0 if the user enters it as a load
  // Factored forces at the base of a column or stud.
  float baseReaction = 0, baseUplift = 0;
  bool isLifted = false;  // a load combination lifts the member off a support
  // In minutes. UnlimitedFireMinutes if the fire check designs the section that remains after the required duration,
  // since such a check doesn't find the duration at which the member fails.
  float fireResistance = 0;
  bool passesInFire = true;
  // True: the section that the user has given resists fire for less time than required. The log then names both times.
  bool fireRatingLowered = false;
  bool withinStockLength = true, withinVibrationLength = true;
  // Warnings that no ratio shows, such as values that the materials database lacks. Only for a section that was given.
  std::vector<std::string> warnings;
};

class MemberDesigner {
 public:
  MemberDesigner(const ConceptPlan& plan, const WSSettings& settings, MErrorArray& log);

  // Returns the lightest section within the limits of the group or, if a section is given, the results of its check.
  // The reference is valid as long as the designer exists.
  const SizedMember& Design(const MemberTask& task, const IProduct* given = nullptr);
  // Returns the reactions only, without those to the own weight of the member.
  SizedMember AnalyzeWithoutSection(const MemberTask& task) const;
  // Returns why the strongest section fails that the search has checked; empty if there is none.
  std::string DescribeStrongest(const MemberTask& task) const;
  // Returns the sections that the design group of a member allows, lightest first.
  const std::vector<WProduct>& ListSections(const MemberTask& task);
  // Returns this member with the loads that it has if one of the joists above, which are far apart, lies right above
  // it.
  MemberTask PlaceBelowJoist(const MemberTask& task) const;
  // Returns a column with its loads eccentric along the width b instead of the depth d.
  static MemberTask LoadAlongWidth(const MemberTask& column);
  // Canada: false for columns that can only be checked for loads that are eccentric along the depth d. The plies of
  // built-up columns count as loose in the other direction, and some products have no strengths for it.
  bool CanBeLoadedAlongWidth(const MemberTask& column, const IProduct& section) const;
  MemberContent MakeContent(const MemberTask& task, const IProduct* given) const;
  // Canada: true if this is a live load on a roof, which doesn't act together with snow.
  bool IsApartFromSnow(const MemberTask& task, const LOAD& load) const;

 private:
  std::unique_ptr<WMember> MakeMember(const MemberTask& task, const IProduct* given) const;
  void SetMember(WMember& member, const MemberTask& task, const IProduct* given) const;
  DesignSettings GetDesignSettings(const WMember& member, const MemberTask& task) const;
  std::string MakeKey(const MemberTask& task, const IProduct* given) const;
  bool IsExposed(const MemberTask& task) const;

  const ConceptPlan& plan_;
  const WSSettings& settings_;
  MErrorArray& log_;
  // A new beam document and a new column document. Each member to design begins as a copy of the member in one of them,
  // and so has the usual values for everything that the plan doesn't say.
  MemberContent beams_, columns_;
  std::unordered_map<std::string, SizedMember> known_;
  std::map<int, std::vector<WProduct>> sections_;  // sections that a group allows, by group number
};

std::string GetSectionText(const IProduct& section, Usage usage);  // returns a text like 2-2x10

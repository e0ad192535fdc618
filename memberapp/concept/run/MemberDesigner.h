#pragma once
// Designs the members of a building as their own documents would. Equal members under equal loads are designed once.
#include <unordered_map>

#include "member/design/input/DesignSettings.h"
#include "memberapp/concept/run/LoadPath.h"

// What the run keeps of a design.
struct SizedMember {
  std::optional<WProduct> section;  // without its results; nothing: none was found
  int sectionPosition = -1;
  bool passed = false;
  GoverningCheck governing;
  std::vector<float> ratios;               // see GetListedRatios
  float failedBearing = 0;                 // see GetFailedBearingRatio; `passed` doesn't include it
  float weight = 0;                        // per length; 0 where the user enters it as a load
  float baseReaction = 0, baseUplift = 0;  // factored, of a column or stud
  bool isLifted = false;                   // off a support, by some load combination
  float fireResistance = 0;                // minutes; unlimited where the fire is judged by the section that it leaves
  bool passesInFire = true;
  bool fireRatingLowered = false;  // the size is given, and does not last as long as required
  bool withinStockLength = true, withinVibrationLength = true;
};

class MemberDesigner {
 public:
  MemberDesigner(const ConceptPlan& plan, const WSSettings& settings, MErrorArray& log);

  // The lightest section within the ranges of its group; or the check of one that is given. The answer lives as long as
  // the designer.
  const SizedMember& Design(const MemberTask& task, const IProduct* given = nullptr);
  SizedMember AnalyzeWithoutSection(const MemberTask& task) const;    // only the reactions, without own weight
  const std::vector<WProduct>& ListSections(const MemberTask& task);  // all that its group admits, lightest first
  MemberContent MakeContent(const MemberTask& task, const IProduct* given) const;

 private:
  std::unique_ptr<WMember> MakeMember(const MemberTask& task, const IProduct* given) const;
  void SetMember(WMember& member, const MemberTask& task, const IProduct* given) const;
  DesignSettings GetDesignSettings(const WMember& member, const MemberTask& task) const;
  std::string MakeKey(const MemberTask& task, const IProduct* given) const;
  bool IsExposed(const MemberTask& task) const;

  const ConceptPlan& plan_;
  const WSSettings& settings_;
  MErrorArray& log_;
  MemberContent beams_, columns_;  // new documents
  std::unordered_map<std::string, SizedMember> known_;
  std::map<int, std::vector<WProduct>> sections_;  // by group
};

std::string GetSectionText(const IProduct& section, Usage usage);  // "2-2x10"

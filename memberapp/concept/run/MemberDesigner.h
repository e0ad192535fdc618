#pragma once
// Designs the members of a building as their own documents would. Equal members under equal loads are designed once.
#include <unordered_map>

#include "memberapp/concept/run/LoadPath.h"

// What the run keeps of a design.
struct SizedMember {
  std::optional<WProduct> section;  // without its results; nothing: none was found
  int sectionPosition = -1;
  bool passed = false;
  GoverningCheck governing;
  float weight = 0;                        // per length; 0 where the user enters it as a load
  float baseReaction = 0, baseUplift = 0;  // factored, of a column or stud
  float fireResistance = 0;
  bool withinStockLength = true, withinVibrationLength = true;
  std::string ratios;             // the columns of its line in the listing
  std::vector<IProduct> passing;  // other sections that the search met
};

class MemberDesigner {
 public:
  MemberDesigner(const ConceptPlan& plan, const WSSettings& settings, MErrorArray& log);

  // The lightest section within the ranges of its group; or the check of one that is given. The answer lives as long as
  // the designer.
  const SizedMember& Design(const MemberTask& task, const IProduct* given = nullptr);
  MemberContent MakeContent(const MemberTask& task, const IProduct* given) const;

 private:
  const WMember& GetNewMember(Usage usage) const;
  void SetMember(WMember& member, const MemberTask& task, const IProduct* given) const;
  std::string MakeKey(const MemberTask& task, const IProduct* given) const;
  bool IsExposed(const MemberTask& task) const;

  const ConceptPlan& plan_;
  const WSSettings& settings_;
  MErrorArray& log_;
  MemberContent beams_, columns_;  // new documents
  std::unordered_map<std::string, SizedMember> known_;
};

std::string GetSectionText(const IProduct& section, Usage usage);  // "2-2x10"

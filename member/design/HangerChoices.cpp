#include "member/design/HangerChoices.h"

#include "common/errors/ErrorCodes.h"
#include "member/checks/hangers/HangerCheck.h"
#include "member/checks/shared/Notches.h"
#include "member/design/CatalogueChoices.h"
#include "member/design/input/MemberGeometry.h"
#include "member/model/WSupportingMember.h"
#include "member/model/wmember/WMember.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

HangerSelection SelectHangers(const WMember& member, int support, const DesignSettings& settings) {
  if (!member.GetSpecies() || !member.GetSection() || !member.GetSupportAt(support)) return HangerSelection();
  const WMemberData& data = member.data;
  Candidate candidate;
  if (data.builtUpFastener != BuiltUpFastener::NoPlies && data.plies[0] != AnyPlies) candidate.plies = data.plies[0];
  candidate.material = *member.GetMaterial();
  candidate.species = *member.GetSpecies();
  if (member.GetGrade()) candidate.grade = *member.GetGrade();
  candidate.section = member.GetSection()->ForPlies(candidate.plies);
  return FindFittingHangers(DescribeMember(member, settings), candidate, support, GetHangerCatalogue());
}

void ForgetMissingHangers(WMember& member, const DesignedMember& designed, const WProduct& found,
                          MemberDesignData& results) {
  constexpr int otherHangerText = 7611;
  const CatalogueChoice section(found);
  Candidate candidate;
  candidate.plies = section.plies;
  candidate.material = *section.material;
  candidate.species = *section.species;
  candidate.grade = *section.grade;
  candidate.section = section.section->ForPlies(section.plies);
  for (int i = 0; i < std::ssize(results.bearing.supports); ++i) {
    WSupportingMember* at = member.GetSupportAt(i);
    const BearingResults::Support& taken = results.bearing.supports[i];
    if (!at || at->support.type != SupportType::TableHanger || at->support.hanger.model.empty() || taken.hanger.empty())
      continue;
    WHangerChoice& choice = at->support.hanger;
    const HangerSelection fitting = FindFittingHangers(designed, candidate, i, GetHangerCatalogue());
    if (fitting.FindCandidate(choice.model, choice.fasteners)) continue;
    const bool otherNails = fitting.FindCandidate(choice.model) != nullptr;
    const std::string chosen = choice.model + (otherNails ? " with nails " + choice.fasteners : "");
    results.AddMessage(ErrorCode::Unspecified,
                       Format(LoadText(otherHangerText), chosen, i + GetFirstSupportNumber(designed),
                              taken.hanger + (otherNails ? ", " + taken.hangerNails + "," : "")));
    if (!otherNails) choice.model.clear();
    choice.fasteners.clear();
  }
}

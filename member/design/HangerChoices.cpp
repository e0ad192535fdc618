#include "member/design/HangerChoices.h"

#include "member/checks/hangers/HangerCheck.h"
#include "member/design/input/MemberGeometry.h"
#include "member/model/wmember/WMember.h"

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

#pragma once
// The sections that a search found, as the user chooses among them.
#include <string>
#include <vector>

#include "member/model/wmember/WMember.h"

class MemberContent;
class WSupportingMember;
struct WSSettings;

std::vector<WProduct> CollectSuggestedSections(const WMember& designed);  // the first thirty, without their results
// Where only the texts of a search are left, as when its document was opened: searches again, without results.
std::vector<WProduct> FindSuggestedSectionsAgain(const MemberContent& content, const WSSettings& application);
std::string DescribeSuggestedSection(const WMember& member, const WProduct& section);  // "No.2 D.Fir-L 2-38x235"

void TakeSuggestedSection(WMember& member, const WProduct& section);  // the next Run checks it
void ReopenSection(WMember& member);  // species, grade, size and plies are left to the next search

// For the plate under a stud that is said to be of the same wood. What the stud leaves open stays so.
void TakeProductOfStud(WSupportingMember& plate, const WMember& stud);

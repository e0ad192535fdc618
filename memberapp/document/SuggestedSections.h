#pragma once
// The sections that a search has found, from which the user can choose one.
#include <string>
#include <vector>

#include "member/model/wmember/WMember.h"

class MemberContent;
class WSupportingMember;
struct WSSettings;

// Returns the sections that a search has found, without their results. Returns at most thirty:
// the user chooses one of them from a list.
std::vector<WProduct> CollectSuggestedSections(const WMember& designed);
// Searches again, without keeping results. This is needed if only the texts of a search
// are left, as after opening its document.
std::vector<WProduct> FindSuggestedSectionsAgain(const MemberContent& content, const WSSettings& application);
// Returns a text like "No.2 D.Fir-L 2-38x235".
std::string DescribeSuggestedSection(const WMember& member, const WProduct& section);

// Gives the member this section. The next Run then checks it.
void TakeSuggestedSection(WMember& member, const WProduct& section);
// Leaves the section open. The next Run then searches for species, grade, size and plies.
void ReopenSection(WMember& member);

// Gives a plate the material of the stud above it, if the user wants them to be the same. Properties that aren't chosen
// for the stud stay open for the plate too.
void TakeProductOfStud(WSupportingMember& plate, const WMember& stud);

#pragma once
// Chooses what a member is made of. After a choice, species, grade and size are kept if the catalogue still has them.
// The user enters ranges of sizes, and the design searches within them.
#include <string>
#include <vector>

#include "member/texts/SizeTexts.h"
#include "memberapp/choices/MemberInput.h"

std::vector<const MaterialEntry*> ListMaterials(Usage usage);
std::vector<std::string> ListGrades(const MemberInput& input);

// True if the list of grades depends on the lay-up. That is so for US glulam, whose grades are listed either by stress
// class or by combination of laminations: `Layup` says by which.
bool HasLayups(const WMember& member);
bool CanChooseLayup(const WMember& member);
Layup GetLayup(const MemberInput& input);

// Choose a material, species or grade by its name. With an empty name, the design chooses the species or the grade.
void ChooseMaterial(MemberInput& input, const std::string& name);
void ChooseSpecies(MemberInput& input, const std::string& name);
void ChooseGrade(MemberInput& input, const std::string& name);
void ChooseLayup(MemberInput& input, Layup layup);

WMemberData::Range& GetSizeRange(WMember& member, SizeKind kind);
const WMemberData::Range& GetSizeRange(const WMember& member, SizeKind kind);
// Returns the sizes to choose from. A depth appears once for each section that has it.
std::vector<float> ListOfferedSizes(const WMember& member, SizeKind kind);
// Returns the index of the entry in `sizes` that is practically equal to `size`, or -1 if there is none.
int FindSize(const WMember& member, SizeKind kind, const std::vector<float>& sizes, float size);
void ChooseSizeRange(MemberInput& input, SizeKind kind, WMemberData::Range range);
// Gives `member` the sizes of `former`, except for those that the catalogue doesn't offer for its new species and
// grade.
void KeepSizes(WMember& member, const WMember& former);
// Sets the width of the product if the range of widths allows only one, and then its section if the range of depths
// also allows only one. What the ranges leave open stays unset.
void ResolveSizes(WMember& member);

// True for round and square tubes, which have one outer size.
bool HasOneOuterSize(const WMember& member);

#pragma once
// Members, loads and design groups of a building, as member data files hold them. Reading refuses what no program
// wrote with an ArchiveError; writing refuses a name that the file would cut with a SuiteError.
#include "member/records/DesignGroupRecord.h"
#include "member/records/PackedFields.h"

inline constexpr size_t PackedLoadSize = 80, PackedMemberSize = 1112, PackedGroupSize = 330;

std::vector<uint8_t> PackLoad(LOAD load);
LOAD UnpackLoad(std::vector<uint8_t> bytes);

// Walls keep other values in some places than beams and columns.
std::vector<uint8_t> PackMember(BEAM member, bool isWall);
BEAM UnpackMember(std::vector<uint8_t> bytes, bool isWall);

std::vector<uint8_t> PackGroup(DesignGroupRecord group);
DesignGroupRecord UnpackGroup(std::vector<uint8_t> bytes);

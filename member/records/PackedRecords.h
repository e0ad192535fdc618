#pragma once
// Converts members, loads and design groups of a building to and from the records of member data files. Reading throws
// an ArchiveError for values that no program writes. Writing throws a SuiteError for a name that is too long.
#include "member/records/DesignGroupRecord.h"
#include "member/records/PackedFields.h"

inline constexpr size_t PackedLoadSize = 80, PackedMemberSize = 1112, PackedGroupSize = 330;

std::vector<uint8_t> PackLoad(LOAD load);
LOAD UnpackLoad(std::vector<uint8_t> bytes);

// Returns the record of a member. `isWall` matters because some places in the records of walls hold other
// values than in those of beams and columns.
std::vector<uint8_t> PackMember(BEAM member, bool isWall);
BEAM UnpackMember(std::vector<uint8_t> bytes, bool isWall);

std::vector<uint8_t> PackGroup(DesignGroupRecord group);
DesignGroupRecord UnpackGroup(std::vector<uint8_t> bytes);

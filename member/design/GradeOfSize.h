#pragma once
// Finds out whether a grade of wood exists in the size of a member. If it doesn't, the strengths of the member are 0,
// so that it fails, and the user is told why.
#include <string>

#include "common/materials/GradeSizes.h"
#include "member/design/CatalogueChoices.h"

struct Candidate;
struct DesignRun;

GradedPiece GetGradedPiece(const Candidate& candidate);

// Returns the grade whose values hold for the size of the choice. Stud grade that is too wide gets the values of grade
// No.3, if there is one. If the grade doesn't exist in this size, its strengths are 0.
DBGrade FindGradeOfSize(const CatalogueChoice& choice, const DesignRun& run);

// Says that the glulam has fewer than the four laminations for which its values hold. Returns an empty text if it has
// enough, or if its values hold for any number.
std::string DescribeThinGlulam(const DBMaterial& material, const DBSpecies& species, const GradeEntry* grade,
                               const DBSection& ply);

// Says that a typed size is narrower or wider than all sizes that a user has listed for this grade of lumber. Its size
// factor is unknown then, so it has no strength. Otherwise returns an empty text. `section`: one ply.
std::string DescribeUnlistedWidth(const DBMaterial& material, const GradeEntry* grade, const DBSection& section);

// Says that the grade of a user's own timber has no values for the size class of the section; otherwise empty.
std::string DescribeEmptyClass(const DBMaterial& material, const DBGrade& values, const DBSection& section);

// Says why the grade has no strength in this size, and which material or grade to choose. For studs that are too wide,
// says which grade replaces theirs. Returns an empty text if the grade exists in this size.
std::string DescribeMisfit(const WLMaterialData* catalogue, const DBMaterial& material, const GradedPiece& piece);

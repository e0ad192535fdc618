#pragma once
// Makes the first members in the library of standard members, in the program that designs whole buildings.
#include <memory>

class WBeam;
class WColumn;
class WMember;

enum class BeamModel : int { Floor, Roof };
enum class ColumnModel : int { BuiltUp, Post, Timber };

// Indices of the standard beam and column that the layout editor draws with. Each new beam or column records the
// index of the standard from which it is made.
inline int CurrentStandardBeamIndex = 0, CurrentStandardColumnIndex = 0;

// `wood`: the model gets the material, species and grade of this member.
std::unique_ptr<WBeam> MakeModel(BeamModel model, const WMember* wood = nullptr);
std::unique_ptr<WColumn> MakeModel(ColumnModel model);

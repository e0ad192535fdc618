#pragma once
// The models with which the library of standard members begins, in the program that designs a whole building.
#include <memory>

class WBeam;
class WColumn;
class WMember;

enum class BeamModel : int { Floor, Roof };
enum class ColumnModel : int { BuiltUp, Post, Timber };

// The standard members that the layout editor draws with. Beams and columns made in that program remember them.
inline int CurrentStandardBeamIndex = 0, CurrentStandardColumnIndex = 0;

// `wood`: a member whose material, species and grade the model takes.
std::unique_ptr<WBeam> MakeModel(BeamModel model, const WMember* wood = nullptr);
std::unique_ptr<WColumn> MakeModel(ColumnModel model);

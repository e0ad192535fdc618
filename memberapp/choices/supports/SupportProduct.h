#pragma once
// The material, species, grade and size of a support. A choice also sets the entries that depend on it: a wood support
// always has a grade, and the header of a hanger always has a size.
#include <string>
#include <vector>

class WMember;
class WSupportingMember;

// True if the support is made of wood or steel from the catalogue, as is the header of a hanger.
bool IsMadeOfProduct(const WSupportingMember& support);

// Returns the name of the support's material, as GetMaterialNames lists it.
std::string GetSupportMaterialText(const WSupportingMember& support);
std::vector<std::string> ListSupportSpecies(const WSupportingMember& support);

// Set the material, species or grade of a support. If the given name isn't on offer, the first one on offer is taken.
void ApplySupportMaterial(WSupportingMember& support, const std::string& material);
void ApplySupportSpecies(WSupportingMember& support, const std::string& species);
void ApplySupportGrade(WSupportingMember& support, const std::string& grade);

// The size of the beam that supports a hanger. In stored lengths; the width is that of one ply.
struct HeaderSize {
  float width = 0, depth = 0;
  int plies = 1;

  std::string GetText() const;  // returns for example: 3- 1.5 x 9.25
};
std::vector<HeaderSize> FillHeaderSizeList(const WSupportingMember& header);
HeaderSize GetHeaderSize(const WSupportingMember& header);
void SetHeaderSize(WSupportingMember& header, const HeaderSize& size);

// Clears the model of a hanger, so that the next design chooses a model and its bearing length.
void ForgetHangerModel(WSupportingMember& support);

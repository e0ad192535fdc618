#pragma once
// What a support is made of. Each choice takes those below it along, so that a support of wood always has a grade and
// the header of a hanger a size.
#include <string>
#include <vector>

class WMember;
class WSupportingMember;

bool IsMadeOfProduct(const WSupportingMember& support);  // of wood or steel from the catalogue; also a hanger's header

// As GetMaterialNames writes it.
std::string GetSupportMaterialText(const WSupportingMember& support);
std::vector<std::string> ListSupportSpecies(const WSupportingMember& support);

// A name that is not offered gives the first that is.
void ApplySupportMaterial(WSupportingMember& support, const std::string& material);
void ApplySupportSpecies(WSupportingMember& support, const std::string& species);
void ApplySupportGrade(WSupportingMember& support, const std::string& grade);

// The size of the beam from which a hanger hangs. Stored lengths; the width is that of one ply.
struct HeaderSize {
  float width = 0, depth = 0;
  int plies = 1;

  std::string GetText() const;  // "3- 1.5 x 9.25"
};
std::vector<HeaderSize> FillHeaderSizeList(const WSupportingMember& header);
HeaderSize GetHeaderSize(const WSupportingMember& header);
void SetHeaderSize(WSupportingMember& header, const HeaderSize& size);

// The design chooses the hanger again, and finds the bearing length with it.
void ForgetHangerModel(WSupportingMember& support);

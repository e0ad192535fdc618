#pragma once
// The sizes that the member input offers: nominal sizes in inches or actual sizes in
// millimetres, and the gauges of steel plates.
#include <string>
#include <vector>

#include "common/text/FieldState.h"

class CMaterial;
struct DatabaseGrade;
struct MemberInputFormat;
enum class MaterialType : int;

struct OfferedSize {
  std::string text;
  float actual = 0;  // mm; the size that the design uses
  float listed = 0;  // mm; the size that `text` states, which may be a nominal one
};
using OfferedSizes = std::vector<OfferedSize>;

QuantityField MakeSizeField(const MemberInputFormat& format);

OfferedSizes ListBreadths(const DatabaseGrade& grade, MaterialType type, const MemberInputFormat& format);
OfferedSizes ListDepths(const DatabaseGrade& grade, MaterialType type, const MemberInputFormat& format,
                        const std::string& breadthText);
OfferedSizes ListPlateWidths(const MemberInputFormat& format);
OfferedSizes ListGauges();

// Greatest sizes of wood, in mm. So 89 and 241, meant as millimetres, are refused where inches are expected.
inline constexpr float GreatestBreadth = 914.4f, GreatestDepth = 3048;

// Reads an entered size. A listed size stands for its actual size, any other size for itself, and an empty text for 0.
Refusal TakeSize(const FieldEntry& entry, const OfferedSizes& sizes, const MemberInputFormat& format,
                 std::optional<float> greatest, float& size);
std::string WriteSize(float size, const OfferedSizes& sizes, const MemberInputFormat& format);
int FindSection(const DatabaseGrade& grade, const CMaterial& material);  // -1: the size isn't listed

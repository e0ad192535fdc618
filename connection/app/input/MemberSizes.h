#pragma once
// The sizes that the member input offers: nominal inches or actual millimetres, and the gauges of steel plates.
#include <string>
#include <vector>

#include "common/text/FieldState.h"

class CMaterial;
struct DatabaseGrade;
struct MemberInputFormat;
enum class MaterialType : int;

struct OfferedSize {
  std::string text;
  float actual = 0;  // mm
  float listed = 0;  // mm: the length that the text says
};
using OfferedSizes = std::vector<OfferedSize>;

QuantityField MakeSizeField(const MemberInputFormat& format);

OfferedSizes ListBreadths(const DatabaseGrade& grade, MaterialType type, const MemberInputFormat& format);
OfferedSizes ListDepths(const DatabaseGrade& grade, MaterialType type, const MemberInputFormat& format,
                        const std::string& breadthText);
OfferedSizes ListPlateWidths(const MemberInputFormat& format);
OfferedSizes ListGauges();

// No wood is larger (mm): 89 and 241, meant as millimetres, are refused where inches are typed.
inline constexpr float GreatestBreadth = 914.4f, GreatestDepth = 3048;

// A size that is listed stands for its actual size, any other for itself. An empty text is no size, 0.
Refusal TakeSize(const FieldEntry& entry, const OfferedSizes& sizes, const MemberInputFormat& format,
                 std::optional<float> greatest, float& size);
std::string WriteSize(float size, const OfferedSizes& sizes, const MemberInputFormat& format);
int FindSection(const DatabaseGrade& grade, const CMaterial& material);  // -1 for a typed size

#pragma once
// Bearing lengths and widths of a support as forms and files write them, and what may be chosen for it.
#include <string>
#include <vector>

#include "common/units/QuantityText.h"
#include "member/model/WSupportingMember.h"

// True if the column or CLT wall stands on wood that may be narrower than it is, so that a bearing width is entered.
bool MayStandOnNarrowerWood(const WMember& upright, SupportType type);

// The codes of bearing lengths and widths have words of their own; every other text is a length in display units.
std::string GetBearingLengthText(const WSupportingMember& support);
std::string GetBearingWidthText(const WSupportingMember& support);
std::string GetPointLoadBearingWidthText(const WSupportingMember& support);
std::string GetPointLoadBearingLengthText(const WSupportingMember& support, bool label);
std::string GetLowerSupportText(const WSupportingMember& support, bool longForm);

// A text that is no length leaves the support as it was and says why.
ParsedNumber SetBearingLengthText(WSupportingMember& support, const std::string& text);
ParsedNumber SetBearingWidthText(WSupportingMember& support, const std::string& text);
ParsedNumber SetPointLoadBearingWidthText(WSupportingMember& support, const std::string& text);
ParsedNumber SetPointLoadBearingLengthText(WSupportingMember& support, const std::string& text);

enum class SupportPlace { Interior, Exterior, Both };
// Ascending.
std::vector<float> GetBearingWidthChoices(const WSupportingMember& support, SupportPlace place,
                                          const WMember& supported);
// A joist's hanger names the materials of both lists; those of joists are marked.
std::vector<std::string> GetMaterialNames(SupportType type);

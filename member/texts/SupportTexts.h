#pragma once
// Bearing lengths and widths of a support as forms and files write them, and the choices for them.
#include <string>
#include <vector>

#include "common/units/QuantityText.h"
#include "member/model/WSupportingMember.h"

// True if the column or CLT wall stands on wood that may be narrower than it is, so that a bearing width is entered.
bool MayStandOnNarrowerWood(const WMember& upright, SupportType type);

// Return a bearing length or width as a text: a length in display units, or words like "Same as beam" if it follows
// from the size of a member. Such a value is stored as a code instead of a length.
std::string GetBearingLengthText(const WSupportingMember& support);
std::string GetBearingWidthText(const WSupportingMember& support);
std::string GetPointLoadBearingWidthText(const WSupportingMember& support);
std::string GetPointLoadBearingLengthText(const WSupportingMember& support, bool label);
std::string GetLowerSupportText(const WSupportingMember& support, bool longForm);

// Returns the service conditions and treatment of supporting wood, as in "wet, preservative".
std::string GetServiceText(const WSupportService& service);

// Set a bearing length or width from a text. If the text isn't valid, the support
// stays as it was and the result says why.
ParsedNumber SetBearingLengthText(WSupportingMember& support, const std::string& text);
ParsedNumber SetBearingWidthText(WSupportingMember& support, const std::string& text);
ParsedNumber SetPointLoadBearingWidthText(WSupportingMember& support, const std::string& text);
ParsedNumber SetPointLoadBearingLengthText(WSupportingMember& support, const std::string& text);

enum class SupportPlace { Interior, Exterior, Both };
// Returns the bearing widths that users may choose, in ascending order.
std::vector<float> GetBearingWidthChoices(const WSupportingMember& support, SupportPlace place,
                                          const WMember& supported);
// Returns the names of the materials that a support can have. A hanger may have the materials of beams and of joists.
// If a joist material has the same name as a beam material, its name ends in "Joist".
std::vector<std::string> GetMaterialNames(SupportType type);

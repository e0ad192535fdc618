#include "memberapp/report/tables/UncheckedParts.h"

#include <algorithm>

#include "common/errors/ErrorCodes.h"
#include "common/text/NameList.h"
#include "member/model/WSupportingMember.h"
#include "member/results/WDesign.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/sections/BearingRows.h"
#include "platform/core/StringTable.h"

namespace {

constexpr int NoHangerText = 7602;

bool HasSupport(const WMember& member, int index, SupportType type) {
  const WSupportingMember* at = member.GetSupportAt(index);
  return at && at->support.type == type;
}

bool LacksHanger(const WMember& member, const MemberDesignData& found) {
  for (int i = 0; i < std::ssize(found.bearing.supports); ++i)
    if (HasSupport(member, i, SupportType::TableHanger) && found.bearing.supports[i].hanger.empty()) return true;
  return false;
}

}  // namespace

void WarnOfUncheckedParts(const ReportInput& input, ReportSection& out,
                          const std::function<std::string(const WProduct&)>& nameRow) {
  const WMember& member = input.member;
  std::vector<std::string> withoutHanger, shortenedNotches;
  for (const WProduct& product : member.results.candidates) {
    const MemberDesignData* found = product.GetDesignResults(WDesignResults::Governing);
    if (!found) continue;
    for (const DesignMessage& message : found->messages)
      if (message.code == ErrorCode::UnsupportedLengthReset && !std::ranges::count(shortenedNotches, message.text))
        shortenedNotches.push_back(message.text);
    const std::string name = nameRow(product);
    if (LacksHanger(member, *found) && !std::ranges::count(withoutHanger, name)) withoutHanger.push_back(name);
  }
  for (const std::string& text : shortenedNotches) out.AddParagraph("WARNING: " + text, ReportColour::Warning);
  if (!withoutHanger.empty())
    out.AddParagraph(Format(LoadText(NoHangerText), JoinTexts(withoutHanger, ", ")), ReportColour::Warning);
  WarnOfUncheckedSupports(member, out);
}

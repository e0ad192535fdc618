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

// The messages of the design, each with the products to which it applies.
class Messages {
 public:
  void Add(const std::string& text, const std::string& product) {
    auto message = std::ranges::find(all_, text, &Message::text);
    if (message == all_.end()) message = all_.insert(all_.end(), {text, {}});
    if (!std::ranges::count(message->products, product)) message->products.push_back(product);
  }
  void Print(size_t productCount, ReportSection& out) const {
    for (const auto& [text, products] : all_) {
      const bool forAll = products.size() == productCount;
      out.AddParagraph((forAll ? "WARNING: " : "WARNING for " + JoinTexts(products, ", ") + ": ") + text,
                       ReportColour::Warning);
    }
  }

 private:
  struct Message {
    std::string text;
    std::vector<std::string> products;
  };
  std::vector<Message> all_;
};

}  // namespace

void WarnOfUncheckedParts(const ReportInput& input, ReportSection& out,
                          const std::function<std::string(const WProduct&)>& nameRow) {
  const WMember& member = input.member;
  std::vector<std::string> names, withoutHanger, shortenedNotches;
  Messages messages;
  for (const WProduct& product : member.results.candidates) {
    const MemberDesignData* found = product.GetDesignResults(WDesignResults::Governing);
    if (!found) continue;
    const std::string name = nameRow(product);
    if (!std::ranges::count(names, name)) names.push_back(name);
    for (const DesignMessage& message : found->messages) {
      if (message.code == ErrorCode::UnsupportedLengthReset && !std::ranges::count(shortenedNotches, message.text))
        shortenedNotches.push_back(message.text);
      // One warning names all products without a hanger.
      if (message.NeedsWarning() && message.code != ErrorCode::NoHangerFits)
        messages.Add(ReplaceAll(message.text, "\n", " "), name);
    }
    if (LacksHanger(member, *found) && !std::ranges::count(withoutHanger, name)) withoutHanger.push_back(name);
  }
  for (const std::string& text : shortenedNotches) out.AddParagraph("WARNING: " + text, ReportColour::Warning);
  if (!withoutHanger.empty())
    out.AddParagraph(Format(LoadText(NoHangerText), JoinTexts(withoutHanger, ", ")), ReportColour::Warning);
  messages.Print(names.size(), out);
  WarnOfUncheckedSupports(member, out);
}

// Checks the entry row before it becomes a load.
#include <algorithm>
#include <cmath>

#include "common/geometry/StoredNumber.h"
#include "common/units/AreaLoads.h"
#include "member/checks/openings/WebHoles.h"
#include "member/texts/LoadValues.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/loads/LoadInput.h"
#include "platform/core/AskUser.h"

namespace {

using namespace EntryField;
using Shape = WLoadShape;

// A typed location may lie this far outside the member, since typed lengths are rounded: 0.1 in
// or 0.1 mm, depending on the stored units.
constexpr float LocationSlack = 0.1f;

class EntryCheck {
 public:
  EntryCheck(LoadInput& input, const WLoad* modified, EntryNumbers& numbers)
      : input_(input),
        member_(input.GetMember()),
        entry_(input.draft.entry),
        layout_(LayOutEntry(member_, entry_)),
        modified_(modified),
        numbers_(numbers) {}

  Refusal Run() {
    for (const auto step :
         {&EntryCheck::Read, &EntryCheck::CheckValues, &EntryCheck::CheckLocations, &EntryCheck::CheckPointOfInterest,
          &EntryCheck::CheckOpening, &EntryCheck::LimitRoofLive, &EntryCheck::CheckStored})
      if (Refusal refusal = (this->*step)()) return refusal;
    TellOfSmallLoad();
    return {};
  }

 private:
  bool IsTyped(size_t field) const { return layout_.fields[field].IsTyped(); }

  Refusal Refuse(size_t field, std::string message) {
    input_.nextControl = EntryControls[field];
    return message;
  }
  Refusal Invalid(size_t field, const std::string& reason) {
    const int frame = IsOpeningType(entry_.type) ? LoadInputText::InvalidHole : LoadInputText::InvalidLoad;
    return Refuse(field, Format(LoadText(frame), reason));
  }
  Refusal Invalid(size_t field, int reason) { return Invalid(field, LoadText(reason)); }

  // True if the user hasn't changed the text of this field since the load was shown. Then the load keeps its stored
  // value, which has more digits than the text.
  bool IsUnchanged(size_t field) const {
    const LoadEntry& taken = input_.draft.taken;
    return modified_ && entry_.shape == taken.shape && entry_.pointAsLine == taken.pointAsLine &&
           entry_.texts[field] == taken.texts[field];
  }

  // Reads the numbers of the entry. An empty field is 0.
  Refusal Read() {
    numbers_ = {};
    for (size_t field = 0; field < Count; ++field) {
      if (!IsTyped(field) || entry_.texts[field].empty()) continue;
      if (IsUnchanged(field)) {
        numbers_[field] = GetEntryNumbers(member_, *modified_)[field];
        continue;
      }
      QuantityField quantity = *layout_.fields[field].quantity;
      quantity.name = "this field";
      const ParsedNumber typed = quantity.Read(entry_.texts[field]);
      if (!typed) return Invalid(field, typed.reason);
      numbers_[field] = typed.value;
    }
    return {};
  }

  // True if a number is practically 0 in the unit in which it was typed. Stored area loads are such small numbers that,
  // compared in stored units, a real load would count as 0.
  bool IsNothing(size_t field) const {
    return IsNearZero(numbers_[field] / layout_.fields[field].quantity->Read("1").value);
  }

  Refusal CheckValues() {
    if (IsOpeningType(entry_.type)) {
      for (const size_t field : {FirstValue, SecondValue})
        if (IsTyped(field) && numbers_[field] < DefaultTolerance)
          return Invalid(field, LoadInputText::DimensionTooSmall);
      return {};
    }
    if (entry_.shape == Shape::Trapezoidal) {
      const bool none = IsNothing(FirstValue) && IsNothing(SecondValue);
      const bool changesSign = numbers_[FirstValue] * numbers_[SecondValue] < 0;
      return none || changesSign ? Invalid(SecondValue, LoadInputText::MagnitudeInvalid) : Refusal();
    }
    if (IsTyped(FirstValue) && IsNothing(FirstValue)) return Invalid(FirstValue, LoadInputText::MagnitudeTooSmall);
    if (!layout_.fields[SecondValue].quantity) return {};
    const float width = IsTyped(SecondValue) ? numbers_[SecondValue] : GetSpreadWidth(member_);
    return width < DefaultTolerance ? Invalid(SecondValue, LoadInputText::WidthTooSmall) : Refusal();
  }

  Refusal CheckLocations() {
    if (!IsTyped(FirstLocation) || entry_.shape == Shape::Axial || IsOpeningType(entry_.type)) return {};
    // An empty location must not mean the first support, where the load wouldn't bend the member.
    const bool atPoint = entry_.shape == Shape::Point || entry_.shape == Shape::Moment;
    if (atPoint && entry_.texts[FirstLocation].empty()) return Invalid(FirstLocation, LoadInputText::LocationMissing);
    const float bound = GetLocationBound(member_, entry_);
    for (const size_t field : {FirstLocation, SecondLocation}) {
      float& place = numbers_[field];
      // The form may show the member's end rounded up. If the typed location has the same text, it means the end.
      const bool atEnd = IsTyped(field) && entry_.texts[field] == layout_.fields[field].quantity->Write(bound);
      if (place < -LocationSlack || (place > bound + LocationSlack && !atEnd))
        return Invalid(field, DescribeLocationRange(*layout_.fields[field].quantity, bound));
      place = std::clamp(place, 0.0f, bound);
    }
    const float from = numbers_[FirstLocation], to = numbers_[SecondLocation];
    const bool isRange = !AreEqual(from, to) && (from < to || entry_.shape == Shape::Triangular);
    return IsTyped(SecondLocation) && !isRange ? Invalid(FirstLocation, LoadInputText::EndBeforeStart) : Refusal();
  }

  Refusal CheckPointOfInterest() {
    if (entry_.shape != Shape::PointOfInterest) return {};
    for (const WLoad* other : ListLoads(member_, LoadPage::PointsOfInterest))
      if (other != modified_ && AreEqual(GetEntryNumbers(member_, *other)[FirstLocation], numbers_[FirstLocation]))
        return Refuse(FirstLocation, LoadText(LoadInputText::PointExists));
    return {};
  }

  // Checks whether the opening may be where the user has put it. The rules for openings need positions from the first
  // reaction point. They are calculated in a copy, so that the loads of the member itself stay in place.
  Refusal CheckOpening() {
    if (!IsOpeningType(entry_.type)) return {};
    const std::unique_ptr<WMember> trial = member_.Clone();
    WLoad* opening = modified_ ? trial->data.loads[member_.data.loads.IndexOf(modified_)]
                               : trial->AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered));
    WriteEntryIntoLoad(*trial, entry_, numbers_, *opening);
    trial->PlaceLoadsForAnalysis();
    const int broken = CheckWebHole(*trial, *opening);
    return broken ? Refuse(FirstLocation, DescribeHoleRule(broken)) : Refusal();
  }

  // IBC 1602.1: asks whether to lower a roof live load of more than 20 psf to that value.
  Refusal LimitRoofLive() {
    const bool area = entry_.shape == Shape::FullArea || entry_.shape == Shape::PartialArea;
    if (!IsUSA() || entry_.type != WMemberLoadType::RoofLive || !area) return {};
    const float limit = Psf(20);
    if (numbers_[FirstValue] <= limit + 0.001f) return {};
    if (AskUser({LoadText(LoadInputText::RoofLiveLimit), Severity::Warning, Buttons::OkCancel}) != Answer::Ok)
      return Refuse(FirstValue, "");
    numbers_[FirstValue] = limit;
    entry_.texts[FirstValue] = layout_.fields[FirstValue].quantity->Write(limit);
    return {};
  }

  // Refuses a load that could not be read again. A load on a width is stored as the sum over that
  // width, which may be too large for the file.
  Refusal CheckStored() {
    WLoad load(WLoadOrigin::Entered);
    WriteEntryIntoLoad(member_, entry_, numbers_, load);
    const bool stored =
        IsStoredNumber(load.GetMagnitude(WLoadEnd::Start)) && IsStoredNumber(load.GetMagnitude(WLoadEnd::End));
    return stored ? Refusal() : Invalid(FirstValue, LoadInputText::MagnitudeInvalid);
  }

  void TellOfSmallLoad() {
    if (IsOpeningType(entry_.type) || !IsTyped(FirstValue) || IsUnchanged(FirstValue)) return;
    const float greatest = std::max(std::fabs(numbers_[FirstValue]),
                                    entry_.shape == Shape::Trapezoidal ? std::fabs(numbers_[SecondValue]) : 0);
    if (auto question = QuestionLoad(entry_.type, *layout_.fields[FirstValue].quantity, greatest))
      input_.Tell(std::move(*question));
  }

  LoadInput& input_;
  const WMember& member_;
  LoadEntry& entry_;
  const EntryLayout layout_;
  const WLoad* modified_;
  EntryNumbers& numbers_;
};

}  // namespace

Refusal ValidateEntry(LoadInput& input, const WLoad* modified, EntryNumbers& numbers) {
  return EntryCheck(input, modified, numbers).Run();
}

std::optional<std::string> QuestionLoad(WMemberLoadType type, const QuantityField& quantity, float magnitude) {
  const bool mayBeLight = type == WMemberLoadType::Dead || type == WMemberLoadType::Wind;
  float least = 0;  // in lb and ft; the user is asked about smaller loads, whose unit may be wrong
  if (quantity.kind == Quantity::Force) least = 20;
  if (quantity.kind == Quantity::LineLoad) least = 3;
  if (quantity.kind == Quantity::AreaLoad) least = mayBeLight ? 0.5f : 5;
  if (least == 0 || std::fabs(magnitude) >= ToInternal(*quantity.kind, least, Imperial, Scale::Pound, Scale::Foot))
    return {};
  return Format(LoadText(LoadInputText::SmallLoad), quantity.Write(std::fabs(magnitude)), GetEntryUnit(quantity));
}

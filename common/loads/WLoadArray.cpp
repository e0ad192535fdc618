#include "common/loads/WLoadArray.h"

#include <algorithm>

#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

bool WLoad::Matches(const WLoadKey& key) const {
  const auto asks = [&](uint32_t attribute) { return (key.mask & attribute) != 0; };
  const auto differs = [&](uint32_t attribute, const auto& own, const auto& wanted) {
    return asks(attribute) && own != wanted;
  };
  const auto apart = [&](uint32_t attribute, float own, float wanted) {
    return asks(attribute) && !AreEqual(own, wanted);
  };
  using Key = WLoadKey;
  // Compares plain codes first, since these rule out most loads.
  if (differs(Key::MemberLoadType, memberLoadType_, key.memberLoadType_)) return false;
  if (differs(Key::LoadType, loadType_, key.loadType_)) return false;
  if (asks(Key::OtherLoadType) && loadType_ == key.loadType_) return false;
  if (asks(Key::OtherMemberLoadType) && memberLoadType_ == key.memberLoadType_) return false;
  if (differs(Key::Block, blockIndex_, key.blockIndex_)) return false;
  if (differs(Key::Distribution, distribution_, key.distribution_)) return false;
  if (differs(Key::WindSide, windSide_, key.windSide_)) return false;
  if (differs(Key::Level, level_, key.level_)) return false;
  if (differs(Key::ExtentKind, extentKind_, key.extentKind_)) return false;
  if (differs(Key::Face, face_, key.face_)) return false;
  if (differs(Key::Diaphragm, diaphragm_, key.diaphragm_)) return false;
  if (asks(Key::OtherDiaphragm) && diaphragm_ == key.diaphragm_) return false;
  if (differs(Key::Stage, stage_, key.stage_)) return false;
  if (differs(Key::ForceKind, forceKind_, key.forceKind_)) return false;
  if (asks(Key::AnyFlagBit) && (flagBits_ & key.flagBits_) == 0) return false;
  if (differs(Key::SourceKind, sourceKind_, key.sourceKind_)) return false;
  if (differs(Key::Origin, origin_, key.origin_)) return false;
  if (differs(Key::CaseSlot, caseSlot_, key.caseSlot_)) return false;
  if (differs(Key::Orientation, orientation_, key.orientation_)) return false;
  if (asks(Key::Pattern)) {
    const bool any = key.pattern_ == WLoadPattern::AnyButNone;
    if (any ? pattern_ == WLoadPattern::None : pattern_ != key.pattern_) return false;
  }
  if (apart(Key::TributaryWidth, tributaryWidth_, key.tributaryWidth_)) return false;
  if (apart(Key::EndMagnitude, GetMagnitude(WLoadEnd::End), key.GetMagnitude(WLoadEnd::End))) return false;
  if (asks(Key::EitherLocation) && location_[0] != key.location_[0] && location_[1] != key.location_[1]) return false;
  if (asks(Key::Shape) && GetShapeCode() != key.shape) return false;
  if (asks(Key::LineOrientation) && GetLineOrientation() != key.GetLineOrientation()) return false;
  if (asks(Key::Constant) && !AreEqual(GetConstant(), key.GetConstant())) return false;
  if (asks(Key::Start) && !AreEqual(GetStart(), key.GetStart())) return false;
  if (asks(Key::End) && !AreEqual(GetEnd(), key.GetEnd())) return false;
  return !differs(Key::Name, name_, key.name_);
}

WLoad* WLoadArray::AddCopy(const WLoad& load, bool keepOrigin) {
  WLoad* copy = Add(load.Clone());
  copy->SetSortValue(0);
  if (!keepOrigin) copy->SetOrigin(WLoadOrigin::Copy);
  return copy;
}

void WLoadArray::AppendCopies(const WLoadArray& source, bool keepOrigin) {
  const int count = source.GetSize();  // counted before the loop, since `source` may be this list and grow
  for (int i = 0; i < count; ++i) AddCopy(*source.GetAt(i), keepOrigin);
}

WLoadArray WLoadArray::Find(const WLoadKey& key) const {
  WLoadArray found;
  FindAllMatches(key, found);
  return found;
}

namespace {
// Finds loads by a single attribute.
template <class Value>
WLoadArray FindBy(const WLoadArray& loads, uint32_t attribute, void (WLoad::*set)(Value), Value value) {
  WLoadKey key(attribute);
  (key.*set)(value);
  return loads.Find(key);
}
}  // namespace

WLoadArray WLoadArray::FindByMemberLoadType(WMemberLoadType type) const {
  return FindBy(*this, WLoadKey::MemberLoadType, &WLoad::SetMemberLoadType, type);
}
WLoadArray WLoadArray::FindExceptMemberLoadType(WMemberLoadType type) const {
  return FindBy(*this, WLoadKey::OtherMemberLoadType, &WLoad::SetMemberLoadType, type);
}
WLoadArray WLoadArray::FindByLoadType(WLoadType type) const {
  return FindBy(*this, WLoadKey::LoadType, &WLoad::SetLoadType, type);
}
WLoadArray WLoadArray::FindExceptLoadType(WLoadType type) const {
  return FindBy(*this, WLoadKey::OtherLoadType, &WLoad::SetLoadType, type);
}
WLoadArray WLoadArray::FindByDistribution(WDistribution distribution) const {
  return FindBy(*this, WLoadKey::Distribution, &WLoad::SetDistribution, distribution);
}
WLoadArray WLoadArray::FindByForceKind(WForceKind kind) const {
  return FindBy(*this, WLoadKey::ForceKind, &WLoad::SetForceKind, kind);
}
WLoadArray WLoadArray::FindByStorey(int level) const {
  return FindBy(*this, WLoadKey::Level, &WLoad::SetLevel, level);
}
WLoadArray WLoadArray::FindByWindSide(WWindSide side) const {
  return FindBy(*this, WLoadKey::WindSide, &WLoad::SetWindSide, side);
}
WLoadArray WLoadArray::FindBySourceKind(WLoadSource kind) const {
  return FindBy(*this, WLoadKey::SourceKind, &WLoad::SetSourceKind, kind);
}
WLoadArray WLoadArray::FindByOrigin(WLoadOrigin origin) const {
  return FindBy(*this, WLoadKey::Origin, &WLoad::SetOrigin, origin);
}
WLoadArray WLoadArray::FindByStage(WLoadStage stage) const {
  return FindBy(*this, WLoadKey::Stage, &WLoad::SetStage, stage);
}
WLoadArray WLoadArray::FindByPattern(WLoadPattern pattern) const {
  return FindBy(*this, WLoadKey::Pattern, &WLoad::SetPattern, pattern);
}
WLoadArray WLoadArray::FindByCaseSlot(WLateralCase slot) const {
  return FindBy(*this, WLoadKey::CaseSlot, &WLoad::SetCaseSlot, slot);
}
WLoadArray WLoadArray::FindByLineOrientation(WLineOrientation orientation) const {
  return FindBy(*this, WLoadKey::LineOrientation, &WLoad::SetLineOrientation, orientation);
}
WLoadArray WLoadArray::FindByOrientation(WLoadOrientation orientation) const {
  return FindBy(*this, WLoadKey::Orientation, &WLoad::SetOrientation, orientation);
}
WLoadArray WLoadArray::FindByBlock(int index) const {
  return FindBy(*this, WLoadKey::Block, &WLoad::SetBlockIndex, index);
}
WLoadArray WLoadArray::FindByFlags(unsigned bits) const {
  return FindBy(*this, WLoadKey::AnyFlagBit, &WLoad::SetFlagBits, bits);
}
WLoadArray WLoadArray::FindByShapeCode(WLoadShape shape) const {
  WLoadKey key(WLoadKey::Shape);
  key.shape = shape;
  return Find(key);
}
WLoadArray WLoadArray::FindByLocation(float start, float end) const {
  WLoadKey key(WLoadKey::EitherLocation);
  key.SetLocations(start, end);
  return Find(key);
}

void WLoadArray::SortByStart() {
  Sort([](const WLoad& a, const WLoad& b) { return a.GetStart() < b.GetStart(); });
}

void WLoadArray::SortByLocation() {
  Sort([](const WLoad& a, const WLoad& b) {
    const float startA = a.GetLocation(WLoadEnd::Start), startB = b.GetLocation(WLoadEnd::Start);
    return startA != startB ? startA < startB : a.GetOrderIndex() < b.GetOrderIndex();
  });
}

void WLoadArray::SetOwnerOfAll(WMember* owner) {
  for (WLoad* load : *this) load->SetOwner(owner);
}
void WLoadArray::SetSecondOwnerOfAll(WShearWall* wall) {
  for (WLoad* load : *this) load->SetSecondOwner(wall);
}
void WLoadArray::SetJoistAreaOfAll(WDiaphragm* area) {
  for (WLoad* load : *this) load->SetJoistArea(area);
}
void WLoadArray::SetLoadTypeOfAll(WLoadType type) {
  for (WLoad* load : *this) load->SetLoadType(type);
}
void WLoadArray::ConvertAreaToLineAll(bool onMember, float factor) {
  for (WLoad* load : *this) load->ConvertAreaToLine(onMember, factor);
}

bool WLoadArray::HasLoadType(WLoadType type) const {
  return std::any_of(begin(), end(), [&](const WLoad* load) { return load->GetLoadType() == type; });
}

int WLoadArray::Count(WLoadType type, WLoadOrigin origin) const {
  return static_cast<int>(std::count_if(
      begin(), end(), [&](const WLoad* load) { return load->GetLoadType() == type && load->GetOrigin() == origin; }));
}

bool WLoadArray::HasPartialWindCase() const {
  return std::any_of(begin(), end(), [](const WLoad* load) { return load->GetCaseSlot() == WLateralCase::Partial; });
}

bool WLoadArray::HasAxisLoads(WLineOrientation line, bool wind, bool seismic) const {
  return std::any_of(begin(), end(), [&](const WLoad* load) {
    const bool counts = (wind && load->GetMemberLoadType() == WMemberLoadType::Wind) ||
                        (seismic && load->GetLoadType() == WLoadType::Seismic);
    return counts && load->GetLineOrientation() == line;
  });
}

namespace {
float GetHolddownPosition(const WLoad& load, float spacing) {
  const float offset = load.GetForce().endOffset;
  return load.GetStart() + offset + (offset <= -DefaultTolerance ? spacing : -spacing);
}

bool StandsWith(const WLoad& a, const WLoad& b, float spacing) {
  return AreEqual(a.GetConstant(), b.GetConstant()) &&
         (AreEqual(GetHolddownPosition(a, spacing), GetHolddownPosition(b, spacing)) ||
          AreEqual(a.GetStart(), b.GetStart()));
}
}  // namespace

bool WLoadArray::HasUpliftDuplicate(const WLoad& load, WLateralCase inCase, WDiaphragmMode mode, bool overstrength,
                                    float spacing) const {
  const float noForce = ToInternalLength(1.5f, Imperial, Scale::Inch);
  return std::any_of(begin(), end(), [&](const WLoad* other) {
    const WLoadSource source = other->GetSourceKind();
    const bool combined = source == WLoadSource::CombinedHoldDown || source == WLoadSource::CombinedHoldDownAnchored;
    const float force = overstrength ? other->GetForce().overstrengthValue : other->GetMagnitude(WLoadEnd::Start);
    return combined && other->GetCaseIndex() == inCase && other->GetDiaphragm() == mode && !IsZero(force, noForce) &&
           StandsWith(*other, load, spacing);
  });
}

bool WLoadArray::HasHolddownDuplicate(const WLoad& load, WLateralCase inCase, WDiaphragmMode mode,
                                      float spacing) const {
  return std::any_of(begin(), end(), [&](const WLoad* other) {
    return other->GetForce().sideState != 0 && other->GetCaseIndex() == inCase && other->GetDiaphragm() == mode &&
           other->GetMagnitude(WLoadEnd::Start) > -DefaultTolerance && StandsWith(*other, load, spacing);
  });
}

WLoadArray::Extent WLoadArray::GetExtent() const {
  Extent extent;
  for (const WLoad* load : *this) {
    extent.low = std::min(extent.low, load->GetStart());
    extent.high = std::max(extent.high, load->GetEnd());
  }
  return extent;
}

float WLoadArray::GetResultantOffset(float position) const {
  float moment = 0, total = 0, momentBeyond = 0, totalBeyond = 0;
  for (const WLoad* load : *this) {
    const float own = load->GetMoment(position, true);
    moment += own;
    total += load->GetTotal();
    if (own <= DefaultTolerance) continue;
    momentBeyond += own;
    totalBeyond += load->GetTotal();
  }
  if (!IsNearZero(total)) return moment / total;
  // Loads that form a couple have no resultant. The offset is then that of the loads with a positive moment.
  return GetSize() < 2 || IsNearZero(totalBeyond) ? 0 : momentBeyond / totalBeyond;
}

std::pair<WLoadArray, WLoadArray> WLoadArray::SplitBySign() const {
  const auto tolerance = [](WDistribution distribution) {
    switch (distribution) {
      case WDistribution::Point: return GetTolerance(Quantity::Force, StoredUnitSystem);
      case WDistribution::Line: return GetTolerance(Quantity::LineLoad, StoredUnitSystem);
      case WDistribution::Area: return GetTolerance(Quantity::AreaLoad, StoredUnitSystem);
      case WDistribution::Moment: return GetTolerance(Quantity::Moment, StoredUnitSystem);
      default: return 0.0f;
    }
  };
  std::pair<WLoadArray, WLoadArray> parts;
  for (WLoad* load : *this) {
    const float least = std::min(load->GetMagnitude(WLoadEnd::Start), load->GetMagnitude(WLoadEnd::End));
    const bool negative = least < 0 && least <= -tolerance(load->GetDistribution());
    (negative ? parts.second : parts.first).AddReference(load);
  }
  return parts;
}

namespace {
// Calls visit(place, start, end) for every load that determines the scale of drawings.
template <class Intensities, class Visit>
void VisitDrawnIntensities(const WLoadArray& loads, Intensities& values, Visit visit) {
  for (const WLoad* load : loads) {
    const int place = static_cast<int>(load->GetDistribution());
    const bool drawn = load->GetForceKind() == WForceKind::Intensity && load->GetStage() != WLoadStage::Given &&
                       load->GetLoadType() != WLoadType::BuildingMass;
    if (!drawn || place < 0 || place > 2) continue;
    const bool vertical = load->GetLoadType() == WLoadType::Dead || load->GetLoadType() == WLoadType::WindUplift;
    const bool hasWidth = place == 2 && load->GetLoadType() != WLoadType::WindCladding;
    const float width = hasWidth ? load->GetTributaryWidth() : 1, start = width * load->GetMagnitude(WLoadEnd::Start);
    visit((vertical ? values.vertical : values.lateral)[place], start,
          place == 0 ? start : width * load->GetMagnitude(WLoadEnd::End));
  }
}
}  // namespace

void WLoadArray::GetIntensityRanges(Intensities& ranges) const {
  Intensities smallest, largest;
  VisitDrawnIntensities(*this, smallest, [](float& least, float a, float b) { least = std::min({least, a, b}); });
  VisitDrawnIntensities(*this, largest, [](float& most, float a, float b) { most = std::max({most, a, b}); });
  for (int i = 0; i < 3; ++i) {
    ranges.lateral[i] = std::max(ranges.lateral[i], largest.lateral[i] - smallest.lateral[i]);
    ranges.vertical[i] = std::max(ranges.vertical[i], largest.vertical[i] - smallest.vertical[i]);
  }
}

void WLoadArray::GetSmallestIntensities(Intensities& smallest) const {
  VisitDrawnIntensities(*this, smallest, [](float& least, float a, float b) {
    least = std::min(least, std::max(std::abs(a), std::abs(b)));
  });
}

float WLoadArray::GetTotal() const {
  float total = 0;
  for (const WLoad* load : *this) total += load->GetTotal();
  return total;
}

float WLoadArray::GetStartSum() const {
  float sum = 0;
  for (const WLoad* load : *this) sum += load->GetMagnitude(WLoadEnd::Start);
  return sum;
}

namespace {
// Returns the smallest and the largest intensity of the loads that pass. The range always includes 0.
template <class Filter>
std::pair<float, float> GetIntensityRange(const WLoadArray& loads, Filter passes) {
  float smallest = 0, largest = 0;
  for (const WLoad* load : loads) {
    if (!passes(*load)) continue;
    for (WLoadEnd end : {WLoadEnd::Start, WLoadEnd::End}) {
      smallest = std::min(smallest, load->GetMagnitude(end));
      largest = std::max(largest, load->GetMagnitude(end));
    }
  }
  return {smallest, largest};
}

auto Is(WMemberLoadType type, WDistribution distribution) {
  return [=](const WLoad& load) { return load.GetMemberLoadType() == type && load.GetDistribution() == distribution; };
}
auto Is(WMemberLoadType type, WLoadShape shape) {
  return [=](const WLoad& load) { return load.GetMemberLoadType() == type && load.GetShapeCode() == shape; };
}
auto Is(WLoadType type, WDistribution distribution) {
  return [=](const WLoad& load) { return load.GetLoadType() == type && load.GetDistribution() == distribution; };
}
}  // namespace

float WLoadArray::GetMaxIntensity(WMemberLoadType type, WDistribution distribution) const {
  return GetIntensityRange(*this, Is(type, distribution)).second;
}
float WLoadArray::GetMinIntensity(WMemberLoadType type, WDistribution distribution) const {
  return GetIntensityRange(*this, Is(type, distribution)).first;
}
float WLoadArray::GetMaxIntensityOfShape(WMemberLoadType type, WLoadShape shape) const {
  return GetIntensityRange(*this, Is(type, shape)).second;
}
float WLoadArray::GetMinIntensityOfShape(WMemberLoadType type, WLoadShape shape) const {
  return GetIntensityRange(*this, Is(type, shape)).first;
}
float WLoadArray::GetMinIntensityOfType(WLoadType type, WDistribution distribution) const {
  return GetIntensityRange(*this, Is(type, distribution)).first;
}

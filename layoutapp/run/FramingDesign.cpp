#include "layoutapp/run/FramingDesign.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <numeric>
#include <set>

#include "analysis/Importance.h"
#include "building/loadpath/JoistLoads.h"
#include "building/structure/FramingEdits.h"
#include "building/walls/WallFraming.h"
#include "common/loads/LoadTexts.h"
#include "common/settings/layout/MemberCodes.h"
#include "common/text/NameList.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "member/design/MemberDesign.h"
#include "member/design/input/Preconditions.h"
#include "member/model/WSupportingMember.h"
#include "member/results/WDesign.h"
#include "memberapp/choices/InputRules.h"
#include "memberapp/choices/loads/LoadEntry.h"
#include "platform/core/Path.h"
#include "platform/core/Text.h"

namespace {

// --- a member as a document ---

BEAM DescribeSpans(const WMember& member) {
  BEAM record;
  record.name = member.data.description;
  record.spanCount = member.GetSpanCount();
  record.cantilevers = member.GetCantilevers();
  record.slopeAngle = member.IsColumnLike() ? 0 : std::fabs(RadiansToDegrees(member.GetLineSlope()));
  if (member.IsColumnLike())
    record.locations[1] = member.GetLength();
  else
    record.locations = member.ComputeSupportLocations();
  return record;
}

// True if the sheathing of a wall keeps its studs from buckling along the wall.
bool IsSheathed(const WFrame* frame) {
  return frame && (frame->sides[0].HasSheathing() || frame->sides[1].HasSheathing());
}

// Cuts a notch at each support that allows one. The user enters the notches of joists once for the whole joist area: a
// support for which no notch was entered gets a copy of the first one.
void NotchAllSupports(WMember& member) {
  if (!member.beam || member.beam->notches.empty()) return;
  const std::vector<WNotch> entered = std::exchange(member.beam->notches, {});
  for (int support = 0; support <= member.GetSpanCount(); ++support) {
    const auto own = std::ranges::find(entered, support, &WNotch::support);
    WNotch notch = own == entered.end() ? entered.front() : *own;
    if (member.IsFreeEnd(support) || !TakesNotch(member, support, notch.kind)) continue;
    notch.support = support;
    notch.position1 = notch.position2 = member.GetSupportLocation(support);
    const WSupportingMember* at = member.GetSupportAt(support);
    const float bearing = at ? std::max(at->support.bearingLength, 0.0f) : 0;
    if (IsCanada()) notch.ExtendToBearing(bearing, member.data.slopeAngle);
    if (notch.lengthIsBearing) notch.length = bearing;
    // In the US the length of a notch counts from the face of the support, so the bearing length is added. The bottom
    // of the notch is level: its depth is the rise of the rafter over its whole length.
    const float seat = notch.length + (IsUSA() ? bearing : 0);
    notch.depth = std::max(notch.depth, seat * std::tan(DegreesToRadians(std::fabs(member.data.slopeAngle))));
    member.beam->notches.push_back(notch);
  }
}

bool IsWallFraming(const WMember& carrying) {
  return !carrying.IsBeam() && !carrying.IsColumn() && !carrying.IsJoist();
}
// Returns the member whose wood carries the load. In a wall these are the studs.
const WMember& GetWoodOf(const WMember& carrying) {
  return IsWallFraming(carrying) && carrying.results.frame ? *carrying.results.frame->GetMemberModel() : carrying;
}

// The bearing area that a support offers: its length, and its greatest width. 0: not known yet, or wide enough.
struct BearingArea {
  float length = 0, width = 0;
};
// Returns the bearing area on top of a member. If this member is a column, the deeper side of its section gives the
// length, because that side lies along the beam above.
BearingArea GetTop(const WMember& carrying) {
  const float width = carrying.GetWidthValue() * static_cast<float>(std::max(carrying.data.product.plies, 1)),
              depth = carrying.GetDepthValue();
  return carrying.IsColumn() ? BearingArea{std::max(width, depth), std::min(width, depth)} : BearingArea{width};
}

// Returns how many beams share the support at this place. Joists pass one another there, so they don't share it.
int CountBeamsThere(const WMember& beam, const WMember& carrying, const WPoint& place) {
  const auto bearsThere = [&](const WContact& contact) {
    return contact.role == ContactRole::Carries && contact.partner && contact.partner->IsBeam() &&
           PlanDistance(contact.point, place) <= GetPlanTolerance();
  };
  return beam.IsBeam() ? std::max(static_cast<int>(std::ranges::count_if(carrying.contacts, bearsThere)), 1) : 1;
}

// Returns the bearing area where a member meets its support. `found`: the section that this run has chosen for the
// support, if the building has none for it.
BearingArea FindBearingPlace(const WMember& placed, const WContact& contact, const WProduct* found = nullptr) {
  const WMember& carrying = *contact.partner;
  BearingArea place;
  if (found) {
    WMember built = carrying;
    built.data.product = *found;
    place = GetTop(built);
  } else if (!IsWallFraming(carrying)) {
    if (!carrying.IsSectionUnknown()) place = GetTop(carrying);
  } else if (const WMember& stud = GetWoodOf(carrying); !stud.IsSectionUnknown()) {
    place.length = stud.GetDepthValue();
  }
  // A column on a beam or plate: the width of that beam or plate limits the width of the
  // bearing area. Nothing limits its length.
  if (placed.IsColumnLike() && !carrying.IsColumn()) return {0, place.length};
  place.length /= static_cast<float>(CountBeamsThere(placed, carrying, contact.point));
  return place;
}

// True if the bearing is too near to the end of its support for a higher resistance. A bearing shorter than 6
// in resists more if the beam or plate below continues for at least 3 in on both sides. A column may stand
// where two beams meet, on the ends of both.
bool IsAtEndOfSupport(const WMember& placed, const WContact& contact) {
  const auto isAtEnd = [](const WContact& below) {
    const WMember& carrying = *below.partner;
    const float toEnd =
        std::min(PlanDistance(below.point, carrying.GetPoint1()), PlanDistance(below.point, carrying.GetPoint2()));
    return !carrying.IsColumn() && toEnd < ToInternalLength(6, Imperial, Scale::Inch);
  };
  const auto carriesToo = [&](const WContact& other) {
    return other.role == ContactRole::Bears && other.partner && isAtEnd(other);
  };
  return isAtEnd(contact) || (placed.IsColumnLike() && std::ranges::any_of(placed.contacts, carriesToo));
}

// Fills in `support`, on which a member bears: the wood of the support, and the bearing area there.
void TakeSupport(WSupportingMember& support, const WMember& placed, const WContact& contact) {
  const WMember& carrying = *contact.partner;
  const bool onWall = IsWallFraming(carrying);
  const WMember& wood = GetWoodOf(carrying);
  support.SetSupportType(onWall ? SupportType::Wall : carrying.IsColumn() ? SupportType::Column : SupportType::Beam);
  support.SetMaterial(wood.data.product.GetMaterialName());
  support.SetSpecies(wood.data.product.GetSpeciesName());
  support.SetGrade(wood.data.product.GetGradeName());
  const BearingArea place = FindBearingPlace(placed, contact);
  if (placed.IsColumnLike())  // a column's deeper side lies along a beam, but across a wall
    support.SetBearingLength(onWall ? BearingLength::SupportWidth : BearingLength::SupportDepth);
  else
    support.SetBearingLength(place.length > DefaultTolerance ? place.length : BearingLength::Unknown);
  if (place.width > DefaultTolerance) support.support.bearingWidth = place.width;
  support.support.bearingAtEnd = IsAtEndOfSupport(placed, contact);
}

// Returns the support at this location, or null if nothing carries the member there.
const WContact* FindSupport(const WMember& placed, float location) {
  const auto found = std::ranges::find_if(placed.contacts, [&](const WContact& contact) {
    if (contact.role != ContactRole::Bears || !contact.partner) return false;
    const float place = placed.IsColumnLike() ? 0 : contact.GetPositionOnMember(true);
    return std::fabs(place - location) <= GetPlanTolerance();
  });
  return found == placed.contacts.end() ? nullptr : &*found;
}

void TakeSupports(WMember& member, const WMember& placed) {
  member.CreateSupportingMembers();
  const PerSupport locations = member.ComputeSupportLocations();
  for (int i = 0; i <= member.GetSpanCount(); ++i) {
    WSupportingMember* support = member.GetSupportAt(i);
    const WContact* contact = support ? FindSupport(placed, locations[i]) : nullptr;
    if (contact) TakeSupport(*support, placed, *contact);
  }
}

// Replaces a load that was entered as a row of forces by the single forces.
void RepeatForces(WMember& beam, float length) {
  std::vector<std::unique_ptr<WLoad>> more;
  for (WLoad* load : beam.data.loads) {
    if (load->GetDistribution() != WDistribution::Point) continue;
    const std::vector<float> places = GetForcePlaces(*load, length);
    load->SetTributaryWidth(0);
    for (size_t i = 1; i < places.size(); ++i)
      PlaceAlong(*more.emplace_back(load->Clone()), length, places[i], places[i]);
  }
  for (std::unique_ptr<WLoad>& load : more) beam.AddLoad(std::move(load));
}

void AddLoads(WMember& member, const CarriedLoads& carried, const BEAM& record) {
  std::vector<LOAD> loads;
  if (member.IsColumnLike())
    for (const CarriedLoad& load : carried) {
      loads.push_back(MakeAxialLoad(load.name, load.type, load.GetForce(), record));
      loads.back().alternative = load.alternative;
    }
  else
    loads = MakeBendingLoads(carried, record);
  for (const LOAD& load : loads) {
    WLoad* added = member.AddLoad(std::make_unique<WLoad>(load));
    added->SetPatternFlag(DefaultPatternForType(member, added->GetMemberLoadType()));
  }
}

// ASCE 7 12.4.2.2: adds vertical seismic loads, which are a share of the dead loads on the member.
void ShakeDeadLoads(WMember& member, const std::vector<MemberLateral>& lateral) {
  std::vector<std::unique_ptr<WLoad>> shaken;
  for (const MemberLateral& one : lateral)
    for (const WLoad* load : member.data.loads) {
      if (one.vertical == 0 || load->GetMemberLoadType() != WMemberLoadType::Dead) continue;
      WLoad& made = *shaken.emplace_back(load->Clone());
      made.SetName(Format("#%d Ev", one.number));
      made.SetMemberLoadType(WMemberLoadType::Seismic);
      made.SetLoadType(LoadTypeOf(WMemberLoadType::Seismic));
      made.Scale(one.vertical);
      made.SetAlternative(one.number);
    }
  for (std::unique_ptr<WLoad>& load : shaken) member.AddLoad(std::move(load));
}

// Describes several studs at the end of a wall as the plies of one member. It isn't known how these studs are fastened
// to one another, so each of them buckles separately.
void StandTogether(WMember& stud, int count) {
  stud.data.plies = {count, count};
  if (count > 1) stud.data.builtUpFastener = BuiltUpFastener::NotConnected;
}

// Returns the greatest uplift at a support, or 0.
float FindUplift(const RunResults& results) {
  if (!results.member || !results.member->GetCurrentAnalysis()) return 0;
  const WAnalysis& analysis = *results.member->GetCurrentAnalysis();
  float most = -analysis.axial.uplift;
  for (const SupportReactions& support : analysis.supports) most = std::max(most, -support.uplift);
  return most > ToInternalForce(1, Imperial, Scale::Pound) ? most : 0;
}

int CountStudsBelow(const RunResults& results, float studWidth) {
  const MemberDesignData* found =
      results.member ? results.member->GetDesignResults(WDesignResults::Governing) : nullptr;
  if (!found || !(studWidth > 0)) return 0;
  float longest = 0;
  for (const BearingResults::Support& end : found->bearing.supports) longest = std::max(longest, end.requiredLength);
  return std::max(1, static_cast<int>(std::ceil(longest / studWidth - 0.01f)));
}

// Returns the names of supports that are too small for the member to bear on. If this run chose the section of
// a support, that section is strong enough for its loads, but may offer too little bearing area. A column may
// also be too small for a deeper column on it.
std::string FindTooSmallBelow(const RunResults& results, const WMember& placed,
                              const std::map<const WMember*, WProduct>& sections) {
  const MemberDesignData* found =
      results.member ? results.member->GetDesignResults(WDesignResults::Governing) : nullptr;
  if (!found) return {};
  constexpr float rounding = 1.001f;
  std::string names;
  const PerSupport locations = results.member->ComputeSupportLocations();
  for (int i = 0; i < std::ssize(found->bearing.supports); ++i) {
    const WContact* contact = FindSupport(placed, locations[i]);
    if (!contact) continue;
    const auto section = sections.find(contact->partner);
    const bool given = section == sections.end();
    if (given && !(placed.IsColumn() && contact->partner->IsColumn())) continue;
    const BearingArea place = FindBearingPlace(placed, *contact, given ? nullptr : &section->second);
    const BearingResults::Support& own = found->bearing.supports[i];
    const float width = place.width > 0 ? std::min(place.width, own.width) : own.width,
                length = place.length > 0 ? std::min(place.length, own.length) : own.length;
    const bool isTooSmall = placed.IsColumnLike()
                                ? own.supportRatio * own.width * own.length > rounding * width * length
                                : own.requiredLength * own.width > rounding * place.length * width;
    if (isTooSmall) AppendToList(names, contact->partner->data.description);
  }
  return names;
}

// --- the design of a building's members ---

// True if the loads include the weight of walls, which load generation adds, or if
// there are no walls that framing carries.
bool DoWallsWeigh(const WStructure& structure) {
  const auto isAbove = [](const WShearWall& wall) { return wall.level > 1; };
  const auto isWeight = [](const WLoad& load) { return load.GetSourceKind() == WLoadSource::WallOnLine; };
  return !structure.walls.FindMatch(isAbove) || structure.loads.FindMatch(isWeight);
}

// Canada: returns the importance of a member. Snow is heavier on buildings of higher importance. Members in buildings
// of low importance are designed like those in normal ones.
ImportanceCategory GetMemberImportance(const WMember& member, Importance building) {
  switch (building) {
    case Importance::High:
    case Importance::Hazardous: return ImportanceCategory::High;
    case Importance::PostDisaster: return ImportanceCategory::PostDisaster;
    default: return member.data.importanceCategory;
  }
}

std::string DescribeMissingWood(const WMember& member) {
  if (IsWoodInstalled(member)) return {};
  const WProduct& product = member.data.product;
  return Format("%s %s is not available in the material %s. Choose another wood.\n", product.GetSpeciesName(),
                product.GetGradeName(), product.GetMaterialName());
}

// Describes joists that stand side by side, where the plan shows only one.
std::string DescribeJoistsSideBySide(const WDiaphragm& area) {
  std::set<std::string> lines;
  for (const WMember* trimmer : area.members) {
    if (trimmer->data.specialKind != SpecialKind::Trimmer) continue;
    std::vector<std::string> names;
    for (const WMember* joist : area.members) {
      if (joist->data.specialKind == SpecialKind::JoistHeader ||
          PlanDistance(joist->GetMidPoint(), trimmer->GetMidPoint()) > GetPlanTolerance())
        continue;
      names.push_back(joist->data.description);
    }
    lines.insert(
        Format("%s: place %d joists side by side where the plan shows one joist.\n", JoinTexts(names), names.size()));
  }
  return std::accumulate(lines.begin(), lines.end(), std::string());
}

struct DesignCase {
  const WMember* member;
  CarriedLoads carried;
  std::vector<MemberLateral> lateral = {};
  std::optional<int> studs = {};  // number of studs together at the end of a shear wall
  float lean = 0;                 // degrees by which a joist across a slope leans
  float ownWeightPart = 1;        // share of the own weight that bends the joist, see LeaningCase
  const char* state = "";         // name of the case, if a joist is designed for several
};

// Returns the cases in which a joist across a slope has to be designed, depending on its loads.
std::vector<DesignCase> SplitByLean(const DesignCase& joist) {
  const auto* area = dynamic_cast<const WDiaphragm*>(joist.member->results.frame);
  if (!area) return {joist};
  const double cosine = GetCrossSlopeCosine(*area, *joist.member);
  std::vector<DesignCase> found;
  for (LeaningCase& one : GetLeaningCases(joist.carried, cosine)) {
    found.push_back(joist);
    found.back().carried = std::move(one.loads);
    found.back().ownWeightPart = one.ownWeightPart;
    if (one.leans) found.back().lean = RadiansToDegrees(static_cast<float>(std::acos(cosine)));
    if (found.size() > 1) found.back().state = one.leans ? ", leaning without wind" : ", lifted by wind";
  }
  return found;
}

// True if both members bear on the same wood, or on equal wood of the same size.
bool BearAlike(const WMember& a, const WMember& b) {
  const auto isSame = [](const WMember& one, const WMember& other) {
    const WProduct &product = one.data.product, &second = other.data.product;
    return !one.IsSectionUnknown() && !other.IsSectionUnknown() && one.GetKind() == other.GetKind() &&
           product.GetMaterialName() == second.GetMaterialName() &&
           product.GetSpeciesName() == second.GetSpeciesName() && product.GetGradeName() == second.GetGradeName() &&
           product.plies == second.plies && AreEqual(one.GetWidthValue(), other.GetWidthValue()) &&
           AreEqual(one.GetDepthValue(), other.GetDepthValue());
  };
  const PerSupport places = a.ComputeSupportLocations();
  for (int i = 0; i <= a.GetSpanCount(); ++i) {
    const WContact *below = FindSupport(a, places[i]), *other = FindSupport(b, places[i]);
    if (!below != !other) return false;
    if (below && IsAtEndOfSupport(a, *below) != IsAtEndOfSupport(b, *other)) return false;
    if (below && below->partner != other->partner && !isSame(GetWoodOf(*below->partner), GetWoodOf(*other->partner)))
      return false;
  }
  return true;
}

bool AreAlike(const DesignCase& a, const DesignCase& b) {
  const auto isSame = [](double one, double other) {
    return std::fabs(one - other) <= 1e-3 * std::max({std::fabs(one), std::fabs(other), 1.0});
  };
  const auto isSameLoad = [&](const CarriedLoad& one, const CarriedLoad& other) {
    return one.type == other.type && one.concentrated == other.concentrated && isSame(one.start, other.start) &&
           isSame(one.end, other.end) && isSame(one.first, other.first) && isSame(one.last, other.last);
  };
  const PerSupport mine = a.member->ComputeSupportLocations(), theirs = b.member->ComputeSupportLocations();
  return a.member->GetKind() == b.member->GetKind() && a.member->GetSpanCount() == b.member->GetSpanCount() &&
         isSame(a.member->GetLength(), b.member->GetLength()) && std::ranges::equal(mine, theirs, isSame) &&
         std::ranges::equal(a.carried, b.carried, isSameLoad) && a.lateral == b.lateral && a.studs == b.studs &&
         isSame(a.lean, b.lean) && a.ownWeightPart == b.ownWeightPart && BearAlike(*a.member, *b.member);
}

class FramingRun {
 public:
  FramingRun(const LayoutContent& content, const LayoutSettings& settings, const FramingRunInput& input)
      : structure_(std::make_shared<const WStructure>(content.structure)),
        settings_(settings),
        designSettings_(content.settings.design),
        input_(input) {
    FollowBuildingCodes(settings_.gravity, designSettings_);
  }

  FramingDesign Run(const std::vector<FramingPart>& parts) {
    if (found_.refusal = FindObstacle(); !found_.refusal.empty()) return std::move(found_);
    found_.loads = TakeLoadsDown(
        structure_, [&](const WMember& member, const CarriedLoads& carried) { return Weigh(member, carried); });
    if (found_.cancelled) return std::move(found_);
    TakeWallForces();
    for (const FramingPart& part : parts) {
      if (found_.lateral.empty()) FindShearWallsOn(part);
      std::vector<DesignCase> designed, members = ListMembers(part);
      const WMember* picked = part == parts.front() ? FindPicked(part) : nullptr;
      if (picked) std::ranges::stable_partition(members, [&](const DesignCase& one) { return one.member == picked; });
      for (const DesignCase& one : members) {
        const auto known =
            std::ranges::find_if(designed, [&](const DesignCase& other) { return AreAlike(one, other); });
        if (known != designed.end()) {
          const size_t first = found_.members.size() - designed.size();
          ++found_.members[first + (known - designed.begin())].count;
          continue;
        }
        if (one.member != picked && LiesOnItsSupports(part, one)) continue;
        if (IsStoppedBefore(*one.member)) return std::move(found_);
        designed.push_back(one);
        Design(part, one);
      }
    }
    for (size_t i = 0; i < designedMembers_.size(); ++i)
      found_.members[i].tooSmallBelow = FindTooSmallBelow(found_.members[i].results, *designedMembers_[i], sections_);
    return std::move(found_);
  }

 private:
  std::string FindObstacle() const {
    const std::vector<UnsupportedPart> open = FindUnsupportedParts(*structure_);
    if (open.empty()) return {};
    std::string text = "Cannot perform vertical loads transfer as some members are not properly supported.\n";
    for (const UnsupportedPart& one : open)
      text += "\n" + DescribePart(*structure_, one.part) + ": " + GetErrorPattern(GetSupportErrorCode(one.state));
    return text;
  }

  bool IsStoppedBefore(const WMember& member) {
    if (!found_.cancelled && input_.progress) found_.cancelled = !input_.progress(member.data.description);
    return found_.cancelled;
  }

  // Finds the section of a member and returns its self-weight, which acts on the members below. Without loads there is
  // nothing to design, so the weight of the given section counts.
  float Weigh(const WMember& member, const CarriedLoads& carried) {
    if (IsStoppedBefore(member)) return 0;
    if (carried.empty() && member.data.loads.IsEmpty())
      return member.GetSection() && !settings_.analysis.ManualSelfWeight
                 ? static_cast<float>(member.data.product.GetWeightPerLength())
                 : 0;
    float weight = 0;
    for (const DesignCase& one : SplitByLean({&member, carried})) {
      MemberContent content = MakeContent(one);
      MErrorArray ignored;
      content.GetMember().PrepareLoads();
      DesignSettings design = GetDesignSettings(settings_);
      design.ownWeightPart = one.ownWeightPart;
      DesignMember(content.GetMember(), design, ignored);
      weight = std::max(weight, content.GetMember().results.analysisSelfWeight);
      KeepFoundSection(member, content.GetMember());
    }
    if (weight <= 0 && !settings_.analysis.ManualSelfWeight) found_.weightless.push_back(member.data.description);
    return weight;
  }

  void KeepFoundSection(const WMember& member, const WMember& designed) {
    // The lightest section that passes. Members below are designed for its weight.
    const WProduct* lightest = FindLightestProduct(designed.results.candidates);
    if (member.IsSectionUnknown() && lightest) sections_.insert_or_assign(&member, *lightest);
  }

  MemberContent MakeContent(const DesignCase& one) const {
    MemberContent content = MakeMemberContent(*one.member, one.carried, settings_);
    content.GetMember().data.importanceCategory = GetImportance(*one.member);
    content.GetMember().data.orientationAngle += one.lean;
    content.ownWeightPart = one.ownWeightPart;
    return content;
  }
  ImportanceCategory GetImportance(const WMember& member) const {
    return GetMemberImportance(member, structure_->site.general.importance);
  }

  std::vector<DesignCase> ListMembers(const FramingPart& part) const {
    const auto carriedBy = [&](const WMember* member) {
      return DesignCase{member, found_.loads.GetCarried(*member), FindMemberLateral(found_.lateral, *member)};
    };
    std::vector<DesignCase> members;
    switch (part.kind) {
      case FramingKind::Beam: return {carriedBy(structure_->beams.GetAt(part.position))};
      case FramingKind::Column: return {carriedBy(structure_->columns.GetAt(part.position))};
      case FramingKind::JoistArea:
        for (const WMember* joist : structure_->joistAreas.GetAt(part.position)->members)
          if (joist->IsJoist() && joist->data.specialKind != SpecialKind::JoistHeader)
            for (DesignCase& one : SplitByLean(carriedBy(joist))) members.push_back(std::move(one));
        return members;
      case FramingKind::Wall: break;
    }
    for (const WMember* member : structure_->walls.GetAt(part.position)->members) {
      const SpecialKind role = member->data.specialKind;
      DesignCase candidate{member, {}};
      if (role == WallRole::Lintel || role == WallRole::Cripple) {
        candidate = carriedBy(member);
      } else if (member->IsWallStud()) {
        ForEachType(GetStudForces(found_.loads, part.position, *member), [&](WMemberLoadType type, double force) {
          candidate.carried.push_back(CarriedLoad::Force("From above", type, 0, force));
        });
        candidate.lateral = FindStudLateral(found_.lateral, part.position, *member);
        candidate.studs = CountStudsOfEnd(found_.lateral, part.position, *member);
      }
      if (!candidate.carried.empty() || !candidate.lateral.empty()) members.push_back(std::move(candidate));
    }
    return members;
  }

  const WMember* FindPicked(const FramingPart& part) const {
    if (part.kind == FramingKind::Wall) return structure_->walls.GetAt(part.position)->members[input_.framed];
    return part.kind == FramingKind::JoistArea ? structure_->joistAreas.GetAt(part.position)->members[input_.framed]
                                               : nullptr;
  }

  void TakeWallForces() {
    if (!input_.walls || input_.walls->outcome != LateralOutcome::Done) return;
    found_.lateral = TakeWallForcesDown(structure_, *input_.walls, designSettings_);
    found_.loads.fromShearWalls = FindGreatest(*structure_, found_.lateral);
    for (const LateralLoads& one : found_.lateral)
      found_.loads.lost.insert(found_.loads.lost.end(), one.ordinary->lost.begin(), one.ordinary->lost.end());
  }

  // Finds the shear walls that stand on this part, so that the user learns of them. Without a design of the walls, the
  // forces at their ends aren't known, and the part isn't designed for them.
  void FindShearWallsOn(const FramingPart& part) {
    for (const WShearWall* wall : structure_->walls) {
      const WMember* plate = FindPlate(*wall, SpecialKind::BottomPlate);
      if (plate && wall->IsShearWall() && StandsOn(*wall, *plate, part))
        found_.shearWalls.insert("Wall " + wall->name + " stands on " + DescribePart(*structure_, part));
    }
  }
  bool StandsOn(const WShearWall& wall, const WMember& plate, const FramingPart& part) const {
    const auto isBelow = [&](const WMember* below) {
      if (part.kind == FramingKind::Beam) return below == structure_->beams[part.position];
      return part.kind == FramingKind::JoistArea && below->results.frame == structure_->joistAreas[part.position];
    };
    if (part.kind != FramingKind::Wall) return std::ranges::any_of(plate.carryingMembers, isBelow);
    // Shear walls on the next level may stand on the lintels of this wall.
    const WShearWall& lower = *structure_->walls.GetAt(part.position);
    return wall.level == lower.level + 1 && std::ranges::any_of(lower.members, [&](const WMember* member) {
             return member->data.specialKind == WallRole::Lintel &&
                    (IsOnSegment(wall.GetLowEnd(), GetSegment(*member)) ||
                     IsOnSegment(wall.GetHighEnd(), GetSegment(*member)));
           });
  }

  // True for a joist in the tip of a floor that lies on its supports along its whole length, so that it spans nothing.
  bool LiesOnItsSupports(const FramingPart& part, const DesignCase& one) const {
    return part.kind == FramingKind::JoistArea && one.member->GetSpanCount() == 1 &&
           BearingsOverlap(MakeContent(one).GetMember());
  }

  // Returns a file name that no other member of this run has, regardless of upper and lower case. Points are replaced,
  // since the text after a point would count as an extension.
  std::string MakeFileName(const std::string& name) {
    if (input_.baseName.empty()) return {};
    std::string plain = GetFileName(input_.baseName) + "-" + name;
    std::ranges::replace_if(
        plain, [](char sign) { return sign == '/' || sign == '\\' || sign == '.'; }, '-');
    std::string unique = plain;
    for (int number = 2; !fileNames_.insert(ToLower(unique)).second; ++number) unique = Format("%s-%d", plain, number);
    return JoinPath(GetFolder(input_.baseName), unique);
  }

  void Design(const FramingPart& part, DesignCase one) {
    for (const MemberLateral& lateral : one.lateral)
      for (CarriedLoad load : lateral.loads) {
        // The forces of shear walls already include the importance factor of the building.
        const float importance = IsCanada() ? GetStrengthImportance(GetImportance(*one.member), load.type) : 1;
        load.first /= importance;
        load.last /= importance;
        one.carried.push_back(std::move(load));
      }
    MemberContent content = MakeContent(one);
    ShakeDeadLoads(content.GetMember(), one.lateral);
    if (one.studs) StandTogether(content.GetMember(), *one.studs);
    FramingMemberDesign& designed = found_.members.emplace_back();
    designedMembers_.push_back(one.member);
    designed.part = part;
    designed.name = one.member->data.description + one.state;
    designed.notices = DescribeMissingWood(*one.member);
    if (!designed.notices.empty()) {
      designed.results.outcome = RunOutcome::Refused;
      return;
    }
    MErrorArray log;
    designed.results = RunMember(content, settings_, {MakeFileName(designed.name)}, log);
    for (const MError* notice : log) designed.notices += notice->GetErrorText() + "\n";
    // No uplift is reported for the end studs of shear walls, since the hold-downs of the wall resist it.
    if (!one.studs) designed.uplift = FindUplift(designed.results);
    if (designed.results.member) KeepFoundSection(*one.member, *designed.results.member);
    if (part.kind == FramingKind::Wall && one.member->data.specialKind == WallRole::Lintel)
      designed.studsBelow =
          CountStudsBelow(designed.results, structure_->walls.GetAt(part.position)->studModel.GetWidthValue());
  }

  std::shared_ptr<const WStructure> structure_;
  LayoutSettings settings_;
  const LayoutDesignSettings& designSettings_;
  const FramingRunInput& input_;
  std::set<std::string> fileNames_;
  std::map<const WMember*, WProduct> sections_;  // sections that the program has found for members without one
  std::vector<const WMember*> designedMembers_;  // members of the building, as in `found_.members`
  FramingDesign found_;
};

}  // namespace

MemberContent MakeMemberContent(const WMember& member, const CarriedLoads& carried, const WSSettings& settings) {
  MemberContent content(member.IsColumnLike() ? DocumentKind::Column : DocumentKind::Beam, settings);
  content.SelectMemberByKind(member.GetKind());
  content.settings.preferences.SpanTableMode = content.settings.preferences.WebholeTableMode = false;
  const BEAM record = DescribeSpans(member);
  WMember& made = content.GetMember();
  made = member;
  made.WLine::operator=(WLine(ORIGIN, WPoint(record.locations[record.spanCount], 0)));
  made.data.slopeAngle = record.slopeAngle;
  made.data.spanType = SpanType::Design;
  made.BuildSupportList(record.locations, record.spanCount, record.cantilevers);
  made.results.frame = nullptr;
  const auto* area = dynamic_cast<const WDiaphragm*>(member.results.frame);
  if (area && area->IsSloped()) made.data.usage = Usage::RoofJoist;  // no subfloor stiffens a sloped joist
  if (made.IsWallStud() && IsSheathed(member.results.frame) && made.column->widthLateralSupport < 0)
    made.column->widthLateralSupport = LateralSupport::Continuous;
  TakeSupports(made, member);
  NotchAllSupports(made);
  if (made.IsBeam()) RepeatForces(made, record.locations[record.spanCount]);
  AddLoads(made, carried, record);
  return content;
}

FramingDesign DesignFraming(const LayoutContent& content, const LayoutSettings& settings,
                            const std::vector<FramingPart>& parts, const FramingRunInput& input) {
  if (parts.empty()) return {.refusal = "Select the members to design."};
  return FramingRun(content, settings, input).Run(parts);
}

FramingDesign TakeFramingLoadsDown(const LayoutContent& content, const LayoutSettings& settings,
                                   const FramingRunInput& input) {
  return FramingRun(content, settings, input).Run({});
}

bool FramingMemberDesign::Passed() const {
  return results.Passed() && uplift <= 0 && tooSmallBelow.empty();
}

std::string FramingMemberDesign::DescribeName() const {
  return count > 1 ? Format("%s and %d like it", name, count - 1) : name;
}

bool FramingDesign::Passed() const {
  return !cancelled && refusal.empty() && loads.lost.empty() && weightless.empty() && shearWalls.empty() &&
         std::ranges::all_of(members, &FramingMemberDesign::Passed);
}

std::string FramingDesign::Describe(bool faultsOnly) const {
  if (!refusal.empty()) return refusal;
  std::string text;
  for (const FramingMemberDesign& one : members) {
    if (faultsOnly && one.Passed()) continue;
    const char* verdict = one.Passed()                             ? "passes"
                          : one.results.Passed() && one.uplift > 0 ? "passes only if it is fastened against uplift"
                          : one.results.Passed()                   ? "passes only on larger supports"
                          : one.results.outcome == RunOutcome::NoSection ? "Cannot find a section"
                          : one.results.outcome == RunOutcome::Refused   ? "cannot be designed"
                                                                         : "fails";
    text += one.DescribeName() + ": " + verdict + "\n";
    if (one.results.outcome == RunOutcome::Refused) text += one.notices;
  }
  for (const std::string& name : weightless)
    text += name + ": no section was found, so its self-weight is not included in the loads.\n";
  if (!DoWallsWeigh(*loads.structure))
    text +=
        "These loads do not include the weight of the walls. First generate gravity loads with the self-weight of "
        "walls.\n";
  for (const std::string& wall : shearWalls)
    text += wall + ": wind and seismic forces at its ends are not known. Generate these loads first.\n";
  for (const FramingMemberDesign& one : members)
    if (one.uplift > 0)
      text += one.DescribeName() + ": its loads cause uplift at a support, with " +
              FormatForce(one.uplift, {.label = true}) + ". Fasten the member to this support.\n";
  for (const FramingMemberDesign& one : members)
    if (!one.tooSmallBelow.empty())
      text += one.DescribeName() + ": its bearing on " + one.tooSmallBelow +
              " is too small. Choose a larger section for this support.\n";
  for (const FramingMemberDesign& one : members)
    if (one.studsBelow > 1)
      text += one.DescribeName() +
              Format(": place %d studs below each of its ends where the plan shows one stud.\n", one.studsBelow);
  std::set<FramingPart> parts;
  for (const FramingMemberDesign& one : members) parts.insert(one.part);
  for (const FramingPart& part : parts)
    if (part.kind == FramingKind::JoistArea)
      text += DescribeJoistsSideBySide(*loads.structure->joistAreas.GetAt(part.position));
  const auto isOuterStud = [&](const FramingMemberDesign& one) {
    return one.part.kind == FramingKind::Wall && one.results.member && one.results.member->IsWallStud() &&
           !loads.structure->walls.GetAt(one.part.position)->IsInterior();
  };
  if (!faultsOnly && std::ranges::any_of(members, isOuterStud))
    text +=
        "Studs of exterior walls: these loads do not include out-of-plane wind. Check the studs for this wind "
        "separately.\n";
  const auto isColumn = [](const FramingMemberDesign& one) { return one.part.kind == FramingKind::Column; };
  if (!faultsOnly && std::ranges::any_of(members, isColumn))
    text +=
        "Columns: loads are assumed to act on the axis of the column. Check columns with eccentric loads separately.\n";
  const auto bearsLiveLoad = [](const FramingMemberDesign& one) {
    const WMember* member = one.results.member.get();
    return member && !member->IsColumnLike() && member->HasLoadOfType(WMemberLoadType::Live);
  };
  if (!faultsOnly && std::ranges::any_of(members, bearsLiveLoad))
    text +=
        "Floors of offices and similar uses: the concentrated live load is not included in these loads. Check these "
        "floors separately for the concentrated live load, at the point where it has the greatest effect.\n";
  std::set<std::string> lines;  // a set, so that a load with several unsupported parts is mentioned only once
  for (const LostLoad& lost : loads.lost)
    lines.insert("A part of the load " + lost.name +
                 (lost.where.position < 0 ? "" : " on " + DescribePart(*loads.structure, lost.where)) +
                 " has no support, so the design does not include this part. Add a support, or correct the load.\n");
  return std::accumulate(lines.begin(), lines.end(), text);
}

std::string WriteFramingReport(const FramingDesign& design) {
  std::string text = "FRAMING DESIGN\n==============\n\n" + design.Describe() + "\n";
  if (!design.refusal.empty()) return text;
  text += "Unfactored loads on the foundation (" + GetForceUnitLabel() + ")\n";
  for (const auto& [part, forces] : design.loads.onFoundation) {
    if (std::ranges::all_of(forces, [](double force) { return std::fabs(force) <= NoForce; })) continue;
    text += Format("  %-16s", DescribePart(*design.loads.structure, part));
    ForEachType(forces, [&](WMemberLoadType type, double force) {
      text += "  " + GetLoadTypeName(type) + " " + FormatForce(static_cast<float>(force));
    });
    text += "\n";
  }
  for (const auto& [part, forces] : FindGreatestBelowColumns(design.lateral)) {
    std::string found;
    for (size_t type = 0; type < forces[0].size(); ++type)
      if (forces[0][type] - forces[1][type] > NoForce)
        found += "  " + GetLoadTypeName(GetForceType(type)) + " " + FormatForce(static_cast<float>(forces[0][type])) +
                 " to " + FormatForce(static_cast<float>(forces[1][type]));
    if (!found.empty())
      text += Format("  %-16s", DescribePart(*design.loads.structure, part)) + found + ", from shear walls\n";
  }
  if (!design.lateral.empty()) {
    text += "\nThe loads include the wind and seismic forces at the ends of shear walls:\n";
    for (const LateralLoads& one : design.lateral) text += "  " + one.Describe() + "\n";
  }
  for (const FramingMemberDesign& one : design.members) {
    text += "\n" + std::string(80, '_') + "\n" + one.DescribeName() + "\n" + one.notices + "\n" +
            one.results.GetText(one.results.GetMainReport());
  }
  return text;
}

std::vector<FramingPart> GetPartsToDesign(const LayoutContent& content, const LayoutSelection& selection) {
  std::vector<FramingPart> parts;
  const auto add = [&](FramingKind kind, const std::vector<int>& positions) {
    for (const int position : positions) parts.push_back({kind, position});
  };
  add(FramingKind::Beam, selection.beams);
  add(FramingKind::Column, selection.columns);
  add(FramingKind::JoistArea, selection.joistAreas);
  add(FramingKind::Wall, selection.walls);
  if (!parts.empty()) return parts;
  const WStructure& structure = content.structure;
  const auto isHere = [&](const WMember& member) { return member.data.level == content.level; };
  const auto isOnLevel = [&](const WFrame& frame) { return frame.level == content.level; };
  switch (content.action) {
    case LayoutAction::Beams: add(FramingKind::Beam, structure.beams.MatchIndices(isHere)); break;
    case LayoutAction::Columns: add(FramingKind::Column, structure.columns.MatchIndices(isHere)); break;
    case LayoutAction::JoistAreas: add(FramingKind::JoistArea, structure.joistAreas.MatchIndices(isOnLevel)); break;
    case LayoutAction::Walls: add(FramingKind::Wall, structure.walls.MatchIndices(isOnLevel)); break;
    default: break;
  }
  return parts;
}

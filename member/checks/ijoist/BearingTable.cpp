#include "member/checks/ijoist/BearingTable.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "common/edition/CustomerOptions.h"
#include "common/materials/DatabaseFormat.h"
#include "common/units/Lengths.h"
#include "common/units/Tolerances.h"
#include "member/checks/ijoist/JoistSeries.h"
#include "member/checks/ijoist/JoistUnits.h"

namespace {

using namespace JoistUnits;

struct SeriesBearing {
  BearingPlace place;
  JoistSeries series;
  int depthIndex;
  bool stiffeners;
  float least, greatest;  // resistances on the least and on the greatest bearing length, lb
};
constexpr SeriesBearing SeriesBearings[] = {{BearingPlace::Interior, JoistSeries::Plain, 0, false, 3168, 3485}};

// Returns the resistances of one ply on the least, the intermediate and the
// greatest listed bearing length; 0: not listed.
std::array<float, 3> GetBearingResistances(const Candidate& candidate, BearingPlace place, bool stiffeners) {
  if (BearsBySeries()) {
    const auto found = FindSeriesBearing(candidate.grade, candidate.section.d, place, stiffeners);
    return found ? std::array{(*found)[0], 0.0f, (*found)[1]} : std::array<float, 3>{};
  }
  const int p = static_cast<int>(place), s = stiffeners;
  const bool bySection = ListsBearingsBySection(candidate.material);
  const auto& ofGrade = candidate.grade.bearingCapacity[p];
  const auto& table = bySection ? candidate.section.bearingTable[p] : ofGrade;
  return {table[0][s], (GetEdition().listsIntermediateBearing ? table : ofGrade)[1][s], table[2][s]};
}

struct ListedBearing {
  float length = 0, resistance = 0;
};

// Returns the listed bearing lengths and their resistances, the shortest length first.
std::vector<ListedBearing> ListBearings(const Candidate& candidate, BearingPlace place, bool stiffeners) {
  // Only materials files of this version list resistances for bearing lengths in steps of half an inch.
  constexpr int withHalfInches = 33;
  const auto [onLeast, between, onGreatest] = GetBearingResistances(candidate, place, stiffeners);
  const float greatest = GetEndValue(candidate, place, BearingLimit::Maximum);
  std::vector<ListedBearing> listed;
  const auto add = [&](float length, float resistance) {
    const bool inOrder = listed.empty() || (length > listed.back().length && length <= greatest + Millimetres(0.1f));
    if (length > 0 && resistance > 0 && inOrder) listed.push_back({length, resistance});  // 0: not listed
  };
  add(GetEndValue(candidate, place, BearingLimit::Minimum), onLeast);
  if (candidate.material.IsFileVersion(withHalfInches)) {
    const auto& byLength = candidate.section.bearingByLength[static_cast<int>(place)];
    for (size_t i = 0; i < byLength.size(); ++i) add(Inches(2 + 0.5f * static_cast<float>(i)), byLength[i][stiffeners]);
  } else if (const float length = GetEndValue(candidate, place, BearingLimit::Intermediate);
             length > 0 && place == BearingPlace::Exterior) {
    add(length, between);
  }
  if (listed.empty() || greatest > listed.back().length + Millimetres(0.1f)) add(greatest, onGreatest);
  return listed;
}

}  // namespace

bool HasOpenWeb(const DBMaterial& material) {
  using enum ProductCode;
  constexpr std::array trusses{PinnedTruss, PinnedTapered, PinnedRidged, PlatedTruss, PlatedTrussEndPosts};
  return std::ranges::count(trusses, material.productCode) != 0;
}

bool BearsByFormula(const DBMaterial& material, const DBGrade& grade) {
  const bool theirOwn = HasOpenWeb(material) || material.productCode == ProductCode::TaperedIJoist;
  return GetEdition().bearingByFormula && (theirOwn || !ListsBearingsBySection(material) || grade.webThickness > 0);
}

bool ListsBearingsBySection(const DBMaterial& material) {
  return material.fileVersion >= 30 && GetEdition().bearingByIJoistSection;
}

std::optional<std::array<float, 2>> FindSeriesBearing(const DBGrade& grade, float depth, BearingPlace place,
                                                      bool stiffeners) {
  for (const SeriesBearing& row : SeriesBearings)
    if (row.place == place && row.series == GetSeriesIndex(grade.name) &&
        row.depthIndex == GetDepthIndex(depth, true) && row.stiffeners == stiffeners)
      return std::array{Pounds(row.least), Pounds(row.greatest)};
  return {};
}

float GetEndValue(const Candidate& candidate, BearingPlace place, BearingLimit limit) {
  const CustomerOptions& customer = GetEdition();
  const bool exterior = place == BearingPlace::Exterior;
  // Some editions set their own greatest bearing length. It applies only to the materials files of the
  // edition's own firm. Other makers list the resistance on a greater length, and a joist could never reach
  // this resistance if the length was limited.
  const bool ownFile = candidate.material.edition == static_cast<int>(customer.edition);
  if (limit == BearingLimit::Maximum && exterior && customer.ownLongestEndBearing && ownFile)
    return Millimetres(customer.longestEndBearing);
  if (limit == BearingLimit::Maximum && !exterior && customer.longestInteriorBearing > 0 &&
      candidate.section.d >= Inches(17.999f))
    return Millimetres(customer.longestInteriorBearing);
  return candidate.grade.bearingLength[static_cast<size_t>(place)][static_cast<size_t>(limit)];
}

float GetBearingResistance(const Candidate& candidate, BearingPlace place, float length, bool stiffeners) {
  const std::vector<ListedBearing> listed = ListBearings(candidate, place, stiffeners);
  if (listed.empty() || length < listed.front().length - Millimetres(1)) return 0;
  const float plies = static_cast<float>(candidate.plies);
  const auto above = std::ranges::find_if(listed, [&](const ListedBearing& each) { return each.length > length; });
  if (above == listed.begin()) return plies * listed.front().resistance;
  if (above == listed.end()) return plies * listed.back().resistance;
  const ListedBearing& below = *(above - 1);
  const float share = (length - below.length) / (above->length - below.length);
  return plies * (below.resistance + share * (above->resistance - below.resistance));
}

bool LacksBearingResistance(const DBMaterial& material, const DBGrade& grade, const DBSection& section,
                            BearingPlace place) {
  Candidate joist;
  joist.material = material;
  joist.grade = grade;
  joist.section = section;
  return !BearsByFormula(material, grade) && ListBearings(joist, place, false).empty() &&
         ListBearings(joist, place, true).empty();
}

float GetRequiredBearingLength(const Candidate& candidate, BearingPlace place, float force, bool stiffeners) {
  const std::vector<ListedBearing> listed = ListBearings(candidate, place, stiffeners);
  if (listed.empty()) return 0;
  const float ply = force / static_cast<float>(candidate.plies);
  for (size_t i = 0; i < listed.size(); ++i) {
    if (listed[i].resistance < ply) continue;
    if (i == 0) return listed[i].length;
    const ListedBearing& below = listed[i - 1];
    return below.length +
           (ply - below.resistance) * (listed[i].length - below.length) / (listed[i].resistance - below.resistance);
  }
  return listed.back().length;
}

std::optional<float> GetCantileverShare(const DesignedMember& member, const Candidate& candidate, int support) {
  const int last = static_cast<int>(member.spans.size());
  const float half = candidate.section.d / 2;
  float cantilever = INFINITY;
  if (support == 1 && member.spans.front().freeStart) cantilever = member.spans.front().length;
  if (support == last - 1 && support > 0 && member.spans.back().freeEnd)
    cantilever = std::min(cantilever, member.spans.back().length);
  if (half <= 0 || !IsUpTo(cantilever, half)) return {};
  return std::min(cantilever / half, 1.0f);
}

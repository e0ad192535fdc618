#include "member/model/Membrane.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {

constexpr float jointTime = 10;      // minutes that the joists of a floor or roof add, NBC D-2.3
constexpr float longestRating = 90;  // minutes: the component additive method gives no longer rating

template <class Code>
constexpr int Index(Code code) {
  return static_cast<int>(code);
}

bool IsBoard(const WFireDesign& membrane) {
  return membrane.membrane == FireMembrane::GypsumBoard;
}
bool IsPlaster(const WFireDesign& membrane) {
  return membrane.membrane == FireMembrane::Plaster;
}

int FirstThickness(const WFireDesign& membrane) {
  if (IsBoard(membrane)) return Index(MembraneThickness::ThinBoard);
  return Index(membrane.lath == MembraneLath::Metal ? MembraneThickness::MetalLath19 : MembraneThickness::GypsumLath13);
}
int CountThicknesses(const WFireDesign& membrane) {
  return IsBoard(membrane) ? 2 : 3;
}
std::vector<MembraneThickness> ListThicknesses(const WFireDesign& membrane) {
  std::vector<MembraneThickness> thicknesses;
  for (int i = 0; i < CountThicknesses(membrane); ++i)
    thicknesses.push_back(static_cast<MembraneThickness>(FirstThickness(membrane) + i));
  return thicknesses;
}
int ThicknessRow(const WFireDesign& membrane) {
  return Index(membrane.membraneThickness) - FirstThickness(membrane);
}

float GetPlasterTime(const WFireDesign& membrane) {
  // Minutes of fire resistance, by [lath][thickness][finish]. The finishes: cement or lime; gypsum with
  // sand or wood fibre; perlite or vermiculite.
  constexpr float times[2][3][3] = {{{0, 35, 55}, {0, 40, 65}, {0, 50, 80}},
                                    {{20, 50, 80}, {25, 65, 80}, {30, 80, 80}}};
  if (membrane.plasterFinish < PlasterFinish::CementSand || membrane.lath < MembraneLath::Gypsum) return 0;
  return times[membrane.lath == MembraneLath::Metal][ThicknessRow(membrane)]
              [std::min(Index(membrane.plasterFinish) / 2, 2)];
}

// True if the spacing is within the limit. Spacings of 16 and 24 in count as 400 and 600 mm.
bool IsAtMost(float spacing, float limit) {
  return spacing <= limit * 25.4f / 25 + 0.5f;
}

float GetWallTime(const Framing& framing, const WFireDesign& membrane) {
  float time = IsAtMost(framing.spacing, 400) ? 20 : framing.spacing > 599.5f ? 15 : 0;
  if (IsBoard(membrane)) {
    // Minutes of fire resistance by NBC D-2.3.4. The indices are [board thickness][plies][wall bears load].
    constexpr float times[2][2][2] = {{{25, 25}, {80, 50}}, {{40, 40}, {0, 0}}};
    time += times[ThicknessRow(membrane)][membrane.membranePlies - 1][framing.bearsLoad];
  } else {
    time += GetPlasterTime(membrane);
  }
  if (framing.bearsLoad && membrane.channelSpacing != ResilientChannels::None && IsBoard(membrane) &&
      membrane.membranePlies == 1)
    time -= 10;
  switch (membrane.insulation) {
    case CavityInsulation::RockFibre: return time + 15;
    case CavityInsulation::GlassFibre: return time + (framing.bearsLoad ? 0 : 5);
    case CavityInsulation::Cellulose: return time + (IsBoard(membrane) && framing.bearsLoad ? 10 : 0);
    default: return time;
  }
}

float GetReinforcedPlasterTime(const Framing& framing, const WFireDesign& membrane) {
  float time = GetPlasterTime(membrane);
  if (membrane.lath != MembraneLath::Gypsum) return time;
  if (AreEqual(framing.spacing, 300)) time += 10;
  if (membrane.wireMesh) time += 30;
  if (membrane.metalLathStrips) time += 10;
  return time;
}

float GetFloorTime(const Framing& framing, const WFireDesign& membrane) {
  float time = jointTime;
  if (IsBoard(membrane)) {
    // Minutes of fire resistance by NBC D-2.3.4. The indices are [board thickness][plies][resilient channels: none, at
    // 400, at 600 mm][joists at 400 mm or less].
    constexpr float times[2][2][3][2] = {{{{25, 25}, {25, 25}, {25, 25}}, {{45, 50}, {50, 50}, {45, 45}}},
                                         {{{40, 40}, {40, 40}, {40, 40}}, {{60, 60}, {60, 60}, {60, 60}}}};
    time += times[ThicknessRow(membrane)][membrane.membranePlies - 1][std::clamp(Index(membrane.channelSpacing), 0, 2)]
                 [IsAtMost(framing.spacing, 400)];
  } else {
    time += GetReinforcedPlasterTime(framing, membrane);
  }
  if (membrane.insulation == CavityInsulation::Cellulose || membrane.insulation == CavityInsulation::RockFibre)
    time += 5;
  return time + (membrane.concreteTopping ? 5 : 0);
}

float GetRoofTime(const Framing& framing, const WFireDesign& membrane) {
  constexpr float boards[] = {25, 40};
  return jointTime + (IsBoard(membrane) ? boards[ThicknessRow(membrane)] : GetReinforcedPlasterTime(framing, membrane));
}

bool IsComplete(const WFireDesign& membrane) {
  const int row = ThicknessRow(membrane);
  if (membrane.membraneThickness == MembraneThickness::Unknown || row < 0 || row >= CountThicknesses(membrane))
    return false;
  return IsPlaster(membrane) || membrane.membranePlies == 1 || membrane.membranePlies == 2;
}

// Returns the values to try for one choice: all `values` if the user left it open, otherwise only the chosen one.
template <class Code>
std::vector<Code> Open(Code chosen, Code openValue, std::vector<Code> values) {
  return chosen == openValue ? values : std::vector<Code>{chosen};
}

std::vector<int> ListPlies(const WFireDesign& choices, FramedAssembly kind) {
  if (kind == FramedAssembly::Roof) return {1};
  std::vector<int> plies{1};
  if (MayHaveTwoPlies(choices, kind)) plies.push_back(2);
  if (choices.channelSpacing == ResilientChannels::At600)
    std::erase_if(plies, [&](int count) { return !MayHaveWideChannels(count, kind); });
  return plies;
}

// Visits all membranes that the user's choices permit, the lightest first, until `visit` returns false.
template <class Visit>
void ForEachMembrane(const Framing& framing, const WFireDesign& choices, Visit&& visit) {
  const bool board = IsBoard(choices);
  WFireDesign tried = choices;
  for (int plies : Open(board ? choices.membranePlies : 1, 0, ListPlies(choices, framing.kind)))
    for (CavityInsulation insulation :
         Open(choices.insulation, CavityInsulation::Unknown, GetCavityInsulations(choices)))
      for (MembraneLath lath : Open(board ? MembraneLath::Gypsum : choices.lath, MembraneLath::Unknown,
                                    {MembraneLath::Gypsum, MembraneLath::Metal})) {
        tried.membranePlies = board ? plies : choices.membranePlies;
        tried.insulation = insulation;
        tried.lath = board ? choices.lath : lath;
        // Cement and lime plaster don't adhere to gypsum lath.
        using enum PlasterFinish;
        std::vector finishes{GypsumSand, GypsumWoodFibre, GypsumPerlite, GypsumVermiculite};
        if (lath != MembraneLath::Gypsum) finishes.insert(finishes.end(), {CementSand, LimeSand});
        for (MembraneThickness thickness :
             Open(choices.membraneThickness, MembraneThickness::Unknown, ListThicknesses(tried)))
          for (PlasterFinish finish : board ? std::vector{choices.plasterFinish}
                                            : Open(choices.plasterFinish, PlasterFinish::Unknown, finishes)) {
            tried.membraneThickness = thickness;
            tried.plasterFinish = finish;
            if (!visit(tried)) return;
          }
      }
}

}  // namespace

FramedAssembly GetFramedAssembly(const WMember& member) {
  switch (member.data.usage) {
    case Usage::WallStud: return member.IsWallStud() ? FramedAssembly::Wall : FramedAssembly::None;
    case Usage::FloorJoist: return FramedAssembly::Floor;
    case Usage::RoofJoist: return FramedAssembly::Roof;
    default: return FramedAssembly::None;
  }
}

Framing DescribeFraming(const WMember& member) {
  const auto inMillimetres = [](float length) { return FromInternalLength(length, Metric, Scale::Millimetre); };
  const WFireDesign& design = member.data.fireDesign;
  const bool loaded = !design.nonLoadBearingWall && (design.loadBearingWall || !member.data.loads.IsEmpty());
  const bool underAxialLoad = std::ranges::count(member.GetLoadTypesPresent(true), true) > 0;
  return {GetFramedAssembly(member), inMillimetres(member.GetPlyWidth()), inMillimetres(member.GetDepthValue()),
          inMillimetres(member.GetSpacing()), loaded || underAxialLoad};
}

FramingLimit CheckLimits(const Framing& framing, const WFireDesign& membrane) {
  constexpr float tolerance = 0.5f;
  const auto isSmallerThan = [&](float depth) {
    return framing.width < 38 - tolerance || framing.depth < depth - tolerance;
  };
  if (membrane.membrane == FireMembrane::None) return FramingLimit::None;
  switch (framing.kind) {
    case FramedAssembly::Wall:
      if (isSmallerThan(89)) return FramingLimit::StudSize;
      return IsAtMost(framing.spacing, 600) ? FramingLimit::None : FramingLimit::StudSpacing;
    case FramedAssembly::Roof:
      if (isSmallerThan(89)) return FramingLimit::RoofJoistSize;
      return IsAtMost(framing.spacing, 400) ? FramingLimit::None : FramingLimit::RoofJoistSpacing;
    case FramedAssembly::Floor: {
      const bool thin = IsPlaster(membrane) ? membrane.lath != MembraneLath::Unknown : membrane.membranePlies == 1;
      if (isSmallerThan(thin ? 89 : 184))
        return thin ? FramingLimit::ThinMembraneJoistSize : FramingLimit::FloorJoistSize;
      return IsAtMost(framing.spacing, 600) ? FramingLimit::None : FramingLimit::FloorJoistSpacing;
    }
    case FramedAssembly::None: break;
  }
  return FramingLimit::None;
}

std::optional<float> GetRating(const Framing& framing, const WFireDesign& membrane) {
  if (framing.kind == FramedAssembly::None || CheckLimits(framing, membrane) != FramingLimit::None) return {};
  if (membrane.membrane == FireMembrane::None || !IsComplete(membrane)) return 0.0f;
  const float time = framing.kind == FramedAssembly::Wall    ? GetWallTime(framing, membrane)
                     : framing.kind == FramedAssembly::Floor ? GetFloorTime(framing, membrane)
                                                             : GetRoofTime(framing, membrane);
  return std::min(time, longestRating);
}

std::vector<CavityInsulation> GetCavityInsulations(const WFireDesign& membrane) {
  using enum CavityInsulation;
  if (membrane.exteriorWall) return {GlassFibre, RockFibre};
  return {None, GlassFibre, Cellulose, RockFibre};
}

bool MayHaveTwoPlies(const WFireDesign& membrane, FramedAssembly kind) {
  const bool thick = IsBoard(membrane) && membrane.membraneThickness == MembraneThickness::ThickBoard;
  return kind != FramedAssembly::Wall || (!membrane.exteriorWall && !thick);
}

bool MayHaveWideChannels(int plies, FramedAssembly kind) {
  if (kind == FramedAssembly::Wall) return plies != 2;
  return kind == FramedAssembly::Floor && plies != 1;
}

SelectedMembrane SelectMembrane(const Framing& framing, const WFireDesign& choices) {
  SelectedMembrane best{choices, {}};
  if (choices.membrane == FireMembrane::None) return {choices, 0.0f};
  ForEachMembrane(framing, choices, [&](const WFireDesign& tried) {
    const std::optional<float> minutes = GetRating(framing, tried);
    if (minutes && (!best.minutes || *minutes > *best.minutes)) best = {tried, minutes};
    return !best.minutes || *best.minutes < choices.requiredMinutes;
  });
  return best;
}

std::string DescribeMembrane(const WFireDesign& membrane, bool shortForm) {
  constexpr std::array<const char*, 8> metric{" 12.7 mm", " 15.9 mm", " 13 mm", " 16 mm",
                                              " 19 mm",   " 19 mm",   " 23 mm", " 26 mm"};
  constexpr std::array<const char*, 8> imperial{" 1/2 in", " 5/8 in", " 1/2 in", " 5/8 in",
                                                " 3/4 in", " 3/4 in", " 7/8 in", " 1 in"};
  constexpr std::array<const char*, 6> finishes{
      " with cement and sand finish",   " with lime and sand finish",      " with gypsum and sand finish",
      " with gypsum wood fibre finish", " with gypsum and perlite finish", " with gypsum and vermiculite finish"};
  constexpr std::array<const char*, 5> insulations{"", "", "; glass fibre insulation", "; cellulose fibre insulation",
                                                   "; rock or slag fibre insulation"};
  if (membrane.membrane == FireMembrane::None) return "";
  const bool plaster = IsPlaster(membrane);
  const auto& thicknesses = IsMetric() ? metric : imperial;
  const int thickness = Index(membrane.membraneThickness), finish = Index(membrane.plasterFinish),
            insulation = Index(membrane.insulation);
  std::string text, tail;
  if (!plaster && membrane.membranePlies > 0) text += membrane.membranePlies == 2 ? " 2-ply" : " 1-ply";
  text += thicknesses[thickness > 0 && thickness < std::ssize(thicknesses) ? thickness : 0];
  text += plaster ? " plaster" : " Type X gypsum board";
  if (plaster && membrane.lath != MembraneLath::Unknown)
    text += membrane.lath == MembraneLath::Gypsum ? " over gypsum lath" : " over metal lath";

  if (plaster && finish >= 0 && finish < std::ssize(finishes)) tail += finishes[finish];
  if (plaster && !shortForm && membrane.lath == MembraneLath::Gypsum) {
    if (membrane.wireMesh) tail += " and wire reinforcement";
    if (membrane.metalLathStrips) tail += " and metal lath over joints";
  }
  if (!plaster && !shortForm && membrane.channelSpacing != ResilientChannels::None) {
    const bool wide = membrane.channelSpacing == ResilientChannels::At600;
    tail += std::string(" with resilient metal channels spaced at ") + (IsMetric() ? wide ? "600 mm" : "400 mm"
                                                                        : wide     ? "24\""
                                                                                   : "16\"");
  }
  if (insulation > 0 && insulation < std::ssize(insulations)) tail += insulations[insulation];
  if (membrane.concreteTopping) tail += "; concrete topping";
  const bool hasComma = plaster && membrane.lath != MembraneLath::Unknown && !tail.empty();
  return text + (hasComma ? "," : "") + tail;
}

std::vector<MembraneThickness> GetMembraneThicknessChoices(const WFireDesign& membrane, FramedAssembly kind) {
  if (IsBoard(membrane) && kind == FramedAssembly::Wall && membrane.nonLoadBearingWall)
    return {MembraneThickness::ThinBoard};
  if (!IsBoard(membrane) && (!IsPlaster(membrane) || membrane.lath == MembraneLath::Unknown)) return {};
  return ListThicknesses(membrane);
}

float GetMembraneThickness(MembraneThickness code) {
  constexpr std::array<float, 8> thicknesses{12.7f, 15.9f, 13, 16, 19, 19, 23, 26};
  return Index(code) >= 0 && Index(code) < std::ssize(thicknesses) ? thicknesses[Index(code)] : 0;
}

void SetSideProtection(WFireDesign& design, FireSide side, BoardProtection kind) {
  design.sideProtection[static_cast<int>(side)] =
      kind >= BoardProtection::Mixed && kind <= BoardProtection::TwoThick ? kind : BoardProtection::None;
}
void SetProtection(WFireDesign& design, BoardProtection kind) {
  for (FireSide side : {FireSide::Bottom, FireSide::Top, FireSide::Right, FireSide::Left})
    SetSideProtection(design, side, kind);
}

BoardProtection GetCommonProtection(const WFireDesign& design) {
  const int sides = std::clamp(design.exposedSides, 0, 4);
  if (sides == 0) return BoardProtection::None;
  BoardProtection common = BoardProtection::Mixed;
  // If the user entered only how many sides are exposed, the first sides in the list count.
  const bool marked = std::ranges::count(design.exposed, true) == sides;
  for (int i = 0, found = 0; i < 4; ++i) {
    if (marked ? !design.exposed[i] : i >= sides) continue;
    if (found++ == 0)
      common = design.sideProtection[i];
    else if (design.sideProtection[i] != common)
      return BoardProtection::Mixed;
  }
  return common;
}

std::string GetProtectionText(BoardProtection kind) {
  constexpr std::array<const char*, 5> metric{"none", "12.7 mm Type X gypsum board", "15.9 mm Type X gypsum board",
                                              "2-ply 12.7 mm Type X gypsum board", "2-ply 15.9 mm Type X gypsum board"};
  constexpr std::array<const char*, 5> imperial{"none", "1/2\" Type X gypsum board", "5/8\" Type X gypsum board",
                                                "2-ply 1/2\" Type X gypsum board", "2-ply 5/8\" Type X gypsum board"};
  return Index(kind) >= 0 && Index(kind) < std::ssize(metric) ? (IsMetric() ? metric : imperial)[Index(kind)] : "";
}

std::string GetFireSideName(FireSide side) {
  constexpr std::array<const char*, 4> names{"bottom", "top", "right", "left"};
  return names[static_cast<int>(side)];
}

FireSide GetSideInSection(const WMember& member, FireSide inBuilding) {
  constexpr std::array turned{FireSide::Right, FireSide::Left, FireSide::Top, FireSide::Bottom};
  const bool onItsSide = member.beam && !member.IsSlab() && member.data.orientationAngle > 45.001f;
  return onItsSide ? turned[static_cast<size_t>(inBuilding)] : inBuilding;
}

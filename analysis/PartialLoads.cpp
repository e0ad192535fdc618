#include "analysis/PartialLoads.h"

#include <algorithm>
#include <utility>

#include "analysis/CombinationNames.h"

namespace {
bool IsPermanent(const AnalysisInput& input, const LOAD& load) {
  return load.loadType == LoadCode::Dead || (load.loadType == LoadCode::StorageOrSoil && input.options.AnalyzeForCSA());
}

// Cuts a load to the part between two places. Returns false if nothing is left.
bool Cut(LOAD& load, float from, float to) {
  const float start = load.start, end = load.end, w1 = load.startMagnitude, w2 = load.endMagnitude;
  if (load.distribution == LoadCode::Point || load.distribution == LoadCode::Moment)
    return start >= from && start <= to;
  load.start = std::max(start, from);
  load.end = std::min(end, to);
  if (load.end <= load.start) return false;
  const auto at = [&](float x) { return w1 + (w2 - w1) * (x - start) / (end - start); };
  if (load.distribution == LoadCode::Triangle || load.distribution == LoadCode::Trapezoid) {
    load.startMagnitude = at(load.start);
    load.endMagnitude = at(load.end);
    load.distribution = LoadCode::Trapezoid;
  }
  return true;
}

// Returns the names of the loads that remain without those of short duration, like "D+L+S".
std::string NameLastingLoads(const LoadsPresent& loads, bool canada) {
  using enum WMemberLoadType;
  const std::pair<WMemberLoadType, const char*> letters[] = {
      {Dead, "D"}, {Live, "L"}, {StorageLiveUS, canada ? "Ds" : "Ls"}, {RoofLive, canada ? "Ls" : "Lr"}, {Snow, "S"}};
  std::string name;
  for (const auto& [type, letter] : letters)
    if (loads.Has(type)) name += (name.empty() ? "" : "+") + std::string(letter);
  return name;
}

// Returns a combination of all loads, and others without the loads of short duration. Short loads can make a
// combination less severe: the wood is stronger under them, and wind may cause uplift that relieves the member of other
// loads. Stops when no load is left that may be on a part of the span.
std::vector<Combination> CombineByDuration(const AnalysisInput& input, LoadsPresent loads) {
  using enum WMemberLoadType;
  using Types = std::vector<WMemberLoadType>;
  const bool canada = input.options.AnalyzeForCSA();
  const auto combine = canada ? CSAAllLoadsCombo : AllLoadsCombo;
  const auto hasAny = [&](const Types& types) {
    return std::ranges::any_of(types, [&](WMemberLoadType type) { return loads.Has(type); });
  };
  std::vector<Combination> combinations{combine(input, loads)};
  for (const Types& shortest : {Types{Wind, Seismic, Impact}, canada ? Types() : Types{RoofLive}, Types{Snow}}) {
    if (!hasAny(shortest)) continue;
    for (const WMemberLoadType type : shortest) loads.present[static_cast<int>(type)] = false;
    if (!hasAny({Live, Snow, canada ? StorageLiveCanada : StorageLiveUS, RoofLive})) break;
    combinations.emplace_back(combine(input, loads)).name = NameLastingLoads(loads, canada);
  }
  if (canada) {  // adds combinations with 0.9 D, since dead load may help
    for (size_t i = 0, count = combinations.size(); i < count; ++i) {
      Combination light = combinations[i];
      light.factors[static_cast<int>(Dead)] = 0.9f;
      light.flags.deadPass09 = light.noDeflection = true;
      combinations.push_back(std::move(light));
    }
  }
  SeparateAlternatives(loads, combinations);
  return combinations;
}
}  // namespace

int SpanOf(const BEAM& beam, const LOAD& opening) {
  int span = 0;
  while (span + 1 < beam.spanCount && beam.locations[span + 1] <= opening.start) ++span;
  return span;
}

std::vector<LOAD> GetPartialLoads(const AnalysisInput& input, const LOAD& opening, LoadedSide side) {
  const BEAM& beam = input.beam;
  const int span = SpanOf(beam, opening);
  const float first = beam.locations[0], last = beam.locations[beam.spanCount];
  const bool pointlike = opening.distribution == LoadCode::RoundOpening && !input.options.edgesOfRoundHoles;
  const float half = pointlike ? 0 : opening.startMagnitude / 2;
  using Range = std::pair<float, float>;
  const Range ranges[] = {
      side == LoadedSide::Left ? Range{first, opening.start + half} : Range{opening.start - half, last},
      side == LoadedSide::Left ? Range{beam.locations[span + 1], last} : Range{first, beam.locations[span]}};

  std::vector<LOAD> loads;
  for (LOAD load : input.loads) {
    if (IsMark(load) || IsPermanent(input, load) || load.distribution == LoadCode::Axial) {
      loads.push_back(std::move(load));
      continue;
    }
    if (load.loadType == LoadCode::ConcentratedLive) continue;
    if (load.distribution == LoadCode::FullLine || load.distribution == LoadCode::FullArea) {
      load.distribution = load.distribution == LoadCode::FullLine ? LoadCode::PartialLine : LoadCode::PartialArea;
      load.start = first;
      load.end = last;
    }
    for (const auto& [from, to] : ranges) {
      LOAD part = load;
      if (Cut(part, from, to)) loads.push_back(std::move(part));
    }
  }
  return loads;
}

std::vector<Combination> PartialLoadCombos(const AnalysisInput& input, const LoadsPresent& loads, int span) {
  std::vector<Combination> combinations;
  for (Combination& together : CombineByDuration(input, loads)) {
    for (unsigned mask = 1; mask < 1u << loads.spanCount; ++mask) {
      if ((mask >> span & 1) == 0) continue;
      together.pattern = mask;
      together.patternText = FormatPattern('L', loads.spanCount, mask, false);
      combinations.push_back(together);
    }
  }
  return combinations;
}

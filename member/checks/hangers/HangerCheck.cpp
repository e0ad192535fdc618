#include "member/checks/hangers/HangerCheck.h"

#include <algorithm>
#include <cmath>

#include "common/errors/ErrorCodes.h"
#include "common/units/QuantityText.h"
#include "common/units/Units.h"
#include "member/checks/ijoist/ListedResistance.h"
#include "member/checks/shared/BearingCheck.h"
#include "member/checks/shared/CandidateAt.h"
#include "member/checks/shared/ConnectionFactors.h"
#include "member/checks/shared/Notches.h"
#include "member/checks/shared/SectionValues.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace {

constexpr int NoHangerText = 7600, ShortSeatText = 7610;
constexpr float SprucePineFir = 0.42f;  // specific gravity of the lightest wood that is usual for flanges and headers

// Nominal resistance of a hanger's steel, divided by its listed capacity. In the US the listed capacities are for
// allowable loads. Factored loads need the nominal resistance instead, TQR 11.3.1.
constexpr float NominalOfSteel = 1.5f;

// Returns the downward load that the hanger carries. Short load duration increases it only in the US.
float DownloadCapacity(const DesignRun& run, const Hanger& hanger, float duration) {
  if (IsCanada()) return hanger.download * std::min(1.0f, duration);
  const bool factored = run.gravity.IsLRFD();
  const float capacity = hanger.download * duration * (factored ? NominalOfAllowableConnection : 1);
  const float largest = hanger.largestDownload * (factored ? NominalOfSteel : 1);
  return largest > 0 ? std::min(capacity, largest) : capacity;
}
float UpliftCapacity(const DesignRun& run, const Hanger& hanger, float duration) {
  if (IsUSA() && run.gravity.IsLRFD()) return hanger.uplift / 1.6f * NominalOfAllowableConnection * duration;
  return hanger.uplift * std::min(1.0f, duration / (IsCanada() ? 1.15f : 1.6f));
}

struct Demand {
  float ratio = 0, force = 0, capacity = 0, duration = 1;
  int entry = -1;

  void Raise(float newForce, float newCapacity, float newDuration, int newEntry) {
    const float newRatio = newForce <= 0 ? 0 : newCapacity > 0 ? newForce / newCapacity : NoResistance;
    if (entry < 0 || newRatio > ratio) *this = {newRatio, newForce, newCapacity, newDuration, newEntry};
  }
};

struct HangerDemands {
  Demand down, up;
  float seat = 0;  // ratio of the needed bearing length to that of the hanger

  HangerDemands(const DesignRun& run, const Candidate& candidate, int support, const Hanger& hanger, float neededLength)
      : seat(hanger.bearingLength > 0 ? neededLength / hanger.bearingLength : NoResistance) {
    for (int entry = 1; entry < run.analysis->combinationCount; ++entry) {
      if (run.Combination(entry).isFire) continue;
      const float reaction = run.curves[entry].reactions[support].Total(candidate.weight);
      const float duration = LimitConnectionDuration(
          run, GetListedFactor(run, candidate, entry, LoadEffect::Reaction, support).duration.factor);
      if (reaction >= 0)
        down.Raise(reaction, DownloadCapacity(run, hanger, duration), duration, entry);
      else
        up.Raise(-reaction, UpliftCapacity(run, hanger, duration), duration, entry);
    }
  }
  float DownRatio() const { return seat > 1.00001f ? std::max(down.ratio, seat) : down.ratio; }
  bool Pass(const DesignRun& run) const { return !run.Exceeds(DownRatio()) && !run.Exceeds(up.ratio); }
};

// Returns the chosen hanger with its nails. If no nails were chosen, returns all hangers of the chosen
// model; if no model was chosen, all that fit.
std::vector<Hanger> NarrowToChoice(const HangerSelection& fitting, const WHangerChoice& choice) {
  if (const Hanger* chosen = fitting.FindCandidate(choice.model, choice.fasteners); chosen && !choice.fasteners.empty())
    return {*chosen};
  std::vector<Hanger> hangers = fitting;
  if (const Hanger* model = fitting.FindCandidate(choice.model))
    std::erase_if(hangers, [&](const Hanger& each) { return each.GetName() != model->GetName(); });
  return hangers;
}

}  // namespace

float GetNailedGravity(MaterialType type, const DBSpecies* species, const DBGrade* grade) {
  // Databases don't say which wood the flanges of I-joists are.
  if (!species || type == MaterialType::IJoist) return SprucePineFir;
  const bool byGrade = (type == MaterialType::Glulam || type == MaterialType::MSR) && grade && grade->SGTop > 0;
  if (!byGrade) return species->G;
  // Most nails go into the sides of the member, so a lower specific gravity at the sides counts.
  return grade->SGSide > 0 ? std::min(grade->SGTop, grade->SGSide) : grade->SGTop;
}

HangerSelection FindFittingHangers(const DesignedMember& member, const Candidate& candidate, int support,
                                   const HangerCatalogue& catalogue) {
  const DesignBearing& bearing = member.supports[support].bearing;
  HangerRequest request;
  request.material = candidate.material.materialType;
  request.width = candidate.section.b;
  request.depth = CandidateAt(member, candidate, member.supports[support].location)->section.d;
  request.headerDepth = bearing.headerDepth;
  request.headerWidth = bearing.headerWidth;
  if (LiesOnItsSide(member.service)) std::swap(request.width, request.depth);
  request.depth -= member.supports[support].NotchDepth();
  const float own =
      candidate.Is(MaterialType::IJoist) ? 0 : GetNailedGravity(request.material, &candidate.species, &candidate.grade);
  const float header = bearing.headerGravity;
  request.gravity = own > 0 && header > 0 ? std::min(own, header) : std::max(own, header);
  request.serviceFactor = GetConnectionServiceFactor(member.service);
  request.style = bearing.hangerChoice.style;
  request.ledger = bearing.hangerChoice.ledger;
  request.nailer = bearing.hangerChoice.nailer;
  request.iJoistHeader = bearing.headerIsIJoist;
  request.slopeAngle = member.slopeAngle;
  return HangerSelection(catalogue.Find(request));
}

bool SelectEndHangers(const DesignRun& run, const Candidate& candidate, const HangerCatalogue& catalogue,
                      MemberDesignData& results) {
  bool passed = true;
  const int first = GetFirstSupportNumber(run.member);
  results.bearing.supports.resize(run.member.supports.size());
  for (int i = 0; i < std::ssize(run.member.supports); ++i) {
    const DesignBearing& bearing = run.member.supports[i].bearing;
    if (bearing.type != SupportType::TableHanger) continue;
    BearingResults::Support& result = results.bearing.supports[i];
    const std::vector<Hanger> hangers =
        NarrowToChoice(FindFittingHangers(run.member, candidate, i, catalogue), bearing.hangerChoice);
    result.lacksHanger = hangers.empty();
    if (result.lacksHanger) {
      result.hanger.clear();
      results.AddMessage(ErrorCode::NoHangerFits, Format(LoadText(NoHangerText), i + first));
      continue;
    }
    const float neededLength = result.requiredLength;
    const auto fitting = std::ranges::find_if(
        hangers, [&](const Hanger& each) { return HangerDemands(run, candidate, i, each, neededLength).Pass(run); });
    const Hanger& hanger = fitting == hangers.end() ? hangers.back() : *fitting;
    const HangerDemands demands(run, candidate, i, hanger, neededLength);
    result.hanger = hanger.GetName();
    result.hangerNails = hanger.DescribeNails();
    // The hanger determines the bearing length, even if the member needs more.
    result.length = result.requiredLength = hanger.bearingLength;
    result.ratio = demands.DownRatio();
    result.reaction = demands.down.force;
    result.capacity = result.hangerCapacity = demands.down.capacity;
    if (result.ratio > demands.down.ratio)
      result.capacity = result.reaction / result.ratio;  // resistance of the member on the short seat of the hanger
    result.durationFactor = demands.down.duration;
    result.entry = demands.down.entry;
    result.upliftRatio = demands.up.ratio;
    result.upliftCapacity = demands.up.capacity;
    result.upliftDurationFactor = demands.up.duration;
    result.upliftEntry = demands.up.entry;
    if (run.Exceeds(demands.DownRatio())) results.bearing.passed = passed = false;
    if (run.Exceeds(demands.seat) && !run.searching) {
      const NumberStyle style{.length = 1, .precision = IsMetric() ? 0 : 2, .label = true};
      results.AddMessage(ErrorCode::Unspecified,
                         Format(LoadText(ShortSeatText), i + first, FormatLength(hanger.bearingLength, style),
                                FormatLength(neededLength, style)));
    }
    if (run.Exceeds(demands.up.ratio)) results.bearing.upliftPassed = passed = false;
  }
  return passed;
}

// Finds how the weight of a level lies along its faces.
#include <algorithm>
#include <cmath>
#include <iterator>
#include <optional>

#include "building/generation/gravity/GravityLoads.h"
#include "common/loads/WeightDirections.h"
#include "common/units/Tolerances.h"

namespace {
void AddSeenFromEnd(const WLoad& load, WLineOrientation orientation, float constant, WLoadArray& seen) {
  WLoad& point = *seen.AddCopy(load);
  const float total = load.GetTotal(), width = load.GetTributaryWidth();
  const bool spread = load.GetDistribution() == WDistribution::Area && width > 0;
  point.SetDistribution(spread ? WDistribution::Line : WDistribution::Point);
  point.GetLine().Set(orientation, constant, load.GetConstant(), load.GetConstant() + (spread ? width : 0));
  point.SetMagnitudes(spread ? total / width : total);
}
}  // namespace

void MakeWeightProfile(const WStructure& structure, int level, std::array<RunLoads::Face, 4>& faces) {
  const auto& storeyFaces = structure.GetStorey(level).faces;
  for (const WFaceIndex face : {WFaceIndex::South, WFaceIndex::West}) {
    const auto index = static_cast<size_t>(face);
    const WLineOrientation along =
        face == WFaceIndex::South ? WLineOrientation::ConstantY : WLineOrientation::ConstantX;
    const float constant = storeyFaces[index].GetConstant();
    WLoadArray seen;
    for (const WLoad* load : structure.loads) {
      if (load->GetLoadType() != WLoadType::BuildingMass || load->GetLevel() != level) continue;
      if (load->GetLineOrientation() == along)
        seen.AddCopy(*load)->SetConstant(constant);
      else if (CountsBothWays(*load))
        AddSeenFromEnd(*load, along, constant, seen);
    }
    seen.ConvertAreaToLineAll();
    WLoadArray& profile = faces[index].all;
    profile = seen.MergeOverlappingLoads();
    int number = 0;
    for (WLoad* load : profile) {
      load->SetSourceKind(WLoadSource::StoreyWeightProfile);
      load->SetFace(face);
      load->SetName((face == WFaceIndex::South ? "N<->S " : "W<->E ") + std::to_string(++number));
    }
  }
}

void AddSeismicLoads(WStructure& structure, const WLoadArray& profile, float share) {
  for (const WLoad* weight : profile) {
    WLoad& load = *structure.loads.Add(std::make_unique<WLoad>(*weight, WLoadOrigin::Generated));
    load.SetLoadType(WLoadType::Seismic);
    load.SetMemberLoadType(WMemberLoadType::Seismic);
    load.SetForceGroup(WForceGroup::Seismic);
    load.SetExtentKind(WExtentKind::BuildingFace);
    load.SetSourceKind(WLoadSource::None);
    load.SetBlockIndex(-1);
    load.Scale(share);
  }
}

namespace {
// Returns the seismic loads divided by the weight, or nothing if the loads aren't distributed like the weight.
std::optional<float> FindShare(const std::vector<const WLoad*>& loads, const WLoadArray& profile) {
  float total = 0;
  for (const WLoad* load : loads) total += load->GetTotal();
  const float share = total / profile.GetTotal();
  constexpr float rounding = 1e-3f;
  const bool same = std::ranges::equal(loads, profile, [&](const WLoad* load, const WLoad* weight) {
    return AreEqual(load->GetStart(), weight->GetStart()) && AreEqual(load->GetEnd(), weight->GetEnd()) &&
           RelativeEqual(load->GetTotal(), share * weight->GetTotal(), rounding);
  });
  return same && total > 0 ? std::optional(share) : std::nullopt;
}
}  // namespace

void SpreadSeismicLoadsAnew(const WStructure& before, WStructure& structure) {
  for (int level = 1; level <= std::min(before.GetLevelCount(), structure.GetLevelCount()); ++level) {
    std::array<RunLoads::Face, 4> former, present;
    MakeWeightProfile(before, level, former);
    MakeWeightProfile(structure, level, present);
    for (const WFaceIndex face : {WFaceIndex::South, WFaceIndex::West}) {
      const auto isGenerated = [&](const WLoad& load) {
        return load.GetLoadType() == WLoadType::Seismic && load.GetOrigin() == WLoadOrigin::Generated &&
               load.GetLevel() == level && load.GetFace() == face;
      };
      std::vector<const WLoad*> loads;
      std::ranges::copy_if(before.loads, std::back_inserter(loads),
                           [&](const WLoad* load) { return isGenerated(*load); });
      const std::optional<float> share = FindShare(loads, former[static_cast<size_t>(face)].all);
      if (!share) continue;
      for (int i = structure.loads.GetSize() - 1; i >= 0; --i)
        if (isGenerated(*structure.loads.GetAt(i))) structure.loads.DeleteAt(i);
      AddSeismicLoads(structure, present[static_cast<size_t>(face)].all, *share);
    }
  }
}

namespace {
// Returns the sum of the loads of one type on a level that act along x. Loads along y are left
// out: they are the same weights once more.
template <class Counts>
float GetTotalAlongX(const WStructure& structure, int level, WLoadType type, Counts counts) {
  float sum = 0;
  for (const WLoad* load : structure.loads) {
    if (load->GetLoadType() != type || load->GetLevel() != level || !counts(*load)) continue;
    if (load->GetLineOrientation() == WLineOrientation::ConstantY || CountsBothWays(*load)) sum += load->GetTotal();
  }
  return sum;
}
}  // namespace

float GetWeight(const WStructure& structure, int level) {
  return GetTotalAlongX(structure, level, WLoadType::BuildingMass, [](const WLoad&) { return true; });
}

float GetWeightFrom(const WStructure& structure, int level, WLoadSource source) {
  return GetTotalAlongX(structure, level, WLoadType::BuildingMass, [&](const WLoad& load) {
    return (load.GetOrigin() == WLoadOrigin::Entered ? WLoadSource::None : load.GetSourceKind()) == source;
  });
}

float GetLiveWeight(const WStructure& structure, int level) {
  return GetTotalAlongX(structure, level, WLoadType::Live, [](const WLoad&) { return true; });
}

// How the weight of a level lies along its faces.
#include <cmath>

#include "building/generation/gravity/GravityLoads.h"

namespace {
// Surfaces have loads on the edges of the other direction too: only their walls, and what a user entered, are seen from
// the end.
bool CountsFromEnd(const WLoad& load) {
  switch (load.GetSourceKind()) {
    case WLoadSource::WallSelfWeight:
    case WLoadSource::WallAbove:
    case WLoadSource::GableEnd: return true;
    default: return load.GetOrigin() == WLoadOrigin::Entered;
  }
}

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
      else if (CountsFromEnd(*load))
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

namespace {
// Of a kind of load on a level, those that the weight along x is made of.
template <class Counts>
float GetTotalAlongX(const WStructure& structure, int level, WLoadType type, Counts counts) {
  float sum = 0;
  for (const WLoad* load : structure.loads) {
    if (load->GetLoadType() != type || load->GetLevel() != level || !counts(*load)) continue;
    if (load->GetLineOrientation() == WLineOrientation::ConstantY || CountsFromEnd(*load)) sum += load->GetTotal();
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

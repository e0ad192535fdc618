#include "member/model/PanelLayers.h"
#include "member/model/wmember/WMember.h"

namespace {

const DBSection* SectionOf(const WMember& member, const DBSection* given) {
  return given ? given : member.GetSection();
}

}  // namespace

bool RunsAsOuterLayer(int layer, const DBSection& section) {
  const int last = section.cltLayers - 1;
  const int outer = section.cltDoubleOuter ? 1 : 0;
  if (layer <= outer || layer >= last - outer) return true;
  const bool upperHalf = 2 * layer >= section.cltLayers;
  return (upperHalf ? last - outer - layer : layer - outer) % 2 == 0;
}

bool IsCentreLayer(int layer, const DBSection& section) {
  if (section.cltLayers <= 2) return false;
  const int middle = section.cltLayers / 2;
  return layer == middle || (section.cltLayers % 2 == 0 && layer == middle - 1);
}

float GetPanelLayerThickness(int layer, const DBSection& section) {
  if (section.cltCentreT > 0 && IsCentreLayer(layer, section)) return section.cltCentreT;
  return RunsAsOuterLayer(layer, section) ? section.cltLongitudinalT : section.cltTransverseT;
}

bool WMember::IsLayerLongitudinal(int layer, const DBSection* given) const {
  const DBSection* section = SectionOf(*this, given);
  if (!section || section->cltLayers == 0) return false;
  return RunsAsOuterLayer(layer, *section) == (data.outerLayerOrientation == PanelOrientation::AlongSpan);
}

int WMember::CountLongitudinalLayers(const DBSection* given) const {
  const DBSection* section = SectionOf(*this, given);
  int count = 0;
  for (int i = 0; section && i < section->cltLayers; ++i) count += IsLayerLongitudinal(i, section);
  return count;
}

float WMember::GetLayerThickness(int layer, const DBSection* given) const {
  const DBSection* section = SectionOf(*this, given);
  return IsCLT() && section ? GetPanelLayerThickness(layer, *section) : 0;
}

float WMember::GetTotalLayerThickness(const DBSection* given) const {
  const DBSection* section = SectionOf(*this, given);
  float total = 0;
  for (int i = 0; section && i < section->cltLayers; ++i) total += GetLayerThickness(i, section);
  return total;
}

float WMember::GetLayerValue(const DBSection* section, bool fromArea) const {
  if (!IsCLT() || !section) return 0;
  if (fromArea) return section->cltEffectiveArea / (IsSlab() ? section->b : section->d);
  float total = 0;
  for (int i = 0; i < section->cltLayers; ++i)
    if (IsLayerLongitudinal(i, section)) total += GetLayerThickness(i, section);
  return total;
}

bool WMember::IsCentreLayer(int layer, const DBSection* given) const {
  const DBSection* section = SectionOf(*this, given);
  return section && ::IsCentreLayer(layer, *section);
}

bool WMember::IsCentreLayerLongitudinal(const DBSection* given) const {
  const DBSection* section = SectionOf(*this, given);
  return section && IsLayerLongitudinal(section->cltLayers / 2, section);
}

int WMember::GetLayerParity(const DBSection* given) const {
  const DBSection* section = SectionOf(*this, given);
  if (!section || section->cltLayers <= 2) return 0;
  return section->cltLayers % 2 == 1 ? 1 : 2;
}

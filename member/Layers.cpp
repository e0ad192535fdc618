// Layers of a cross-laminated panel. Every second layer runs across the first; the outer two of each face may run alike.
#include "member/WMember.h"

namespace {

const DBSection* SectionOf(const WMember& member, const DBSection* given) { return given ? given : member.GetSection(); }

// Whether a layer runs as the outermost ones do.
bool RunsAsOuter(int layer, const DBSection& section) {
  const int last = section.cltLayers - 1;
  const int outer = section.cltDoubleOuter ? 1 : 0;
  if (layer <= outer || layer >= last - outer) return true;
  const bool upperHalf = 2 * layer >= section.cltLayers;
  return (upperHalf ? last - outer - layer : layer - outer) % 2 == 0;
}

}  // namespace

bool WMember::IsLayerLongitudinal(int layer, const DBSection* given) const {
  const DBSection* section = SectionOf(*this, given);
  if (!section || section->cltLayers == 0) return false;
  return RunsAsOuter(layer, *section) == (data.outerLayerOrientation == PanelOrientation::AlongSpan);
}

int WMember::CountLongitudinalLayers(const DBSection* given) const {
  const DBSection* section = SectionOf(*this, given);
  int count = 0;
  for (int i = 0; section && i < section->cltLayers; ++i) count += IsLayerLongitudinal(i, section);
  return count;
}

float WMember::GetLayerThickness(int layer, const DBSection* given) const {
  const DBSection* section = SectionOf(*this, given);
  if (!IsCLT() || !section) return 0;
  if (section->cltCentreT > 0 && IsCentreLayer(layer, section)) return section->cltCentreT;
  return RunsAsOuter(layer, *section) ? section->cltLongitudinalT : section->cltTransverseT;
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
  if (!section || section->cltLayers <= 2) return false;
  const int middle = section->cltLayers / 2;
  return layer == middle || (section->cltLayers % 2 == 0 && layer == middle - 1);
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

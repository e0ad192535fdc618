#include "member/checks/shared/PanelSection.h"

#include <algorithm>
#include <cmath>

#include "common/edition/CustomerOptions.h"
#include "common/units/Units.h"
#include "member/checks/shared/SectionValues.h"
#include "member/model/PanelLayers.h"

namespace {

constexpr float Nothing = 0.00001f;

float RollingShare(const Candidate& candidate) {
  const bool given = candidate.material.productCode == ProductCode::CLT28 && candidate.grade.rollingShearRatio > 0.001f;
  return given ? 1 / candidate.grade.rollingShearRatio : 0.1f;
}

float ResistanceFactor() {
  return IsCanada() ? 0.9f : 1;
}

// Sets the values of a panel on edge. It counts as a rectangle: of the layers parallel to the span
// for bending, and of all layers for shear.
void SetEdgewiseValues(const ServiceConditions& service, const PanelSection& panel, DBSection& section) {
  section.S = section.cltEffectiveArea * section.d / 6;
  section.I = section.S * section.d / 2;
  section.EI = section.I * panel.ModulusAlongSpan();
  section.Mr = ResistanceFactor() * panel.BendingStrength() * section.S;
  section.cltGA = 0;
  if (const float Fv = GetEdgewiseShearStrength(section, service.outerLayers); Fv > 0)
    section.Vr = ResistanceFactor() * Fv * 2 / 3 * std::min(section.b, panel.Thickness()) * section.d;
}

// Sets the values of a panel that bends perpendicular to its layers: O86 8.4.3, 8.4.4.
void SetFlatwiseValues(const PanelSection& panel, DBSection& section) {
  const PanelSection::Bending bending = panel.ComputeBending(false);
  const float thickness = std::max(0.0f, panel.Thickness() - panel.OuterThickness());
  section.EI = bending.EI;
  section.I = bending.I;
  section.S = bending.S;
  section.Mr = ResistanceFactor() * panel.BendingStrength() * panel.LayupFactor() * bending.S;
  section.Vr = ResistanceFactor() * panel.ShearStrength() * 2 / 3 * panel.Width() * thickness;
  section.cltGA = panel.ComputeShearStiffness();
}

// Sets the values that the maker lists. For panels, the listed values are for a width of
// one metre in Canada and one foot in the US.
void TakeListedValues(const ServiceConditions& service, const DBSection& listed, DBSection& section) {
  const bool across = service.outerLayers == PanelOrientation::AcrossSpan;
  const float strips = service.IsPanel() ? section.b / (IsMetricBasis() ? 1000.0f : 12.0f) : 1;
  section.Mr = strips * (across ? listed.cltTransverseMr : listed.Mr);
  section.Vr = strips * (across ? listed.cltTransverseVr : listed.Vr);
  if (IsUSA() && service.usage == Usage::WallPanel) return;  // the stiffness for buckling follows from the layers
  section.EI = strips * (across ? listed.cltTransverseEI : listed.EI);
  if (const float GA = across ? listed.cltTransverseGA : listed.cltGA; GA > 0) section.cltGA = strips * GA;
}

}  // namespace

PanelSection::PanelSection(const Candidate& candidate, const ServiceConditions& service)
    : grade_(candidate.grade),
      major_(service.outerLayers != PanelOrientation::AcrossSpan),
      doubleOuter_(candidate.section.cltDoubleOuter),
      width_(service.IsPanel() ? candidate.section.b : candidate.section.d),
      rollingShare_(RollingShare(candidate)) {
  for (int i = 0; i < candidate.section.cltLayers; ++i)
    layers_.push_back({GetPanelLayerThickness(i, candidate.section), RunsAsOuterLayer(i, candidate.section) == major_});
}

float PanelSection::Thickness() const {
  float total = 0;
  for (const PanelLayer& layer : layers_) total += layer.thickness;
  return total;
}

float PanelSection::ThicknessAlongSpan() const {
  float total = 0;
  for (const PanelLayer& layer : layers_) total += layer.alongSpan ? layer.thickness : 0;
  return total;
}

float PanelSection::OuterThickness() const {
  if (major_ || layers_.empty()) return 0;
  return (doubleOuter_ ? 4 : 2) * layers_.front().thickness;
}

void PanelSection::CutTo(float from, float to, float least) {
  float top = 0;
  for (PanelLayer& layer : layers_) {
    const float bottom = top + layer.thickness;
    layer.thickness = std::max(0.0f, std::min(bottom, to) - std::max(top, from));
    top = bottom;
  }
  const auto carries = [&](const PanelLayer& layer) {
    return layer.alongSpan && layer.thickness > std::max(least, Nothing);
  };
  top_ = from;
  while (!layers_.empty() && !carries(layers_.front())) {
    top_ += layers_.front().thickness;
    layers_.erase(layers_.begin());
  }
  while (!layers_.empty() && !carries(layers_.back())) layers_.pop_back();
}

PanelSection PanelSection::WithoutOuterLayer(bool atTop, bool atBottom) const {
  PanelSection inner = *this;
  if (layers_.empty()) return inner;
  if (atTop) inner.layers_.front().thickness = 0;
  if (atBottom) inner.layers_.back().thickness = 0;
  inner.CutTo(0, inner.Thickness(), 0);
  return inner;
}

// Returns the effective values for bending, (EI)eff and Seff of O86 8.4.3.
PanelSection::Bending PanelSection::ComputeBending(bool residual) const {
  Bending bending;
  float top = 0, sum = 0, moment = 0;
  for (const PanelLayer& layer : layers_) {
    if (layer.alongSpan) {
      sum += layer.thickness;
      moment += layer.thickness * (top + layer.thickness / 2);
    }
    top += layer.thickness;
  }
  if (sum <= Nothing) return bending;
  bending.neutralAxis = moment / sum;

  const size_t skipped = major_ ? 0 : doubleOuter_ ? 2 : 1;
  float counted = 0;
  top = 0;
  for (size_t i = 0; i < layers_.size(); ++i) {
    const PanelLayer& layer = layers_[i];
    const float h = layer.thickness, distance = bending.neutralAxis - (top + h / 2);
    top += h;
    if (!residual && (i < skipped || i + skipped >= layers_.size())) continue;
    counted += h;
    const float inertia = width_ * h * (h * h / 12 + distance * distance);
    if (layer.alongSpan) bending.I += inertia;
    if (layer.alongSpan)
      bending.EI += Modulus(layer) * inertia;
    else if (!residual)
      bending.EI += Modulus(layer) / 30 * inertia;
  }
  const float toEdge = residual ? std::max(bending.neutralAxis, top - bending.neutralAxis) : counted / 2;
  const float E = ModulusAlongSpan();
  if (toEdge > Nothing && E > 0) bending.S = (residual ? bending.I : bending.EI / E) / toEdge;
  return bending;
}

float PanelSection::ShearModulus(const PanelLayer& layer) const {
  return Modulus(layer) / 16 * (layer.alongSpan ? 1 : rollingShare_);
}

// Returns (GA)eff of O86 8.4.3 by the shear analogy. Two outer layers in the same direction act as one.
float PanelSection::ComputeShearStiffness() const {
  std::vector<PanelLayer> layers;
  std::ranges::copy_if(layers_, std::back_inserter(layers),
                       [](const PanelLayer& layer) { return layer.thickness > 0.001f; });
  const auto join = [&](size_t into, size_t from) {
    layers[into].thickness += layers[from].thickness;
    layers.erase(layers.begin() + static_cast<std::ptrdiff_t>(from));
  };
  if (layers.size() > 1 && layers[0].alongSpan == layers[1].alongSpan) join(0, 1);
  if (layers.size() > 2 && layers.end()[-1].alongSpan == layers.end()[-2].alongSpan)
    join(layers.size() - 2, layers.size() - 1);
  if (layers.empty()) return 0;
  if (layers.size() == 1) return ShearModulus(layers[0]) * layers[0].thickness * width_;
  float flexibility = 0, arm = 0;
  for (size_t i = 0; i < layers.size(); ++i) {
    const float part = i == 0 || i + 1 == layers.size() ? 0.5f : 1;
    flexibility += part * layers[i].thickness / (ShearModulus(layers[i]) * width_);
    arm += part * layers[i].thickness;
  }
  return flexibility > 0 ? arm * arm / flexibility : 0;
}

float GetEdgewiseShearStrength(const DBSection& section, PanelOrientation outerLayers) {
  return outerLayers == PanelOrientation::AcrossSpan ? section.cltFvTransverse : section.cltFvLongitudinal;
}

void ComputeCLTSectionValues(const ServiceConditions& service, Candidate& candidate) {
  if (!candidate.Is(MaterialType::CLT)) return;
  DBSection& section = candidate.section;
  const DBSection listed = section;
  if (service.IsPanel()) section.b = StripWidth();
  const PanelSection panel(candidate, service);
  section.cltEffectiveArea = panel.ThicknessAlongSpan() * panel.Width();
  if (IsPanelOnEdge(service, candidate)) return SetEdgewiseValues(service, panel, section);
  SetFlatwiseValues(panel, section);
  if (GetEdition().listedPanelValues) TakeListedValues(service, listed, section);
}

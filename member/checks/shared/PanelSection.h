#pragma once
// Cross-laminated timber by its layers: those along the span carry bending, the others shear across their fibres.
#include "member/checks/DesignRun.h"

struct PanelLayer {
  float thickness = 0;
  bool alongSpan = true;
};

class PanelSection {
 public:
  PanelSection(const Candidate& candidate, const ServiceConditions& service);

  const std::vector<PanelLayer>& Layers() const { return layers_; }
  float Width() const { return width_; }
  float Thickness() const;
  float ThicknessAlongSpan() const;
  // What stands between two depths from the top. Outer pieces that carry nothing along the span are left out: layers
  // across it, and of the others what is thinner than `least`.
  void CutTo(float from, float to, float least);
  float Top() const { return top_; }  // what was left out above
  // The same panel without its outermost layer along the span, at the faces that are named.
  PanelSection WithoutOuterLayer(bool atTop, bool atBottom) const;

  struct Bending {
    float EI = 0, I = 0, S = 0;
    float neutralAxis = 0;  // from the top
  };
  Bending ComputeBending(bool residual) const;
  float ComputeShearStiffness() const;

  float BendingStrength() const { return major_ ? grade_.Fb : grade_.Fb90; }
  float ShearStrength() const { return major_ ? grade_.Fs0 : grade_.Fs90; }
  float ModulusAlongSpan() const { return major_ ? grade_.E : grade_.ET; }
  float LayupFactor() const { return major_ ? 0.85f : 1; }  // on the bending strength
  float OuterThickness() const;                             // that does not count in shear across the outer layers
  float Modulus(const PanelLayer& layer) const { return layer.alongSpan == major_ ? grade_.E : grade_.ET; }
  float ShearModulus(const PanelLayer& layer) const;

 private:
  const DBGrade& grade_;
  const bool major_;  // the outer layers run along the span
  const bool doubleOuter_;
  const float width_, rollingShare_;
  std::vector<PanelLayer> layers_;
  float top_ = 0;
};

// Fv in the plane of the layers, on the whole thickness; 0 where the catalogue has none.
float GetEdgewiseShearStrength(const DBSection& section, PanelOrientation outerLayers);

// Stiffness and resistances in the direction in which the member spans: of the strip of a panel, of a column, or of a
// beam on edge.
void ComputeCLTSectionValues(const ServiceConditions& service, Candidate& candidate);

#pragma once
// Cross-laminated timber by its layers: layers parallel to the span carry bending, the others rolling shear.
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
  // Keeps only the part of the panel between two depths, measured from its top. Also removes outer layers that don't
  // carry bending: those across the span, and those thinner than `least`.
  void CutTo(float from, float to, float least);
  float Top() const { return top_; }  // depth of what was removed at the top
  // Returns the panel without its outermost layer parallel to the span, at the top, the bottom or both.
  PanelSection WithoutOuterLayer(bool atTop, bool atBottom) const;

  struct Bending {
    float EI = 0, I = 0, S = 0;
    float neutralAxis = 0;  // distance from the top of the panel
  };
  Bending ComputeBending(bool residual) const;
  float ComputeShearStiffness() const;

  float BendingStrength() const { return major_ ? grade_.Fb : grade_.Fb90; }
  float ShearStrength() const { return major_ ? grade_.Fs0 : grade_.Fs90; }
  float ModulusAlongSpan() const { return major_ ? grade_.E : grade_.ET; }
  float LayupFactor() const { return major_ ? 0.85f : 1; }  // factor on the bending strength
  float OuterThickness() const;  // thickness of outer layers that don't count for shear, as they run across the span
  float Modulus(const PanelLayer& layer) const { return layer.alongSpan == major_ ? grade_.E : grade_.ET; }
  float ShearModulus(const PanelLayer& layer) const;

 private:
  const DBGrade& grade_;
  const bool major_;  // the outer layers run parallel to the span
  const bool doubleOuter_;
  const float width_, rollingShare_;
  std::vector<PanelLayer> layers_;
  float top_ = 0;
};

// Returns the in-plane shear strength Fv for the whole thickness; 0 if the catalogue has none.
float GetEdgewiseShearStrength(const DBSection& section, PanelOrientation outerLayers);

// Sets the stiffness and the resistances of cross-laminated timber in the direction of the span: for a strip
// of a panel, a column, or a beam on edge.
void ComputeCLTSectionValues(const ServiceConditions& service, Candidate& candidate);

#pragma once
// The results that one pass over a table or a block of calculations reports: those of the whole section, or those of
// what a fire leaves of it.
#include <vector>

#include "member/results/MemberDesignData.h"
#include "memberapp/report/ReportInput.h"
#include "memberapp/report/ReportText.h"

struct CheckedSection {
  const ReportInput& input;
  const MemberDesignData& data;
  bool fire = false;

  bool HasShear() const { return std::max(data.shear.ratio, data.shear.ratioWeak) > NotChecked; }
  bool HasMoment(int sign) const { return data.bending.sign[sign].ratio > NotChecked; }
  bool HasAxialForce() const { return data.axial.ratio > NotChecked; }
  bool HasCompression() const { return HasAxialForce() && data.axial.force < 0; }
  bool HasCombined() const { return GetCombinedRatio() > NotChecked; }
  bool HasDeflection() const { return !fire && data.deflection.ratio > NotChecked; }
  bool HasInvalidNotch() const { return !data.notch.accepted; }
  float GetCombinedRatio() const { return std::max(data.combined.ratio, data.combined.ratioEccentric); }
  float GetMoment(int sign) const;  // its size, own weight included

  // Too slender to have a resistance.
  bool IsTooSlenderToBend(int sign) const;
  bool IsTooSlenderColumn() const;
  bool IsTooSlenderCombined() const;

  bool IsBiaxial() const;    // turned about its own axis; of products only the listed resistance counts
  bool IsOnItsSide() const;  // turned so far that only the weak axis works
  bool IsWeakAxisColumn() const { return data.reference.loadedAxis == 1; }
  std::vector<int> GetAxes() const;      // about which it bends
  float GetShareOfAxis(int axis) const;  // of the load on a turned member; axis 0 is the strong one

  bool IsCambered() const;                 // only live deflection is limited
  bool HasSeparateCantileverRows() const;  // of deflection
  bool IsCantileverWorst() const { return data.deflection.cantilever.ratio > data.deflection.interior.ratio; }
  // Cross-laminated timber: bending flatwise, as the strip of a slab or as a column; or a beam on edge.
  bool IsPanel() const { return IsPanelStrip() || IsPanelColumn(); }
  bool IsPanelStrip() const { return input.Is(MaterialType::CLT) && input.member.IsSlab(); }
  bool IsPanelColumn() const { return input.Is(MaterialType::CLT) && input.GetUsage() == Usage::Column; }
  bool IsPanelOnEdge() const { return input.Is(MaterialType::CLT) && !IsPanel(); }
  bool IsByHandbook() const;            // Canadian CLT before it entered O86
  bool SpansAcrossOuterLayers() const;  // CLT in its minor direction
  bool IsLumber() const { return input.Is(MaterialType::Sawn) || input.Is(MaterialType::MSR); }
  bool IsCheckedByForces() const { return input.IsProductMaterial() && !input.Is(MaterialType::SCL); }
  // Its factors act on resistances, not on strengths.
  bool HasListedResistances() const { return IsCheckedByForces() && !IsPanelOnEdge(); }
  bool HasListedShear() const { return IsPanelOnEdge() ? !(data.reference.axes[0].shear > 0) : IsCheckedByForces(); }
  bool IsSteelColumn() const { return input.Is(MaterialType::Steel) && input.IsUpright(); }
  bool HasFireRating() const;    // in minutes, by its load ratio or as an assembly
  bool IsTooWeakToRate() const;  // US: the rating by load ratio is for members that carry their loads

  // Where a column stands on wood that was checked; else null.
  const BearingResults::Support* GetBaseBearing() const;

  // Chooses among what the editions of O86 say.
  template <class T>
  T ByO86Edition(T of2009, T of2014, T from2019) const {
    return data.codeEdition >= 2019 ? from2019 : data.codeEdition >= 2014 ? of2014 : of2009;
  }
};

// The whole section, then the residual one where there is one.
std::vector<CheckedSection> GetCheckedSections(const ReportInput& input);

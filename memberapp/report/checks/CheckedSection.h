#pragma once
// Results that one part of a report is about: those of the whole section, or those
// of the section that remains after a fire.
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
  // The greatest moment in one direction, without its sign; includes the own weight.
  float GetMoment(int sign) const;

  // Return true if the member is too slender to have a resistance.
  bool IsTooSlenderToBend(int sign) const;
  bool IsTooSlenderColumn() const;
  bool IsTooSlenderCombined() const;

  // True if the member is rotated about its own axis, so that its checks name the axes of the section. After a rotation
  // by 90 degrees it only bends about the weak axis, otherwise about both. Always false for products that are checked
  // by listed resistances.
  bool IsBiaxial() const;
  bool IsOnItsSide() const;  // true if rotated by 90 degrees: only the weak axis resists
  bool IsWeakAxisColumn() const { return data.reference.loadedAxis == 1; }
  std::vector<int> GetAxes() const;  // axes about which the member bends
  // Share of the load that bends the rotated member about this axis; 0: strong axis.
  float GetShareOfAxis(int axis) const;

  bool IsCambered() const;                 // true if the member has camber: only live load deflection is limited
  bool HasSeparateCantileverRows() const;  // true: cantilevers have deflection rows of their own
  bool IsCantileverWorst() const { return data.deflection.cantilever.ratio > data.deflection.interior.ratio; }
  // True if cross-laminated timber bends flatwise, as the strip of a slab or as a column. As a beam it stands on edge.
  bool IsPanel() const { return IsPanelStrip() || IsPanelColumn(); }
  bool IsPanelStrip() const { return input.Is(MaterialType::CLT) && input.member.IsSlab(); }
  bool IsPanelColumn() const { return input.Is(MaterialType::CLT) && input.GetUsage() == Usage::Column; }
  bool IsPanelOnEdge() const { return input.Is(MaterialType::CLT) && !IsPanel(); }
  bool IsByHandbook() const;            // true for Canadian CLT before O86 included it
  bool SpansAcrossOuterLayers() const;  // true for CLT that spans in its minor direction
  bool IsLumber() const { return input.Is(MaterialType::Sawn) || input.Is(MaterialType::MSR); }
  bool IsCheckedByForces() const { return input.IsProductMaterial() && !input.Is(MaterialType::SCL); }
  // True if the maker lists resistances of the whole section. The report then shows factors
  // on these, instead of factors on strengths.
  bool HasListedResistances() const { return IsCheckedByForces() && !IsPanelOnEdge(); }
  bool HasListedShear() const { return IsPanelOnEdge() ? !(data.reference.axes[0].shear > 0) : IsCheckedByForces(); }
  bool IsSteelColumn() const { return input.Is(MaterialType::Steel) && input.IsUpright(); }
  bool HasFireRating() const;  // true if the fire resistance is shown in minutes
  // US: true if the member can't carry its loads even without a fire. The fire resistance depends on the ratio of load
  // to strength, and there is none if this ratio exceeds 1.
  bool IsTooWeakToRate() const;

  // Returns the checked bearing of a column on wood; null if there is none.
  const BearingResults::Support* GetBaseBearing() const;

  // Returns the argument that belongs to the edition of O86 that the design used.
  template <class T>
  T ByO86Edition(T of2009, T of2014, T from2019) const {
    return data.codeEdition >= 2019 ? from2019 : data.codeEdition >= 2014 ? of2014 : of2009;
  }
};

// Returns the whole section, followed by the section that remains after a fire if the fire design has one.
std::vector<CheckedSection> GetCheckedSections(const ReportInput& input);

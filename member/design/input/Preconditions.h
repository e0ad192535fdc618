#pragma once
// Checks whether a member can be designed.
#include "member/design/input/DesignSettings.h"
#include "member/model/wmember/WMember.h"

class DepthProfile;
class MErrorArray;

enum class DesignRefusal : int {  // why a member can't be designed; the values are numbers of texts
  NoMaterial = 7251,
  NoSpans = 7252,
  NoLength = 7253,
  ChangingDepth = 7254,
  UnsettledBearings = 7255,
  NoSuchSize = 7256,
  DryServiceOnly = 7258,
  UncountedLoad = 7260,
  UncheckedOpening = 7263,
  NoClearSpan = 7264,
  NoSectionPasses = 7265,
  OpenTaper = 7271,
  RidgeBeyondEnd = 7272,
  LoadBeyondEnd = 7273,
  LoadWithoutWidth = 7274,
  NoNumber = 7275,
  NoCompositeStiffness = 7280,
  NoSeriesBearing = 7281,
  NoTaperBearing = 7282,
  NoPanelStrengths = 7283,
  WoodNotInstalled = 7285,
  PanelOutOfUse = 7361,
  NoEdgewiseShear = 7362,
  NoListedPanelValues = 7363,
  NoJoistProductData = 7364,
  TurnedProduct = 7760,
  NotchedProduct = 7761,
  TreatedProduct = 7762,
  TurnedOver = 7780,
};
void LogRefusal(const WMember& member, DesignRefusal reason, MErrorArray& log);

// Returns false if the member can't be designed; the log says why. US: also logs if area loads above 100 psf rule out
// the load factor of 0.5 for live load that the settings ask for.
bool CanBeDesigned(const WMember& member, const DesignSettings& settings, MErrorArray& log);
// True for products without a wet service strength, neither in the standards nor in the catalogue.
bool IsForDryServiceOnly(MaterialType type);
// False if the member's wood is no longer in the databases. A search would otherwise replace it by the strongest wood.
bool IsWoodInstalled(const WMember& member);
// True if the catalogue has all depths of an I-joist whose depth changes along its length. If not, the log says so.
bool HasListedDepths(const DepthProfile& depths, MErrorArray& log);

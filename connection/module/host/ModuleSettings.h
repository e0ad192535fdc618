#pragma once
// The settings of a connector, from the module's profile and from its design code.
#include <memory>
#include <string>

#include "connection/module/host/ConnectorFormats.h"

enum class ConnectionCode { CSA, TQR };

struct ModuleSettings {
  ConnectionCode code = ConnectionCode::TQR;
  bool IsUS() const { return code == ConnectionCode::TQR; }

  // The least part of the purlin's depth that a side plate covers, from 0 to 1. The value of about a third is our
  // choice, and the profile may set another one.
  float heightFactor = 0.33f;
  float minWeldLength = 0;
  float minPlateThickness = 0;
  std::optional<float> minBearingPlateLength;  // least length of the seat; empty: that of the side plates
  float materialRemoved = 0;                   // greatest part of a wood section that holes may remove
  float plateClearance = 0;  // by how much the distance between the side plates exceeds the width of the purlin
  float steelBendingFactor = 0;
  float weldStrength = 0;  // MPa; force that a weld resists, divided by its length and leg size
  float woodBearingFactor = 0;

  // Sizes at which the searches begin, as the profile writes them: "3/4", "1", "1-1/8".
  std::string faceBoltSize = "3/4", sideBoltSize = "3/4", lagScrewSize = "3/4";
  // Allowable stresses in the steel of lag screws under tension and shear, in ksi. The profile can replace them.
  float lagScrewFt = 20, lagScrewFv = 10;

  ConnectorFormats formats;
  int editionYear = 2009;  // year of the edition of CSA O86
  // The whole profile: fasteners and materials read their own keys from it; never null.
  std::shared_ptr<const Profile> profile;

  // Returns the number formats with the units of the design code. The units that the
  // user has chosen for display have no effect.
  ConnectorFormats GetCodeFormats() const { return formats.In(IsUS() ? Imperial : Metric); }
  // Returns the tolerance of comparisons, in mm or kN: half the smallest step that
  // is shown in the units of the design code.
  float GetTolerance(JointQuantity quantity) const;
  float RoundUpSpacing(float mm) const;  // rounds up to a whole step of the displayed spacing
};

// Reads the settings from a profile. If there is no such file, returns the defaults of the country's design code.
ModuleSettings ReadModuleSettings(const std::string& path, std::span<const FormatSection> ownSections = {});

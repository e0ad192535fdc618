#pragma once
// One edition keeps the user's deflection limits of cantilevers behind the records of a packed file.
#include <optional>

class CArchive;
struct WLDefaultSettings;

// x of L/x; 0 or -1 none.
struct CantileverLimits {
  float live = 0, permanent = 0, total = 0;

  static CantileverLimits Of(const WLDefaultSettings& defaults);
  void PutInto(WLDefaultSettings& defaults) const;
  bool operator==(const CantileverLimits&) const = default;
};

// Nothing in other editions and in older versions. Without limits those of the edition are written.
void SerializeCantileverLimits(CArchive& archive, int fileVersion, std::optional<CantileverLimits>& limits);

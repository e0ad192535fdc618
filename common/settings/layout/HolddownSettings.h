#pragma once
// Where hold-downs act, how much dead load counts against overturning, and how far
// hold-downs move. Lengths in stored units.
#include <array>

class CArchive;
class Profile;

struct HolddownSettings {
  static constexpr int Schema = 7;
  HolddownSettings();  // the defaults of the running region

  float offset = 0;             // from the end of a wall or segment to the force
  bool autoOffset = true;       // computed for each end; `offset` is then only for proprietary walls
  bool subtractOffsets = true;  // from the lever arm of a hold-down that elongates; always in the US
  bool addJoistDepth = true;    // to the height over which forces overturn a wall

  // The length over which dead load counts at an end of a segment, measured from that end.
  enum class DeadLoadRule : int { None = 0, HalfPiece = 1, OfHeight = 2, HolddownOffset = 3, HalfStudSpacing = 4 };
  struct DeadLoad {
    DeadLoadRule rule = DeadLoadRule::HalfPiece;
    float factor = 1;  // of the wall's height
    bool operator==(const DeadLoad&) const = default;
  };
  enum End : int { Tension = 0, Compression = 1 };
  std::array<DeadLoad, 2> deadLoad;  // by End
  bool counteractedAsRule1 = true;   // if dead load exceeds overturning, half the segment counts at both ends

  // A value that the user enters instead of the calculated one. It is kept while switched off.
  struct OwnValue {
    bool on = false;
    float length = 0;
    OwnValue& operator=(float own) { return *this = OwnValue{true, own}; }
    explicit operator bool() const { return on; }
    float operator*() const { return length; }
    bool operator==(const OwnValue&) const = default;
  };
  OwnValue elongation, displacement, slippage, shrinkage;
  // Returns the user's value, or the usual one: for cases where nothing can be calculated.
  float GetAssumed(OwnValue HolddownSettings::*which) const;
  float boltSlip = 0;
  float extraDeformation = 0;
  float spareLength = 0;  // kept for files and the profile

  // The length in a storey that shrinks: factor x floor depth + addend.
  float floorDepthFactor = 0.925f, floorDepthAddend = 0;
  float GetShrinkageLength(float floorDepth) const { return floorDepthFactor * floorDepth + floorDepthAddend; }
  static float GetBoltLength(float shrinkageLength);  // of a bolt through that length

  enum class Alignment : int { Edge = 0, OuterFace = 1, Centre = 2 };  // of tie-down studs, from floor to floor
  Alignment alignment = Alignment::Edge;

  bool operator==(const HolddownSettings&) const = default;
  bool SubtractsOffsets() const;
  static float GetLeastOffset();  // keeps the forces at the ends of adjacent walls apart

  void TakeStoredOffset(const CArchive& archive, float stored);  // from a file; below 0: not set
  void Serialize(CArchive& archive);
  void SaveToProfile(Profile& profile) const;
  void LoadFromProfile(const Profile& profile);
};

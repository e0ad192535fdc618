#pragma once
// Where hold-downs act, how much dead load counts against overturning, and how far
// hold-downs move. Lengths in stored units.
#include <array>

class CArchive;
class Profile;

struct HolddownSettings {
  static constexpr int Schema = 7;
  HolddownSettings();  // sets the default values

  float offset = 0;             // distance from the end of a wall or segment to the hold-down force
  bool autoOffset = true;       // the program computes the offset of each end; only proprietary walls then use `offset`
  bool subtractOffsets = true;  // the lever arm for wall deflections is reduced by the offsets; always in the US
  bool addJoistDepth = true;    // adds the joist depth to the height over which forces overturn a wall

  // The length over which dead load counts at an end of a segment, measured from that end.
  enum class DeadLoadRule : int { None = 0, HalfPiece = 1, OfHeight = 2, HolddownOffset = 3, HalfStudSpacing = 4 };
  struct DeadLoad {
    DeadLoadRule rule = DeadLoadRule::HalfPiece;
    float factor = 1;  // for OfHeight: ratio of the length with dead load to the wall's height
    bool operator==(const DeadLoad&) const = default;
  };
  enum End : int { Tension = 0, Compression = 1 };
  // The dead load that counts at the tension end and at the compression end of a segment, by End.
  std::array<DeadLoad, 2> deadLoad;
  // True: if dead load exceeds overturning, the dead load on half the segment counts at each end.
  bool counteractedAsRule1 = true;

  // A length that the user enters instead of the calculated one. While `on` is false, the length is kept but not used.
  struct OwnValue {
    bool on = false;
    float length = 0;
    OwnValue& operator=(float own) { return *this = OwnValue{true, own}; }
    explicit operator bool() const { return on; }
    float operator*() const { return length; }
    bool operator==(const OwnValue&) const = default;
  };
  OwnValue elongation, displacement, slippage, shrinkage;
  // Returns the length that the user has entered, or else the default. Used where no length can be calculated.
  float GetAssumed(OwnValue HolddownSettings::*which) const;
  float boltSlip = 0;
  float extraDeformation = 0;
  float spareLength = 0;  // kept for files and the profile

  // The length of wood that shrinks in a storey is factor x floor depth + addend.
  float floorDepthFactor = 0.925f, floorDepthAddend = 0;
  float GetShrinkageLength(float floorDepth) const { return floorDepthFactor * floorDepth + floorDepthAddend; }
  static float GetBoltLength(float shrinkageLength);  // returns the length of a bolt through wood of this length

  // The part of tie-down studs that is aligned from floor to floor.
  enum class Alignment : int { Edge = 0, OuterFace = 1, Centre = 2 };
  Alignment alignment = Alignment::Edge;

  bool operator==(const HolddownSettings&) const = default;
  bool SubtractsOffsets() const;
  // Returns the least offset. With a smaller one, the forces at the ends of adjacent walls would coincide.
  static float GetLeastOffset();

  // Sets the offset of hold-downs to the one that was read from a file. `stored` below 0: the file has no offset.
  void TakeStoredOffset(const CArchive& archive, float stored);
  void Serialize(CArchive& archive);
  void SaveToProfile(Profile& profile) const;
  void LoadFromProfile(const Profile& profile);
};

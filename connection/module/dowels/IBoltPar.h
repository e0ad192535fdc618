#pragma once
// Bolts and lag screws loaded parallel to grain, near the end of a member. The rows run along the grain.
#include "connection/module/dowels/ILagScrew.h"

struct ParallelRoom {
  float length = 0;                       // greatest length that a plate may have
  float width = 0;                        // width of the member
  float endOffset = 0;                    // length of the member beyond the end of the plate
  float topOffset = 0, bottomOffset = 0;  // parts of the width that the plate must not cover
  float leastPlateWidth = 0;
  // The end of this plate may be welded to another plate at right angles to it. This is the thickness of
  // that other plate; empty if there is none.
  std::optional<float> crossPlateThickness = {};
};

class IBoltPar : public IBolt {
 public:
  IBoltPar(const DowelTask& task, const ParallelRoom& room) : IBolt(task), room(room) {}
  const ParallelRoom room;

  JointRefusal CheckConnection() const override;
  float GetAvailableInRowLength(const DowelLayout& layout) const override;
  // Returns the distance from the first fastener of a row to the plate's end, on the side of the member's end.
  float GetPlateEndDistance(float D) const;
  float GetAvailableEndDistance(const DowelLayout& layout) const;
  // Returns the least distance from the outermost row to the edge beside it, if the steel plate and the wood end at the
  // same edge. It meets the limits for both.
  float GetOuterEdgeDistance(const DowelLayout& layout) const;
  int GetEndDistanceStepMin() const;
  int GetEndDistanceStepMax() const { return 2 * GetEndDistanceStepMin(); }

 protected:
  float GetGroupLength(const DowelLayout& layout) const override;
  std::vector<Level> GetSearchOrder() const override;
  int GetStartSizeIndex() const override;
  void ComputeMemberResistance(const DowelLayout& layout, DowelResistance& resistance) const override;
  Level EndDistances() const;

 private:
  Level FullDistancesWhereHopeless() const;
  bool HasRoomForOne(float D) const;
};

class ILagScrewPar : public ILagScrew<IBoltPar> {
 public:
  // `isSidePlate`: true for the side plates of a hanger. The search for them tries more rows before longer rows, and
  // uses the least spacings and end distances that suffice. The search for other plates tries longer rows first, with
  // the full spacing and end distance as far as there is room.
  ILagScrewPar(const DowelTask& task, const ParallelRoom& room, bool isSidePlate = false)
      : ILagScrew(task, room), isSidePlate_(isSidePlate) {}

  DowelSelection SelectFasteners(const DowelLayout& seed, bool smallerSizesToo = true) const override;
  float GetAvailableInRowLength(const DowelLayout& layout) const override;

 protected:
  std::vector<Level> GetSearchOrder() const override;

 private:
  bool isSidePlate_;
};

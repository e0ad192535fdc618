#pragma once
// Bolts and lag screws loaded perpendicular to grain, with rows in the direction of the load.
#include "connection/module/dowels/ILagScrew.h"

struct PerpendicularRoom {
  float length = 0;     // greatest size of a plate along the grain
  float width = 0;      // width of the member
  float endOffset = 0;  // length of the member beyond the plate
  // Heights of the strips along the two edges that the plate must not cover. For a face plate that ends at the purlin's
  // bottom, this is the part of the girder below the purlin.
  float loadedOffset = 0, unloadedOffset = 0;
  bool bothEdgesLoaded = false;
};

class IBoltPerp : public IBolt {
 public:
  IBoltPerp(const DowelTask& task, const PerpendicularRoom& room) : IBolt(task), room(room) {}
  const PerpendicularRoom room;

  JointRefusal CheckConnection() const override;
  float GetAvailableInRowLength(const DowelLayout& layout) const override;

 protected:
  float GetGroupLength(const DowelLayout& layout) const override;
  std::vector<Level> GetSearchOrder() const override;
  int GetStartSizeIndex() const override;
  std::optional<MemberShearCheck> CheckMemberShear(const DowelLayout& layout) const override;

 private:
  float GetSideDistance(float D) const;
  float GetLoadedEdgeDistance(float D) const;
  float GetUnloadedEdgeDistance(float D) const;
  DepthCase ClassifyRequiredDepth() const;
  float GetSpacingInRow(const DowelLayout& layout, DepthCase depthCase) const;
};

class ILagScrewPerp : public ILagScrew<IBoltPerp> {
 public:
  ILagScrewPerp(const DowelTask& task, const PerpendicularRoom& room) : ILagScrew(task, room) {}

 protected:
  std::vector<Level> GetSearchOrder() const override;
};

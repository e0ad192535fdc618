#pragma once
// The details of the four kinds of fasteners.
#include "connection/module/details/IDetails.h"

struct IBoltDetails : IDetails {
  static constexpr int StepsPerDiameter = 2;

  float diameter = 0;
  int endDistanceSteps = 0;

  float GetEndDistanceFactor() const { return static_cast<float>(endDistanceSteps) / StepsPerDiameter; }
  bool IsComplete(const DetailsNeeds& needs) const override;

 protected:
  std::vector<Field> GetStoredFields() override;
};

struct ILagScrewDetails : IBoltDetails {
  float lagScrewLength = 0;

  bool IsComplete(const DetailsNeeds& needs) const override;

 protected:
  std::vector<Field> GetStoredFields() override;
};

struct IRivetDetails : IDetails {
  float rivetLength = 0;
  float edgeEndDistance = 0;

  float& GetEdgeDistance() override { return edgeEndDistance; }
  bool IsComplete(const DetailsNeeds& needs) const override;

 protected:
  std::vector<Field> GetStoredFields() override;
  void TakeListedSizes() override;
};

struct IShearPlateDetails : IDetails {
  static constexpr int LargestSize = 5;

  int plateSize = 0;  // number in the table of shear plate sizes; 0: unknown
  int stagger = 0;
  int mode = 1;  // not used; stored in files

  bool IsComplete(const DetailsNeeds& needs) const override;

 protected:
  std::vector<Field> GetStoredFields() override;
  bool HasKnownCodes() const override { return plateSize <= LargestSize && stagger <= 1; }
};

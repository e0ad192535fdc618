#pragma once
#include <optional>
#include <vector>

#include "common/geometry/WLine.h"
#include "common/geometry/WPoint.h"
#include "platform/core/Object.h"

// An outline: its own vertices, or indices of points that the objects of a building share.
class WPolygon {
 public:
  WPolygon() = default;
  explicit WPolygon(const WPointArray& points);
  WPolygon(const WPointArray& points, WPointArray& shared);  // enters the points there
  virtual ~WPolygon();
  WPolygon(const WPolygon&);
  WPolygon& operator=(const WPolygon&);

  static const CRuntimeClass& PolygonClass();  // its schema stands at the head of documents

  bool IsShared() const { return shared_ != nullptr; }
  int GetVertexCount() const { return static_cast<int>(IsShared() ? indices_.size() : points_.size()); }
  const WPoint& GetVertex(int index) const;  // throws for an index outside
  WPoint* GetPoint(int index);               // null for an index outside
  const WPoint* GetPoint(int index) const;
  WPointArray GetPoints() const;
  const std::vector<int>& GetIndices() const { return indices_; }
  void SetPoints(const WPointArray& points);  // as own points
  void SetPoints(const WPointArray& points, WPointArray& shared);
  void SetIndices(std::vector<int> indices, WPointArray& shared);

  virtual std::vector<WLine> GetEdges() const;
  bool operator==(const WPolygon& other) const;

  WLineOrientation GetOrientation() const;  // of the first edge
  float GetArea() const;                    // of a convex outline
  float GetTriangleArea(int a, int b, int c) const;
  std::optional<WPoint> GetCentroid() const;
  WPoint GetNormal(bool upwards) const;  // ORIGIN when there is none
  bool IsPlanar() const;

  void Serialize(CArchive& archive);

  WPointArray* GetSharedPoints() const { return shared_; }
  // After the building was copied with its points: this and all that belongs to it uses the copied ones.
  virtual void FollowPoints(WPointArray& copy) {
    if (shared_) shared_ = &copy;
  }

 private:
  WPointArray points_;
  std::vector<int> indices_;
  WPointArray* shared_ = nullptr;  // not owned
};

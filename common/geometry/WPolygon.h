#pragma once
#include <optional>
#include <vector>

#include "common/geometry/WLine.h"
#include "common/geometry/WPoint.h"
#include "platform/core/Object.h"

// An outline. It has either vertices of its own, or indices of points that the objects of a building share.
class WPolygon {
 public:
  WPolygon() = default;
  explicit WPolygon(const WPointArray& points);
  WPolygon(const WPointArray& points, WPointArray& shared);  // adds the points to `shared`
  virtual ~WPolygon();
  WPolygon(const WPolygon&);
  WPolygon& operator=(const WPolygon&);

  static const CRuntimeClass& PolygonClass();  // returns the class record; documents begin with its version

  bool IsShared() const { return shared_ != nullptr; }
  int GetVertexCount() const { return static_cast<int>(IsShared() ? indices_.size() : points_.size()); }
  const WPoint& GetVertex(int index) const;  // throws if there is no such vertex
  WPoint* GetPoint(int index);               // null if there is no such vertex
  const WPoint* GetPoint(int index) const;
  WPointArray GetPoints() const;
  const std::vector<int>& GetIndices() const { return indices_; }
  void SetPoints(const WPointArray& points);  // copies the points
  void SetPoints(const WPointArray& points, WPointArray& shared);
  void SetIndices(std::vector<int> indices, WPointArray& shared);

  virtual std::vector<WLine> GetEdges() const;
  bool operator==(const WPolygon& other) const;

  WLineOrientation GetOrientation() const;  // orientation of the first edge
  float GetArea() const;                    // area of a convex outline
  float GetTriangleArea(int a, int b, int c) const;
  std::optional<WPoint> GetCentroid() const;
  WPoint GetNormal(bool upwards) const;  // normal of the outline's plane; ORIGIN if the vertices lie on one line
  bool IsPlanar() const;

  void Serialize(CArchive& archive);

  WPointArray* GetSharedPoints() const { return shared_; }
  // Called after the building was copied with its points. The outline, and all that
  // belongs to it, then uses the copied points.
  virtual void FollowPoints(WPointArray& copy) {
    if (shared_) shared_ = &copy;
  }

 private:
  WPointArray points_;
  std::vector<int> indices_;
  WPointArray* shared_ = nullptr;  // not owned
};

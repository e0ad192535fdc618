#pragma once
// Finds the equilibrium of a rigid floor on walls whose stiffness depends on how far they deflect. Forces and
// displacements towards north and east are positive.
#include <array>
#include <functional>
#include <optional>
#include <vector>

// The movement of a rigid floor: it moves in both directions and rotates.
struct PlanMovement {
  std::array<double, 2> atOrigin{};  // displacement in each direction at the origin of the plan
  double rotation = 0;               // counterclockwise

  // Returns the displacement at a coordinate perpendicular to `direction`.
  double Get(int direction, double place) const {
    return atOrigin[static_cast<size_t>(direction)] + (direction == 0 ? rotation : -rotation) * place;
  }
};

struct WallResponse {
  double force = 0;
  double stiffness = 0;  // additional force per additional displacement
};

// The force of a wall segment as a function of its displacement. Computes more points of the curve where they are
// needed.
class ForceCurve {
 public:
  // `getMovement`: returns the displacement under a force. `usual`: about the force that is resisted.
  ForceCurve(std::function<double(double)> getMovement, double usual);
  WallResponse Get(double moved);
  double GetUsualStiffness() const { return usualStiffness_; }  // force over displacement under the usual force

 private:
  struct Point {
    double force, moved;
  };
  using Points = std::vector<Point>;
  void Add(Points::iterator above, double force);

  std::function<double(double)> getMovement_;
  double usual_, usualStiffness_ = 0;
  Points known_;  // force and displacement both increase
};

// A wall segment that the storeys above push too.
class PushedSegment {
 public:
  // `getMovement`: returns the displacement under a force of the segment, while `above` is the share of the forces from
  // the storeys above that act with it. `usual`: about the force that is resisted.
  using GetMovement = std::function<double(double force, double above)>;
  PushedSegment(int wall, int segment, GetMovement getMovement, double usual)
      : wall(wall), segment(segment), getMovement_(std::move(getMovement)), usual_(usual) {}

  int wall, segment;
  double above = 0;  // how many times all forces from above act in the present load case, at least 0
  double share = 1;  // the part of the segment that is left

  WallResponse Get(double moved);
  double GetUsualStiffness() { return share * GetCurve().GetUsualStiffness(); }

 private:
  ForceCurve& GetCurve();

  GetMovement getMovement_;
  double usual_;
  // The curves under the forces from above in the load cases so far. No curve follows from two others: the response
  // changes suddenly once the forces from above lift an end.
  std::vector<std::pair<double, ForceCurve>> curves_;
};

// A shear line that restrains the floor.
struct FloorSupport {
  int line = -1, direction = 0;
  double location = 0;
  // The segments of the line, under forces towards the negative and towards the positive side. If both lists are empty,
  // the line deflects in proportion to `rigidity`, of which `share` is left.
  std::array<std::vector<PushedSegment>, 2> segments;
  double rigidity = 0, share = 1;

  std::vector<PushedSegment>& GetSegments(double moved);
  WallResponse Get(double moved);
  double GetUsualStiffness();
};

class FloorEquilibrium {
 public:
  explicit FloorEquilibrium(std::vector<FloorSupport> supports);
  std::vector<FloorSupport>& GetSupports() { return supports_; }

  // The displacements of the floor in both directions and its rotation, or the two forces and the moment that cause
  // them. The rotation is multiplied by a length, and the moment is divided by it.
  using Vector = std::array<double, 3>;
  // `moment`: about the place at `location`, positive if it rotates the plan counterclockwise.
  Vector GetLoad(int direction, double force, double location, double moment) const;
  PlanMovement Move(const Vector& load);

 private:
  Vector GetShape(int direction, double location) const;
  void AddStiffness(const Vector& shape, double stiffness);
  Vector Estimate(const Vector& load);
  Vector GetOpenLoad(const Vector& load, const Vector& moved);

  std::vector<FloorSupport> supports_;
  double size_ = 1;
  std::array<Vector, 3> stiffness_{};
};

#pragma once
// Finds the stiffness of walls under a rigid diaphragm. Forces depend on stiffness and stiffness depends on forces, so
// both are found by iteration, one step for each pass of the design.
#include <optional>

#include "building/lateral/LateralRun.h"

// Subject of the finding for a level whose shear lines are designed for more force than the last analysis shows.
inline constexpr const char* LargestOfSeveralForces =
    "Rigid diaphragm: because hold-downs have slack, several distributions of the force are possible. View > Run "
    "Details > Torsional Analysis shows one distribution. Each shear line is designed for its largest force in any "
    "distribution, plus up to 0.75% of the greatest force on the level.";

// True if a hold-down on this level has slack: the end of its wall then lifts by
// some distance before the hold-down resists.
bool HasSlackHolddowns(const LateralRun& run, int level);

// Finds the stiffness of the walls on one level by iteration.
class RigiditySearch {
 public:
  RigiditySearch(LateralRun& run, int level);

  // Each wall has a rigidity factor: its stiffness per length, by which a rigid diaphragm distributes its force to the
  // walls. Each pass of the design calculates these factors anew. Call Step after a pass: it estimates the factors with
  // which the next pass begins, so that fewer passes are needed.
  void Step();
  void SetFactors();   // sets the rigidity factors of the last Step again, after a pass has replaced them
  bool Rests() const;  // true if forces and stiffnesses have hardly changed in the last pass
  // Call this after the search has ended. If hold-downs have slack, a rigid diaphragm can distribute the same force in
  // several ways. So this function starts the search again from other stiffnesses, and returns true. After the last
  // start it returns false, and the next pass designs each shear line for the largest force that was found.
  bool TryOther();
  // Call this after the last pass. Reports shear lines whose forces still differ from pass to pass. This is a failure
  // if one of the latest forces would be too large for a wall on the line, otherwise a warning.
  void Finish();

 private:
  struct Group {  // the walls that share the same wind or seismic force
    std::vector<float*> factors;
    std::vector<float> places;  // position of each wall's shear line in the plan, from -1 at one end to 1 at the other
    std::vector<float> start;   // logarithms of the stiffnesses for the next pass
    std::vector<float> last, lastChange;  // logarithms of stiffnesses from the last pass, and their change in it
    std::vector<float> reach;             // largest permitted change of each stiffness in the next pass, as logarithm

    std::vector<float> GetLogarithms() const;
    void Begin(std::vector<float> with);
    void StepTogether();
    void StepApart();

   private:
    float FindRepeatedShare(const std::vector<float>& change, size_t begin, size_t end) const;
    void MoveOn(size_t wall, float step);
  };
  // The forces of the four design rows on the first shear line, then those on the next line, and so on.
  using Forces = std::vector<float>;

  Forces GetForces() const;
  bool HasForces(size_t group) const;
  std::vector<Group> ExchangeSides(float& difference) const;
  std::vector<Group> DriveApart() const;
  void KeepShares();
  LateralRun::LineForces GetLargestShares() const;

  LateralRun& run_;
  const int level_;
  std::vector<Group> groups_;
  std::vector<Forces> forces_;  // line forces after each pass
  struct Found {
    std::vector<Group> groups;
    std::vector<Forces> forces;
  };
  std::optional<Found> first_;  // result of the first search, while the search is repeated from other stiffnesses
  // The largest and the smallest force on each line in all results so far.
  LateralRun::LineForces largest_, smallest_;
  // The stiffnesses from which the present search started. First: those of the design so far. Exchanged: each wall
  // has the stiffness that it had under force from the opposite side. Apart: the walls at one end of the plan are
  // stiffer, and those at the other end less stiff.
  enum class Start { First, Exchanged, Apart, ExchangedAgain } start_ = Start::First;
};

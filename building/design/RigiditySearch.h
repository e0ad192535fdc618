#pragma once
// Rigid diaphragms: finds the stiffness under which walls get the forces that they are so stiff under, pass by pass.
#include <optional>

#include "building/lateral/LateralRun.h"

// What a run has to tell of a level where lines get more than the last analysis gave them.
inline constexpr const char* LargestOfSeveralForces =
    "Rigid diaphragm: hold-down slack allows more than one distribution of the force. View > Run Details > Torsional "
    "Analysis shows one of them. Each shear line is designed for its largest force, plus up to 0.75% of the greatest "
    "force on the level.";

// Whether an end on the level moves by more than its force explains, as soon as it is pulled.
bool HasSlackHolddowns(const LateralRun& run, int level);

// Searches the stiffness of the walls on a level.
class RigiditySearch {
 public:
  RigiditySearch(LateralRun& run, int level);

  // After a pass that has found new rigidity factors: those for the next one.
  void Step();
  void SetFactors();   // those, again
  bool Rests() const;  // forces and stiffness agree
  // Then: whether to go on from elsewhere. Walls whose hold-downs are slack may share forces in several ways, as one is
  // loose under forces from one side, or from the other side instead. The last pass gives each line the largest force.
  bool TryOther();
  // After the pass that follows the last step. Tells of lines whose forces never came to rest; where one that they had
  // lately would be too much for a wall, nobody knows whether it holds, and it fails.
  void Finish();

 private:
  struct Group {  // of the lines that share the forces of a direction and design row
    std::vector<float*> factors;
    std::vector<float> places;            // of their lines, from -1 to 1
    std::vector<float> start;             // of the next pass; stiffnesses are logarithms, as the next two
    std::vector<float> last, lastChange;  // found by the last pass, and how far that is from its start
    std::vector<float> reach;             // how far each goes at the most

    std::vector<float> GetLogarithms() const;
    void Begin(std::vector<float> with);
    void StepTogether();
    void StepApart();

   private:
    float FindRepeatedShare(const std::vector<float>& change, size_t begin, size_t end) const;
    void MoveOn(size_t wall, float step);
  };
  using Forces = std::vector<float>;  // by line and design row

  Forces GetForces() const;
  bool HasForces(size_t group) const;
  std::vector<Group> ExchangeSides(float& difference) const;
  std::vector<Group> DriveApart() const;
  void KeepShares();
  LateralRun::LineForces GetLargestShares() const;

  LateralRun& run_;
  const int level_;
  std::vector<Group> groups_;
  std::vector<Forces> forces_;  // of all passes
  struct Found {
    std::vector<Group> groups;
    std::vector<Forces> forces;
  };
  std::optional<Found> first_;                 // while others are searched for
  LateralRun::LineForces largest_, smallest_;  // of all that were found
  enum class Start { First, Exchanged, Apart, ExchangedAgain } start_ = Start::First;
};

#pragma once
// Canada: KD decreases if long-term loads are a greater part of the total (O86 5.3.2), so fewer loads may be worse than
// all of them. `WorstChoice` finds the loads that have to act for the greatest force / KD.
#include <array>
#include <cstddef>
#include <functional>
#include <vector>

// A force, with the parts of the specified loads in it that count as standard-term and long-term for KD.
struct Effect {
  double factored = 0, standard = 0, lasting = 0;

  Effect operator*(double times) const { return {factored * times, standard * times, lasting * times}; }
  Effect operator+(const Effect& other) const {
    return {factored + other.factored, standard + other.standard, lasting + other.lasting};
  }
};
using Effects = std::vector<Effect>;  // one for each place, or for each load
using Choice = std::vector<char>;     // for each load that may be absent: whether it acts

inline constexpr double NoForce = 0.001;  // smaller forces are rounding errors

// Calculates the load duration factor KD by O86 5.3.2.
struct DurationFactors {
  double permanent = 0.65, standard = 1;

  double Get(const Effect& effect) const;
  double GetLeast() const;
  // Returns the force divided by KD; 0 for a force in the negative direction.
  double GetDemand(const Effect& effect) const { return effect.factored > NoForce ? effect.factored / Get(effect) : 0; }
};

// A group of loads, each of which may act or be absent.
class FreeLoads {
 public:
  void Add(const Effect& load);
  // Returns an upper limit of force / KD, for any choice of these loads together with the effect of all others.
  double LimitDemand(const Effect& others, const DurationFactors& durations) const;

 private:
  // Standard-term loads with the same load factor.
  struct Group {
    double factor = 0;  // factored load divided by its standard-term part
    double total = 0;   // sum of the standard-term parts, all counted as positive
  };
  // Sums over the loads that increase the force: the factored loads, and their standard-term parts.
  double force_ = 0, standard_ = 0;
  // Sums of the positive and of the negative long-term parts of all loads.
  double mostLasting_ = 0, leastLasting_ = 0;
  double lastingFactor_ = 10;    // least ratio of a factored load to its long-term part
  std::array<Group, 2> groups_;  // one for each load factor: usually live load and snow
};

// A factor on the demand that depends on which loads act. This base class always returns 1.
class SizeFactor {
 public:
  virtual ~SizeFactor() = default;
  // Adds up the effects of the loads that act so far and of the next load. `WorstChoice`
  // decides afterwards whether the next load acts.
  virtual void Add(size_t /*number of loads already chosen or left out*/) {}
  // Records the decision whether the next load acts.
  virtual void Decide(size_t /*number of loads already chosen or left out*/, bool /*true if the next load acts*/) {}
  // Returns an upper limit of the size factor for any choice of the loads that aren't decided yet.
  virtual double Limit(size_t /*number of loads already chosen or left out*/) const { return 1; }
  // Returns the size factor, by which the demand is multiplied, after all loads are decided.
  virtual double Get() const { return 1; }
};

// Decides load by load whether it acts. Skips all choices whose upper limit is below the worst choice so far. So it
// finds the same as a trial of every choice, mostly in some ten steps.
class WorstChoice {
 public:
  // `isAllowed`: false for a choice that doesn't count. It then has to be false, too, for
  // each choice with fewer of the same loads.
  WorstChoice(const DurationFactors& durations, std::function<bool(const Choice&)> isAllowed, SizeFactor& size)
      : durations_(durations), isAllowed_(std::move(isAllowed)), size_(size) {}

  // Returns true if some choice exceeds `demand`; then `choice` and `demand` are those of the worst one.
  // `always`: effect of the loads that always act. `order`: the order in which loads are decided; those
  // with the greatest effects should come first.
  bool Find(const Effect& always, const Effects& loads, const std::vector<size_t>& order);

  Choice choice;
  double demand = 0;

 private:
  void DecideFrom(size_t next, const Effect& sum);
  double GetEnough() const;

  const DurationFactors& durations_;
  const std::function<bool(const Choice&)> isAllowed_;
  SizeFactor& size_;
  const Effects* loads_ = nullptr;
  const std::vector<size_t>* order_ = nullptr;
  std::vector<FreeLoads> free_;  // free_[i]: the undecided loads when the first i loads are decided
  Choice tried_;                 // the choice under trial; loads that aren't decided yet count as acting
  bool found_ = false;
  size_t steps_ = 0;
};

// Returns the loads by the size of their effects, the greatest first.
std::vector<size_t> SortByEffect(const Effects& loads);

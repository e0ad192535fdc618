#pragma once
// Adds up the effects of load cases by load type. Hundreds of combinations need the same sums, so each sum is kept.
#include <array>
#include <unordered_map>
#include <vector>

#include "analysis/AnalysisResults.h"

struct Arrangement;

// The sum of the effects of some loads of one type.
struct TypeSum {
  std::vector<double> effects;  // at each place
  // `GlulamPatterns` fills in the next values.
  double total = 0;               // total load on the member
  double wholeLoad = 0;           // Wf / Wr if no other loads acted, except for a constant factor: O86 7.5.7.6
  std::vector<double> bending{};  // greatest moment in each region where the size factor counts
};

// The sums of the positive and of the negative effects of some loads at each place.
struct SignedSums {
  std::vector<double> positive, negative;
};

class TypeSums {
 public:
  // The places are those of all shears, followed by those of the moments and of the reactions. `step`: 1 for all of
  // them, or more for a sample.
  explicit TypeSums(const Arrangement& arrangement, size_t step = 1);

  size_t GetPlaceCount() const { return effects_.front().size(); }
  const std::vector<double>& GetEffects(size_t loadCase) const { return effects_[loadCase]; }
  bool HasLoads(int type) const { return !cases_[type].empty(); }

  TypeSum& GetOwnWeight() { return ownWeight_; }
  // Returns the sum of the effects of all loads of one type, without the own weight of the member. `parts`: for each
  // load case the part of it that acts, such as 0, 0.5 or 1.
  TypeSum& Get(int type, const std::vector<double>& parts);
  // Returns the same sums, but keeps positive and negative effects apart.
  const SignedSums& GetSigned(int type, const std::vector<double>& parts);

 private:
  struct Hash {
    size_t operator()(const std::vector<double>& parts) const;
  };
  // By the parts of the load cases of one type.
  template <class Sums>
  using ByParts = std::unordered_map<std::vector<double>, Sums, Hash>;
  template <class Sums>
  std::pair<Sums*, bool> Find(ByParts<Sums>& known, int type, const std::vector<double>& parts);

  std::vector<std::vector<double>> effects_;              // by load case and place
  std::array<std::vector<size_t>, LoadTypeCount> cases_;  // load cases by load type, without own weight
  TypeSum ownWeight_;
  std::array<ByParts<TypeSum>, LoadTypeCount> sums_;
  std::array<ByParts<SignedSums>, LoadTypeCount> signedSums_;
  std::vector<double> key_;  // the parts that are looked up; a member, so that each look-up needn't allocate memory
};

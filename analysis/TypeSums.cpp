#include "analysis/TypeSums.h"

#include "analysis/Arrangement.h"
#include "analysis/CombinationResults.h"

TypeSums::TypeSums(const Arrangement& arrangement, size_t step) {
  for (const LoadCase& loads : arrangement.results.cases) {
    std::vector<double>& effects = effects_.emplace_back();
    size_t place = 0;
    for (const std::vector<double>* all : {&loads.shear, &loads.moment, &loads.reaction})
      for (const double effect : *all)
        if (place++ % step == 0) effects.push_back(effect);
  }
  ownWeight_.effects.resize(GetPlaceCount());
  for (size_t i = 0; i < arrangement.cases.size(); ++i) {
    if (!arrangement.cases[i].selfWeight) {
      cases_[arrangement.cases[i].loadType].push_back(i);
      continue;
    }
    for (size_t place = 0; place < GetPlaceCount(); ++place) ownWeight_.effects[place] += effects_[i][place];
  }
}

size_t TypeSums::Hash::operator()(const std::vector<double>& parts) const {
  size_t hash = 0;
  for (const double part : parts) hash = 3 * hash + static_cast<size_t>(2 * part);
  return hash;
}

// Returns the known sums for these parts, or new ones to be filled in; then the second value is true.
template <class Sums>
std::pair<Sums*, bool> TypeSums::Find(ByParts<Sums>& known, int type, const std::vector<double>& parts) {
  key_.clear();
  for (const size_t i : cases_[type]) key_.push_back(parts[i]);
  if (const auto found = known.find(key_); found != known.end()) return {&found->second, false};
  return {&known[key_], true};
}

TypeSum& TypeSums::Get(int type, const std::vector<double>& parts) {
  const auto [sum, isNew] = Find(sums_[type], type, parts);
  if (!isNew) return *sum;
  sum->effects.resize(GetPlaceCount());
  for (const size_t i : cases_[type]) AddTimes(sum->effects, effects_[i], parts[i]);
  return *sum;
}

const SignedSums& TypeSums::GetSigned(int type, const std::vector<double>& parts) {
  const auto [sums, isNew] = Find(signedSums_[type], type, parts);
  if (!isNew) return *sums;
  sums->positive.resize(GetPlaceCount());
  sums->negative.resize(GetPlaceCount());
  for (const size_t i : cases_[type])
    for (size_t place = 0; parts[i] != 0 && place < effects_[i].size(); ++place)
      (effects_[i][place] > 0 ? sums->positive : sums->negative)[place] += parts[i] * effects_[i][place];
  return *sums;
}

#include "common/settings/CodeYears.h"

#include <set>
#include <string>
#include <vector>

#include "common/edition/CodeEditions.h"

namespace {

class Years {
 public:
  explicit Years(int CanadianCodes::*year) {
    std::set<int> years;
    for (const CanadianCodes& codes : GetCanadianCodes()) years.insert(codes.*year);
    for (const int each : years) texts_.push_back(std::to_string(each));
    for (const std::string& text : texts_) choices_.push_back({text.c_str(), std::stoi(text)});
  }
  ProfileChoices GetChoices() const { return choices_; }

 private:
  std::vector<std::string> texts_;
  std::vector<ProfileChoice> choices_;  // point to `texts_`
};

}  // namespace

ProfileChoices GetO86Years() {
  static const Years years(&CanadianCodes::o86);
  return years.GetChoices();
}

ProfileChoices GetNbcYears() {
  static const Years years(&CanadianCodes::nbc);
  return years.GetChoices();
}

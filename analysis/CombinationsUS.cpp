// Makes the load combinations of ASCE 7, and of the building codes that follow it, for ASD and LRFD.
#include <algorithm>
#include <bit>
#include <cmath>
#include <span>
#include <utility>

#include "analysis/CombinationNames.h"
#include "common/edition/CodeEditions.h"

namespace {
enum Loads : unsigned { D = 0, L = 1, Lr = 2, S = 4, W = 8, I = 16, E = 32, Ls = 64 };

// The leading load of an LRFD combination. Reports print these numbers.
enum class Leading { Dead = 1, Live = 2, Roof = 3, Wind = 4, WindUplift = 5, Quake = 6, QuakeUplift = 7 };

struct Row {
  int number;
  unsigned loads;
  Leading leading;
  float timeEffect;
  float dead, live;  // load factors; `live` is the factor on L, I and Ls
  float roofLive;
  float snow, snow2022;  // since ASCE 7-22 snow loads are at strength level
  float wind, quake;
  float companion;  // ASD: factor on all loads except dead load; 0: only for LRFD
};

constexpr int FirstFireRow = 37;
constexpr int WindUpliftRow = 24, QuakeUpliftRow = 32;
constexpr int PatternedRows[] = {2, 19, 15, 7, 42, 3, 41, 38, 39, 40, 48, 49};

// clang-format off
constexpr Row Rows[] = {
  //                                                 time                roof  snow     snow                ASD:
  // no.  loads                led by                effect  dead  live  live  to 2016  2022   wind  quake  companion
    {2,   L | Ls,              Leading::Live,        0.8f,   1.2f, 1.6f, 0,    0,       0,     0,    0,     1},
    {3,   L | Lr | Ls,         Leading::Live,        0.8f,   1.2f, 1.6f, 0.5f, 0,       0,     0,    0,     0.75f},
    {4,   L | Lr | I | Ls,     Leading::Live,        1.25f,  1.2f, 1.6f, 0.5f, 0,       0,     0,    0,     0.75f},
    {5,   L | Lr | W | Ls,     Leading::Wind,        1,      1.2f, 1,    0.5f, 0,       0,     1,    0,     0.75f},
    {6,   L | Lr | W | I | Ls, Leading::Wind,        1,      1.2f, 1,    0.5f, 0,       0,     1,    0,     0.75f},
    {7,   L | S | Ls,          Leading::Live,        0.8f,   1.2f, 1.6f, 0,    0.5f,    0.3f,  0,    0,     0.75f},
    {8,   L | S | I | Ls,      Leading::Live,        1.25f,  1.2f, 1.6f, 0,    0.5f,    0.3f,  0,    0,     0.75f},
    {9,   L | S | W | Ls,      Leading::Wind,        1,      1.2f, 1,    0,    0.5f,    0.3f,  1,    0,     0.75f},
    {11,  L | S | W | I | Ls,  Leading::Wind,        1,      1.2f, 1,    0,    0.5f,    0.3f,  1,    0,     0.75f},
    {12,  L | W | Ls,          Leading::Wind,        1,      1.2f, 1,    0,    0,       0,     1,    0,     0.75f},
    {13,  L | W | I | Ls,      Leading::Wind,        1,      1.2f, 1,    0,    0,       0,     1,    0,     0.75f},
    {14,  L | I | Ls,          Leading::Live,        1.25f,  1.2f, 1.6f, 0,    0,       0,     0,    0,     1},
    {15,  Lr,                  Leading::Roof,        0.8f,   1.2f, 0,    1.6f, 0,       0,     0,    0,     1},
    {16,  Lr | W,              Leading::Wind,        1,      1.2f, 0,    0.5f, 0,       0,     1,    0,     0.75f},
    {17,  Lr | W | I,          Leading::Wind,        1,      1.2f, 1,    0.5f, 0,       0,     1,    0,     0.75f},
    {18,  Lr | I,              Leading::Live,        1.25f,  1.2f, 1.6f, 0.5f, 0,       0,     0,    0,     0.75f},
    {19,  S,                   Leading::Roof,        0.8f,   1.2f, 0,    0,    1.6f,    1,     0,    0,     1},
    {20,  S | W,               Leading::Wind,        1,      1.2f, 0,    0,    0.5f,    0.3f,  1,    0,     0.75f},
    {22,  S | W | I,           Leading::Wind,        1,      1.2f, 1,    0,    0.5f,    0.3f,  1,    0,     0.75f},
    {23,  S | I,               Leading::Live,        1.25f,  1.2f, 1.6f, 0,    0.5f,    0.3f,  0,    0,     0.75f},
    {24,  W,                   Leading::WindUplift,  1,      0.9f, 0,    0,    0,       0,     1,    0,     1},
    {25,  W,                   Leading::Wind,        1,      1.2f, 0,    0,    0,       0,     1,    0,     1},
    {26,  W | I,               Leading::Wind,        1,      1.2f, 1,    0,    0,       0,     1,    0,     0.75f},
    {27,  I,                   Leading::Live,        1.25f,  1.2f, 1.6f, 0,    0,       0,     0,    0,     1},
    {28,  L | S | E | Ls,      Leading::Quake,       1,      1.2f, 1,    0,    0.2f,    0.15f, 0,    1,     0.75f},
    {29,  L | E | Ls,          Leading::Quake,       1,      1.2f, 1,    0,    0,       0,     0,    1,     0.75f},
    {30,  S | E,               Leading::Quake,       1,      1.2f, 0,    0,    0.2f,    0.15f, 0,    1,     0.75f},
    {31,  E,                   Leading::Quake,       1,      1.2f, 0,    0,    0,       0,     0,    1,     1},
    {32,  E,                   Leading::QuakeUplift, 1,      0.9f, 0,    0,    0,       0,     0,    1,     1},
  // combinations for a fire
    {37,  0,                   Leading::Dead,        1,      1,    0,    0,    0,       0,     0,    0,     1},
    {38,  L | Ls,              Leading::Live,        1,      1,    1,    0,    0,       0,     0,    0,     1},
    {39,  S,                   Leading::Roof,        1,      1,    0,    0,    1,       1,     0,    0,     1},
    {40,  L | S | Ls,          Leading::Roof,        1,      1,    1,    0,    1,       1,     0,    0,     0.75f},
    {48,  Lr,                  Leading::Roof,        1,      1,    0,    1,    0,       0,     0,    0,     1},
    {49,  L | Lr | Ls,         Leading::Roof,        1,      1,    1,    1,    0,       0,     0,    0,     0.75f},
  // combinations that only LRFD has
    {41,  L | Lr | Ls,         Leading::Roof,        0.8f,   1.2f, 1,    1.6f, 0,       0,     0,    0,     0},
    {42,  L | S | Ls,          Leading::Roof,        0.8f,   1.2f, 1,    0,    1.6f,    1,     0,    0,     0},
    {50,  L | Lr | I | Ls,     Leading::Roof,        0.8f,   1.2f, 1,    1.6f, 0,       0,     0,    0,     0},
    {51,  L | S | I | Ls,      Leading::Roof,        0.8f,   1.2f, 1,    0,    1.6f,    1,     0,    0,     0},
    {52,  Lr | I,              Leading::Roof,        0.8f,   1.2f, 1,    1.6f, 0,       0,     0,    0,     0},
    {53,  S | I,               Leading::Roof,        0.8f,   1.2f, 1,    0,    1.6f,    1,     0,    0,     0},
    {43,  Lr | W,              Leading::Roof,        0.8f,   1.2f, 0,    1.6f, 0,       0,     0.5f, 0,     0},
    {44,  S | W,               Leading::Roof,        0.8f,   1.2f, 0,    0,    1.6f,    1,     0.5f, 0,     0},
    {45,  Ls,                  Leading::Live,        0.7f,   1.2f, 1.6f, 0,    0,       0,     0,    0,     0},
    {46,  Lr | Ls,             Leading::Live,        0.7f,   1.2f, 1.6f, 0.5f, 0,       0,     0,    0,     0},
    {47,  S | Ls,              Leading::Live,        0.7f,   1.2f, 1.6f, 0,    0.5f,    0.3f,  0,    0,     0},
};
// clang-format on

const Row& RowOf(int number) {
  return *std::ranges::find(Rows, number, &Row::number);
}

struct Letter {
  unsigned load;
  const char* text;
  WMemberLoadType type;
};
constexpr Letter Letters[] = {{L, "L", WMemberLoadType::Live},           {Lr, "Lr", WMemberLoadType::RoofLive},
                              {S, "S", WMemberLoadType::Snow},           {W, "W", WMemberLoadType::Wind},
                              {I, "I", WMemberLoadType::Impact},         {E, "E", WMemberLoadType::Seismic},
                              {Ls, "Ls", WMemberLoadType::StorageLiveUS}};
constexpr unsigned AllowableOrder[] = {L, Lr, S, W, I, E, Ls}, PatternOrder[] = {L, Ls, Lr, S, W, I, E};

// Returns the loads in the order in which the name of a combination lists them, the leading load first.
std::vector<unsigned> StrengthOrder(Leading leading) {
  switch (leading) {
    case Leading::Live: return {L, I, Ls, Lr, S, W, E};
    case Leading::Roof: return {Lr, S, L, I, Ls, W};
    case Leading::Wind: return {W, L, I, Ls, Lr, S};
    case Leading::WindUplift: return {W};
    case Leading::Quake: return {E, L, I, Ls, S};
    case Leading::QuakeUplift: return {E};
    default: return {};
  }
}

const Letter& LetterOf(unsigned load) {
  return *std::find_if(std::begin(Letters), std::end(Letters), [&](const Letter& l) { return l.load == load; });
}

WMemberLoadType TypeOf(unsigned load) {
  return load == D ? WMemberLoadType::Dead : LetterOf(load).type;
}

// The factors of a combination on loads of one type. The calculation uses the product of both; the
// name shows them separately: ".75(L+.6W)".
struct Term {
  unsigned load;
  float own;
  float bracket = 1;  // factor in front of parentheses, for all loads within
};
// A text in short and long form: ".75(L+.6W)", "0.75(L + 0.6W)".
struct Text {
  std::string brief, full;
  void Add(const std::string& text) {
    brief += text;
    full += text;
  }
  void AddNumber(float factor) {
    const std::string text = FactorText(factor);
    brief += text[0] == '0' ? text.substr(1) : text;
    full += text;
  }
  void Join() {
    if (brief.empty() || brief.back() == '(') return;
    brief += "+";
    full += " + ";
  }
};

class Generator {
 public:
  Generator(const AnalysisInput& input, const LoadsPresent& loads)
      : input_(input),
        loads_(loads),
        lrfd_(input.procedure == DesignProcedure::LRFD),
        snowAtStrength_(HasStrengthSnow(input.options.asceEdition)),
        code_(input.settings.designCode) {
    for (const Letter& letter : Letters) {
      if (loads.Has(letter.type)) present_ |= letter.load;
      if (loads.IsPatterned(letter.type)) patterned_ |= letter.load;
    }
  }

  std::vector<Combination> Standing();
  std::vector<Combination> Moving(const std::string& position);
  Combination AllLoads() const;

 private:
  static bool IsStrengthOnly(const Row& row) { return row.companion == 0; }
  static bool IsFire(const Row& row) { return row.number >= FirstFireRow && !IsStrengthOnly(row); }
  static bool IsUplift(const Row& row) { return row.number == WindUpliftRow || row.number == QuakeUpliftRow; }
  bool IsStrength(const Row& row) const { return lrfd_ && !IsFire(row); }
  bool Applies(const Row& row, unsigned present) const;

  float Companion(const Row& row) const;
  float WindFactor(bool service) const;
  float LiveFactor(const Row& row) const;
  float StrengthFactor(const Row& row, unsigned load) const;
  // Return the terms in the order of the name, dead load first.
  std::vector<Term> StrengthTerms(const Row& row, unsigned acting) const;
  std::vector<Term> AllowableTerms(const Row& row, unsigned acting, bool service,
                                   std::span<const unsigned> order) const;
  Combination::TypeFactors AllowableFactors(const std::vector<Term>& terms, unsigned acting, bool service) const;
  FLAGS Flags(const Row& row, unsigned acting) const;
  float AllowableDuration(unsigned acting) const;

  Text Write(const std::vector<Term>& terms, bool strength) const;
  Combination Make(const Row& row, unsigned acting, std::span<const unsigned> order) const;
  void AddPatterns(const Row& row, const std::vector<unsigned>& patterns);
  void AddAllPatterns();
  void AddIfNew(Combination combination);
  void AddLiveLoadsApart();

  const AnalysisInput& input_;
  const LoadsPresent& loads_;
  const bool lrfd_, snowAtStrength_;
  const BuildingCode code_;
  unsigned present_ = 0, patterned_ = 0;
  std::string live_ = "L";  // name of the live load; for a moving load it contains the position
  std::vector<Combination> result_;
};

bool Generator::Applies(const Row& row, unsigned present) const {
  const auto lacks = [&](unsigned loads) { return (row.loads & loads & ~present) != 0; };
  if (IsFire(row)) {
    if (!input_.options.fireCombinations) return false;
    if (!loads_.Has(WMemberLoadType::Dead) && (row.loads & (L | Lr | S)) == 0) return false;
  } else if (!lrfd_ && IsStrengthOnly(row)) {
    return false;
  }
  if (lacks(Lr | S | W | I | E)) return false;
  if ((row.loads & L) != 0) return (present & (L | Ls)) != 0;
  // Rows with storage (Ls) but without other live load (L) are needed only if the member carries both:
  // otherwise the rows with L also cover storage.
  return (row.loads & Ls) == 0 || (present & (L | Ls)) == (L | Ls);
}

// Returns the factor on companion loads, which is 1 in the older codes.
float Generator::Companion(const Row& row) const {
  return code_ == BuildingCode::SBC || code_ == BuildingCode::UBC ? 1 : row.companion;
}

float Generator::WindFactor(bool service) const {
  const float factor = code_ == BuildingCode::ASCE ? 0.6f : 1;
  return service && input_.componentsAndCladding ? factor * 0.7f : factor;
}

// Returns the load factor of live loads. By ASCE 7 2.3.1, exception 1, it may be 0.5 if a roof or wind load leads.
float Generator::LiveFactor(const Row& row) const {
  const bool reduced = row.leading == Leading::Roof || row.leading == Leading::Wind;
  return reduced && input_.settings.lrfdUsePt5Live ? 0.5f : row.live;
}

float Generator::StrengthFactor(const Row& row, unsigned load) const {
  switch (load) {
    case Lr: return row.roofLive;
    case S: return snowAtStrength_ ? row.snow2022 : row.snow;
    case W: return row.wind;
    case E: return row.quake;
    case I: return row.live;
    default: return LiveFactor(row);
  }
}

std::vector<Term> Generator::StrengthTerms(const Row& row, unsigned acting) const {
  std::vector<Term> terms{{D, row.dead}};
  // If several live loads lead, the name shows their factor once: 1.6(L+Ls).
  const unsigned leading = row.leading == Leading::Live ? acting & (L | I | Ls) : 0;
  for (const unsigned load : StrengthOrder(row.leading)) {
    if ((acting & load) == 0) continue;
    const float factor = StrengthFactor(row, load);
    const bool shared = std::popcount(leading) > 1 && (leading & load) != 0;
    terms.push_back(shared ? Term{load, 1, factor} : Term{load, factor});
  }
  return terms;
}

std::vector<Term> Generator::AllowableTerms(const Row& row, unsigned acting, bool service,
                                            std::span<const unsigned> order) const {
  std::vector<Term> terms{{D, IsUplift(row) ? 0.6f : 1}};
  const bool snowApart = snowAtStrength_ && (acting & E) != 0 && (acting & S) != 0;
  for (const unsigned load : order) {
    if ((acting & load) == 0 || (load == S && snowApart)) continue;
    const float own = load == E ? 0.7f : load == W ? WindFactor(service) : load == S && snowAtStrength_ ? 0.7f : 1;
    terms.push_back({load, own, Companion(row)});
  }
  if (snowApart) terms.push_back({S, 0.1f});
  return terms;
}

// Returns the load factors. The settings may scale dead loads and other loads, except in combinations
// with earthquakes; names don't show this.
Combination::TypeFactors Generator::AllowableFactors(const std::vector<Term>& terms, unsigned acting,
                                                     bool service) const {
  const AnalysisSettings& settings = input_.settings;
  const bool scaled = !service && (acting & E) == 0;
  Combination::TypeFactors factors{};
  for (const Term& term : terms) {
    const float scale = !scaled ? 1 : term.load == D ? settings.deadLoadFactor : settings.otherThanDeadLoadFactor;
    Factor(factors, TypeOf(term.load)) = term.bracket * scale * term.own;
  }
  return factors;
}

FLAGS Generator::Flags(const Row& row, unsigned acting) const {
  FLAGS flags;
  flags.hasD = loads_.Has(WMemberLoadType::Dead);
  flags.hasL = (acting & L) != 0 && live_ == "L";
  flags.isConcPosition = (acting & L) != 0 && !flags.hasL;
  flags.hasLr = (acting & Lr) != 0;
  flags.hasS = (acting & S) != 0;
  flags.hasW = (acting & W) != 0;
  flags.hasImpact = (acting & I) != 0;
  flags.hasE = (acting & E) != 0;
  flags.hasDs = (acting & Ls) != 0;
  flags.factor075 = Companion(row) == 0.75f;
  flags.factor06D = IsUplift(row);
  flags.factor07E = flags.hasE;
  flags.factor06W = flags.hasW && code_ == BuildingCode::ASCE;
  flags.factor07W = flags.hasW && input_.componentsAndCladding;
  flags.isFire = IsFire(row);
  flags.noDeflectionUs = IsStrengthOnly(row);
  return flags;
}

// Returns the duration factor of the load with the shortest duration, which is the greatest one.
float Generator::AllowableDuration(unsigned acting) const {
  const AnalysisSettings& settings = input_.settings;
  const float construction = settings.GetConstructionDuration(), live = settings.GetDuration(WMemberLoadType::Live);
  float greatest = 0;
  const auto take = [&](float factor) { greatest = std::max(greatest, factor); };
  const auto takeOf = [&](WMemberLoadType type) { take(settings.GetDuration(type)); };
  if ((acting & (W | E)) != 0)
    takeOf(WMemberLoadType::Wind);
  else if ((acting & I) != 0)
    takeOf(WMemberLoadType::Impact);
  if ((acting & S) != 0 || ((acting & L) != 0 && loads_.oldConcentratedLive)) takeOf(WMemberLoadType::Snow);
  // Live loads during construction act only for a short time. With storage, which is
  // permanent, they count as normal live loads.
  const bool soonGone = input_.liveLoadsAreConstruction && (acting & Ls) == 0;
  if ((acting & (L | Ls)) != 0) take(soonGone ? construction : live);
  if ((acting & Lr) != 0) take(input_.roofLiveLoadsAreConstruction ? construction : live);
  if (loads_.Has(WMemberLoadType::Dead) || greatest == 0) takeOf(WMemberLoadType::Dead);
  return greatest;
}

// Returns the number of the combination in ASCE 7 2.4.1.
int EquationNumber(const FLAGS& flags) {
  const bool live = flags.hasL || flags.hasImpact || flags.isConcPosition || flags.hasDs;
  const bool roof = flags.hasLr || flags.hasS;
  if (flags.hasE) return flags.factor06D ? 10 : live || flags.hasS ? 9 : 8;
  if (flags.hasW) return flags.factor06D ? 7 : live || roof ? 6 : 5;
  if (live) return roof ? 4 : 2;
  return roof ? 3 : 1;
}

Text Generator::Write(const std::vector<Term>& terms, bool strength) const {
  Text text;
  float opened = 1;
  for (const auto& [load, own, bracket] : terms) {
    if (load == D && !loads_.Has(WMemberLoadType::Dead)) continue;
    if (opened != 1 && bracket != opened) {
      text.Add(")");
      opened = 1;
    }
    text.Join();
    if (bracket != opened) {
      text.AddNumber(bracket);
      text.Add("(");
      opened = bracket;
    }
    if (own == 0.5f && (load == L || load == Ls))
      text.Add("0.5");
    else if (own != 1 || (strength && (load == W || load == D)))
      text.AddNumber(own);
    text.Add(load == D ? "D" : load == L ? live_ : LetterOf(load).text);
  }
  if (opened != 1) text.Add(")");
  return text;
}

Combination Generator::Make(const Row& row, unsigned acting, std::span<const unsigned> order) const {
  Combination combination;
  combination.flags = Flags(row, acting);
  const std::vector<Term> serviceTerms = AllowableTerms(row, acting, true, order);
  combination.serviceFactors = AllowableFactors(serviceTerms, acting, true);
  combination.noDeflection = IsStrengthOnly(row);
  const bool moving = combination.flags.isConcPosition, storage = input_.settings.concentratedLiveStorage;

  Text name, service = Write(serviceTerms, false);
  if (IsStrength(row)) {
    const std::vector<Term> terms = StrengthTerms(row, acting);
    for (const Term& term : terms) Factor(combination.factors, TypeOf(term.load)) = term.own * term.bracket;
    name = Write(terms, true);
    // Storage has a longer duration than other live loads.
    const bool stored = moving ? storage : (acting & (L | Ls)) == Ls;
    combination.durationFactor = row.timeEffect == 0.8f && stored ? 0.7f : row.timeEffect;
    if ((acting & I) != 0) {
      combination.durationFactor =
          std::min(combination.durationFactor, input_.settings.GetDuration(WMemberLoadType::Impact));
    }
    combination.codeNumbers[0] = static_cast<int>(row.leading);
    combination.codeNumbers[1] = EquationNumber(combination.flags);
    if (combination.noDeflection) service = {};
  } else {
    const std::vector<Term> terms = AllowableTerms(row, acting, false, order);
    combination.factors = AllowableFactors(terms, acting, false);
    name = Write(terms, false);
    combination.durationFactor = moving ? input_.options.concentratedLoadDuration : AllowableDuration(acting);
    combination.codeNumbers[0] = EquationNumber(combination.flags);
  }
  if (IsFire(row)) {
    combination.durationFactor = 1;
    name.Add("(fire)");
    service = {"-", "-"};
  }
  CombinationTexts& texts = combination.texts.Edit();
  texts.name = std::move(name.brief);
  texts.longName = std::move(name.full);
  texts.serviceName = std::move(service.brief);
  texts.longServiceName = std::move(service.full);
  return combination;
}

void Generator::AddPatterns(const Row& row, const std::vector<unsigned>& patterns) {
  const unsigned acting = row.loads & present_, patterned = acting & patterned_;
  if (patterned == 0 || !Applies(row, present_)) return;
  Combination family = Make(row, acting, PatternOrder);
  family.flags.livePatterned = (patterned & (L | Lr | Ls)) != 0;
  family.flags.snowHalfPattern = (patterned & S) != 0;
  const char letter = !family.flags.snowHalfPattern ? 'L' : family.flags.livePatterned ? 'X' : 'S';
  const int spans = loads_.spanCount;
  for (const unsigned mask : AddHalfSnow(patterns, loads_, family.flags)) {
    Combination& combination = result_.emplace_back(family);
    combination.pattern = mask;
    combination.texts.SetPattern(FormatPattern(letter, spans, mask, family.flags.snowHalfPattern));
  }
}

// Adds patterns: all choices of spans for some combinations, and only the governing ones for those with wind,
// earthquakes or impact and for storage without other live loads.
void Generator::AddAllPatterns() {
  if (loads_.spanCount < 2) return;
  std::vector<unsigned> all;
  for (unsigned mask = 1; mask < 1u << loads_.spanCount; ++mask) all.push_back(mask);
  for (int number : PatternedRows) AddPatterns(RowOf(number), all);
  const std::vector<unsigned> worst = GetWorstPatterns(loads_);
  for (const Row& row : Rows)
    if (std::ranges::find(PatternedRows, row.number) == std::end(PatternedRows)) AddPatterns(row, worst);
}

// True if both combinations have the same load factors and loaded spans. A combination for a fire is
// never the same as one for normal design.
bool AreSame(const Combination& one, const Combination& other) {
  return one.factors == other.factors && one.pattern == other.pattern &&
         one.flags.snowHalfPattern == other.flags.snowHalfPattern && one.flags.isFire == other.flags.isFire;
}

void Generator::AddIfNew(Combination combination) {
  const auto known =
      std::ranges::find_if(result_, [&](const Combination& other) { return AreSame(combination, other); });
  if (known == result_.end())
    result_.push_back(std::move(combination));
  else if (known->noDeflection)  // the known combination is only for strength: the new one replaces it
    *known = std::move(combination);
}

// Adds combinations of storage without other live loads and the reverse, if one may relieve the member of the other.
void Generator::AddLiveLoadsApart() {
  const unsigned all = present_;
  if ((all & (L | Ls)) != (L | Ls) || !loads_.gravityLoadsMayOppose) return;
  const std::vector<unsigned> worst = GetWorstPatterns(loads_);
  for (const unsigned absent : {L, Ls})
    for (const Row& row : Rows) {
      if ((row.loads & (L | Ls)) != (L | Ls) || !Applies(row, all)) continue;
      AddIfNew(Make(row, row.loads & all & ~absent, AllowableOrder));
      std::vector<Combination> before = std::exchange(result_, {});
      present_ = all & ~absent;
      AddPatterns(row, worst);
      present_ = all;
      std::swap(before, result_);
      for (Combination& patterned : before) AddIfNew(std::move(patterned));
    }
}

std::vector<Combination> Generator::Standing() {
  Combination& weight = result_.emplace_back();
  weight.isSelfWeight = true;
  weight.factors[0] = weight.serviceFactors[0] = 1;
  CombinationTexts& ofWeight = weight.texts.Edit();
  ofWeight.name = ofWeight.serviceName = ofWeight.longName = ofWeight.longServiceName = "Self-weight";

  Combination& dead = result_.emplace_back();
  dead.flags.hasD = true;
  dead.factors[0] = lrfd_ ? 1.4f : input_.settings.deadLoadFactor;
  dead.serviceFactors[0] = 1;
  dead.durationFactor = lrfd_ ? 0.6f : input_.settings.GetDuration(WMemberLoadType::Dead);
  dead.codeNumbers[0] = 1;
  dead.codeNumbers[1] = lrfd_ ? 1 : 0;
  CombinationTexts& ofDead = dead.texts.Edit();
  ofDead.name = ofDead.longName = lrfd_ ? "1.4D" : "D only";
  ofDead.serviceName = ofDead.longServiceName = "D only";

  for (const Row& row : Rows) {
    if (Applies(row, present_)) result_.push_back(Make(row, row.loads & present_, AllowableOrder));
  }
  AddAllPatterns();
  AddLiveLoadsApart();
  return std::move(result_);
}

std::vector<Combination> Generator::Moving(const std::string& position) {
  live_ = position;
  const unsigned present = present_ | L;
  for (const Row& row : Rows) {
    if ((row.loads & L) != 0 && Applies(row, present)) {
      result_.push_back(Make(row, row.loads & present, AllowableOrder));
    }
  }
  SeparateAlternatives(loads_, result_);
  return std::move(result_);
}

Combination Generator::AllLoads() const {
  const Row all{0, present_, Leading::Live, 0.8f, 1.2f, 1.6f, 1.6f, 1.6f, 1, 1, 1, 1};
  Combination combination = Make(all, present_, AllowableOrder);
  combination.texts = {};
  return combination;
}
}  // namespace

Combination AllLoadsCombo(const AnalysisInput& input, const LoadsPresent& loads) {
  return Generator(input, loads).AllLoads();
}

std::vector<Combination> GenLoadCombos(const AnalysisInput& input, const LoadsPresent& loads) {
  return Generator(input, loads).Standing();
}

std::vector<Combination> MovingLoadCombos(const AnalysisInput& input, const LoadsPresent& loads,
                                          const std::string& position) {
  return Generator(input, loads).Moving(position);
}

// Makes the load combinations of the National Building Code of Canada.
#include <algorithm>
#include <cmath>
#include <optional>

#include "analysis/CombinationNames.h"
#include "analysis/Importance.h"

namespace {
// The loads that distinguish the rows of the table below. Dead load and soil aren't among them: a row can be combined
// with different permanent loads, see `Pass`.
enum Loads : unsigned { L = 1, S = 2, W = 4, Ls = 8, H = 16, E = 32 };

enum class Leading { None, Live, Snow, Wind, Quake, Fire, ReducedFire };

struct Row {
  unsigned loads;
  Leading leading;
  // If a member carries storage and other live loads, rows with only one of them are left out, except these.
  bool needsNoOtherLive = false;

  bool IsDeadAlone() const { return loads == 0 && leading == Leading::None; }
};

// The load combinations, in the order of the report.
constexpr Row Rows[] = {
    {0, Leading::None},
    {H, Leading::None},
    {L, Leading::Live, true},
    {Ls, Leading::Live, true},
    {S, Leading::Snow},
    {W, Leading::Wind},
    {E, Leading::Quake},
    {Ls | H, Leading::Live, true},
    {L | S, Leading::Live},
    {L | W, Leading::Live},
    {L | Ls, Leading::Live},
    {L | S | Ls, Leading::Live},
    {L | W | Ls, Leading::Live},
    {S | Ls, Leading::Live},
    {W | Ls, Leading::Live},
    {L | H, Leading::Live},
    {L | S | H, Leading::Live},
    {L | W | H, Leading::Live},
    {L | Ls | H, Leading::Live},
    {L | S | Ls | H, Leading::Live},
    {L | W | Ls | H, Leading::Live},
    {S | Ls | H, Leading::Live},
    {W | Ls | H, Leading::Live},
    {L | S, Leading::Snow},
    {S | W, Leading::Snow},
    {S | Ls, Leading::Snow},
    {S | W | Ls, Leading::Snow},
    {L | S | Ls, Leading::Snow},
    {S | H, Leading::Snow},
    {L | S | H, Leading::Snow},
    {S | W | H, Leading::Snow},
    {S | Ls | H, Leading::Snow},
    {S | W | Ls | H, Leading::Snow},
    {L | S | Ls | H, Leading::Snow},
    {L | W, Leading::Wind},
    {S | W, Leading::Wind},
    {W | Ls, Leading::Wind},
    {S | W | Ls, Leading::Wind},
    {L | W | Ls, Leading::Wind},
    {W | H, Leading::Wind},
    {L | W | H, Leading::Wind},
    {S | W | H, Leading::Wind},
    {W | Ls | H, Leading::Wind},
    {S | W | Ls | H, Leading::Wind},
    {L | W | Ls | H, Leading::Wind},
    {L | E, Leading::Quake},
    {S | E, Leading::Quake},
    {L | S | E, Leading::Quake},
    {Ls | E, Leading::Quake},
    {L | Ls | E, Leading::Quake},
    {S | Ls | E, Leading::Quake},
    {L | S | Ls | E, Leading::Quake},
    {H | E, Leading::Quake},
    {L | H | E, Leading::Quake},
    {S | H | E, Leading::Quake},
    {L | S | H | E, Leading::Quake},
    {Ls | H | E, Leading::Quake},
    {L | Ls | H | E, Leading::Quake},
    {S | Ls | H | E, Leading::Quake},
    {L | S | Ls | H | E, Leading::Quake},
    {0, Leading::Fire},
    {L, Leading::Fire},
    {Ls, Leading::Fire},
    {L | Ls, Leading::Fire},
    {S, Leading::Fire},
    {L | S, Leading::Fire},
    {S | Ls, Leading::Fire},
    {L | S | Ls, Leading::Fire},
    {0, Leading::ReducedFire},
    {L, Leading::ReducedFire},
    {Ls, Leading::ReducedFire},
    {L | Ls, Leading::ReducedFire},
    {S, Leading::ReducedFire},
    {L | S, Leading::ReducedFire},
    {S | Ls, Leading::ReducedFire},
    {L | S | Ls, Leading::ReducedFire},
};
constexpr float DeadAlone = 1.4f;  // factor of dead load without other loads

constexpr WMemberLoadType Dead = WMemberLoadType::Dead, Live = WMemberLoadType::Live, Snow = WMemberLoadType::Snow,
                          Wind = WMemberLoadType::Wind, Storage = WMemberLoadType::StorageLiveCanada,
                          Earth = WMemberLoadType::Hydrostatic, Quake = WMemberLoadType::Seismic,
                          Soil = WMemberLoadType::SoilDead;

// Returns all choices of loaded spans, except none and all of them.
std::vector<unsigned> GetAllPatterns(int spanCount) {
  std::vector<unsigned> patterns;
  for (unsigned mask = 1; mask + 1 < 1u << spanCount; ++mask) patterns.push_back(mask);
  return patterns;
}

struct Letter {
  unsigned load;
  const char* text;
  WMemberLoadType type;
};
// The letters for the load types in the names of combinations, in the order in which they are written.
constexpr Letter Letters[] = {{0, "D", Dead},      {0, "Ds", Soil}, {H, "H", Earth}, {L, "L", Live},
                              {Ls, "Ls", Storage}, {S, "S", Snow},  {W, "W", Wind},  {E, "E", Quake}};

// Load factors without the importance factor of the building.
struct Factors {
  Combination::TypeFactors strength{}, service{};
  void Set(WMemberLoadType type, float strengthFactor, float serviceFactor) {
    Factor(strength, type) = strengthFactor;
    Factor(service, type) = serviceFactor;
  }
};

class Generator {
 public:
  Generator(const AnalysisInput& input, const LoadsPresent& loads)
      : input_(input), loads_(loads), nbc_(input.options.nbcEdition) {
    for (const Letter& letter : Letters) present_ |= loads_.Has(letter.type) ? letter.load : 0;
  }
  std::vector<Combination> Standing();
  std::vector<Combination> Moving(const std::string& position);
  Combination AllLoads() const;

 private:
  // Groups of combinations that differ in the permanent loads. Those with 0.9 D are for cases in which dead load helps.
  // Soil may lie on an overhang and cause uplift elsewhere, or be absent where it would help, so both 0.9 D and the
  // full dead load are combined with and without soil.
  enum class Pass { Full, FullWithoutSoil, ReducedDead, ReducedDeadUnderSoil, Fire };

  static bool IsFire(const Row& row) { return row.leading == Leading::Fire || row.leading == Leading::ReducedFire; }
  static bool IsReduced(Pass pass) { return pass == Pass::ReducedDead || pass == Pass::ReducedDeadUnderSoil; }
  bool HasSoil(Pass pass) const {
    return loads_.Has(Soil) && pass != Pass::FullWithoutSoil && pass != Pass::ReducedDead;
  }
  bool IsBefore2015() const { return nbc_ < 2015; }
  // Returns the groups of combinations that the member's loads require, except the one for a fire.
  std::vector<Pass> ListPasses() const;
  bool Applies(const Row& row, Pass pass, bool apart = false) const;
  Factors RowFactors(const Row& row, Pass pass) const;
  void SetStorage(const Row& row, Factors& factors) const;
  float Importance(WMemberLoadType type) const { return GetStrengthImportance(input_.importance, type); }
  float Duration(const FLAGS& flags) const;
  Combination MakeRow(const Row& row, Pass pass) const;
  void AddRows(Pass pass);
  void AddRowsOfLoadsApart();
  void SetNames(Combination& combination, const Factors& factors, std::optional<WMemberLoadType> leading,
                const std::string& separator) const;
  void Finish(Combination& combination, const Factors& factors) const;
  void AddLivePatterns(Pass pass);
  void AddSnowPatterns(Pass pass);
  void AddPatterns(Factors factors, WMemberLoadType leading, Pass pass);
  void AddPatternsOfRow(const Row& row, Pass pass, const std::vector<unsigned>& patterns);
  void AddPatternsWithCompanions(Pass pass);
  void AddForSoilAndStorage();
  void AddFamily(const Combination& family, const std::vector<unsigned>& patterns);
  void AddAllPatterns();

  const AnalysisInput& input_;
  const LoadsPresent& loads_;
  const int nbc_;
  unsigned present_ = 0;
  std::string position_;  // position of the moving load; empty: it doesn't act
  const std::vector<unsigned> allPatterns_ = GetAllPatterns(loads_.spanCount);
  const std::vector<Pass> passes_ = ListPasses();
  std::vector<Combination> result_;
};

// True if this combination is needed. `apart`: also accepts combinations in which one of two loads acts without the
// other. These are storage and other live loads or, in a fire or an earthquake, live load and snow.
bool Generator::Applies(const Row& row, Pass pass, bool apart) const {
  const bool hasLive = (row.loads & L) != 0, hasStorage = (row.loads & Ls) != 0, hasSnow = (row.loads & S) != 0;
  const bool moving = !position_.empty(), fire = IsFire(row);
  const bool deadAlone = HasSoil(pass) || (loads_.Has(Dead) && !IsReduced(pass));
  if (pass != Pass::Full && row.IsDeadAlone() && !deadAlone) return false;
  if (IsReduced(pass) && (fire || (row.loads & E) != 0)) return false;
  if ((row.loads & H) != 0 && !input_.conceptMode && !IsColumnLike(input_.usage)) return false;
  if ((row.loads & ~present_) != 0 || (moving && !hasLive)) return false;
  if (fire) {
    if (!input_.options.fireCombinations) return false;
    if (input_.options.reducedFireLoads != (row.leading == Leading::ReducedFire)) return false;
    if (!loads_.Has(Dead) && !hasLive && !hasSnow) return false;
  }
  // If the member carries storage and other live loads, combinations with only one of them are skipped. Exceptions are
  // some rows with the full dead load, and storage with snow: the wood is weaker under loads of long duration.
  const bool isException = row.needsNoOtherLive && !IsReduced(pass);
  if (!apart && !isException && !fire && (present_ & (L | Ls)) == (L | Ls) && hasLive != hasStorage) {
    if (hasLive || (row.loads & (W | E)) != 0) return false;
  }
  const bool snowAndLive = (present_ & S) != 0 && (present_ & (L | Ls)) != 0;
  const bool rowLive = hasLive || hasStorage;
  if (snowAndLive && loads_.allLiveExterior) return !(rowLive && hasSnow);
  if (snowAndLive && (fire || (row.loads & E) != 0)) return apart || rowLive == hasSnow;
  return true;
}

// Sets the factors for live storage. If storage isn't the leading load, its factors are higher than those of other
// live loads, since storage is always there.
void Generator::SetStorage(const Row& row, Factors& factors) const {
  const bool tanks = input_.liveStorage == SustainedLiveSource::LiquidsInTanks;
  const bool leads = row.leading == Leading::Live || row.loads == (Ls | E);
  const bool besideSnow = row.leading == Leading::Snow && !IsBefore2015();
  if (leads) {
    factors.Set(Storage, tanks ? 1.25f : 1.5f, 1);
  } else if (tanks) {
    factors.Set(Storage, besideSnow ? 1 : 0.5f, nbc_ >= 2020 ? 0.35f : 0.5f);
  } else {
    factors.Set(Storage, besideSnow ? 1.5f : 1, nbc_ >= 2020 ? 0.5f : 1);
  }
}

Factors Generator::RowFactors(const Row& row, Pass pass) const {
  const bool from2020 = nbc_ >= 2020;
  Factors factors;
  // Factors for companion loads, for strength and for service.
  const float liveBesideSnow = IsBefore2015() ? 0.5f : 1, serviceCompanion = from2020 ? 0.35f : 0.5f;
  const float windCompanion = 0.4f, serviceWind = from2020 ? 0.3f : 0.4f;
  float earth = 1.5f;
  switch (row.leading) {
    case Leading::None:
    case Leading::Live:
      factors.Set(Live, 1.5f, 1);
      factors.Set(Snow, liveBesideSnow, serviceCompanion);
      factors.Set(Wind, windCompanion, serviceWind);
      break;
    case Leading::Snow:
      factors.Set(Snow, 1.5f, 1);
      factors.Set(Live, liveBesideSnow, serviceCompanion);
      factors.Set(Wind, windCompanion, serviceWind);
      break;
    case Leading::Wind:
      factors.Set(Wind, 1.4f, 1);
      factors.Set(Live, 0.5f, serviceCompanion);
      factors.Set(Snow, 0.5f, serviceCompanion);
      break;
    case Leading::Quake:
      factors.Set(Quake, 1, 1);
      factors.Set(Live, 0.5f, 0.5f);
      factors.Set(Snow, 0.25f, 0.25f);
      earth = 1;
      break;
    case Leading::Fire:
      for (WMemberLoadType type : {Live, Snow, Storage}) factors.Set(type, 1, 1);
      break;
    case Leading::ReducedFire:
      factors.Set(Live, 0.5f, 0.5f);
      factors.Set(Storage, 0.5f, 0.5f);
      factors.Set(Snow, 0.25f, 0.25f);
      break;
  }
  factors.Set(Earth, earth, 1);
  if (!IsFire(row)) SetStorage(row, factors);
  for (const Letter& letter : Letters) {
    if ((row.loads & letter.load) == 0) factors.Set(letter.type, 0, 0);
  }
  const bool unfactored = row.leading == Leading::Quake || IsFire(row);
  factors.Set(Dead, IsReduced(pass) ? 0.9f : unfactored ? 1 : row.IsDeadAlone() ? DeadAlone : 1.25f, 1);
  if (HasSoil(pass)) factors.Set(Soil, unfactored ? 1 : 1.5f, 1);
  return factors;
}

// Returns the load duration factor KD of CSA O86.
float Generator::Duration(const FLAGS& flags) const {
  const auto duration = [&](WMemberLoadType type) { return input_.settings.GetDuration(type); };
  if (flags.isFire) return 1.15f;
  if (flags.isConcPosition) {
    return input_.settings.concentratedLiveStorage ? duration(Dead) : input_.options.concentratedLoadDuration;
  }
  if (flags.hasW || flags.hasE) return duration(Wind);
  return duration(flags.hasL || flags.hasS ? Live : Dead);
}

void Generator::SetNames(Combination& combination, const Factors& factors, std::optional<WMemberLoadType> leading,
                         const std::string& separator) const {
  const bool low = input_.importance == ImportanceCategory::Low, moving = !position_.empty();
  const bool tanks = input_.liveStorage == SustainedLiveSource::LiquidsInTanks;
  CombinationTexts& texts = combination.texts.Edit();
  std::string* const names[] = {&texts.name, &texts.serviceName, &texts.nameWithoutImportance,
                                &texts.serviceNameWithoutImportance};
  for (const bool first : {true, false}) {  // writes permanent loads and the leading load first
    for (const Letter& letter : Letters) {
      const WMemberLoadType type = letter.type;
      const bool permanent = type == Dead || type == Soil || type == Earth;
      const float strength = Factor(factors.strength, type);
      if ((permanent || type == leading) != first || strength == 0) continue;
      if (!texts.loadTypes.empty()) texts.loadTypes += " + ";
      texts.loadTypes += type == Live && moving ? position_ : letter.text;
      if (type == Dead && !loads_.Has(Dead) && strength != DeadAlone) continue;

      if (!texts.name.empty()) {
        for (std::string* name : names) *name += separator;
      }
      if (type == Snow || type == Wind || type == Quake || (low && (type == Live || type == Storage))) {
        texts.name += "(" + FactorText(Importance(type)) + ")";
        texts.serviceName += "(" + FactorText(GetServiceImportance(input_.importance, type)) + ")";
      }
      std::string text = letter.text;
      if (type == Storage && tanks) text = "Lt";
      if (type == Live && moving) text = position_;
      const std::string strengthText = FactorText(strength) + text;
      const std::string serviceText = FactorText(Factor(factors.service, type)) + text;
      for (int i = 0; i < 4; ++i) *names[i] += i % 2 == 0 ? strengthText : serviceText;
    }
  }
}

// Sets the flags and the importance factors, and the properties that depend on them.
void Generator::Finish(Combination& combination, const Factors& factors) const {
  const auto acts = [&](WMemberLoadType type) { return Factor(factors.strength, type) != 0; };
  FLAGS& flags = combination.flags;
  flags.hasD = loads_.Has(Dead);
  flags.hasL = acts(Live) && position_.empty();
  flags.isConcPosition = acts(Live) && !position_.empty();
  flags.hasLs = acts(Storage);
  flags.hasS = acts(Snow);
  flags.hasW = acts(Wind);
  flags.hasH = acts(Earth);
  flags.hasE = acts(Quake);
  flags.hasDs = acts(Soil);
  combination.factors = factors.strength;
  combination.serviceFactors = factors.service;
  for (const Letter& letter : Letters) {
    Factor(combination.factors, letter.type) *= Importance(letter.type);
    Factor(combination.serviceFactors, letter.type) *= GetServiceImportance(input_.importance, letter.type);
  }
  combination.durationFactor = Duration(flags);
  combination.noDeflection = flags.hasE || flags.deadPass09;
  CombinationTexts& texts = combination.texts.Edit();
  if (flags.isFire) {
    texts.name += "(fire)";
    texts.nameWithoutImportance += "(fire)";
  }
  if (combination.noDeflection || flags.isFire) texts.serviceName = texts.serviceNameWithoutImportance = "-";
}

Combination Generator::MakeRow(const Row& row, Pass pass) const {
  const Factors factors = RowFactors(row, pass);
  Combination combination;
  combination.flags.deadPass09 = IsReduced(pass);
  combination.flags.isFire = IsFire(row);

  std::optional<WMemberLoadType> leading;
  switch (row.leading) {
    case Leading::Live: leading = Live, combination.principalLoad = PrincipalLoad::Live; break;
    case Leading::Snow: leading = Snow, combination.principalLoad = PrincipalLoad::Snow; break;
    case Leading::Wind: leading = Wind, combination.principalLoad = PrincipalLoad::Wind; break;
    case Leading::Quake: leading = Quake, combination.principalLoad = PrincipalLoad::Earthquake; break;
    default: break;
  }
  const auto terms = std::count_if(factors.strength.begin(), factors.strength.end(), [](float f) { return f != 0; });
  const char* separator = " + ";
  if (terms > 5 || (terms == 5 && IsFire(row)))
    separator = "+";
  else if (terms == 5 && !IsColumnLike(input_.usage))
    separator = " +";
  SetNames(combination, factors, leading, separator);
  Finish(combination, factors);
  return combination;
}

void Generator::AddRows(Pass pass) {
  for (const Row& row : Rows)
    if (Applies(row, pass)) result_.push_back(MakeRow(row, pass));
}

// Adds combinations in which some loads are absent that would help the member. In a fire or an earthquake,
// live load may act without snow on a cantilever, or snow without live load. Storage may always act
// without other live loads, and the reverse.
void Generator::AddRowsOfLoadsApart() {
  if (!loads_.gravityLoadsMayOppose) return;
  const std::vector<unsigned> worst = GetWorstPatterns(loads_);
  for (const Pass pass : passes_)
    for (const Row& row : Rows) {
      if (Applies(row, pass) || !Applies(row, pass, true)) continue;
      result_.push_back(MakeRow(row, pass));
      // Rows for a fire, and rows without snow, wind and earthquake, get their patterns from other functions.
      const bool hasPatterns = IsFire(row) || (row.loads & (S | W | E)) == 0;
      if (position_.empty() && !hasPatterns) AddPatternsOfRow(row, pass, worst);
    }
}

void Generator::AddPatterns(Factors factors, WMemberLoadType leading, Pass pass) {
  const bool snow = leading == Snow;
  factors.Set(Dead, pass == Pass::Fire ? 1 : IsReduced(pass) ? 0.9f : 1.25f, 1);
  if (HasSoil(pass) && pass != Pass::Fire) factors.Set(Soil, 1.5f, 1);

  Combination family;
  family.principalLoad = snow ? PrincipalLoad::Snow : PrincipalLoad::Live;
  family.flags.deadPass09 = IsReduced(pass);
  family.flags.isFire = pass == Pass::Fire;
  family.flags.livePatterned = !snow;
  family.flags.snowHalfPattern = snow;
  SetNames(family, factors, leading, " + ");
  Finish(family, factors);
  AddFamily(family, IsReduced(pass) ? GetWorstPatterns(loads_) : allPatterns_);
}

void Generator::AddFamily(const Combination& family, const std::vector<unsigned>& patterns) {
  const bool snow = family.flags.snowHalfPattern;
  const char letter = !snow ? 'L' : family.flags.livePatterned ? 'X' : 'S';
  const int spans = loads_.spanCount;
  for (const unsigned mask : AddHalfSnow(patterns, loads_, family.flags)) {
    Combination& combination = result_.emplace_back(family);
    combination.pattern = mask;
    combination.texts.SetPattern(FormatPattern(letter, spans, mask, snow));
  }
}

void Generator::AddLivePatterns(Pass pass) {
  if (!loads_.IsPatterned(Live) && !loads_.IsPatterned(Storage)) return;
  const bool tanks = input_.liveStorage == SustainedLiveSource::LiquidsInTanks;
  const float fire = input_.options.reducedFireLoads ? 0.5f : 1;
  const float live = pass == Pass::Fire ? fire : 1.5f, storage = pass == Pass::Fire ? fire : tanks ? 1.25f : 1.5f;
  Factors factors;
  if (loads_.Has(Storage)) factors.Set(Storage, storage, 1);
  if (loads_.IsPatterned(Storage)) AddPatterns(factors, Live, pass);
  if (!loads_.Has(Live)) return;
  factors.Set(Live, live, 1);
  AddPatterns(factors, Live, pass);
  if (!loads_.Has(Storage) || !loads_.IsPatterned(Live)) return;
  factors.Set(Storage, 0, 0);
  AddPatterns(factors, Live, pass);
}

void Generator::AddSnowPatterns(Pass pass) {
  if (!loads_.IsPatterned(Snow)) return;
  Factors factors;
  factors.Set(Snow, pass != Pass::Fire ? 1.5f : input_.options.reducedFireLoads ? 0.25f : 1, 1);
  AddPatterns(factors, Snow, pass);
}

void Generator::AddPatternsOfRow(const Row& row, Pass pass, const std::vector<unsigned>& patterns) {
  const auto isPatterned = [&](unsigned load, WMemberLoadType type) {
    return (row.loads & load) != 0 && loads_.IsPatterned(type);
  };
  Combination family = MakeRow(row, pass);
  family.flags.livePatterned = isPatterned(L, Live) || isPatterned(Ls, Storage);
  family.flags.snowHalfPattern = isPatterned(S, Snow);
  if (family.flags.livePatterned || family.flags.snowHalfPattern) AddFamily(family, patterns);
}

// Adds the combinations of soil and storage for a fire. Both remain in a fire, even if there is no dead load. The other
// pattern combinations for a fire contain no soil.
void Generator::AddForSoilAndStorage() {
  const bool soil = loads_.Has(Soil), dead = loads_.Has(Dead);
  if (!input_.options.fireCombinations) return;
  const Leading fire = input_.options.reducedFireLoads ? Leading::ReducedFire : Leading::Fire;
  for (const Row& row : Rows) {
    const unsigned acting = row.loads;
    if (row.leading != fire || (acting & ~present_) != 0) continue;
    if (!dead && (acting == Ls || (acting == 0 && soil))) result_.push_back(MakeRow(row, Pass::Full));
    if (soil && (acting == S || (acting & S) == 0)) AddPatternsOfRow(row, Pass::Full, allPatterns_);
  }
}

// Adds pattern combinations with companion loads: live load with snow, and live
// load or snow with wind or an earthquake.
void Generator::AddPatternsWithCompanions(Pass pass) {
  const std::vector<unsigned> worst = GetWorstPatterns(loads_);
  for (const Row& row : Rows) {
    const unsigned acting = row.loads;
    const bool live = (acting & (L | Ls)) != 0, snow = (acting & S) != 0, lateral = (acting & (W | E)) != 0;
    if (!(lateral ? live || snow : live && snow) || !Applies(row, pass)) continue;
    AddPatternsOfRow(row, pass, worst);
  }
}

void Generator::AddAllPatterns() {
  for (const auto family : {&Generator::AddLivePatterns, &Generator::AddSnowPatterns}) {
    for (const Pass pass : passes_) (this->*family)(pass);
    if (input_.options.fireCombinations) (this->*family)(Pass::Fire);
  }
  for (const Pass pass : passes_) AddPatternsWithCompanions(pass);
}

std::vector<Generator::Pass> Generator::ListPasses() const {
  const bool soil = loads_.Has(Soil), dead = loads_.Has(Dead);
  std::vector<Pass> passes{Pass::Full};
  const bool mayHelp = loads_.permanentLoadsMayHelp;
  if (soil && (mayHelp || loads_.Has(Quake))) passes.push_back(Pass::FullWithoutSoil);
  if (dead || soil) passes.push_back(Pass::ReducedDead);
  if (dead && soil && mayHelp) passes.push_back(Pass::ReducedDeadUnderSoil);
  return passes;
}

std::vector<Combination> Generator::Standing() {
  Combination& weight = result_.emplace_back();
  weight.isSelfWeight = true;
  weight.factors[0] = weight.serviceFactors[0] = 1;
  CombinationTexts& texts = weight.texts.Edit();
  texts.name = texts.serviceName = texts.nameWithoutImportance = texts.serviceNameWithoutImportance = "Self-weight";
  weight.durationFactor = input_.settings.GetDuration(WMemberLoadType::Dead);

  for (const Pass pass : passes_) AddRows(pass);
  if (loads_.spanCount > 1) AddAllPatterns();
  AddRowsOfLoadsApart();
  AddForSoilAndStorage();
  return std::move(result_);
}

std::vector<Combination> Generator::Moving(const std::string& position) {
  position_ = position;
  present_ = (present_ | L) & ~Ls;  // the moving load replaces all live loads
  for (const Pass pass : passes_) AddRows(pass);
  AddRowsOfLoadsApart();
  SeparateAlternatives(loads_, result_);
  return std::move(result_);
}

Combination Generator::AllLoads() const {
  Factors factors;
  factors.Set(Dead, 1.25f, 1);
  const std::pair<WMemberLoadType, float> others[] = {
      {Live, 1.5f}, {Snow, 1.5f}, {Wind, 1.4f}, {Storage, 1.5f}, {Soil, 1.5f}};
  for (const auto& [type, factor] : others) {
    if (loads_.Has(type)) factors.Set(type, factor, 1);
  }
  Combination combination;
  Finish(combination, factors);
  return combination;
}
}  // namespace

Combination CSAAllLoadsCombo(const AnalysisInput& input, const LoadsPresent& loads) {
  return Generator(input, loads).AllLoads();
}

std::vector<Combination> CSAGenLoadCombos(const AnalysisInput& input, const LoadsPresent& loads) {
  return Generator(input, loads).Standing();
}

std::vector<Combination> CSAMovingLoadCombos(const AnalysisInput& input, const LoadsPresent& loads,
                                             const std::string& position) {
  return Generator(input, loads).Moving(position);
}

// Input of a member's material, species, grade, sizes and plies. Each choice clears the values that depend on it.
#include <algorithm>

#include "common/materials/DatabaseLimits.h"
#include "common/units/Tolerances.h"
#include "connection/app/input/MemberInput.h"
#include "connection/app/input/MemberInputTexts.h"
#include "platform/core/Errors.h"
#include "platform/core/Path.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

namespace Form = MemberInputForm;

namespace {

constexpr int MostPlies = 5;

DatabaseType GetDatabaseType(JoinedKind kind) {
  switch (kind) {
    case JoinedKind::Column: return DatabaseType::Column;
    case JoinedKind::Beam: return DatabaseType::Beam;
    case JoinedKind::Joist: return DatabaseType::Joist;
    case JoinedKind::WoodMain:
    case JoinedKind::Ledger: return DatabaseType::NailMain;
    case JoinedKind::WoodSide: return DatabaseType::NailWoodSide;
    default: return DatabaseType::None;
  }
}

bool IsPanelDatabase(const DatabaseListEntry& entry) {
  std::string name = GetFileName(entry.file);
  std::erase_if(name, [](char c) { return c == ' ' || c == '(' || c == ')'; });
  return EqualNoCase(name, "OSB.oxj") || EqualNoCase(name, "Plywood.oxj");
}

const std::string& GetName(const DatabaseListEntry& entry) {
  return entry.material;
}
const std::string& GetName(const DatabaseSpecies& species) {
  return species.record.name;
}
const std::string& GetName(const DatabaseGrade& grade) {
  return grade.records.front().name;
}

template <class Record>
const Record* FindByName(const std::vector<Record>& records, const std::string& name) {
  const auto found =
      std::ranges::find_if(records, [&](const Record& record) { return EqualNoCase(GetName(record), name); });
  return found == records.end() ? nullptr : &*found;
}

// Returns the names of the materials, species or grades in `records`, with `chosen` selected. If no record has the name
// `chosen`, it is added at the end of the list.
template <class Record>
ChoiceList ListNames(const std::vector<Record>* records, const std::string& chosen) {
  ChoiceList names;
  if (records)
    for (const Record& record : *records) names.Add(GetName(record), EqualNoCase(GetName(record), chosen));
  if (names.selected < 0 && !chosen.empty()) names.Add(chosen, true);
  return names;
}

// Returns the names of the materials, with the chosen one selected. Its name has to agree in capitals too, and its
// database file has to be the same: a user's own material may differ from another one only in that.
ChoiceList ListMaterialNames(const std::vector<DatabaseListEntry>& materials, const CMaterial& chosen) {
  ChoiceList names = ListNames(&materials, chosen.materialName);
  for (int i = 0; i < std::ssize(materials); ++i)
    if (materials[i].material == chosen.materialName &&
        EqualNoCase(GetFileName(materials[i].file), chosen.databaseFile))
      names.selected = i;
  return names;
}

FieldState ShowSizes(int control, const OfferedSizes& sizes, const std::string& text, int caption, std::string unit) {
  constexpr float Dressing = 3;  // mm; a listed size that exceeds the actual one by more is a nominal size
  ChoiceList choices;
  for (const OfferedSize& size : sizes) {
    choices.Add(size.text, size.text == text);
    if (size.text == text && size.listed - size.actual > Dressing) unit = LoadText(MemberInputText::NominalInches);
  }
  return ShowEditableChoices(control, std::move(choices), text).WithCaption(LoadText(caption)).WithUnit(unit);
}

int GetDefaultSpecies(const MaterialDatabase& database, const BinderoSettings& settings) {
  return settings.prefersNonResidential && database.species.size() == 2 && FindByName(database.species, "Industrial");
}

}  // namespace

std::vector<DatabaseListEntry> JointMemberInput::ListMaterials(const Joined& joined) const {
  std::vector<DatabaseListEntry> materials = design_.GetSettings().GetDatabaseList(GetDatabaseType(joined.kind));
  if (design_.GetConnector()->IsBoltConnector()) std::erase_if(materials, IsPanelDatabase);
  return materials;
}

const MaterialDatabase* JointMemberInput::GetDatabase(const CMaterial& material) const {
  if (material.databaseFile.empty()) return nullptr;
  const auto [place, isNew] = databases_.try_emplace(material.databaseFile);
  OpenedDatabase& opened = place->second;
  try {
    if (isNew) {
      opened.path = material.GetDatabasePath();
      opened.state = GetFileStamp(opened.path);
      opened.database = ReadPossibleDatabase(opened.path);
    }
  } catch (const SuiteError&) {
    // If a database can't be read, the lists of its species and grades stay empty. When the connector
    // designs, it reports what is wrong with the file.
  }
  return opened.database ? &*opened.database : nullptr;
}

// Databases that were changed since they were opened, for example in Tabwright, are read again when they are needed.
void JointMemberInput::ForgetChangedDatabases() const {
  std::erase_if(databases_, [](const auto& each) { return GetFileStamp(each.second.path) != each.second.state; });
}

const DatabaseSpecies* JointMemberInput::GetSpecies(const CMaterial& material) const {
  const MaterialDatabase* database = GetDatabase(material);
  return database ? FindByName(database->species, material.speciesName) : nullptr;
}

const DatabaseGrade* JointMemberInput::GetGrade(const CMaterial& material) const {
  const DatabaseSpecies* species = GetSpecies(material);
  return species ? FindByName(species->grades, material.gradeName) : nullptr;
}

bool JointMemberInput::HasPlyOption(const CMaterial& material) const {
  const MaterialDatabase* database = GetDatabase(material);
  return database && database->material.multiPly != 0;
}

OfferedSizes JointMemberInput::GetBreadths(const Joined& joined) const {
  if (joined.kind == JoinedKind::SteelSide) return ListPlateWidths(GetFormat());
  const DatabaseGrade* grade = GetGrade(joined.material);
  return grade ? ListBreadths(*grade, GetDatabase(joined.material)->material.materialType, GetFormat())
               : OfferedSizes();
}

OfferedSizes JointMemberInput::GetDepths(const Joined& joined) const {
  if (joined.kind == JoinedKind::SteelSide) return ListGauges();
  const DatabaseGrade* grade = GetGrade(joined.material);
  if (!grade) return {};
  return ListDepths(*grade, GetDatabase(joined.material)->material.materialType, GetFormat(),
                    joined.material.widthText);
}

void JointMemberInput::ChooseMaterial(CMaterial& material, const DatabaseListEntry& entry) {
  material.materialName = entry.material;
  material.databaseFile = GetFileName(entry.file);
  material.plies = HasPlyOption(material) ? 1 : 0;
  const MaterialDatabase* database = GetDatabase(material);
  ChooseSpecies(material, database ? GetDefaultSpecies(*database, design_.GetSettings()) : -1);
}

void JointMemberInput::ChooseSpecies(CMaterial& material, int index) {
  const MaterialDatabase* database = GetDatabase(material);
  const bool listed = database && index >= 0 && index < std::ssize(database->species);
  material.speciesName = listed ? GetName(database->species[index]) : "";
  material.speciesNumber = listed ? index : -1;
  ChooseGrade(material, 0);
}

void JointMemberInput::ChooseGrade(CMaterial& material, int index) {
  const DatabaseSpecies* species = GetSpecies(material);
  const bool listed = species && index >= 0 && index < std::ssize(species->grades);
  material.gradeName = listed ? GetName(species->grades[index]) : "";
  material.gradeNumber = listed ? index : -1;
  material.width = material.depth = 0;
}

void JointMemberInput::UpdateSizeTexts(const Joined& joined) {
  CMaterial& material = joined.material;
  // The text of the width has to be stored first: GetDepths reads it, since the
  // depths that are offered depend on the width.
  material.widthText = WriteSize(material.width, GetBreadths(joined), GetFormat());
  material.SetSizeTexts(material.widthText, WriteSize(material.depth, GetDepths(joined), GetFormat()));
  const DatabaseGrade* grade = GetGrade(material);
  material.sectionIndex = grade ? FindSection(*grade, material) : -1;
}

FieldStates JointMemberInput::DescribeMaterial() const {
  const Joined joined = GetSelected();
  const CMaterial& material = joined.material;
  const std::vector<DatabaseListEntry> materials = ListMaterials(joined);
  const MaterialDatabase* database = GetDatabase(material);
  const DatabaseSpecies* species = GetSpecies(material);
  ChoiceList plies;
  for (int count = 1; count <= MostPlies; ++count) plies.Add(std::to_string(count), count == material.plies);
  return {
      ShowChoices(Form::Material, ListMaterialNames(materials, material)).EnabledIf(joined.IsWood()),
      ShowChoices(Form::Species, ListNames(database ? &database->species : nullptr, material.speciesName))
          .EnabledIf(joined.IsWood()),
      ShowChoices(Form::Grade, ListNames(species ? &species->grades : nullptr, material.gradeName))
          .EnabledIf(joined.IsWood()),
      ShowChoices(Form::Plies, plies).EnabledIf(HasPlyOption(material)),
  };
}

FieldStates JointMemberInput::DescribeSizes() const {
  using namespace MemberInputText;
  const Joined joined = GetSelected();
  const IjtvObj& connector = *design_.GetConnector();
  const bool steel = joined.kind == JoinedKind::SteelSide, concrete = joined.kind == JoinedKind::Concrete;
  const int breadthLabel = steel ? Width : connector.GetInputOption() ? Thickness : WidthB;
  const int depthLabel = steel ? Thickness : concrete ? PenetrationDepth : connector.GetInputOption() ? Width : DepthD;
  const std::string unit = MakeSizeField(GetFormat()).GetUnit();
  return {
      ShowSizes(Form::Breadth, GetBreadths(joined), joined.material.widthText, breadthLabel, unit).EnabledIf(!concrete),
      ShowSizes(Form::Depth, GetDepths(joined), joined.material.depthText, depthLabel, unit)
          .ShownIf(!steel || connector.GetSideLabelOption()),
  };
}

Refusal JointMemberInput::ApplyMaterial(const FieldEntry& entry) {
  const Joined joined = GetSelected();
  CMaterial& material = joined.material;
  switch (entry.control) {
    case Form::Material: {
      const std::vector<DatabaseListEntry> materials = ListMaterials(joined);
      if (entry.index >= 0 && entry.index < std::ssize(materials)) ChooseMaterial(material, materials[entry.index]);
      break;
    }
    case Form::Species: ChooseSpecies(material, entry.index); break;
    case Form::Grade: ChooseGrade(material, entry.index); break;
    case Form::Plies: material.plies = entry.index + 1; break;
    case Form::Depth:
      return TakeSize(entry, GetDepths(joined), GetFormat(),
                      joined.IsWood() ? std::optional(GreatestDepth) : std::nullopt, material.depth);
    case Form::Breadth: {
      const float before = material.width;
      // After a change of units, the text that is shown stands for a rounded width. If it is
      // entered again, the width stays as it was.
      if (before > 0 && Trim(entry.text) == WriteSize(before, GetBreadths(joined), GetFormat())) return {};
      const std::optional<float> greatest = joined.IsWood() ? std::optional(GreatestBreadth) : std::nullopt;
      if (Refusal refusal = TakeSize(entry, GetBreadths(joined), GetFormat(), greatest, material.width)) return refusal;
      if (joined.IsWood() && !AreEqual(material.width, before)) material.depth = 0;
      break;
    }
  }
  return {};
}

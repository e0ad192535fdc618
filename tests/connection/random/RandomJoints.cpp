// Makes ordinary joints at random and designs them: random_joints us|canada FIRST LAST [NAME=VALUE ...] [FOLDER]. For
// each seed it prints a comma-separated line with the input, the result and the governing ratio. CONFIRM: the joint
// passes only with fasteners or with a reinforcement that the user still has to design.
// NAME=VALUE sets an input of all joints, with the name from the first line of the output, or a
// detail as entered in the details panel, such as face.rows=2. FOLDER gets the report of each joint,
// with the positions of its plates and fasteners. overload=1.005 designs each joint for 0.5 % more than the greatest
// loads that pass, to show what the report says about a joint that is slightly too weak.
#include <cstdio>
#include <filesystem>
#include <iostream>

#include "platform/core/File.h"
#include "tests/connection/laws/RandomJoint.h"

namespace {

constexpr std::pair<const char*, DetailsField> FieldNames[] = {{"size", DetailsField::Size},
                                                               {"length", DetailsField::Length},
                                                               {"rows", DetailsField::Rows},
                                                               {"perRow", DetailsField::PerRow},
                                                               {"rowSpacing", DetailsField::SpacingPerp},
                                                               {"spacing", DetailsField::SpacingPar},
                                                               {"thickness", DetailsField::Thickness},
                                                               {"grade", DetailsField::Grade},
                                                               {"maxPlateLength", DetailsField::MaxPlateLength},
                                                               {"endDistance", DetailsField::EndDistance},
                                                               {"edgeDistance", DetailsField::EdgeDistance}};

struct Arguments {
  std::map<std::string, std::string> inputs;
  ShownDetails details;
  std::string folder;
  bool typedAgain = false;           // again=1: designs again with the accepted details
  float overload = 0;                // overload=1.005: 0.5 % more than the greatest loads that pass
  std::optional<UNIT_SYSTEM> units;  // display=metric or imperial
};

bool ReadDetail(const std::string& name, const std::string& text, Arguments& arguments) {
  for (const auto& [plate, role] : {std::pair("face.", PlateRole::Face), {"side.", PlateRole::Side}})
    for (const auto& [fieldName, field] : FieldNames)
      if (name == std::string(plate) + fieldName) {
        arguments.details[{role, field}] = text;
        return true;
      }
  return false;
}

Arguments ReadArguments(int count, char** values) {
  Arguments arguments;
  for (int i = 0; i < count; ++i) {
    const std::string text = values[i];
    const size_t equals = text.find('=');
    const std::string name = text.substr(0, equals);
    if (equals == std::string::npos)
      arguments.folder = text;
    else if (name == "again")
      arguments.typedAgain = text.substr(equals + 1) != "0";
    else if (name == "overload")
      arguments.overload = std::stof(text.substr(equals + 1));
    else if (name == "display")
      arguments.units = text.substr(equals + 1) == "metric" ? Metric : Imperial;
    else if (!ReadDetail(name, text.substr(equals + 1), arguments))
      arguments.inputs[name] = text.substr(equals + 1);
  }
  return arguments;
}

// Returns a text with the positions of the plates and fasteners, in mm in the plane of the girder's face. x
// is measured from the purlin's downhill face towards the uphill one, and y upwards from the purlin's bottom.
// The downhill face plate is at negative x.
std::string DescribeGeometry(const PlateHanger& hanger) {
  const IBeamToBeamSloped& joint = hanger.joint;
  std::string text = Format(
      "\nWhere it is (mm; x from the purlin's downhill face, uphill positive, y up from its bottom)\n"
      "Girder: lower edge at x = 0: y = %.2f, upper edge: y = %.2f, both rise by %.5f per mm of x\n"
      "Seat: length %.2f, thickness %.2f\n",
      -joint.depthBelowPurlin, joint.GetVerticalDepth() - joint.depthBelowPurlin, joint.tangent, hanger.bearing.length,
      hanger.bearing.thickness);
  const float inner = joint.settings.plateClearance / 2 + hanger.side.thickness;
  text += Format("Face plates: x %.2f to %.2f and %.2f to %.2f, y %.2f to %.2f, thickness %.3f; weld y %.2f to %.2f\n",
                 -inner - hanger.face.width, -inner, joint.purlin.breadth + inner,
                 joint.purlin.breadth + inner + hanger.face.width, hanger.plateOffset,
                 hanger.plateOffset + hanger.face.length, hanger.face.thickness,
                 hanger.plateOffset + hanger.face.weldBottom,
                 hanger.plateOffset + hanger.face.weldBottom + hanger.face.weldLength);
  text += "Fasteners of the downhill face plate (x y):";
  for (const PlatePoint& p : hanger.face.GetFastenerLayout().centres)
    text += Format(" (%.2f %.2f)", -inner - p.x, hanger.plateOffset + p.y);
  text += "\nFasteners of the side plates (from the girder's face, y):";
  for (const PlatePoint& p : hanger.side.GetFastenerLayout().centres) text += Format(" (%.2f %.2f)", p.x, p.y);
  return text + "\n";
}

void PrintLine(const std::vector<std::string>& cells) {
  for (size_t i = 0; i < cells.size(); ++i) std::printf("%s%s", i == 0 ? "" : ",", cells[i].c_str());
  std::printf("\n");
}

void Run(unsigned first, unsigned last, const Arguments& arguments) {
  for (unsigned seed = first; seed <= last; ++seed) {
    RandomJoint joint = RandomJoint::Draw(seed);
    std::vector<std::string> names{"seed"}, cells{std::to_string(seed)};
    auto inputs = arguments.inputs;
    for (const RandomJoint::Value& value : joint.GetValues()) {
      if (const auto given = inputs.extract(value.name)) value.set(given.mapped());
      names.push_back(value.name);
      cells.push_back(value.get());
    }
    if (!inputs.empty()) throw std::runtime_error("No such input: " + inputs.begin()->first);
    if (seed == first) {
      if (arguments.overload > 0) names.push_back("loadFactor");
      names.insert(names.end(), {"verdict", "governing"});
      PrintLine(names);
    }
    const UNIT_SYSTEM units = arguments.units.value_or(IsCanada() ? Metric : Imperial);
    DesignedJoint designed(joint, arguments.details, units);
    if (arguments.typedAgain && !designed.GetRefusal()) designed = DesignedJoint(joint, designed.Accept(), units);
    if (arguments.overload > 0)
      cells.push_back(Format("%.3f", designed.GetRefusal() ? 0 : designed.Overload(joint.pullout, arguments.overload)));
    const bool refused = static_cast<bool>(designed.GetRefusal());
    const IConnector& connector = designed.GetConnector();
    const bool needsMore = connector.NeedsFasteningAtTop() || connector.NeedsReinforcedGirder() ||
                           connector.NeedsShearCheckOfPurlin() || connector.NeedsBackingPlate();
    cells.push_back(refused ? "REFUSED" : !designed.Passes() ? "FAIL" : needsMore ? "CONFIRM" : "PASS");
    cells.push_back('"' + (refused ? designed.GetRefusal()->detail : designed.GetGoverning()) + '"');
    PrintLine(cells);
    if (!arguments.folder.empty() && !refused)
      SaveTextFile(arguments.folder + "/" + std::to_string(seed) + ".txt",
                   designed.GetReport() + DescribeGeometry(designed.GetHanger()));
  }
}

}  // namespace

int main(int count, char** values) {
  if (count < 4) {
    std::cerr << "random_joints us|canada FIRST LAST [NAME=VALUE ...] [FOLDER]\n";
    return 2;
  }
  try {
    const JointCountry country(values[1] == std::string("canada") ? REGION::Canada : REGION::USA);
    const Arguments arguments = ReadArguments(count - 4, values + 4);
    if (!arguments.folder.empty()) std::filesystem::create_directories(arguments.folder);
    Run(std::stoul(values[2]), std::stoul(values[3]), arguments);
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
  }
}

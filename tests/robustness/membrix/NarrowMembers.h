#pragma once
// Members that each fail another check, for tests that change a number in a file and look whether the member then
// passes. Only the proportion of their loads matters: the tests scale the loads until the member just fails.
#include "member/results/MemberChecks.h"
#include "tests/memberapp/files/SampleRequests.h"

struct NarrowMember {
  MemberCheckKind check;  // the only check that fails
  XmlRequest request;
};

inline std::vector<NarrowMember> MakeNarrowMembers() {
  using enum MemberCheckKind;
  const std::string fir = std::string("Species=D.Fir-L;Grade=") + (IsCanada() ? "No.1/No.2" : "No.2");
  const std::string braced = "Lateral Support Spacing Top=Full;Lateral Support Spacing Bottom=Full;";
  const std::string stiff = "Deflection Limit Live=100;Deflection Limit Total=100;";
  const std::string beam = "Material=Lumber-soft;Width From=3.5;Depth From=11.25;" + fir + ";" + stiff;
  const std::string post = "Material=Lumber-soft;Width From=3.5;Depth From=5.5;" + fir;
  const std::string joist = std::string("Type=Joist;Joist Spacing=16;Material=") +
                            (IsCanada() ? "I-joist generic;" : "I-joists PRI;") + braced;
  const std::string panel = "Type=Floor Panel;Material=CLT;Outer Layer Orientation=Parallel;" + stiff;
  const auto on = [](const std::string& support, int count = 2) {
    std::string supports;
    for (; count > 0; --count) supports += XmlSupport(support);
    return supports;
  };
  const std::string steel = on("Type=Non-wood;Bearing Length=6");
  const std::string floor = XmlLoad("Dead", "Full Uniform Line", 20) + XmlLoad("Live", "Full Uniform Line", 80);
  const std::string area = XmlLoad("Dead", "Full Uniform Area", 10) + XmlLoad("Live", "Full Uniform Area", 40);
  const std::string axial = XmlLoad("Dead", "Axial", 900) + XmlLoad("Snow", "Axial", 1300);
  const std::string nearSupports = XmlLoad("Live", "Point", 1000, "Start Location of Load=1.12") +
                                   XmlLoad("Live", "Point", 1000, "Start Location of Load=2.88");
  std::vector<NarrowMember> members{
      {Bending, {beam + braced + "Span Length=12" + steel, floor}},
      {Bending, {beam + "Lateral Support Spacing Top=At supports;Span Length=20" + steel, floor}},
      {Bending, {beam + braced + "Span Length=10;Service Condition=Wet;Treatment=Fire-Retardant" + steel, floor}},
      {Shear, {beam + braced + "Span Length=4" + on("Type=Non-wood;Bearing Length=4"), nearSupports}},
      {Shear, {beam + "Span Length=8;End Notches At=Bottom;End Notches Ends=Both;Notches Depth=2" + steel, floor}},
      {Deflection, {"Deflection Limit Live=600;" + beam + braced + "Span Length=18" + steel, floor}},
      {Bearing, {beam + braced + "Span Length=8" + on("Type=Non-wood;Bearing Length=1"), floor}},
      {Bearing,
       {beam + braced + "Span Length=8" +
            on(std::string("Type=Beam;Material=Lumber-soft;Bearing Length=1.5;Species=S-P-F;Grade=") +
               (IsCanada() ? "No.1/No.2" : "No.2")),
        floor}},
      {Axial, {post + ";Height=2", axial + "Eccentricity=0", "Column"}},
      {Axial, {post + ";Height=11", axial + "Eccentricity=0", "Column"}},
      {Combined, {post + ";Height=9", axial + XmlLoad("Wind", "Full Uniform Line", 60), "Column"}},
      {Bending,
       {"Material=Glulam;Fire Exposed Sides=3;Fire Duration=1;Span Length=16;" + braced + stiff + steel, floor}},
      {Bending,
       {"Material=Glulam;Span Length=16;Span Length=16;" + braced + stiff + on("Type=Non-wood;Bearing Length=6", 3),
        floor}},
      {Shear,
       {"Material=LVL generic;Width From=1.75;Depth From=9.5;Span Length=4;" + braced + stiff +
            on("Type=Non-wood;Bearing Length=4"),
        nearSupports}},
      {Deflection, {"Material=LVL generic;Span Length=16;" + braced + steel, floor}},
      {Bearing, {joist + stiff + "Span Length=6" + on("Type=Non-wood;Bearing Length=2"), area}},
      {Bending, {joist + stiff + "Span Length=16" + on("Type=Non-wood;Bearing Length=3.5"), area}},
      {Deflection,
       {"Deflection Limit Live=600;" + joist + "Span Length=16" + on("Type=Non-wood;Bearing Length=3.5"), area}},
      {Shear, {panel + "Span Length=4" + steel, area}},
      {Bending, {panel + "Fire Exposed Sides=1;Fire Duration=1;Span Length=12" + steel, area}},
  };
  if (IsCanada()) {
    const std::string steelBeam = "Material=Steel;" + braced + steel;
    members.push_back({Bending, {stiff + steelBeam + "Span Length=8", floor}});
    members.push_back({Deflection, {steelBeam + "Span Length=30", floor}});
    members.push_back(
        {Vibration,
         {"Type=Joist;Joist Spacing=16;Material=Lumber-soft;Width From=1.5;Depth From=9.25;Span Length=15.3;" + fir +
              steel,
          area}});
  }
  return members;
}

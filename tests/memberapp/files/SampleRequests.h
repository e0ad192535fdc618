#pragma once
// One request for each kind of member, with many of the possible keys.
#include "tests/memberapp/files/Requests.h"

// Converts imperial values to the unit system of a request.
class InUnits {
 public:
  explicit InUnits(bool metric) : metric_(metric) {}
  std::string Long(const char* key, double feet) const { return Format(";%s=%g;", key, feet * (metric_ ? 0.3048 : 1)); }
  std::string Short(const char* key, double inches) const {
    return Format(";%s=%g;", key, inches * (metric_ ? 25.4 : 1));
  }
  double Force(double pounds) const { return pounds * (metric_ ? 0.00444822 : 1); }
  double Line(double plf) const { return Force(plf) / (metric_ ? 0.3048 : 1); }
  double Area(double psf) const { return Line(psf) / (metric_ ? 0.3048 : 1); }
  double Moment(double poundFeet) const { return Force(poundFeet) * (metric_ ? 0.3048 : 1); }

 private:
  bool metric_;
};

inline std::vector<XmlRequest> MakeMembers(bool metric) {
  const InUnits in(metric);
  const std::string fir = std::string("Species=D.Fir-L;Grade=") + (IsCanada() ? "No.1/No.2" : "No.2");
  const std::string floor =
      XmlLoad("Dead", "Full Uniform Area", in.Area(12.5)) + XmlLoad("Live", "Full Uniform Area", in.Area(40));
  const std::string post = XmlSupport("Type=Column;Material=Lumber-soft;" + fir + in.Short("Bearing Length", 3.3));
  const std::string axial = XmlLoad("Dead", "Axial", in.Force(900)) + XmlLoad("Snow", "Axial", in.Force(1300));
  std::vector<XmlRequest> requests{
      {"Material=Built-up;Built-up Plies From=3;Cantilevers=Right;Span Type=Clear span;Service Condition=Wet;Slope=10;"
       "Treatment=Fire-Retardant;End Notches At=Bottom;End Notches Ends=Left;" +
           fir + in.Short("Width From", 1.5) + in.Short("Depth From", 11.25) + in.Long("Span Length", 9.125) +
           in.Long("Span Length", 3) + in.Short("Notches Depth", 1) + in.Short("Notch/Unsupported Length", 4) +
           in.Short("Lateral Support Spacing Top", 48) + post + post,
       XmlLoad("Dead", "Full Uniform Line", in.Line(61.7)) + "Pattern Load Check=TRUE" +
           XmlLoad("Live", "Full Uniform Area", in.Area(40), in.Short("Area Load Tributary Width", 60)) +
           XmlLoad("Snow", "Triangular", 0,
                   Format("End Intensity of Load=%g", in.Line(90)) + in.Long("End Location of Load", 7)) +
           XmlLoad("Live Storage", "Point", in.Force(333), in.Long("Start Location of Load", 4.333)) +
           XmlLoad("Wind", "Moment", in.Moment(400), in.Long("Start Location of Load", 2))},
      {"Type=Joist;Material=Lumber-soft;Species=D.Fir-L" + in.Long("Span Length", 11) + in.Short("Joist Spacing", 19.2),
       floor + "Add Concentrated Live Load=TRUE;Moving Load Type=Live Storage;Moving Load Intensity=1500"},
      {std::string("Type=Joist;Material=") + (IsCanada() ? "I-joist generic" : "I-joists PRI") +
           in.Long("Span Length", 14) + in.Short("Joist Spacing", 16),
       floor},
      {"Type=Floor Panel;Material=CLT;Outer Layer Orientation=Parallel;Fire Exposed Sides=1;Fire Duration=1.5;"
       "Fire Protection=15.9 mm gypsum board" +
           in.Long("Span Length", 15),
       floor},
      {"Material=Built-up;Built-up Plies From=3;Connection=Bolted;End Condition Top=Free;End Condition Base=Fixed;" +
           fir + in.Short("Width From", 1.5) + in.Short("Depth From", 7.25) + in.Long("Height", 7),
       axial + XmlLoad("Wind", "Full Uniform Line", in.Line(20)) + in.Short("Eccentricity", 1.2), "Column"},
      {"Type=WallStud;Material=Lumber-soft;Lateral Support Spacing In Width=Full;" + fir + in.Short("Width From", 1.5) +
           in.Short("Depth From", 5.5) + in.Long("Height", 9) + in.Short("Stud Spacing", 16),
       axial + XmlLoad("Wind", "Full Uniform Area", in.Area(20)), "Column"}};
  if (IsCanada()) requests.push_back({"Material=Hollow steel" + in.Long("Height", 10), axial, "Column"});
  for (XmlRequest& request : requests) request.units = metric ? "Metric" : "Imperial";
  return requests;
}

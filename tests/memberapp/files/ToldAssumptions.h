#pragma once
// Designs requests and reads what their reports say about assumptions and doubtful input.
#include "tests/memberapp/files/Requests.h"

inline const std::string Steel = XmlSupport("Type=Non-wood;Bearing Length=3.5");

class ToldAssumptions : public WindowlessMembrix {
 protected:
  using WindowlessMembrix::WindowlessMembrix;

  // Designs the request, and returns the report in one line.
  std::string Report(const XmlRequest& request) {
    Hidden({"-d", Write(request)});
    std::string text;
    for (const char letter : printed_)
      if (const bool isBlank = letter == ' ' || letter == '\n'; !isBlank || (!text.empty() && text.back() != ' '))
        text += isBlank ? ' ' : letter;
    return text;
  }
  void ExpectTold(const XmlRequest& request, const std::string& note, bool told) {
    const std::string report = Report(request);
    EXPECT_EQ(report.find(note) != report.npos, told) << note << " in\n" << printed_ << Told();
  }
};

class CanadianAssumptions : public ToldAssumptions {
 protected:
  CanadianAssumptions() : ToldAssumptions(REGION::Canada) {}
};

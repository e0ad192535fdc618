#pragma once
// Design requests for tests, and Membrix for one country without windows and with its own data folder.
#include <gtest/gtest.h>

#include <set>

#include "common/app/OXRApp.h"
#include "common/errors/MError.h"
#include "common/units/RegionScope.h"
#include "memberapp/document/MemberWorkspace.h"
#include "memberapp/document/Run.h"
#include "memberapp/files/HiddenRun.h"
#include "memberapp/transfer/TransferFile.h"
#include "platform/core/AskUser.h"
#include "platform/core/File.h"
#include "tests/platform/core/TestFolder.h"

// Converts a list such as `Material=Glulam; Span Length=12` into Field elements. Parts that begin with `<` stay as they
// are. If a name occurs twice, the first field counts, except for spans.
inline std::string XmlFields(const std::string& list) {
  std::string xml;
  std::set<std::string> keys;
  for (const std::string& part : Split(list, ';')) {
    const std::string field = Trim(part);
    const size_t equals = field.find('=');
    if (field.starts_with('<') || equals == std::string::npos)
      xml += field;
    else if (const std::string key = field.substr(0, equals); keys.insert(key).second || key == "Span Length")
      xml += Format("<Field name='%s' VALUE='%s'/>", field.substr(0, equals), field.substr(equals + 1));
  }
  return xml;
}
inline std::string XmlLoad(const std::string& type, const std::string& distribution, double intensity,
                           const std::string& more = "") {
  const std::string fields =
      Format("Type=%s;Distribution=%s;Start Intensity of Load=%g;", type, distribution, intensity);
  return ";<Load>" + XmlFields(more + ";" + fields) + "</Load>;";
}
inline std::string XmlSupport(const std::string& fields) {
  return ";<Support>" + XmlFields(fields) + "</Support>;";
}

struct XmlRequest {
  std::string view, loading;
  std::string kind = "Beam", units = "Imperial", command = "Mode=Silent";

  std::string ToText() const {
    return FormatNumbered(
        "<TransferData><Command>%1</Command><ProjectSetup>%2</ProjectSetup>"
        "<%3View>%4</%3View><%3Loading>%5</%3Loading></TransferData>",
        XmlFields(command + ";CommandId=" + kind), XmlFields("Unit System=" + units), kind, XmlFields(view),
        XmlFields(loading));
  }
};

// Returns a request for a 4x12 of 12 ft. Fields in `first` replace the request's own fields.
inline XmlRequest FloorBeam(const std::string& first = "", double live = 200) {
  return {first + ";Material=Lumber-soft;Species=D.Fir-L;Grade=" + (IsCanada() ? "No.1/No.2" : "No.2") +
              ";Width From=3.5;Depth From=11.25;Span Length=12;Lateral Support Spacing Top=Full",
          XmlLoad("Dead", "Full Uniform Line", 80) + XmlLoad("Live", "Full Uniform Line", live)};
}

class WindowlessMembrix : public testing::Test {
 protected:
  explicit WindowlessMembrix(REGION region = REGION::USA) : region_(region) {
    setenv("SUITE_DATA", folder_.path.c_str(), 1);
  }
  ~WindowlessMembrix() override { unsetenv("SUITE_DATA"); }

  std::string Write(const XmlRequest& request, const std::string& name = "in.xml") const {
    SaveTextFile(folder_ / name, request.ToText());
    return folder_ / name;
  }
  std::optional<int> Hidden(const std::vector<std::string>& arguments) {
    testing::internal::CaptureStdout();
    const std::optional<int> code = RunHidden(arguments, {region_, edition_});
    printed_ = testing::internal::GetCapturedStdout();
    return code;
  }
  // Returns the messages that the user has seen. The one about the grade of new design groups is left out, since nearly
  // every new plan causes it.
  std::string Told() const {
    std::string texts;
    for (const UserQuestion& question : user_.asked)
      if (!question.text.starts_with("SELECT STRUCTURAL")) texts += question.text + "\n";
    return texts;
  }

  // Returns the program without windows. The first call starts it, and all requests use it.
  MemberWorkspace& Workspace() {
    if (!workspace_ && app_.InitInstance({region_})) workspace_ = MemberWorkspace::Start(app_);
    return *workspace_;
  }
  MemberContent Read(TransferFile& request) {
    return request.ReadMember(Workspace().settings, Workspace().defaultMembers, log_);
  }
  MemberContent Read(TransferFile&& request) { return Read(request); }
  MemberContent Read(const XmlRequest& request) { return Read(TransferFile(Write(request))); }
  RunResults Design(MemberContent& content, const RunPlace& place = {}) {
    return RunMember(content, Workspace().settings, place, log_);
  }
  std::string TakeLog() {
    user_.asked.clear();
    log_.ShowAndEmpty();
    return Told();
  }

  // Returns the values of a key in the answer's OutputData, one for each section.
  static std::vector<double> Answered(const std::string& path, const std::string& key) {
    XmlDocument answer;
    std::vector<double> values;
    if (!answer.Load(path)) return values;
    const auto fields = answer.Select("//OutputData//Field[@name='" + key + "']");
    for (XmlNode field : *fields) values.push_back(std::stod(*field.FindAttribute("value")));
    return values;
  }

  class App : public OXRApp {
    ProgramId GetProgramId() const override { return ProgramId::Membrix; }
    int GetMainMenuId() const override { return 2; }
  };

  ScriptedUser user_;
  const TestFolder folder_;
  const REGION region_;
  const RegionScope scope_{region_};
  OXRCustomer edition_ = OXRCustomer::Standard;
  const std::string answer_ = folder_ / "out.xml";
  std::string printed_;
  MErrorArray log_;
  App app_;
  std::unique_ptr<MemberWorkspace> workspace_;
};

class WindowlessCountry : public WindowlessMembrix, public testing::WithParamInterface<REGION> {
 protected:
  WindowlessCountry() : WindowlessMembrix(GetParam()) {}
};

#include "member/checks/csa/Messages.h"

namespace {

struct Message {
  int code;
  const char *before2014, *from2014, *from2019;
};

// The texts of the messages, in the order of CSAMessage.
constexpr Message Messages[] = {
    {43, "O86 6.5.6.4.3: Slenderness ratio CB > 50;\nThis member fails bending design",
     "O86 7.5.6.4.3: Slenderness ratio CB > 50;\nThis member fails bending design",
     "O86 7.5.6.4.3: Slenderness ratio CB > 50;\nThis member fails bending design"},
    {41, "O86 5.5.6.2.2 or 6.5.8.2: Slenderness ratio Cc > 50;\nThis member fails axial compression design",
     "O86 6.5.6.2.2 or 7.5.8.2: Slenderness ratio Cc > 50;\nThis member fails axial compression design",
     "O86 6.5.5.2.2 or 7.5.8.2 : Slenderness ratio Cc > 50; \nThis member fails axial compression design"},
    {41,
     "O86 5.5.6.2.2 or 6.5.8.2 and CLT Handbook 2.4.1.2: slenderness ratio Cc > 150;\nThis member fails the axial "
     "compression design",
     "O86 8.4.5.3: slenderness ratio Cc > 43;\nThis member fails the axial compression design",
     "O86 8.4.5.3: slenderness ratio Cc > 43;\nThis member fails the axial compression design"},
    {41, "S16 10.4.2.1: Slenderness ratio KL/r > 200;\nThis member fails axial compression design.",
     "S16 10.4.2.1: Slenderness ratio KL/r > 200;\nThis member fails axial compression design.",
     "S16 10.4.2.1: Slenderness ratio KL/r > 200;\nThis member fails axial compression design."},
    {9, "O86 5.5.5.1: Notch depth exceeds 25% of d", "O86 6.5.5.3.2: Notch depth exceeds 25% of d",
     "O86 6.5.4.4.2: Notch depth exceeds 25% of d"},
    {43,
     "Flange in compression: slenderness ratio > 50 between its lateral supports;\nThis member fails bending design",
     "O86 15.2: Flange in compression has a slenderness ratio > 50 between its lateral supports;\nThis member fails "
     "bending design",
     "O86 15.2: Flange in compression has a slenderness ratio > 50 between its lateral supports;\nThis member fails "
     "bending design"},
};

}  // namespace

void AddMessage(const DesignRun& run, CSAMessage message, MemberDesignData& results) {
  if (run.searching) return;
  const Message& texts = Messages[static_cast<int>(message)];
  const WGravityDesignSettings& gravity = run.gravity;
  results.AddMessage(texts.code, gravity.IsCodeEditionAtLeast(2019)   ? texts.from2019
                                 : gravity.IsCodeEditionAtLeast(2014) ? texts.from2014
                                                                      : texts.before2014);
}

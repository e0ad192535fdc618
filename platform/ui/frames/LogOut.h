#pragma once
// What the program does when the user logs out of the desktop. First the desktop asks each program, then it ends them.
class LogOut {
 public:
  static void Watch();  // from now on, follows the requests of the desktop
  // Asks about unsaved changes. Returns false if the user wants to stay logged in.
  static bool Ask();
  // Closes the program. Asks again only if the user has continued to work, for example because another program had
  // cancelled the log-out.
  static void End();
  static bool IsAnswered();  // true while End closes documents without another question
};

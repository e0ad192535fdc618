#include "platform/ui/qt/Posted.h"

#include <QTimer>
#include <vector>

#include "platform/core/AskUser.h"
#include "platform/ui/qt/Toolkit.h"

namespace {

int holds = 0;
std::vector<std::function<void()>> waiting;

}  // namespace

void PostAction(std::function<void()> action) {
  QTimer::singleShot(0, &Toolkit(), [action = std::move(action)]() mutable {
    if (holds > 0) {
      waiting.push_back(std::move(action));
    } else {
      TellFailures(action);
    }
  });
}

void HoldPostedActions() {
  ++holds;
}

bool ArePostedActionsHeld() {
  return holds > 0;
}

void ReleasePostedActions() {
  if (--holds > 0) return;
  for (std::function<void()>& action : std::exchange(waiting, {})) PostAction(std::move(action));
}

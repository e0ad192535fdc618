#include "platform/ui/CmdTarget.h"

#include <ranges>

#include "platform/core/AskUser.h"

const CCmdTarget::Command* CCmdTarget::FindCommand(int id) const {
  for (const Command& command : commands_ | std::views::reverse)
    if (id >= command.first && id <= command.last) return &command;
  return nullptr;
}

CCmdTarget* CCmdTarget::GetInnermost(CCmdTarget* target) {
  while (CCmdTarget* first = target ? target->GetFirstTarget() : nullptr) target = first;
  return target;
}

const CCmdTarget::Command* CCmdTarget::RouteCommand(int id) {
  for (CCmdTarget* target = GetInnermost(this); target; target = target->GetNextTarget()) {
    if (const Command* command = target->FindCommand(id)) return command;
    CCmdTarget* partner = target->GetPartner();
    if (const Command* command = partner ? partner->FindCommand(id) : nullptr) return command;
  }
  return nullptr;
}

CCmdUI CCmdTarget::QueryCommand(int id) {
  CCmdUI ui(id);
  if (const Command* command = RouteCommand(id)) {
    ui.handled = true;
    if (command->update) command->update(ui);
  } else {
    ui.Enable(false);
  }
  return ui;
}

bool CCmdTarget::SendCommand(int id) {
  if (!QueryCommand(id).enabled) return false;
  const auto action = RouteCommand(id)->action;  // a copy: the handler may delete its own object
  TellFailures([&] { action(id); });
  return true;
}

#pragma once
// What the Run of a beam or column document makes, and so which report there is.

enum class RunKind { Check, Search, SpanTable, WebHoleTable };

constexpr bool IsTable(RunKind kind) {
  return kind == RunKind::SpanTable || kind == RunKind::WebHoleTable;
}

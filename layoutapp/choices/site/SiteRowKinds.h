#pragma once
// Makes the rows of the site dialog: numbers, check boxes, radio buttons, lists and texts.
#include "layoutapp/choices/TypedPlace.h"
#include "layoutapp/choices/site/SiteDraft.h"

template <class Get>
SiteRow NumberRow(int control, QuantityField field, Get get) {
  return {.control = control,
          .describe = [=](const SiteDraft& draft) { return ShowQuantity(control, field, get(draft.site)); },
          .apply = [=](SiteDraft& draft, const FieldEntry& entry) { return TakeTyped(entry, field, get(draft.site)); }};
}

// Makes a row that shows a value in another unit than the site holds, such as percent or miles
// per hour. `scale`: the factor to that unit.
template <class Get>
SiteRow ScaledRow(int control, QuantityField field, float scale, Get get) {
  return {.control = control,
          .describe = [=](const SiteDraft& draft) { return ShowQuantity(control, field, get(draft.site) * scale); },
          .apply = [=](SiteDraft& draft, const FieldEntry& entry) -> Refusal {
            const float before = get(draft.site) * scale;
            float value = before;
            Refusal refusal = TakeTyped(entry, field, value);
            if (value != before) get(draft.site) = value / scale;
            return refusal;
          }};
}

template <class Get>
SiteRow CheckRow(int control, Get get) {
  return {.control = control,
          .describe = [=](const SiteDraft& draft) { return ShowCheck(control, get(draft.site)); },
          .apply = [=](SiteDraft& draft, const FieldEntry& entry) -> Refusal {
            get(draft.site) = entry.checked;
            return {};
          }};
}

// Makes the row for one of several radio buttons. Each of them stands for one value of the entry.
template <class Value, class Get>
SiteRow RadioRow(int control, Value value, Get get) {
  return {.control = control,
          .describe = [=](const SiteDraft& draft) { return ShowCheck(control, get(draft.site) == value); },
          .apply = [=](SiteDraft& draft, const FieldEntry&) -> Refusal {
            get(draft.site) = value;
            return {};
          }};
}

// A line of a list, and the value that it stands for. If the site has a value that isn't in the
// list, no line is chosen and the value stays.
struct ListLine {
  std::string text;
  int value = 0;
};
template <class GetLines, class Get>
SiteRow ListRow(int control, GetLines getLines, Get get) {
  return {.control = control,
          .describe =
              [=](const SiteDraft& draft) {
                ChoiceList list;
                for (const ListLine& line : getLines(draft))
                  list.Add(line.text, line.value == static_cast<int>(get(draft.site)));
                return ShowChoices(control, std::move(list));
              },
          .apply = [=](SiteDraft& draft, const FieldEntry& entry) -> Refusal {
            const std::vector<ListLine> lines = getLines(draft);
            auto& value = get(draft.site);
            if (entry.index >= 0 && entry.index < std::ssize(lines))
              value = static_cast<std::remove_reference_t<decltype(value)>>(lines[entry.index].value);
            return {};
          }};
}

SiteRow TextRow(int control, std::function<std::string(const SiteDraft&)> write);

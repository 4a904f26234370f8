#pragma once

#include "features/eventwidgets/BusinessRechargeItem.h"
#include "ui/lists/ListOf.h"

struct SevenDayActivityTaskItemData;

// The tasks of the trial or of the rank race: the view <EventTasks/>.
class EventTaskList : public ElementHost {
  COMPONENT(EventTaskList, ElementHost)
 public:
  std::function<void()> OnClaim;  // sends the command that claims all finished tasks

  void SetData(const List<Ptr<SevenDayActivityTaskItemData>>& tasks);

 protected:
  void OnBind() override;

 private:
  ListOf<BusinessRechargeItem> rows{this, "taskRows"};
};

// Returns the tasks as the player stands now, in the order in which they are listed.
std::vector<TaskRow> RowsOfEventTasks(const List<Ptr<SevenDayActivityTaskItemData>>& tasks);

/*
 * Holds the records of the talent theater event as plain data. TalentTheaterData is the root with
 * the tasks, packs, top-up tiers and stage, and TalentShowResultData carries the outcome of a show
 * with its score and rewards.
 */
#pragma once

#include "engine/base/Reflect.h"

// The records are held through Ptr, so a declaration is enough here. Code that reads the rewards
// needs the full definition of AssertUpdate.
struct AssertUpdate;
struct ShowTalentData;
struct TalentPickData;
struct TalentTaskData;
struct TotalRechargeData;

struct TalentTheaterData {
  int64_t TicketsTime = 0;  // of the next free ticket
  int64_t RemainingTime = 0;
  List<Ptr<TalentTaskData>> Task;
  List<Ptr<TalentPickData>> PackList;
  // The leading colons name the type outside the struct, since the member has the same name.
  List<Ptr<::TotalRechargeData>> TotalRechargeData;  // tiers
  int32_t TotalRecharge = 0;                         // top-up total during the event
  List<Ptr<ShowTalentData>> ShowList;                // on stage
  List<int32_t> ShowedList;                          // talent ids
  int32_t Value = 0;                                 // score
  FIELDS(TicketsTime, RemainingTime, Task, PackList, TotalRechargeData, TotalRecharge, ShowList,
         ShowedList, Value)
};

struct ShowTalentData {
  int32_t Id = 0;
  int32_t Index = 0;  // stage position
  bool Showed = false;
  FIELDS(Id, Index, Showed)
  int32_t RowId() const { return Id; }
};

struct TalentPickData {
  int32_t Id = 0, Num = 0;
  FIELDS(Id, Num)
};

struct TotalRechargeData {
  int32_t ConfigId = 0;
  bool IsReceive = false;
  FIELDS(ConfigId, IsReceive)
};

struct TalentTaskData {
  int32_t Id = 0, StartCounter = 0;
  bool IsGetReward = false;
  FIELDS(Id, StartCounter, IsGetReward)
};

struct TalentShowResultData {
  int32_t BeforeIndex = 0, NowIndex = 0;
  // The same kind of record as on the event's stage, so positions and the shown mark can be
  // compared.
  List<Ptr<ShowTalentData>> ShowList;
  int32_t Value = 0;  // score
  List<Ptr<AssertUpdate>> Rewards;
  FIELDS(BeforeIndex, NowIndex, ShowList, Value, Rewards)
};

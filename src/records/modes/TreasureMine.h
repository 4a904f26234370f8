#pragma once

#include "engine/base/Reflect.h"
#include "records/QualityChances.h"

struct AssertUpdate;
struct DragonQualityConfig;
struct DragonSoulAttributeInfo;
struct TreasureConfig;
struct TreasureQuaLevelConfig;
struct TreasureSkillConfig;

namespace TreasureData {
struct TreasureAttribute;
struct TreasureBondData;
struct TreasureGridData;
struct TreasurePart;
struct TreasureSkillData;
}  // namespace TreasureData

namespace TreasureData {

constexpr int32_t kColumns = 6, kRows = 7;  // of the window
constexpr int32_t kEmptyLand = 1;           // the type of a cell without rock
constexpr int32_t kQualities = 9;

// The chances of a find when so much material has gone into the hammer.
QualityChances ChancesAt(int64_t arousal, std::optional<double> scale = {});
// How many cells an automatic dig breaks for the owner of that lifelong card.
int32_t DigsAtOnce(int32_t cardLevel);
Ptr<TreasureQuaLevelConfig> HammerLevel(int32_t level);  // none outside the table

struct TreasureData {
  std::string RoleId;
  int32_t Level = 0;
  int32_t TotalExp = 0;  // within the level
  int32_t Arousal = 0;
  int32_t QuaLevel = 0, QuaExp = 0;               // of the quality
  List<List<Ptr<TreasureGridData>>> TreasureMap;  // by row
  List<Ptr<TreasureBondData>> TreasureBonds;      // of the parts
  List<Ptr<TreasureBondData>> TreasureMapBonds;   // of the maps
  List<Ptr<TreasurePart>> Parts;                  // worn, one per Type
  List<Ptr<TreasurePart>> Temp;                   // found and not yet decided on
  Ptr<DragonSoulAttributeInfo> AttributeInfo;
  List<Ptr<::TreasureData::TreasureSkillData>> TreasureSkillData;  // of the worn parts
  int32_t MapType = 0, StartX = 0, StartY = 0;
  FIELDS(RoleId, Level, TotalExp, Arousal, QuaLevel, QuaExp, TreasureMap, TreasureBonds,
         TreasureMapBonds, Parts, Temp, AttributeInfo, TreasureSkillData, MapType, StartX, StartY)

  bool HasTemp() const { return !Temp.empty(); }
  // Returns the worn part that a found one would replace, or null.
  Ptr<TreasurePart> GetReplacedPart(const Ptr<TreasurePart>& part) const;
  // Puts a found part on. It isn't removed from Temp.
  void SetupTreasure(const Ptr<TreasurePart>& part);
  void SetupSkills();  // recomputes the skill levels from the worn parts
  void AddExp(int32_t amount);
  int32_t MaterialNeeded() const;  // to complete the hammer's level
  // Does nothing: the map is only ever changed from the server's replies.
  static void CopyGridData(const Ptr<TreasureGridData>& /*source*/,
                           const Ptr<TreasureGridData>& /*target*/) {}
  Ptr<TreasureBondData> GetTreasureBondDataByIndex(int32_t index) const;
};

struct TreasurePart {
  int32_t Type = 0;  // slot
  int32_t ConfigId = 0, Level = 0;
  int32_t Quality = 0;  // from 1
  int64_t BattleValue = 0;
  List<Ptr<TreasureAttribute>> Attribute;
  int32_t SkillId = 0;  // also its suit; 0 for none
  FIELDS(Type, ConfigId, Level, Quality, BattleValue, Attribute, SkillId)

  Ptr<DragonQualityConfig> qualityConfig;
  Ptr<TreasureConfig> Config;
  Ptr<TreasureSkillConfig> treasureSkillConfig;
  const Ptr<DragonQualityConfig>& GetQualityConfig();
  const Ptr<TreasureConfig>& GetConfig();
  const Ptr<TreasureSkillConfig>& GetDragonSoulSkillConfig();
  // The icon and name follow the part's quality or, for a part of a suit, the suit.
  std::string GetIcon();
  std::string ItemName();
};

struct TreasureAttribute {
  int32_t AType = 0;  // a BonusTypeEnum
  float Value = 0;
  FIELDS(AType, Value)
};

struct TreasureSkillData {
  int32_t SkillId = 0;
  int32_t Level = 0;  // the number of worn parts that carry it
  FIELDS(SkillId, Level)
};

struct TreasureGridData {
  int32_t Id = 0;       // what lies there
  bool Status = false;  // may be dug
  FIELDS(Id, Status)

  void Copy(const TreasureGridData& other) { *this = other; }
};

struct TreasureBondData {
  int32_t Id = 0;
  List<BoolItem> TreasureReady;  // by member
  bool Activated = false;
  List<int32_t> BonusType;
  List<float> BonusValue;  // parallel to BonusType
  FIELDS(Id, TreasureReady, Activated, BonusType, BonusValue)

  bool GetStateByIndex(int32_t index) const;  // whether the member is there
};

struct TreasureExcavatorResult {
  List<Ptr<TreasurePart>> Treasure;
  int32_t Status = 0;
  int32_t X = -1, Y = -1;                          // the dug cell
  int32_t AddLienCount = 0;                        // new rows
  List<List<Ptr<TreasureGridData>>> MapIncrement;  // the whole new grid
  List<Ptr<AssertUpdate>> Assets;
  FIELDS(Treasure, Status, X, Y, AddLienCount, MapIncrement, Assets)
};

struct TreasureSetupResult {
  bool IsReplace = false;
  int32_t Recycle = 0;  // paid for the replaced part
  FIELDS(IsReplace, Recycle)
};

struct TreasureStrengthResult {
  int32_t Arousal = 0, QuaLevel = 0, QuaExp = 0;
  FIELDS(Arousal, QuaLevel, QuaExp)
};

}  // namespace TreasureData

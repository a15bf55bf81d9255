#include "model/schema/RecordMap.h"

#include <gtest/gtest.h>

#include "model/schema/EntitySchema.h"
#include "model/schema/RecordList.h"
#include "model/schema/RecordRows.h"

namespace {

// One member for each way in which an attribute is read.
class Sample : public Entity<Sample> {
 public:
  QString Code, Part;
  QString Name = QStringLiteral("?");
  int Count = 1;
  qint64 Version = 7;
  double Price = 1;
  bool Active = true;
  qint64 When = 1, Day = 1;
  QString Detail;
  int derived = 0;
  void Derive() { ++derived; }

  static const EntitySchema<Sample>& schema();
};
ENTITY_SCHEMA(Sample, KEYS(Code, Part), FIELDS(Name, Count, Version, Price, Active), DATETIMES(When), DATES(Day),
              ENCODED(Detail))

using Samples = RecordMap<Sample, &Sample::Code, &Sample::Part>;

Sample sample(const char* code, const char* part, const char* rest = "") {
  return Sample::CreateFromXml(
      XmlNode::parse(QStringLiteral("<ROW Code=\"%1\" Part=\"%2\" %3/>")
                         .arg(QString::fromUtf8(code), QString::fromUtf8(part), QString::fromUtf8(rest))));
}

QStringList keysOf(const Samples& samples) {
  QStringList keys;
  for (const Sample& record : samples) keys << record.Code + QLatin1Char('|') + record.Part;
  return keys;
}

TEST(RecordMap, FollowsTheJoinedKeyButKeepsItsPartsApart) {
  Samples samples;
  for (const auto& [code, part] : {std::pair{"AB", "C"}, {"B", ""}, {"A", "BD"}, {"A", "BC"}, {"", "AC"}, {"ABC", "D"}})
    samples.fill(sample(code, part));
  EXPECT_EQ(keysOf(samples), QStringList({"A|BC", "AB|C", "ABC|D", "A|BD", "|AC", "B|"}));
  EXPECT_EQ(samples.find(QStringLiteral("A"), QStringLiteral("BC"))->Part, "BC");
  EXPECT_EQ(samples.find(QStringLiteral("ABC"), QStringLiteral("")), nullptr);
}

TEST(RecordMap, KeepsOneObjectForEachKey) {
  Samples samples;
  Sample& first = samples.fill(sample("A", "1", "Name='old' Count='3'"));
  Sample& other = samples.fill(sample("B", "1"));
  EXPECT_EQ(&samples.fill(sample("A", "1", "Name='new'")), &first);
  EXPECT_EQ(first.Name, "new");
  EXPECT_EQ(first.Count, 0) << "what a row lacks is empty";

  samples.clear();
  EXPECT_FALSE(first.isLinked());
  EXPECT_EQ(samples.size(), 0u);
  EXPECT_EQ(samples.find(QStringLiteral("A"), QStringLiteral("1")), nullptr);
  EXPECT_TRUE(keysOf(samples).isEmpty());

  EXPECT_EQ(&samples.fill(std::make_shared<Sample>(sample("A", "1", "Name='again'"))), &first);
  EXPECT_TRUE(first.isLinked());
  EXPECT_EQ(first.derived, 1) << "starts afresh";
  EXPECT_FALSE(other.isLinked());
  EXPECT_EQ(keysOf(samples), QStringList("A|1"));
}

TEST(RecordMap, MayChangeWhileItIsWalked) {
  Samples samples;
  for (const char* code : {"A", "B", "C"}) samples.fill(sample(code, ""));
  int seen = 0;
  for (Sample& record : samples) {
    ++seen;
    samples.unlink(record);
    samples.fill(sample("D", ""));
  }
  EXPECT_EQ(seen, 4);
  EXPECT_EQ(keysOf(samples), QStringList("D|"));
}

TEST(RecordList, KeepsTheOrderOfArrival) {
  RecordList<Sample, &Sample::Code> list;
  for (const char* code : {"C", "A", "B", "A"}) list.fill(sample(code, ""));
  const Sample* c = list.find(QStringLiteral("C"));
  ASSERT_EQ(list.records().size(), 3u);
  EXPECT_EQ(list.records()[0], c);
  list.clear();
  for (const char* code : {"B", "C"}) list.fill(sample(code, ""));
  ASSERT_EQ(list.records().size(), 2u);
  EXPECT_EQ(list.records()[1], c);
}

TEST(EntitySchema, ReadsEachKindOfAttribute) {
  const struct {
    const char* attributes;
    int Count;
    qint64 Version;
    double Price;
    bool Active;
  } cases[] = {
      {"", 0, 0, 0, false},
      {"Count='12abc' Version='12 3' Price='1.5E2x' Active='Y'", 12, 12, 150, true},
      {"Count=' -5' Version=' +5' Price='&#9;+0.5,7' Active='y'", -5, 5, 0.5, false},
      {"Count='abc' Version='-' Price='.' Active='Yes'", 0, 0, 0, false},
      {"Count='99999999999' Version='99999999999999999999' Price='inf' Active='1'", INT_MAX, LLONG_MAX, 0, false},
      {"Count='-99999999999' Version='-99999999999999999999' Price='nan' Active=' Y'", INT_MIN, LLONG_MIN, 0, false},
      {"Count='+-1' Version='++1' Price='+-1'", 0, 0, 0, false},
      {"Count='' Version='' Price='' Active=''", 0, 0, 0, false},
  };
  for (const auto& c : cases) {
    const Sample read = sample("A", "", c.attributes);
    EXPECT_EQ(read.Count, c.Count) << c.attributes;
    EXPECT_EQ(read.Version, c.Version) << c.attributes;
    EXPECT_EQ(read.Price, c.Price) << c.attributes;
    EXPECT_EQ(read.Active, c.Active) << c.attributes;
    EXPECT_EQ(read.When, 0) << c.attributes;
    EXPECT_EQ(read.Name, "") << c.attributes;
  }
  EXPECT_EQ(sample("A", "", "Detail='5L2g5aW9=rest'").Detail, QStringLiteral("你好"));
  EXPECT_EQ(sample("A", "", "Name=' &lt;&#x4F60;&amp; '").Name, QStringLiteral(" <你& "));
}

TEST(RecordRows, ReadsEveryRowWhateverTheOrderOfItsAttributes) {
  const auto read = RecordRows<Sample>::read(XmlNode::parse(
      QStringLiteral("<ANSWERS><ROW Code='A' Part='1' Count='1'/><ROW Count='2' Other='9' Part='2' Code='B' Name='n'/>"
                     "<NOTE Code='X'/><ROW Name='n' Price='3'/><ROW/><ROW Part='5' Code='E' Count='5'/></ANSWERS>")));
  const auto& r = read->records;
  ASSERT_EQ(r.size(), 5u);
  EXPECT_EQ(r[0]->Code + r[0]->Part + QString::number(r[0]->Count), "A11");
  EXPECT_EQ(r[1]->Code + r[1]->Part + QString::number(r[1]->Count) + r[1]->Name, "B22n");
  EXPECT_EQ(r[2]->Code + r[2]->Name + QString::number(r[2]->Price), "n3");
  EXPECT_EQ(r[3]->Code + QString::number(r[3]->Count), "0");
  EXPECT_EQ(r[4]->Code + r[4]->Part + QString::number(r[4]->Count), "E55");
  EXPECT_EQ(r[1]->Name.constData(), r[2]->Name.constData()) << "equal texts are kept once";
}

}  // namespace

/*
 * Checks writing, reading and path lookup of JSON for plain structs, whose members the macros make
 * known by name. Item and SpecialItem stand for records held by a base pointer, and Bag gathers
 * kinds of member that behave differently: long numbers, lists that may be null, an optional
 * record and raw JSON. FromJson gives back an error object that is true on failure, so success is
 * tested with EXPECT_FALSE.
 */
#include <gtest/gtest.h>

#include "engine/json/Json.h"

namespace engine {
namespace {

ENUM(Colour, int, NONE = -1, RED = 10, GREEN, BLUE = 20)

struct Base {
  int id = 0;
  NullableString name = nullptr;
  FIELDS(Base, id, name)
};

struct Item : Base {
  virtual ~Item() = default;
  // Lets the writer find the fields of the real type behind a pointer to Item; a derived type that
  // doesn't override it is written with Item's fields alone.
  virtual const ClassInfo& ActualFields() const { return Fields(); }
  float rate = 20;
  Colour colour = Colour::NONE;
  // Goes out as a name because NAMED_FIELDS lists it; colour goes out as its number.
  Colour named = Colour::RED;
  FIELDS_OF(Item, Base, rate, colour, named)
  NAMED_FIELDS(named)
};

struct SpecialItem : Item {
  int64_t amount = 0;
  const ClassInfo& ActualFields() const override { return Fields(); }
  FIELDS_OF(SpecialItem, Item, amount)
};

struct Bag {
  BigInteger coin = -1;
  bool open = false;
  double size = 0.1;
  std::vector<std::shared_ptr<Item>> items;
  NullableList<int> slots;
  NullableList<int64_t> records = nullptr;
  std::optional<Base> extra;
  JsonValue raw;
  // Left out of FIELDS, so neither the writer nor Lookup knows it.
  int hidden = 5;
  FIELDS(Bag, coin, open, size, items, slots, records, extra, raw)
};

TEST(Json, WritesOwnFieldsFirstAndKeepsNullApartFromEmpty) {
  Bag bag;
  bag.items.push_back(std::make_shared<Item>());
  auto special = std::make_shared<SpecialItem>();
  special->id = 7;
  special->name = "a\"\n\x01é";
  special->colour = Colour::GREEN;
  bag.items.push_back(special);
  bag.raw = JsonValue::Object({{"k", 1}});
  // A type's own fields come before those of its base, so items[1] starts with amount.
  EXPECT_EQ(ToJson(bag),
            R"({"coin":-1,"open":false,"size":0.1,"items":[)"
            R"({"rate":20.0,"colour":-1,"named":"RED","id":0,"name":null},)"
            R"({"amount":0,"rate":20.0,"colour":11,"named":"RED","id":7,"name":"a\"\n\u0001é"}],)"
            R"("slots":[],"records":null,"extra":null,"raw":{"k":1}})");
}

TEST(Json, NumbersReadBackTheSame) {
  struct Case {
    double value;
    const char* text;
  };
  // Numbers get the fewest digits that read back the same, and .0 if there is neither a point nor
  // an exponent.
  for (const Case& c : {Case{20, "20.0"},
                        {-0.5, "-0.5"},
                        {0.1, "0.1"},
                        {1e20, "1e+20"},
                        {100000, "100000.0"},
                        {1.0 / 3, "0.3333333333333333"},
                        {1e-7, "1e-07"}}) {
    EXPECT_EQ(ToJson(c.value), c.text);
    double back = 0;
    EXPECT_FALSE(FromJson(c.text, back));
    EXPECT_EQ(back, c.value);
  }
  EXPECT_EQ(ToJson(0.1f), "0.1");

  // More digits than a double has room for.
  const std::string digits = "-9" + std::string(400, '0') + "1";
  BigInteger big;
  EXPECT_FALSE(FromJson(digits, big));
  EXPECT_EQ(ToJson(big), digits);
  JsonValue tree;
  // A JsonValue keeps a number's text, so nothing is rounded; 1.50 further down keeps its zero
  // too.
  EXPECT_FALSE(FromJson("[" + digits + "]", tree));
  EXPECT_EQ(tree.Write(), "[" + digits + "]");
}

TEST(Json, ReadsWhatIsThereAndKeepsDefaults) {
  Bag bag;
  // The two nines must be replaced, not added to.
  bag.slots = {9, 9};
  const JsonError error = FromJson(R"( {"unknown":{"a":[1,{}]}, "slots":[1,2], "records":[],
      "coin":10000000000000000000000000000000000000001, "extra":{"name":"\u00e9\ud83d\ude00"},
      "items":[null, {"id":3,"named":"BLUE","colour":10,"rate":2}], "raw":[1.50,null] } )",
                                   bag);
  EXPECT_FALSE(error) << error.Text();
  EXPECT_EQ(bag.slots, (std::vector<int>{1, 2}));
  EXPECT_FALSE(bag.records.IsNull());
  EXPECT_EQ(bag.coin.str(), "10000000000000000000000000000000000000001");
  EXPECT_EQ(bag.extra->name, "é😀");
  ASSERT_EQ(bag.items.size(), 1u);  // a list of records has no gaps
  EXPECT_EQ(bag.items[0]->id, 3);
  EXPECT_EQ(bag.items[0]->named, Colour::BLUE);
  EXPECT_EQ(bag.items[0]->colour, Colour::RED);
  EXPECT_EQ(bag.raw.Write(), "[1.50,null]");
  EXPECT_EQ(bag.size, 0.1);

  // Whatever is written reads back to the same state.
  Bag copy;
  EXPECT_FALSE(FromJson(ToJson(bag), copy));
  EXPECT_EQ(ToJson(copy), ToJson(bag));
  // null makes a NullableList null, but leaves a number as it was.
  EXPECT_FALSE(FromJson(R"({"slots":null,"coin":null})", copy));
  EXPECT_TRUE(copy.slots.IsNull());
  EXPECT_EQ(copy.coin, bag.coin);
}

TEST(Json, NamesThePlaceOfAFault) {
  struct Case {
    const char* text;
    const char* where;
  };
  for (const Case& c :
       {Case{"{\"items\":[{},\n {\"id\":\"x\"}]}", "line 2, column 11, items[1].id:"},
        {"{\"items\":[{},\n {\"id\":}]}", "line 2, column 8, items[1].id:"},
        {"{\"slots\":7}", "line 1, column 11, slots:"},
        {"{\"extra\":\"{}\"}", "line 1, column 14, extra:"},
        {"{\"coin\":1", "line 1, column 10:"},
        {"{\"coin\":01}", "line 1, column 11, coin:"},
        {"{\"unknown\":\"\\x\"}", "line 1, column 15:"},
        {"{} 5", "line 1, column 4:"},
        {"", "line 1, column 1:"}}) {
    Bag bag;
    const JsonError error = FromJson(c.text, bag);
    EXPECT_TRUE(error) << c.text;
    EXPECT_EQ(error.Text().substr(0, std::string(c.where).size()), c.where);
  }
  JsonValue tree;
  // Nesting this deep must end in an error instead of using up the stack.
  EXPECT_TRUE(FromJson(std::string(100000, '['), tree));
}

TEST(Json, SaturatesAndConvertsScalars) {
  std::vector<int> list;
  // Numbers out of range stop at the limits of int, halves go to the even neighbour, and text and
  // true are converted.
  EXPECT_FALSE(FromJson("[99999999999999999999, -3000000000, 2.5, 3.5, \"12\", true]", list));
  EXPECT_EQ(list, (std::vector<int>{INT32_MAX, INT32_MIN, 2, 4, 12, 1}));
}

TEST(Json, LooksUpFieldsByPath) {
  Bag bag;
  for (int id : {5, 8}) {
    bag.items.push_back(std::make_shared<Item>());
    bag.items.back()->id = id;
    bag.items.back()->name = "n" + std::to_string(id);
  }
  EXPECT_EQ(Lookup(bag, "items[1].name"), "n8");
  EXPECT_EQ(Lookup(bag, "items[id=8].rate"), "20.0");
  EXPECT_EQ(Lookup(bag, "items.count"), "2");
  EXPECT_EQ(Lookup(bag, "slots"), "[]");
  // In turn: past the end, not an index, an empty optional, an unlisted member, a member of a
  // plain number, an open bracket.
  for (const char* nowhere :
       {"items[2].name", "items[x]", "extra.id", "hidden", "coin.x", "items["})
    EXPECT_EQ(Lookup(bag, nowhere), std::nullopt) << nowhere;
  EXPECT_TRUE(SetPlaceText(FindPlace(&bag, TypeOf<Bag>(), "items[0].named"), "GREEN"));
  EXPECT_EQ(bag.items[0]->named, Colour::GREEN);
}

TEST(Enum, KnowsItsMembers) {
  EXPECT_EQ(EnumName(Colour::GREEN), "GREEN");
  EXPECT_EQ(EnumName(static_cast<Colour>(12)), "");
  EXPECT_EQ(EnumParse<Colour>("BLUE"), Colour::BLUE);
  EXPECT_EQ(EnumParse<Colour>("PINK"), std::nullopt);
  EXPECT_EQ(EnumMembers<Colour>().size(), 4u);
}

}  // namespace
}  // namespace engine

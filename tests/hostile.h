// Chat lines as an attacker could send them.
#pragma once
#include "engine/core/json.h"

// Name and text are picked by separate remainders. With 12 names and 13 texts, which share no
// factor, 156 successive indexes from 0 on produce each pair once.
inline Json hostileLine(int index) {
  const auto times = [](int count, const std::string& piece) {
    std::string all;
    while (count-- > 0) all += piece;
    return all;
  };
  // Built once, at the first call. The cases have too few or too many commas, numbers beyond 32
  // bits or below 0, markup inside the name, and bytes that are not UTF-8: \xff never occurs in
  // it, and \xf0 starts a character that breaks off.
  static const std::vector<std::string> names{"",
                                              ",,,,,,",
                                              "a,b,9,08:30,4,1,0,a,b",
                                              "<size=200>Giant,9,08:30,4,1,0,x",
                                              "<sprite name=none>,99999999999999,08:30,4,1,0",
                                              "Eve,9,08:30,4,p_999999,0",
                                              "Eve,9,08:30,4,_,0",
                                              "Eve,9,08:30,4,i_-1:x,0",
                                              "Eve,-9,<b>,x",
                                              "[08:30] Eve\n\n\n,4",
                                              times(300, "W") + ",9,08:30,4,77,0",
                                              "\xff\xfe张三,9,08:30,4,1,0,\xf0"};
  // In the nested case, taking out the inner tag once leaves <size=200> behind, so a single pass
  // of removal isn't enough. The 300 Chinese characters take 900 bytes, which tells limits in
  // bytes from limits in characters.
  static const std::vector<std::string> words{"",
                                              "<size=200>big",
                                              "<si<size=1>ze=200>nested",
                                              "<color=#00000000>unseen",
                                              "<link=goto>Go</link><sprite name=none><br><br><br>",
                                              "/9999/00/0001//0002/",
                                              times(500, "\n") + "deep",
                                              times(3000, "W"),
                                              times(300, "城"),
                                              times(60, "/0003"),
                                              times(400, "&#<"),
                                              "{0} %s \xff\xc3 \u202Eesrever",
                                              "An honest line of the usual length, for a change."};
  return {{"name", names[size_t(index) % names.size()]}, {"msg", words[size_t(index) % words.size()]}, {"jump", index % 9}};
}

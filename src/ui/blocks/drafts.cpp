/*
 * Typed texts outlive their page because they are kept in one object of their own, not in the
 * field. A DraftField next to each field notes every change there under the key of its current
 * draft.
 */
#include "ui/blocks/drafts.h"

#include <map>

#include "services/GameVO.h"

namespace {

// Drafts by player and name. Only texts that differ from `begin` are kept.
class Drafts : public Component {
 public:
  struct Draft {
    // `begin` is the text the draft started from, which shows later whether the draft is outdated.
    std::string begin, words;
  };
  std::map<std::string, Draft> all;

  static Drafts& kept() {
    static Ref<Drafts> drafts;
    if (!drafts) {
      const Ref<SceneObject> object = create("Drafts");
      keep(object);
      drafts = object->add<Drafts>();
    }
    return *drafts;
  }
};

// Goes on the same object as a field, and knows its draft.
class DraftField : public Component {
 public:
  std::string key, begin;

  void onCreate() override { object().get<InputField>()->onChange.add(this, &DraftField::note); }
  void note(const std::string& words) const {
    if (words == begin) Drafts::kept().all.erase(key);
    else Drafts::kept().all[key] = {begin, words};
  }
};

DESCRIBE("Drafts", Drafts, void);
DESCRIBE("DraftField", DraftField, void);

}  // namespace

void keepsWords(const Ref<InputField>& field, const std::string& name, const std::string& begin) {
  const Ref<DraftField> draft = field->object().getOrAdd<DraftField>();
  // With the zone and the player in the key, a second player on this device doesn't see the first
  // one's drafts.
  draft->key = format("{0} {1} {2}", UserVO::zoneid, UserVO::uid, name);
  draft->begin = begin;
  const auto& all = Drafts::kept().all;
  const auto waiting = all.find(draft->key);
  // Copied, as note() may erase the entry. A draft of "Hi" is dropped once `begin` is "Hello".
  const std::string words = waiting != all.end() && waiting->second.begin == begin ? waiting->second.words : begin;
  field->set(words);
  draft->note(words);
}

Callback<> whenSent(const Ref<InputField>& field) {
  // The field must have been through keepsWords before, as the key is read from its draft.
  const Ref<DraftField> draft = field->object().get<DraftField>();
  return {forever(), [field, draft, key = draft->key] {
            Drafts::kept().all.erase(key);
            // By the time of the answer the page may be gone or the field may show another draft,
            // which must keep its words.
            if (draft && draft->key == key) field->set(draft->begin);
          }};
}

bool areWordsKept(const InputField& field) { return bool(field.object().get<DraftField>()); }

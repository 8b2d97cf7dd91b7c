#pragma once
// JSON that is no message: flat maps of texts, lists, and what the server's pushes carry. All keep the order
// of the document. Plain records are read with engine::ReadRecord.
#include <string>
#include <string_view>

#include "engine/core/ordered_map.h"

// The members of an object: a string gives its text, anything else its JSON as it stands there. Throws when
// the text is no object. A TextMap is written back with engine::WriteRecord.
TextMap ReadTexts(std::string_view json);
// The elements of a list, read the same way.
StringList ReadList(std::string_view json);

// How a push wraps the messages that it brings.
enum class PushForm {
  Whole,    // the content is the message
  Members,  // every member is one; where a single record is kept, the last one wins
  Content,  // the member "content" is it
  First,    // the first member is it, whatever its name
  Records,  // the member "content" is a map of records; one of level 0 is gone
};
// The JSON texts of those messages. None when the member that should be there is missing or empty.
StringList PushMessages(PushForm form, const std::string& content);
